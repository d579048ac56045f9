// What editing costs beside the painting, with the object pages and the tree of objects on the screen.
// Needs a display, or QT_QPA_PLATFORM=offscreen.

#include "BenchSession.h"
#include "Timing.h"
#include "controls/commands/CommandSet.h"
#include "dialogs/panel/CPropertyPageMainModify.h"
#include "dialogs/panel/CPropertyPageMainSelect.h"
#include "editing/SceneFiles.h"
#include "editing/modes/CSubController.h"
#include "model/CZeltoDoc.h"
#include "views/projection/PaneProjection.h"

#include <QApplication>

#include <fmt/format.h>

using namespace zelto;

namespace {

/// Milliseconds for one round, with everything that it posts.
double Measure(const std::function<void(int)>& round, int rounds = 100)
{
    const auto allRounds = [&] {
        for (int i = 0; i < rounds; ++i) {
            round(i);
            // Part of the round, as widgets often put off their updates by posting events. Without
            // it, those updates would pile up and be missing from the figure.
            QCoreApplication::processEvents();
        }
    };
    // An average and not the best round, so occasional slow rounds count too: 250 ms for 100
    // rounds gives 2.5.
    return timing::Milliseconds(allRounds) / rounds;
}

// The count must be at least 100, because the selection below walks back over the last 100
// objects.
void Run(EditSession& session, int count, const std::string& file)
{
    session.GetFiles().NewScene();
    CZeltoDoc& document = session.GetDocument();
    for (int i = 0; i < count; ++i) {
        Object& object = *document.AddTail(document.MakeObject(i % 2 ? ObjectType::Cube : ObjectType::Torus));
        document.GiveUniqueName(object, fmt::format("Part{}", i));
    }
    // The pages and the tree stay open until the end of the run, so the later edits also pay for
    // keeping them up to date.
    CommandSet commands;
    CPropertyPageMainModify pages(session, commands);
    CPropertyPageMainSelect tree(session, commands);
    pages.show();
    tree.show();

    // Takes another object in each round: among 100 of them from index 99 down to 0. The last one
    // selected is still selected when the drag starts.
    const double select = Measure([&](int i) { session.SelectObject(document.GetObjectList()[count - 1 - i].get()); });
    CSubController mode(session);
    mode.StartDrag(PaneProjection{}, {});
    // The pointer goes to (1, 0), (2, 1) and so on, so no step repeats the position before it.
    const double drag = Measure([&](int i) { mode.Drag({i + 1, i}, {}); });
    // The drag is finished before objects are created and undone.
    mode.EndDrag();
    const double create = Measure([&](int) { session.CreateNewObject(ObjectType::Sphere); });
    // As many undos as there were creations just before, so this must stay right after them.
    const double undo = Measure([&](int) { session.Undo(); });
    session.GetFiles().SaveSceneCopy(file);
    // One round only. Opening comes before merging, so that the merge starts from the scene as
    // saved.
    const double open = Measure([&](int) { session.GetFiles().OpenScene(file); }, 1);
    // A second round would merge into a scene that the first had already enlarged, and the average
    // would mix two sizes.
    const double merge = Measure([&](int) { session.GetFiles().MergeScene(file); }, 1);
    fmt::print("{:>8} {:>10.2f} {:>10.2f} {:>10.2f} {:>10.2f} {:>10.0f} {:>10.0f}\n", count, select, drag, create, undo,
               open, merge);
}

} // namespace

int main(int argc, char** argv)
{
    BenchSession<QApplication> bench(argc, argv);
    EditSession& session = bench.session;
    // Raises the undo limit before the first run, so that the hundred undos have steps to take
    // back.
    bench.preferences.Change([](GlobalState& state) { state.UndoBufferSize = UndoStack::kMaxCapacity; });

    fmt::print("{:>8} {:>10} {:>10} {:>10} {:>10} {:>10} {:>10}  (ms)\n", "objects", "select", "drag step", "create",
               "undo", "open", "merge");
    for (const int count : {100, 1000, 10000})
        Run(session, count, bench.folder.filePath("scene.mdl").toStdString());
}
