/*
 * Holds a mesh supplied from outside and replaces it whole when it is modified or smoothed.
 */
#include "renderer/meshes/TriBagPrim.h"

#include "renderer/meshes/RtTriangleMesh.h"
#include "renderer/meshes/Smoothing.h"

namespace vextral {
namespace {

/// Gives each corner of `mesh` the uv that it had before.
void KeepUv(const MeshArrays& old, MeshArrays& mesh)
{
    const bool wentByVertex = old.uv_tris.empty();
    // With another number of vertices, the old uv no longer belong to them and are dropped.
    if (wentByVertex && mesh.verts.size() != old.verts.size())
        return;
    mesh.uvs = old.uvs;
    // The old vertex indices become uv indices: if triangle (0, 1, 2) turns into (2, 1, 0), its
    // first corner still has uv 0.
    mesh.uv_tris = wentByVertex && !std::ranges::equal(old.tris, mesh.tris) ? old.tris : old.uv_tris;
}

} // namespace

TriBagPrim::TriBagPrim(MeshArrays arrays, std::shared_ptr<const void> adopted)
    : MeshPrim(1, 1), m_adopted(std::move(adopted))
{
    SetMesh(std::move(arrays));
}

void TriBagPrim::Modify(MeshArrays arrays)
{
    const MeshArrays& old = Mesh()->Arrays();
    if (arrays.tris.size() != old.tris.size() || !arrays.IsValid())
        return;
    if (old.uvs.empty())
        arrays.uvs = {};
    else if (arrays.uvs.empty())
        KeepUv(old, arrays);
    // `old` lies in the mesh that this replaces, so it must not be used afterwards.
    SetMesh(std::move(arrays));
}

void TriBagPrim::Smooth(double creaseRadians)
{
    SetMesh(Smoothed(Mesh()->Arrays(), creaseRadians));
}

} // namespace vextral
