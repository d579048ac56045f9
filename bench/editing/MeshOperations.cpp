// The operations of mesh editing on a sheet of 100,000 quads, and how they grow from a quarter of that, on memory that
// is in use already.

#include "Timing.h"
#include "editing/mesh/FaceDrags.h"
#include "editing/mesh/MeshClipboard.h"
#include "editing/mesh/operations/FaceOperations.h"
#include "editing/mesh/operations/UVOperations.h"
#include "editing/mesh/operations/Welding.h"

#include <fmt/format.h>

using namespace zelto;

namespace {

// Quads of side 1, on which the weld distances in main depend.
MeshData MakeSheet(int side)
{
    MeshData sheet;
    for (int y = 0; y <= side; ++y) {
        for (int x = 0; x <= side; ++x) {
            // The index that the next vertex will get, read before it is added.
            const int here = int(sheet.vertices.size());
            sheet.vertices.emplace_back(x, y, 0);
            if (x < side && y < side)
                sheet.AddFace(here, here + 1, here + side + 2, here + side + 1);
        }
    }
    // The records have to match the faces before an operation runs on the sheet.
    RebuildHalfEdges(sheet);
    return sheet;
}

struct Work {
    const char* name;
    // Only printed beside the result. Missing it does not make the program fail.
    double goal; ///< milliseconds
    SelectMode mode;
    void (*run)(MeshData&, MeshSelection&);
};

/// With everything marked.
double Time(const Work& work, int side)
{
    const MeshData sheet = MakeSheet(side);
    double best = HUGE_VAL;
    for (int round = 0; round < 5; ++round) {
        // A fresh copy for each round, made outside the timing, because the operations change the
        // mesh and its marks.
        MeshData mesh = sheet;
        MeshSelection selection;
        // The marks are fitted to this mesh first, then the mode is chosen, and only then is
        // everything marked, as marking depends on both.
        selection.ResetMarks(mesh);
        selection.SetSelectMode(mesh, work.mode);
        selection.MarkAll(mesh);
        best = std::min(best, timing::Milliseconds([&] { work.run(mesh, selection); }));
    }
    return best;
}

} // namespace

int main()
{
    // Comes before the first sheet is built, so that the memory of the early rounds is already
    // kept for the later ones.
    timing::KeepFreedMemory();
    using enum SelectMode;
    // Neighboring points are 1 apart. A weld distance of 0.3 therefore finds none, while 10
    // reaches hundreds around each point.
    const Work works[] = {
        {"edge records", 20, Faces, [](auto& mesh, auto&) { RebuildHalfEdges(mesh); }},
        {"delete", 100, Faces, [](auto& mesh, auto& marks) { DeleteFaces(mesh, marks, true); }},
        {"extrude", 100, Faces, [](auto& mesh, auto& marks) { ExtrudeFaces(mesh, marks, true); }},
        {"flip", 100, Faces, [](auto& mesh, auto& marks) { FlipFaces(mesh, marks); }},
        {"detach", 100, Faces, [](auto& mesh, auto& marks) { DetachUVs(mesh, marks); }},
        {"copy", 100, Faces, [](auto& mesh, auto& marks) { WriteMeshBlock(CopyFaces(mesh, marks, {})); }},
        {"weld preview, none near", 200, Points,
         [](auto& mesh, auto& marks) { BuildWeldClusters(mesh, marks, WeldTarget::Points, 0.3); }},
        {"weld preview, many near", 200, Points,
         [](auto& mesh, auto& marks) { BuildWeldClusters(mesh, marks, WeldTarget::Points, 10); }},
    };
    // 316 by 316 makes 99,856 quads, and half the side a quarter of them. A growth near 4 means
    // time in proportion to the size, near 16 its square.
    for (const Work& work : works) {
        const double whole = Time(work, 316);
        fmt::print("{:<24} {:7.1f} ms (goal {}), growth {:.1f}\n", work.name, whole, work.goal,
                   whole / Time(work, 158));
    }
}
