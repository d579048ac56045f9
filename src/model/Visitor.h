#pragma once

namespace zelto {

class AreaLight;
class Blob;
class BoundingBox;
class CSG;
class Camera;
class Cone;
class Cube;
class Cylinder;
class Disc;
class Group;
class HeightField;
class Light;
class Mesh;
class Object;
class ObjectRef;
class Patch;
class Plane;
class PluginObject;
class RotationalSweep;
class Sphere;
class SpotLight;
class SuperQuad;
class Sweep;
class TaperingSweep;
class Torus;
class TranslationalSweep;
class TriangleMesh;
class TrueType;
class UserObject;

/// What other modules do per kind of object. Each function defaults to that of the base class, ending in
/// `VisitObject`. A visitor enters a group by itself, with `Group::AcceptChildren`.
class Visitor {
public:
    virtual ~Visitor() = default;

    virtual void VisitObject(Object&) {}
    virtual void VisitCube(Cube& cube);
    virtual void VisitSphere(Sphere& sphere);
    virtual void VisitCylinder(Cylinder& cylinder);
    virtual void VisitCone(Cone& cone);
    virtual void VisitTorus(Torus& torus);
    virtual void VisitPlane(Plane& plane);
    virtual void VisitDisc(Disc& disc);
    virtual void VisitSuperQuad(SuperQuad& superQuad);
    virtual void VisitSweep(Sweep& sweep);
    virtual void VisitTranslationalSweep(TranslationalSweep& sweep);
    virtual void VisitTaperingSweep(TaperingSweep& sweep);
    virtual void VisitRotationalSweep(RotationalSweep& sweep);
    virtual void VisitPatch(Patch& patch);
    virtual void VisitTrueType(TrueType& text);
    virtual void VisitHeightField(HeightField& field);
    virtual void VisitBlob(Blob& blob);
    virtual void VisitMesh(Mesh& mesh);
    virtual void VisitTriangleMesh(TriangleMesh& mesh);
    virtual void VisitUserObject(UserObject& object);
    virtual void VisitPluginObject(PluginObject& object);
    virtual void VisitBoundingBox(BoundingBox& bound);
    virtual void VisitCamera(Camera& camera);
    virtual void VisitLight(Light& light);
    virtual void VisitSpotLight(SpotLight& light);
    virtual void VisitAreaLight(AreaLight& light);
    virtual void VisitGroup(Group& group);
    virtual void VisitCSG(CSG& csg);
    virtual void VisitObjectRef(ObjectRef& reference);
};

} // namespace zelto
