// Cuts whose faces are flush, against the same cuts when the faces miss each other; and CSG objects that are evaluated:
// a plate with many holes, and a merge against a union. It runs on memory that is in use already.

#include "Timing.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/settings/GlobalState.h"
#include "geometry/MeshCsg.h"
#include "model/AllObjects.h"
#include "model/CZeltoDoc.h"
#include "model/csg/WireTriangles.h"
#include "model/wires/Shapes.h"

#include <QTemporaryDir>
#include <cstdio>
#include <functional>
#include <random>

using namespace zelto;

namespace {

// Two kinds of measurement. `CompareCuts` calls `MeshCsg` directly on triangle solids: `Compare`
// has the second solid made twice, sunk by 0 and by this distance, and relates the two times.
// `EvaluatePlate` and `EvaluateBalls` go through `TimeEvaluation`, which sets up a document with
// one CSG object, has a callback fill it and times a single evaluation.
constexpr double kMiss = 0.01;

/// Stands on the ground, one unit long each way.
MeshData MakeDividedBox(int count)
{
    MeshData box;
    const MeshData cube = MakeCube();
    for (const WireFace& face : cube.faces) {
        // Takes the corners of the cube from -1..1 to 0..1: -1 / 2 + 0.5 is 0, and 1 / 2 + 0.5 is
        // 1.
        const auto at = [&](int corner) { return cube.vertices[face.vertices[corner]] / 2 + Vector3(0.5); };
        // Steps along the two edges that meet at corner 0, each a `count`-th of the edge.
        const Vector3 u = (at(1) - at(0)) / count, v = (at(3) - at(0)) / count;
        for (int index = 0; index < count * count; ++index) {
            // The remainder is the column and the quotient the row: with a count of 148, index 150
            // is column 2 of row 1.
            const Vector3 start = at(0) + u * (index % count) + v * (index / count);
            const int first = static_cast<int>(box.vertices.size());
            // Each cell brings its own four vertices, so neighbours agree in position but share no
            // index.
            box.vertices.insert(box.vertices.end(), {start, start + u, start + u + v, start + v});
            box.AddFace(first, first + 1, first + 2, first + 3);
        }
    }
    return box;
}

SolidTriangles Place(const MeshData& mesh, const Vector3& scale, const Vector3& place)
{
    SolidTriangles triangles;
    AppendTriangles(triangles, mesh, MatCompose(scale, {}, place));
    return triangles;
}

double Time(unsigned flags, const SolidTriangles& a, const SolidTriangles& b)
{
    return timing::BestMilliseconds(5, [&] {
        // New in each round, so that no round starts with the result of the one before.
        SolidTriangles out;
        MeshCsg({.flags = flags, .threads = CsgThreads::One}, a, b, out);
    });
}

/// `make` gets the height by which the second solid is sunk into the first.
template <class Make>
void Compare(const char* label, unsigned flags, const SolidTriangles& first, Make make)
{
    const double flush = Time(flags, first, make(0.0)), missing = Time(flags, first, make(kMiss));
    std::printf("%-34s %8.1f ms, %5.2f of the time when they miss\n", label, flush, flush / missing);
}

void CompareCuts()
{
    // Reaches from -1 to 0 in height, so a box that is sunk by 0 stands exactly on its top; sunk
    // by 0.01, its bottom lies inside the plate.
    const SolidTriangles plate = Place(MakeCube(), {2, 2, 0.5}, {0, 0, -0.5});
    const MeshData box = MakeDividedBox(148);
    Compare("a finely divided box on a plate", CsgFlag::Union, plate, [&](double sunk) {
        return Place(box, Vector3(1), {0.013, 0.017, -sunk});
    });

    const MeshData rod = MakeCone(1024, 1, 1);
    Compare("a rod that ends flush in a cylinder", CsgFlag::Difference, Place(rod, Vector3(1), {}), [&](double sunk) {
        // Halved and raised by 0.5, a top at height 1 comes back to 1, flush with the outer
        // cylinder. With 0.01 added it ends at 1.01, outside.
        return Place(rod, Vector3(0.5), {0.13, 0.07, 0.5 + sunk});
    });

    constexpr int kRow = 40;
    const MeshData drill = MakeCone(24, 0.3, 0.3);
    Compare("a plate with 1,600 holes", CsgFlag::Difference, Place(MakeCube(), {kRow, kRow, 0.5}, {kRow, kRow, 0.5}),
            [&](double sunk) {
                SolidTriangles drills;
                for (int hole = 0; hole < kRow * kRow; ++hole) {
                    // Centres lie 2 apart at odd coordinates: hole 41 is column 1 of row 1, at (3,
                    // 3). The last one is at (79, 79) on a plate that reaches from 0 to 80.
                    const Vector3 place(2 * (hole % kRow) + 1, 2 * (hole / kRow) + 1, -sunk);
                    // Stretched by twice the depth and lowered by it once, the drill stands out
                    // equally at both ends: with 0.01 it reaches from -0.01 to 1.01.
                    AppendTriangles(drills, drill, MatCompose({2, 2, 1 + 2 * sunk}, {}, place));
                }
                return drills;
            });
}

using AddMember = std::function<void(std::unique_ptr<Object>, const Vector3& scale, const Vector3& place)>;

/// In seconds. `fill` adds the members.
double TimeEvaluation(const char* label, CsgOperation operation,
                      const std::function<void(CZeltoDoc&, const AddMember&)>& fill)
{
    // Declared first, so that the folder is removed only after the document and the settings that
    // use it are gone.
    const QTemporaryDir temporary;
    qputenv("XDG_CONFIG_HOME", temporary.path().toUtf8());
    GlobalState state(temporary.path().toStdString() + "/");
    // The same number of sides as the drills in `CompareCuts`. It is set before any member exists.
    state.WireframeDivs.at(WireDivs::Cylinder) = 24;
    UserInterface user;
    FileSelector files(state, user);
    const SceneContext context{state, files, user};
    CZeltoDoc document(context);
    CSG& csg = static_cast<CSG&>(*document.AddTail(std::make_unique<CSG>(document)));
    csg.SetOperation(operation);
    fill(document, [&](std::unique_ptr<Object> member, const Vector3& scale, const Vector3& place) {
        member->SetScale(scale);
        member->SetTranslate(place);
        // The matrix has to follow the new scale and translation before the member is handed over.
        member->UpdateMatrix();
        csg.AddObject(std::move(member));
    });
    const double time = timing::Seconds([&] { csg.Evaluate(); });
    std::printf("Evaluate: %s %.2f s, %zu faces\n", label, time, csg.GetCurrentWire().GetMesh().faces.size());
    return time;
}

void EvaluatePlate()
{
    TimeEvaluation("a plate less 2,025 cylinders", CsgOperation::Difference, [](CZeltoDoc& document, const auto& add) {
        constexpr int kRow = 45;
        add(std::make_unique<Cube>(document), {kRow, kRow, 0.5}, {kRow, kRow, 0.5});
        for (int hole = 0; hole < kRow * kRow; ++hole) {
            // 45 * 45 = 2,025 cylinders, spaced as the holes above, on a plate from 0 to 90.
            add(std::make_unique<Cylinder>(document), {0.6, 0.6, 1},
                {2.0 * (hole % kRow) + 1, 2.0 * (hole / kRow) + 1, 0});
        }
    });
}

void EvaluateBalls()
{
    const auto addBalls = [](CZeltoDoc& document, const auto& add) {
        // The fixed seed gives the union and the merge the very same balls. Coordinates run from 0
        // to 9.99 in steps of 0.01, and the braces below fix the order of the three calls.
        std::mt19937 random(1);
        const auto any = [&] { return random() % 1000 / 100.0; };
        for (int ball = 0; ball < 600; ++ball)
            add(std::make_unique<Sphere>(document), Vector3(1), {any(), any(), any()});
    };
    const double joined = TimeEvaluation("the union of 600 balls that overlap", CsgOperation::Union, addBalls);
    const double merged = TimeEvaluation("their merge", CsgOperation::Merge, addBalls);
    std::printf("%.2f of the time of the union\n", merged / joined);
}

} // namespace

int main()
{
    timing::KeepFreedMemory();
    CompareCuts();
    EvaluatePlate();
    EvaluateBalls();
}
