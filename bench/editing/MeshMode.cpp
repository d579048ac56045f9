// What the mesh edit mode costs: a step of a drag, a click, a rectangle, and a frame. Needs a display.

#include "BenchSession.h"
#include "Timing.h"
#include "editing/CMainViewController.h"
#include "editing/SceneFiles.h"
#include "editing/mesh/CMeshSubController.h"
#include "model/objects/meshes/Mesh.h"
#include "views/BaseView.h"
#include "views/paint/WireGeometry.h"

#include <QApplication>
#include <fmt/format.h>

using namespace zelto;
using enum CommandId;

namespace {

/// A square of quads, 4 wide, in place of the scene.
Mesh& MakeSheet(EditSession& session, int side)
{
    MeshData sheet;
    for (int row = 0; row <= side; ++row) {
        for (int column = 0; column <= side; ++column) {
            // Spreads the vertices from -2 to 2 whatever the side. The 4.0 keeps the division from
            // being an integer one.
            sheet.vertices.push_back({4.0 * column / side - 2, 4.0 * row / side - 2, 0});
            // Rows and columns have side + 1 vertices, so the one above is side + 1 further on.
            // The last row and column only end the quads before them and start none.
            if (const int here = row * (side + 1) + column; row < side && column < side)
                sheet.AddFace(here, here + 1, here + side + 2, here + side + 1);
        }
    }
    // The edges are built while the sheet is still local, before it is moved into the mesh.
    sheet.BuildEdges();
    session.GetFiles().NewScene();
    auto& mesh = static_cast<Mesh&>(*session.CreateNewObject(ObjectType::Mesh));
    mesh.SetControlMesh(std::move(sheet));
    session.SelectObject(&mesh);
    return mesh;
}

// Expects a sheet to be selected and the mode to be attached to the panes. All points are marked,
// so a step moves the whole sheet, which is the dearest case.
void TimeDrag(CMeshSubController& mode, const BaseView& pane, int level)
{
    mode.OnZeltoCommand(MeshPoints);
    mode.OnZeltoCommand(MeshMarkAll);
    mode.SetEditSubdivisionLevel(level);
    mode.StartDrag(pane.GetProjection(), {});
    int step = 0;
    const double time = timing::BestMilliseconds(8, [&] {
        // Alternates between 2 and 1, so every step moves the points.
        mode.Drag({1 + ++step % 2, 0}, {});
        // The geometry to draw is built anew and thrown away, so its cost counts without any
        // painting. Above level 0 there is a second wire to build.
        for (int wire = 0; wire < (level > 0 ? 2 : 1); ++wire)
            WireGeometry(mode.GetMesh().GetWire(wire).GetMesh());
    });
    mode.EndDrag();
    fmt::print("drag step, {} quads, level {}: {:.2f} ms\n", mode.GetControlMesh().faces.size(), level, time);
}

void TimePicking(CMeshSubController& mode, BaseView& pane)
{
    const int x = pane.width() / 2, y = pane.height() / 2;
    // The first pair is spelled out because it fixes the type of the braced ones after it.
    for (const auto& [command, name] : {std::pair{MeshPoints, "points"}, {MeshEdges, "edges"}, {MeshFaces, "faces"}}) {
        mode.OnZeltoCommand(command);
        // Half the side of the rectangle in pixels: 4 stands for a click, 100 for a rectangle of
        // 200 by 200.
        const auto time = [&](int reach) {
            return timing::BestMilliseconds(6, [&] {
                mode.MarkInRect(pane, {x - reach, y - reach, x + reach, y + reach});
            });
        };
        // The count is read after the command has switched the mode, so it is that of the points,
        // edges or faces being picked.
        fmt::print("{} {}: click {:.2f} ms, rectangle {:.2f} ms\n", mode.GetSelection().GetElementCount(), name,
                   time(4), time(100));
    }
}

} // namespace

int main(int argc, char** argv)
{
    BenchSession<QApplication> bench(argc, argv);
    EditSession& session = bench.session;
    CMeshSubController mode(session);
    CMainViewController panes(session);
    panes.resize(1200, 800);
    panes.show();
    QApplication::processEvents();
    BaseView& pane = panes.GetViewByIndex(0);
    // The sheet lies flat at height 0, so it has to be seen from above. From the side it would be
    // a single line.
    pane.SetViewType(ViewType::Top);
    // Leaves a small margin around the sheet, which ends at -2 and 2.
    pane.FitWindow(Vector3(-2.2), Vector3(2.2));

    // 2,500 and 10,000 quads, so a cost in proportion to the size grows fourfold between the two.
    for (const int side : {50, 100}) {
        MakeSheet(session, side);
        // Repeated after each new sheet, as MakeSheet replaces the scene and the selection that
        // the mode worked on.
        panes.SetSubController(mode);
        TimeDrag(mode, pane, 0);
        TimeDrag(mode, pane, 2);
    }
    // 317 by 317 makes 100,489 quads.
    MakeSheet(session, 317);
    panes.SetSubController(mode);
    TimePicking(mode, pane);

    for (const CommandId style : {PaneWireframe, PaneSolid}) {
        const auto timeFrame = [&] {
            // Sets the style before each series, so both figures compare frames of the same kind.
            pane.ViewPopupPress(style);
            return timing::BestMilliseconds(10, [&] { pane.grabFramebuffer(); });
        };
        MakeSheet(session, 100);
        // Taken on the fresh sheet before the mode is attached. The order matters, as this is the
        // divisor of the printed ratio.
        const double outside = timeFrame();
        panes.SetSubController(mode);
        mode.OnZeltoCommand(MeshMarkAll);
        const double inside = timeFrame();
        fmt::print("{} frame, 10000 marked faces: {:.2f} ms, {:.2f} times that outside the mode\n",
                   style == PaneSolid ? "solid" : "wireframe", inside, inside / outside);
    }
}
