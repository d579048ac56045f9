// What drags and copies cost in large scenes. Panes are held against those that draw everything, steps of a mesh drag
// against making its geometry anew, and copies against a plain copy of the mesh in memory. The figures are processor
// seconds of the main thread, so that other programs disturb them less. Needs a display: without one, run it under
// xvfb-run.

#include "BenchSession.h"
#include "Timing.h"
#include "editing/CMainViewController.h"
#include "editing/SceneFiles.h"
#include "editing/mesh/CMeshSubController.h"
#include "model/AllObjects.h"
#include "model/CZeltoDoc.h"
#include "views/BaseView.h"
#include "views/paint/GeometryCache.h"

#include <QApplication>
#include <QMouseEvent>
#include <fmt/format.h>

using namespace zelto;

namespace {

// Few rounds, since a single one can redraw several panes of a very large scene.
constexpr int kRounds = 5;

/// Of the cheapest round.
template <class Work>
double Measure(Work&& work)
{
    double best = std::numeric_limits<double>::infinity();
    for (int round = 0; round < kRounds; ++round) {
        // Processor time of this thread: time spent waiting, or used by other threads, does not
        // show up in it.
        const double start = timing::ProcessorSeconds();
        work();
        best = std::min(best, timing::ProcessorSeconds() - start);
    }
    return best;
}

// The last argument is the yardstick in seconds and must not be 0. With 0.05 s against 0.2 s the
// line shows 0.25.
void Print(const std::string& what, double seconds, double everything)
{
    fmt::print("{:<56}{:7.3f} s, {:5.2f} of {:.3f} s\n", what, seconds, seconds / everything, everything);
}

// Both measurements share one session, one mesh mode and one set of panes, and each begins with a
// new scene. The mesh mode is attached only in the second, so the order in main keeps it out of
// the first.
class LargeScenes {
public:
    LargeScenes(int& argc, char** argv) : m_bench(argc, argv)
    {
        m_panes.resize(1100, 780);
        m_panes.show();
        // The panes have to be shown and sized before frames are grabbed from them.
        QApplication::processEvents();
    }

    void MeasureManyObjects()
    {
        constexpr int kSide = 30;
        m_session.GetFiles().NewScene();
        m_session.CreateNewObject(ObjectType::Camera);
        // Lives until the end of the method, so the measured drag steps run inside it as well as
        // the filling.
        const EditSession::Batch batch(m_session);
        CZeltoDoc& document = m_session.GetDocument();
        for (int i = 0; i < kSide * kSide * kSide; ++i) {
            auto sphere = std::make_unique<Sphere>(document);
            sphere->SetScale(Vector3(0.4));
            // Integer division turns i into a place in the grid: 31 becomes (1, 1, 0) and lands at
            // (-20.5, -20.5, -22). The grid runs from -22 to 21.5 along each axis, and so lies
            // roughly around the origin.
            sphere->SetTranslate(Vector3(i % kSide, i / kSide % kSide, i / kSide / kSide) * 1.5 - Vector3(22));
            document.GiveUniqueName(*sphere, fmt::format("Sphere{}", i));
            document.AddTail(std::move(sphere));
        }
        // The spheres went straight into the document and not through the session, so matrices and
        // colors are brought up to date here, once for all of them, before anything is painted.
        document.UpdateAllMatrices();
        document.ResolveAllColors();
        Object& dragged = *document.GetObjectList()[9];
        m_session.SelectObject(&dragged);
        // Steps add up over both settings of the shortcuts: 8 rounds each make 16 steps, or 1.6
        // units in all.
        CompareShortcuts("Dragging one of 27,000 objects, a step", [&] {
            m_session.Edit(&dragged, Change::Transform,
                           [&] { dragged.SetTranslate(dragged.GetTranslate() + Vector3(0.1, 0, 0)); });
            Paint();
        });

        BaseView& top = m_panes.GetViewByIndex(1);
        // A copy, which collects the panning. The pane sees each step only through SetWorldWindow.
        PaneProjection projection = top.GetProjection();
        // A window around the origin, small beside the grid, so that most spheres lie outside the
        // pane.
        projection.FitWindow(Vector3(-3), Vector3(3));
        CompareShortcuts("Panning a pane that shows 1 in 80 of them, a step", [&] {
            projection.Pan({2, 1});
            top.SetWorldWindow(projection.window);
            top.grabFramebuffer();
        });
    }

