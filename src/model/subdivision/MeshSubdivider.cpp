#include "model/subdivision/MeshSubdivider.h"

#include "foundation/log/TraceScope.h"
#include "model/subdivision/LimitNormals.h"
#include "model/subdivision/SubdivisionStep.h"

#include <new>

namespace zelto {

namespace {

bool HasRoomFor(const MeshData& mesh, int levels)
{
    const FaceKinds kinds = mesh.CountFaceKinds();
    int64_t faces = 3 * int64_t{kinds.triangles} + 4 * int64_t{kinds.quads};
    for (int level = 1; level < levels && faces <= MeshSubdivider::kMaxFaces; ++level)
        faces *= 4;
    return levels < 1 || faces <= MeshSubdivider::kMaxFaces;
}

SubdivisionResult Analyze(MeshData& mesh, SubdTopology& topology)
{
    TraceScope trace(1, "Analyze & Prepare ");
    if (const int irregular = topology.Build(mesh))
        return {.irregularNeighbours = irregular};
    trace.Start("Calculating normals ");
    ComputeLimitNormals(mesh, topology);
    return {};
}

} // namespace

std::string SubdivisionResult::GetMessage() const
{
    return outOfMemory ? "Out Of Memory." : fmt::format("Irregular Face Neighbours [{}] found!", irregularNeighbours);
}

SubdivisionResult MeshSubdivider::Subdivide(const MeshData& input, MeshData& output, int levels)
try {
    const TraceScope trace(1, "Subdivision");
    if (!HasRoomFor(input, levels))
        return {.outOfMemory = true};

    SubdivisionWorkspace workspace;
    MeshData finer = levels < 1 ? input : MeshData();
    for (int level = 0; level < levels; ++level) {
        const MeshData& source = level == 0 ? input : finer;
        if (const int irregular = workspace.topology.Build(source))
            return {.irregularNeighbours = irregular};
        finer = SubdivideOnce(source, workspace);
    }

    const TraceScope normals(1, " Normals");
    const SubdivisionResult result = Analyze(finer, workspace.topology);
    if (result) {
        finer.edges = workspace.topology.TakeEdges();
        output = std::move(finer);
    }
    return result;
} catch (const std::bad_alloc&) {
    return {.outOfMemory = true};
}

SubdivisionResult MeshSubdivider::AnalyzeMesh(MeshData& mesh)
{
    SubdTopology topology;
    return Analyze(mesh, topology);
}

} // namespace zelto
