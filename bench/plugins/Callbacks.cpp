// What a plugin pays in the real window for creating many objects and for walking over them, at a quarter of the size
// and at the whole. The panes are switched off; the figures are processor time. Needs a display.
// Usage: plugin_callbacks <home folder>

#include "plugins/callbacks/Callbacks.h"
#include "WindowWithoutPanes.h"
#include "editing/SceneFiles.h"

#include "editing/CMainViewController.h"
#include "model/CZeltoDoc.h"

#include <QApplication>

#include <ctime>

using namespace zelto;

namespace {

/// The best of three rounds, in milliseconds.
double TimeOf(const std::function<void()>& prepare, const std::function<void()>& work)
{
    // Infinity makes sure that the first round replaces it.
    double best = std::numeric_limits<double>::infinity();
    for (int round = 0; round < 3; ++round) {
        // Whatever prepare does or posts is finished before the clock starts, so none of it counts
        // as work.
        prepare();
        QApplication::processEvents();
        // std::clock counts processor time of the whole process, so time spent waiting does not
        // enter the figure.
        const std::clock_t start = std::clock();
        work();
        best = std::min(best, 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
    }
    return best;
}

void CreateSpheres(const ZeltoSceneTable& scene, int count)
{
    // Redrawing is suspended before the first object and asked for once after the last, so the
    // figure does not hold a request for each object.
    scene.RedrawViews(ZELTO_REDRAW_SUSPEND);
    for (ZeltoObject sphere = nullptr; count > 0; --count) {
        // A scene with objects missing would give a time that is too short, so a failure ends the
        // program.
        if (scene.CreateSceneObject(ZELTO_TYPE_SPHERE, nullptr, &sphere) != ZELTO_OK)
            std::abort();
    }
    scene.RedrawViews(ZELTO_REDRAW_MATRICES | ZELTO_REDRAW_TREES);
    // This belongs to the timed work: events that the redraw request has posted are paid for here.
    QApplication::processEvents();
}

void ReadAllObjects(const ZeltoSceneTable& scene, int count)
{
    ZeltoIterator iterator = nullptr;
    ZeltoObject object = nullptr;
    ZeltoObjectInfo info{};
    // Size and version are filled in before the first call, and the one record then serves for all
    // objects.
    info.size = sizeof info;
    info.version = ZELTO_OBJECT_INFO_VERSION;
    scene.CreateIterator(ZELTO_SCOPE_OBJECTS, &iterator);
    // The scene must hold at least `count` objects, as an index past the last would not return
    // ZELTO_OK and would abort.
    for (int index = 0; index < count; ++index) {
        if (scene.IteratorNext(iterator, index, &object) != ZELTO_OK || scene.GetObjectInfo(object, &info) != ZELTO_OK)
            std::abort();
    }
    scene.FreeIterator(iterator);
}

void Compare(const char* what, int count, const std::function<double(int)>& measure)
{
    // For 20000 the sizes are 5000 and 20000. Linear cost gives about 4: 40 ms and 168 ms print as
    // 4.20.
    const double quarter = measure(count / 4), whole = measure(count);
    fmt::print("{}: {} in {:.0f} ms, {} in {:.0f} ms: {:.2f} times (goal: at most 4.5)\n", what, count / 4, quarter,
               count, whole, whole / quarter);
}

} // namespace

int main(int argc, char** argv)
{
    return MeasureWithoutPanes(argc, argv, [](CMainFrame& frame) {
        EditSession& session = frame.GetView().GetMainViewController().GetSession();
        ZeltoSceneTable scene{};
        FillCallbacks(scene);

        // NewScene belongs to the preparation, so each of the three rounds creates its spheres in
        // an empty scene and not on top of the previous ones.
        Compare("created", 20000, [&](int count) {
            return TimeOf([&] { session.GetFiles().NewScene(); }, [&] { CreateSpheres(scene, count); });
        });
        Compare("iterated", 100000, [&](int count) {
            // The cubes go straight into the document, not through the plugin table, and outside
            // the timed part, so that walking over them is all that is measured.
            const auto fill = [&] {
                session.GetFiles().NewScene();
                for (int index = 0; index < count; ++index)
                    session.GetDocument().AddTail(session.GetDocument().MakeObject(ObjectType::Cube));
            };
            return TimeOf(fill, [&] { ReadAllObjects(scene, count); });
        });
    });
}
