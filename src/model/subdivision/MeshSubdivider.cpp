/*
 * Drives a subdivision from the input mesh to the finished output. The face count of every level
 * is worked out first, so that a request that is too large ends before any work. Each level then
 * builds the topology of its source and makes a finer mesh from it, and a last pass builds the
 * topology once more for the limit normals. One workspace serves all levels, and cancelling or
 * running out of memory arrives as an exception that becomes a result.
 */
#include "model/subdivision/MeshSubdivider.h"

#include "foundation/log/TraceScope.h"
#include "model/subdivision/LimitNormals.h"
#include "model/subdivision/SubdivisionProgress.h"
#include "model/subdivision/SubdivisionStep.h"

#include <new>
#include <numeric>

namespace zelto {

namespace {

/// Of the input and of each level, up to the first that would have too many.
std::vector<int64_t> CountFaces(const MeshData& mesh, int levels)
{
    const FaceKinds kinds = mesh.CountFaceKinds();
    std::vector<int64_t> counts{std::ssize(mesh.faces)};
    // Two triangles and a quad give 3, 10, 40 and so on, since a triangle makes three quads and
    // after the first level all faces are quads. Stopping at the first count above the limit also
    // keeps a large level number from overflowing.
    for (int level = 0; level < levels && counts.back() <= MeshSubdivider::kMaxFaces; ++level)
        counts.push_back(level == 0 ? 3 * int64_t{kinds.triangles} + 4 * int64_t{kinds.quads} : 4 * counts.back());
    return counts;
}

SubdivisionResult Analyze(MeshData& mesh, SubdTopology& topology, Progress& progress)
{
    TraceScope trace(1, "Analyze & Prepare ");
    if (const int irregular = topology.Build(mesh, progress))
        return {.irregularNeighbours = irregular};
    trace.Start("Calculating normals ");
    ComputeLimitNormals(mesh, topology, progress);
    return {};
}

} // namespace

std::string SubdivisionResult::GetMessage() const
{
    return outOfMemory ? "Out Of Memory." : fmt::format("Irregular Face Neighbours [{}] found!", irregularNeighbours);
}

SubdivisionResult MeshSubdivider::Subdivide(const MeshData& input, MeshData& output, int levels, Progress* progress,
                                            int64_t mostFaces)
try {
    const TraceScope trace(1, "Subdivision");
    const std::vector<int64_t> faces = CountFaces(input, levels);
    if (levels > 0 && faces.back() > mostFaces)
        return {.outOfMemory = true};

    Progress unseen;
    Progress& shown = progress ? *progress : unseen;
    // Each of these faces is looked at twice.
    const auto steps = static_cast<int>(2 * std::reduce(faces.begin(), faces.end()) / kFacesPerStep);
    const ProgressScope scope(shown, steps, "Subdividing mesh ...", "Mesh Subdivision Progress");
    SubdivisionWorkspace workspace;
    MeshData finer = levels < 1 ? input : MeshData();
    for (int level = 0; level < levels; ++level) {
        const MeshData& source = level == 0 ? input : finer;
        if (const int irregular = workspace.topology.Build(source, shown))
            return {.irregularNeighbours = irregular};
        // From the second level on, source is finer itself, which is replaced only after the step
        // has returned its new mesh.
        finer = SubdivideOnce(source, workspace, shown);
    }

    const TraceScope normals(1, " Normals");
    const SubdivisionResult result = Analyze(finer, workspace.topology, shown);
    // The output is first touched here, so it may be the input, and a failure leaves it alone.
    if (result) {
        finer.edges = workspace.topology.TakeEdges();
        output = std::move(finer);
    }
    return result;
} catch (const std::bad_alloc&) {
    return {.outOfMemory = true};
} catch (const SubdivisionCancelled&) {
    return {.cancelled = true};
}

SubdivisionResult MeshSubdivider::AnalyzeMesh(MeshData& mesh)
{
    SubdTopology topology;
    Progress unseen;
    return Analyze(mesh, topology, unseen);
}

} // namespace zelto
