#include "renderer/meshes/GridMesh.h"

#include "renderer/draw/SurfaceGrid.h"

namespace vextral {

MeshArrays GridMesh(const MeshGrid& grid, const std::function<SurfaceSample(size_t, double, double)>& evaluate)
{
    const int uSteps = ClampSteps(grid.u_steps), vSteps = ClampSteps(grid.v_steps);
    std::vector<RtVector> verts, norms, uvs;
    std::vector<IndexTriple> tris;
    tris.reserve(IndexableCount(grid.patches * uSteps * vSteps * 2));
    for (std::vector<RtVector>* values : {&verts, &norms, &uvs})
        values->reserve(IndexableCount(grid.patches * (uSteps + 1) * (vSteps + 1)));
    const auto addTriangle = [&](int a, int b, int c) {
        tris.push_back(grid.reversed ? IndexTriple{a, c, b} : IndexTriple{a, b, c});
    };

    for (size_t patch = 0; patch < grid.patches; ++patch) {
        for (int i = 0; i <= uSteps; ++i) {
            for (int j = 0; j <= vSteps; ++j) {
                if (const int here = int(verts.size()); i < uSteps && j < vSteps) {
                    const int across = here + vSteps + 1;
                    addTriangle(here, across, here + 1);
                    addTriangle(here + 1, across, across + 1);
                }
                const SurfaceSample sample = evaluate(patch, double(i) / uSteps, double(j) / vSteps);
                verts.push_back(sample.point);
                norms.push_back(sample.normal);
                uvs.push_back(sample.uv);
            }
        }
    }
    return {.verts = std::move(verts), .norms = std::move(norms), .uvs = std::move(uvs), .tris = std::move(tris)};
}

} // namespace vextral
