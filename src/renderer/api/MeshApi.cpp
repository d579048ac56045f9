#include "renderer/api/Arrays.h"
#include "renderer/api/Handles.h"
#include "renderer/meshes/LoopSurfacePrim.h"
#include "renderer/meshes/SplineMeshPrim.h"
#include "renderer/meshes/TriBagPrim.h"

#include <algorithm>
#include <cstdlib>

using namespace vextral;

namespace {

/// The caller's numbers, seen in groups; nothing for a null array.
template <class Group, class Number>
std::span<const Group> Grouped(const Number* numbers, int count)
{
    static_assert(alignof(Group) == alignof(Number) && sizeof(Group) % sizeof(Number) == 0);
    return {reinterpret_cast<const Group*>(numbers), numbers ? size_t(count) : 0};
}

template <class Group, class Number>
std::vector<Group> Copied(const Number* numbers, int count)
{
    const std::span<const Group> groups = Grouped<Group>(numbers, count);
    return {groups.begin(), groups.end()};
}

/// Makes a bag of the caller's arrays. Those that it takes over stay the caller's unless the bag is placed.
class BagMaker {
public:
    explicit BagMaker(bool copies) : m_copies(copies) {}

    template <class Group, class Number>
    SharedArray<Group> Take(Number* numbers, int count)
    {
        if (m_copies)
            return Copied<Group>(numbers, count);
        if (std::ranges::count(m_adopted->blocks, numbers) == 0)
            m_adopted->blocks.push_back(numbers);
        return {Grouped<Group>(numbers, count), m_adopted};
    }

    VxHandle Place(Scene& scene, MeshArrays arrays)
    {
        if (arrays.verts.empty() || arrays.tris.empty() || !arrays.IsValid())
            return nullptr;
        const Prim* bag = scene.AddPrim(std::make_unique<TriBagPrim>(std::move(arrays), m_adopted));
        m_adopted->owned = true;
        return ToHandle(bag);
    }

private:
    struct Adopted {
        ~Adopted()
        {
            if (owned)
                std::ranges::for_each(blocks, [](void* block) { std::free(block); });
        }

        std::vector<void*> blocks;
        bool owned = false;
    };

    bool m_copies;
    std::shared_ptr<Adopted> m_adopted = std::make_shared<Adopted>();
};

} // namespace

VxHandle CreateTriBag(VxHandle scene, int nv, double* vertices, double* normals, int nf, int* faces, int copy)
{
    return CreateTriBag2(scene, nv, vertices, normals, nullptr, nf, faces, copy);
}

VxHandle CreateTriBagF(VxHandle scene, int nv, const float* vertices, const float* normals, int nf, int* faces)
{
    return CreateTriBag2F(scene, nv, vertices, normals, nullptr, nf, faces, 0);
}

VxHandle CreateTriBag2(VxHandle scene, int nv, double* vertices, double* normals, double* uvs, int nf, int* faces,
                       int copy)
{
    return CreateTriBag3(scene, nv, vertices, nv, normals, nv, uvs, nf, faces, nullptr, nullptr, copy);
}

VxHandle CreateTriBag2F(VxHandle scene, int nv, const float* vertices, const float* normals, const float* uvs, int nf,
                        int* faces, int copy)
{
    if (!IsArray(vertices, nv) || !IsArray(faces, nf))
        return nullptr;
    return With<Scene>(scene, [&](Scene& s) {
        BagMaker maker(copy);
        return maker.Place(s, {.verts = VectorsFrom(vertices, nv),
                               .norms = VectorsFrom(normals, nv),
                               .uvs = VectorsFrom(uvs, nv),
                               .tris = maker.Take<IndexTriple>(faces, nf)});
    });
}

VxHandle CreateTriBag3(VxHandle scene, int nv, double* vertices, int nn, double* normals, int nt, double* uvs, int nf,
                       int* vertex_faces, int* normal_faces, int* uv_faces, int copy)
{
    if (!IsArray(vertices, nv) || !IsArray(vertex_faces, nf) || nn < 0 || nt < 0)
        return nullptr;
    return With<Scene>(scene, [&](Scene& s) {
        BagMaker maker(copy);
        return maker.Place(s, {.verts = maker.Take<RtVector>(vertices, nv),
                               .norms = maker.Take<RtVector>(normals, nn),
                               .uvs = maker.Take<RtVector>(uvs, nt),
                               .tris = maker.Take<IndexTriple>(vertex_faces, nf),
                               .norm_tris = Copied<IndexTriple>(normal_faces, normals && nn > 0 ? nf : 0),
                               .uv_tris = Copied<IndexTriple>(uv_faces, uvs && nt > 0 ? nf : 0)});
    });
}

VxHandle ModifyTriBag(VxHandle, VxHandle bag, int nv, double* vertices, double* normals, double* uvs, int nf,
                      int* faces)
{
    if (IsArray(vertices, nv) && IsArray(faces, nf)) {
        Reshape<TriBagPrim>(bag, [&](TriBagPrim& p) {
            p.Modify({.verts = VectorsFrom(vertices, nv),
                      .norms = VectorsFrom(normals, nv),
                      .uvs = VectorsFrom(uvs, nv),
                      .tris = Copied<IndexTriple>(faces, nf)});
        });
    }
    return ToHandle(As<TriBagPrim>(bag));
}

VxHandle SmoothTriBag(VxHandle, VxHandle prim, double degrees)
{
    // Slightly more than pi, so that 180 degrees leave only opposite normals apart.
    Reshape<TriBagPrim>(prim, [&](TriBagPrim& p) { p.Smooth(degrees * std::numbers::pi_v<float> / 180); });
    return ToHandle(As<TriBagPrim>(prim));
}

VxHandle CreateLoopSurface(VxHandle scene, int nv, const double* vertices, int nf, const int* faces3)
{
    if (!IsArray(vertices, nv) || !IsArray(faces3, nf))
        return nullptr;
    return Guarded([&] {
        const MeshArrays control{.verts = VectorsFrom(vertices, nv), .tris = Copied<IndexTriple>(faces3, nf)};
        return CanSubdivide(control) ? CreatePrim<LoopSurfacePrim>(scene, control) : nullptr;
    });
}

VxHandle CreateSplineMesh(VxHandle scene, int type, int nv, const double* vertices, int np, const int* patches16)
{
    if (nv < 1 || !vertices || !IsArray(patches16, np) ||
        std::any_of(patches16, patches16 + size_t(16) * np, [&](int index) { return index < 0 || index >= nv; }))
        return nullptr;
    return Guarded([&] {
        return CreatePrim<SplineMeshPrim>(scene, type, VectorsFrom(vertices, nv),
                                          Copied<SplineMeshPrim::Patch>(patches16, np));
    });
}

void ModifySplineMeshVertices(VxHandle, VxHandle mesh, const double* vertices)
{
    if (vertices)
        Reshape<SplineMeshPrim>(mesh, [&](SplineMeshPrim& p) { p.SetPoints(VectorsFrom(vertices, p.PointCount())); });
}