    void MeasureDenseMesh()
    {
        m_session.GetFiles().NewScene();
        m_session.CreateNewObject(ObjectType::Camera);
        auto& mesh = static_cast<Mesh&>(*m_session.CreateNewObject(ObjectType::Mesh));
        // 660 rows of 660 quads, two triangles each, make 871,200 triangles.
        mesh.SetControlMesh(MakeBumpyBall(660));
        m_session.Edit(&mesh, Change::Transform, [&] { mesh.SetScale(Vector3(15)); });
        m_session.SelectObject(&mesh);
        Paint();
        // The yardstick for copying and for pressing the mouse: the bare cost of duplicating the
        // mesh data.
        const double plainCopy = Measure([&] { const MeshData copy = mesh.GetControlMesh(); });
        Print("Copying a mesh of 870,000 triangles", Measure([&] { m_session.GetFiles().CopyObject(mesh); }),
              plainCopy);

        m_panes.SetSubController(m_mode);
        BaseView& front = m_panes.GetViewByIndex(0);
        const QPoint middle = front.rect().center();
        m_mode.OnZeltoCommand(CommandId::MeshFaces);
        // The frames below are measured with nothing marked, so that drawing marks does not add to
        // them.
        m_mode.OnZeltoCommand(CommandId::MeshUnmarkAll);
        CompareShortcuts("A frame of a pane that edits it", [&] { front.grabFramebuffer(); });
        // Marks what lies within 4 pixels of the middle. The drags start at that same point, and
        // so on the marked faces.
        m_mode.MarkInRect(front, {middle.x() - 4, middle.y() - 4, middle.x() + 4, middle.y() + 4});
        const PaneProjection view = front.GetProjection();
        MeasureFaceDrag(mesh, view, middle, "", plainCopy);
        m_mode.OnZeltoCommand(CommandId::MeshMoveAlongNormal);
        MeasureFaceDrag(mesh, view, middle, " along its normal", plainCopy);
    }

private:
    /// Drawing takes most of the time and is left out here.
    void MeasureFaceDrag(const Mesh& mesh, const PaneProjection& view, QPoint middle, const std::string& way,
                         double plainCopy)
    {
        // No step comes between start and end, so only the preparation of a drag is counted and
        // the mesh stays where it is.
        const double press = Measure([&] {
            m_mode.StartDrag(view, middle);
            m_mode.EndDrag();
        });
        Print("Pressing the mouse to move a face" + way, press, plainCopy);
        GeometryCache geometry;
        int step = 0;
        const auto drag = [&] {
            // The offset runs through 2, 3, 4, 5, 1 and begins again. Two steps in a row never
            // share a position, and the face stays near its start.
            m_mode.Drag(middle + QPoint(1 + ++step % 5, 0), {});
            m_session.Flush();
            geometry.Prune();
            geometry.Get(mesh.GetFirstWire());
        };
        m_mode.StartDrag(view, middle);
        // One step outside the timing fills the cache, so that the next figure holds only what a
        // further step costs.
        drag();
        const double further = Measure(drag);
        const double anew = Measure([&] {
            // An empty cache forces the geometry to be made from nothing. The step itself is part
            // of this figure too, which makes the two comparable.
            geometry = GeometryCache();
            drag();
        });
        m_mode.EndDrag();
        Print("Moving it" + way + ", a further step", further, anew);
    }

    /// Each face shows its own light, as in a scan.
    static MeshData MakeBumpyBall(int side)
    {
        MeshData ball;
        // One more row of vertices than of faces, as the last row closes the bottom. Columns need
        // no extra one, because they wrap around.
        for (int row = 0; row <= side; ++row) {
            for (int column = 0; column < side; ++column) {
                const double u = 2.0 * std::numbers::pi * column / side, v = std::numbers::pi * row / side;
                const double radius = 1.0 + 0.1 * std::sin(9 * u) * std::sin(7 * v) + 0.01 * std::sin(60 * u + 80 * v);
                ball.vertices.push_back(Vector3(std::cos(u) * std::sin(v), std::sin(u) * std::sin(v), std::cos(v)) *
                                        radius);
                // The last row has no row below it to connect to.
                if (row == side)
                    continue;
                // The remainder leads from the last column back to the first: with 660 columns,
                // column 659 is joined to column 0. Without it the ball would have an open seam.
                const int here = row * side + column, next = row * side + (column + 1) % side;
                ball.AddFace(here, here + side, next + side);
                ball.AddFace(here, next + side, next);
            }
        }
        ball.ComputeNormals();
        ball.BuildEdges();
        return ball;
    }

    void Paint()
    {
        // Pending changes are passed on first, so that the frames show them and their cost is
        // counted with the painting.
        m_session.Flush();
        for (int index = 0; index < m_panes.GetViewCount(); ++index)
            m_panes.GetViewByIndex(index).grabFramebuffer();
    }

    template <class Work>
    void CompareShortcuts(const char* what, Work&& work)
    {
        const auto measure = [&](Shortcuts shortcuts) {
            for (int index = 0; index < m_panes.GetViewCount(); ++index)
                m_panes.GetViewByIndex(index).SetShortcuts(shortcuts);
            // Rounds outside the timing, so that anything prepared after the switch of shortcuts
            // is not charged to the measured ones.
            for (int round = 0; round < 3; ++round)
                work();
            return Measure(work);
        };
        // Drawing everything is measured first and serves as the yardstick for the same work with
        // shortcuts.
        const double everything = measure(Shortcuts::Never);
        Print(what, measure(Shortcuts::WherePaying), everything);
    }

    // Must stay the first member. It holds the QApplication, which has to exist before the panes
    // and be destroyed after them, and the other members refer to its session.
    BenchSession<QApplication> m_bench;
    EditSession& m_session = m_bench.session;
    CMeshSubController m_mode{m_session};
    CMainViewController m_panes{m_session};
};

} // namespace

int main(int argc, char** argv)
{
    LargeScenes scenes(argc, argv);
    scenes.MeasureManyObjects();
    scenes.MeasureDenseMesh();
}
