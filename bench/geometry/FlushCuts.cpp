// Cuts whose faces are flush, against the same cuts when the faces miss each other; and a plate that is drilled through
// by evaluating its CSG object. It runs on memory that is in use already.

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

using namespace zelto;

namespace {

constexpr double kMiss = 0.01;

/// Stands on the ground, one unit long each way.
MeshData MakeDividedBox(int count)
{
    MeshData box;
    const MeshData cube = MakeCube();
    for (const WireFace& face : cube.faces) {
        const auto at = [&](int corner) { return cube.vertices[face.vertices[corner]] / 2 + Vector3(0.5); };
        const Vector3 u = (at(1) - at(0)) / count, v = (at(3) - at(0)) / count;
        for (int index = 0; index < count * count; ++index) {
            const Vector3 start = at(0) + u * (index % count) + v * (index / count);
            const int first = static_cast<int>(box.vertices.size());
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
    const SolidTriangles plate = Place(MakeCube(), {2, 2, 0.5}, {0, 0, -0.5});
    const MeshData box = MakeDividedBox(148);
    Compare("a finely divided box on a plate", CsgFlag::Union, plate, [&](double sunk) {
        return Place(box, Vector3(1), {0.013, 0.017, -sunk});
    });

    const MeshData rod = MakeCone(1024, 1, 1);
    Compare("a rod that ends flush in a cylinder", CsgFlag::Difference, Place(rod, Vector3(1), {}), [&](double sunk) {
        return Place(rod, Vector3(0.5), {0.13, 0.07, 0.5 + sunk});
    });

    constexpr int kRow = 40;
    const MeshData drill = MakeCone(24, 0.3, 0.3);
    Compare("a plate with 1,600 holes", CsgFlag::Difference, Place(MakeCube(), {kRow, kRow, 0.5}, {kRow, kRow, 0.5}),
            [&](double sunk) {
                SolidTriangles drills;
                for (int hole = 0; hole < kRow * kRow; ++hole) {
                    const Vector3 place(2 * (hole % kRow) + 1, 2 * (hole / kRow) + 1, -sunk);
                    AppendTriangles(drills, drill, MatCompose({2, 2, 1 + 2 * sunk}, {}, place));
                }
                return drills;
            });
}

void EvaluatePlate()
{
    constexpr int kRow = 45;
    const QTemporaryDir temporary;
    qputenv("XDG_CONFIG_HOME", temporary.path().toUtf8());
    GlobalState state(temporary.path().toStdString() + "/");
    state.WireframeDivs.at(WireDivs::Cylinder) = 24;
    UserInterface user;
    FileSelector files(state, user);
    const SceneContext context{state, files, user};
    CZeltoDoc document(context);
    CSG& csg = static_cast<CSG&>(*document.AddTail(std::make_unique<CSG>(document)));
    csg.SetOperation(CsgOperation::Difference);
    const auto add = [&](std::unique_ptr<Object> member, const Vector3& scale, const Vector3& place) {
        member->SetScale(scale.x, scale.y, scale.z);
        member->SetTranslate(place.x, place.y, place.z);
        member->UpdateMatrix();
        csg.AddObject(std::move(member));
    };
    add(std::make_unique<Cube>(document), {kRow, kRow, 0.5}, {kRow, kRow, 0.5});
    for (int hole = 0; hole < kRow * kRow; ++hole)
        add(std::make_unique<Cylinder>(document), {0.6, 0.6, 1}, {2.0 * (hole % kRow) + 1, 2.0 * (hole / kRow) + 1, 0});
    const double time = timing::Seconds([&] { csg.Evaluate(); });
    std::printf("Evaluate: a plate less %d cylinders %.2f s, %zu faces\n", kRow * kRow, time,
                csg.GetCurrentWire().GetMesh().faces.size());
}

} // namespace

int main()
{
    timing::KeepFreedMemory();
    CompareCuts();
    EvaluatePlate();
}
