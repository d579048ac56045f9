#pragma once

#include "foundation/mesh/MeshData.h"
#include "model/Visitor.h"

#include <string>

namespace zelto {

/// One mesh of all the faces that objects show, also through references. Visited objects are taken as they stand in
/// the world.
class WireCollectVisitor : public Visitor {
public:
    static bool ShowsFaces(const Object& root);

    void VisitObject(Object& object) override;
    /// Adds what the object shows when `placement` is its effective matrix.
    void Collect(const Object& root, const Matrix4& placement);

    MeshData& GetMesh() { return m_mesh; }
    /// What the faces' material indices stand for. Faces without a material have index 0.
    const std::vector<std::string>& GetMaterialNames() const { return m_materials; }

private:
    struct Shown;

    void AddAll(const Shown& shown, const Matrix4& placement);
    void Add(const Object& object, const Matrix4& placement, const Shown& shown);
    /// From its list, or what it has or inherits where it is shown.
    static std::string MaterialOf(const Object& object, int place, const Shown& shown);
    /// The index for that material, which joins the list. -1 for none.
    int16_t PlaceOf(const std::string& material);

    MeshData m_mesh;
    std::vector<std::string> m_materials;
};

} // namespace zelto
