#pragma once

#include "model/Visitor.h"

#include <string_view>

namespace zelto {

class ExportRun;

/// Writes the whole statement of the primitive or reference that it visits. A height field or blob that lies in a
/// group becomes a declaration.
class ShapeWriter : public Visitor {
public:
    explicit ShapeWriter(ExportRun& run) : m_run(run) {}

    void VisitCube(Cube& cube) override;
    void VisitSphere(Sphere& sphere) override;
    void VisitCylinder(Cylinder& cylinder) override;
    void VisitCone(Cone& cone) override;
    void VisitTorus(Torus& torus) override;
    void VisitPlane(Plane& plane) override;
    void VisitDisc(Disc& disc) override;
    void VisitSuperQuad(SuperQuad& superQuad) override;
    void VisitSweep(Sweep& sweep) override;
    void VisitPatch(Patch& patch) override;
    void VisitTrueType(TrueType& text) override;
    void VisitHeightField(HeightField& field) override;
    void VisitBlob(Blob& blob) override;
    void VisitMesh(Mesh& mesh) override;
    void VisitTriangleMesh(TriangleMesh& mesh) override;
    void VisitUserObject(UserObject& object) override;
    void VisitPluginObject(PluginObject& object) override;
    void VisitObjectRef(ObjectRef& reference) override;

private:
    /// `option`, when there is one, is a line of its own below the geometry.
    void WritePrimitive(const Object& object, std::string_view keyword, std::string_view geometry,
                        std::string_view option = {});
    void Close(const Object& object);

    ExportRun& m_run;
};

} // namespace zelto
