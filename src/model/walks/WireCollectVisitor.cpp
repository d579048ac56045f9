#include "model/walks/WireCollectVisitor.h"

#include "model/Object.h"
#include "model/walks/WalkTree.h"

#include <algorithm>

namespace zelto {

namespace {

bool HasFaces(const Object& object)
{
    return !object.GetCurrentWire().GetMesh().faces.empty();
}

/// The wire, without what is in it only for the panes' sake.
MeshData SurfaceOf(const Object& object)
{
    MeshData mesh = object.GetCurrentWire().GetMesh();
    const ObjectType type = object.GetType();
    if (type == ObjectType::Patch) {
        // Each face is followed by its own back.
        const size_t count = (mesh.faces.size() + 1) / 2;
        for (size_t index = 0; index < count; ++index)
            mesh.faces[index] = mesh.faces[2 * index];
        mesh.faces.resize(count);
        mesh.ComputeNormals();
    }
    if (mesh.edges.empty() || type == ObjectType::Patch || type == ObjectType::HeightField ||
        type == ObjectType::TriangleMesh || type == ObjectType::UserObject || type == ObjectType::PluginObject)
        mesh.BuildEdges();
    return mesh;
}

} // namespace

bool WireCollectVisitor::ShowsFaces(const Object& root)
{
    bool found = false;
    WalkPlaced(root, {}, [&](const Object& object, const Matrix4&) {
        found = found || HasFaces(object);
        return !found;
    });
    return found;
}

void WireCollectVisitor::VisitObject(Object& object)
{
    Collect(object, object.GetEffectiveMatrix());
}

void WireCollectVisitor::Collect(const Object& root, const Matrix4& placement)
{
    WalkPlaced(root, placement, [this](const Object& object, const Matrix4& matrix) {
        if (HasFaces(object))
            Add(object, matrix);
        return true;
    });
}

void WireCollectVisitor::Add(const Object& object, const Matrix4& placement)
{
    std::vector<int16_t> newIndices;
    for (const std::string& name : object.GetSubTextureNames()) {
        const auto known = std::ranges::find(m_materials, name);
        newIndices.push_back(static_cast<int16_t>(known - m_materials.begin()));
        if (known == m_materials.end())
            m_materials.push_back(name);
    }

    MeshData mesh = SurfaceOf(object);
    mesh.Transform(placement);
    for (WireFace& face : mesh.faces) {
        face.source = 0;
        face.material = face.material >= 0 && face.material < std::ssize(newIndices) ? newIndices[face.material] : 0;
    }
    m_mesh.Append(mesh);
}

} // namespace zelto
