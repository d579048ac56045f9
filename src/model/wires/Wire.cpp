/*
 * Manages the mesh behind a wire, which other wires may share, and measures its box. Changes go
 * through SetMesh, which puts a new WireMesh in place and leaves the shared one as it was.
 */
#include "model/wires/Wire.h"

#include "model/BaseObject.h"

namespace zelto {

namespace {

constexpr double kBeyondAll = 1e60;

const std::shared_ptr<WireMesh>& EmptyMesh()
{
    static const auto empty = std::make_shared<WireMesh>(MeshData());
    return empty;
}

} // namespace

Wire::Wire(BaseObject& owner) : m_owner(&owner), m_mesh(EmptyMesh()) {}

// Moves the data out if this wire is the sole owner and copies it otherwise. The static pointer in
// EmptyMesh counts as an owner, so the common empty mesh is copied.
MeshData& Wire::EditMesh()
{
    // Always a new `WireMesh`, so that weak pointers to the old one tell that it is gone.
    SetMesh(m_mesh.use_count() == 1 ? std::move(m_mesh->m_data) : MeshData(GetMesh()));
    return m_mesh->m_data;
}

void Wire::SetMesh(MeshData mesh)
{
    m_mesh = std::make_shared<WireMesh>(std::move(mesh));
}

void Wire::Clear()
{
    m_mesh = EmptyMesh();
}

bool Wire::GetBounds(Vector3& min, Vector3& max, bool reset) const
{
    if (reset && !IsEmpty())
        ResetBounds(min, max);
    return WidenBounds(min, max, m_owner->GetEffectiveMatrix());
}

bool Wire::WidenBounds(Vector3& min, Vector3& max, const Matrix4& placement) const
{
    Vector3 low, high;
    if (!GetLocalBounds(low, high))
        return false;
    TransformBounds(low, high, placement);
    min = ComponentMin(min, low);
    max = ComponentMax(max, high);
    return true;
}

void ResetBounds(Vector3& min, Vector3& max)
{
    // Inside out on purpose: the first point to widen it becomes both corners.
    min = Vector3(kBeyondAll);
    max = Vector3(-kBeyondAll);
}

} // namespace zelto
