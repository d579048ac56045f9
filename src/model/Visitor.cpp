#include "model/Visitor.h"

#include "model/AllObjects.h"

namespace zelto {

void Visitor::VisitCube(Cube& cube)
{
    VisitObject(cube);
}

void Visitor::VisitSphere(Sphere& sphere)
{
    VisitObject(sphere);
}

void Visitor::VisitCylinder(Cylinder& cylinder)
{
    VisitObject(cylinder);
}

void Visitor::VisitCone(Cone& cone)
{
    VisitObject(cone);
}

void Visitor::VisitTorus(Torus& torus)
{
    VisitObject(torus);
}

void Visitor::VisitPlane(Plane& plane)
{
    VisitObject(plane);
}

void Visitor::VisitDisc(Disc& disc)
{
    VisitObject(disc);
}

void Visitor::VisitSuperQuad(SuperQuad& superQuad)
{
    VisitObject(superQuad);
}

void Visitor::VisitSweep(Sweep& sweep)
{
    VisitObject(sweep);
}

void Visitor::VisitTranslationalSweep(TranslationalSweep& sweep)
{
    VisitSweep(sweep);
}

void Visitor::VisitTaperingSweep(TaperingSweep& sweep)
{
    VisitTranslationalSweep(sweep);
}

void Visitor::VisitRotationalSweep(RotationalSweep& sweep)
{
    VisitSweep(sweep);
}

void Visitor::VisitPatch(Patch& patch)
{
    VisitObject(patch);
}

void Visitor::VisitTrueType(TrueType& text)
{
    VisitObject(text);
}

void Visitor::VisitHeightField(HeightField& field)
{
    VisitObject(field);
}

void Visitor::VisitBlob(Blob& blob)
{
    VisitObject(blob);
}

void Visitor::VisitMesh(Mesh& mesh)
{
    VisitObject(mesh);
}

void Visitor::VisitTriangleMesh(TriangleMesh& mesh)
{
    VisitObject(mesh);
}

void Visitor::VisitUserObject(UserObject& object)
{
    VisitObject(object);
}

void Visitor::VisitPluginObject(PluginObject& object)
{
    VisitObject(object);
}

void Visitor::VisitBoundingBox(BoundingBox& bound)
{
    VisitObject(bound);
}

void Visitor::VisitCamera(Camera& camera)
{
    VisitObject(camera);
}

void Visitor::VisitLight(Light& light)
{
    VisitObject(light);
}

void Visitor::VisitSpotLight(SpotLight& light)
{
    VisitLight(light);
}

void Visitor::VisitAreaLight(AreaLight& light)
{
    VisitLight(light);
}

void Visitor::VisitGroup(Group& group)
{
    VisitObject(group);
}

void Visitor::VisitCSG(CSG& csg)
{
    VisitGroup(csg);
}

void Visitor::VisitObjectRef(ObjectRef& reference)
{
    VisitObject(reference);
}

} // namespace zelto
