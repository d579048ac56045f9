// What duplicating, grouping and layers cost in the real window as the scene grows, with the Select tab and the
// browser shown and without them. The panes are switched off, so the figures are without their painting; they are
// milliseconds of processor time. Needs a display. Usage: structure <home folder>

#include "Timing.h"
#include "WindowWithoutPanes.h"
#include "dialogs/prompts/CSelectBrowserDlg.h"
#include "editing/SceneFiles.h"
#include "editing/browser/CTreeWindow.h"
#include "editing/structure/DuplicateOptions.h"
#include "editing/structure/SceneStructure.h"
#include "model/CZeltoDoc.h"
#include "model/objects/groups/Group.h"
#include "views/layout/PaneArrangement.h"

#include <QAbstractButton>
#include <QApplication>
#include <QTimer>

#include <fmt/format.h>

using namespace zelto;

namespace {

// Each figure comes from `Measure`, which does a piece of work and then runs an event loop, so
// that what the work posts is counted with it. `MeasureBulk` times duplicating, undoing and
// merging many copies of one cube; `MeasureGroup` times selecting a large group, a layer command
// and adding members through the chooser. Both begin with a new scene, since all runs share the
// one window that `main` is given.
constexpr int kSettleMilliseconds = 300;

double Now()
{
    return 1000 * timing::ProcessorSeconds();
}

/// With all that the work posts; waiting for it takes no processor time.
double Measure(const std::function<void()>& work)
{
    const double start = Now();
    work();
    QEventLoop loop;
    // The timer starts once the work has returned, so events that arrive within the next 300 ms
    // still count.
    QTimer::singleShot(kSettleMilliseconds, &loop, &QEventLoop::quit);
    loop.exec();
    return Now() - start;
}

void MeasureBulk(CMainFrame& frame, int count, bool shown, const std::string& file)
{
    EditSession& session = frame.GetView().GetEditor();
    session.GetFiles().NewScene();
    Object& cube = *session.CreateNewObject(ObjectType::Cube);
    // The result is dropped on purpose: this only lets the change of tab settle, so that it is not
    // charged to the duplicating below.
    Measure([&] {
        session.SelectObject(&cube);
        frame.GetCommands().Execute(shown ? CommandId::SelectTab : CommandId::ModifyTab);
        ViewController& panes = frame.GetView().GetMainViewController();
        panes.GetArrangement().CoverPane(shown ? &panes.GetViewByIndex(0) : nullptr);
    });
    const DuplicateOptions options{.copies = count, .translation = {true, false, {2, 0, 0}}};
    const double duplicate = Measure([&] { session.SelectObject(SceneStructure(session).Duplicate(cube, options)); });
    // Written before the undo, while the copies are in the scene, because the merge reads them
    // from this file.
    Measure([&] { session.GetFiles().SaveSceneCopy(file); });
    const double undo = Measure([&] { session.Undo(); });
    const double merge = Measure([&] { session.GetFiles().MergeScene(file); });
    fmt::print("{:6} copies, tab and browser {:6}  duplicate {:6.1f}  undo {:6.1f}  merge {:6.1f}\n", count,
               shown ? "shown" : "hidden", duplicate, undo, merge);
}

void MeasureGroup(CMainFrame& frame, int count)
{
    constexpr int kAdded = 5;
    EditSession& session = frame.GetView().GetEditor();
    const SceneStructure structure(session);
    session.GetFiles().NewScene();
    structure.SetLayers({{Layer::kNoId, "Layer", 0xff0000}});
    Object& cube = *session.CreateNewObject(ObjectType::Cube);
    structure.SetLayersOf(cube, {0});
    // These five copies are made before the cube joins the group, so they stay outside as
    // candidates for the chooser. The later `count - 1` copies and the cube itself make up the
    // members: 2,499 + 1 = 2,500.
    structure.Duplicate(cube, {.copies = kAdded});
    Group& group = *session.CreateNewObject(ObjectType::Group)->AsGroup();
    structure.AddObjectToGroup(cube, group);
    structure.Duplicate(cube, {.copies = count - 1, .attach = true});
    Measure([&] { frame.GetCommands().Execute(CommandId::ModifyTab); });

    const double select = Measure([&] { session.SelectObject(&group); });
    const double toggle = Measure([&] { frame.GetCommands().Execute(CommandId::ToggleLayer1); });
    double open = Now(), add = 0.0;
    // Queued before the click, so that it runs in the event loop of the open chooser. It has to be
    // done before the print below, which reads `open` and `add`.
    QTimer::singleShot(0, [&] {
        auto& chooser = *frame.findChild<CSelectBrowserDlg*>();
        // No work of its own: it waits until all that the opening posted is done, which then
        // counts in `open`.
        Measure([] {});
        open = Now() - open;
        for (int i = 0; i < kAdded; ++i) {
            Measure([&] { chooser.Choose(session.GetDocument().GetObjectList().back().get()); });
            // Choosing is not counted, only accepting; a fifth of each makes `add` the mean of the
            // five.
            add += Measure([&] { chooser.accept(); }) / kAdded;
        }
        chooser.reject();
    });
    for (QAbstractButton* button : frame.findChildren<QAbstractButton*>("add")) {
        if (button->isVisible())
            button->click();
    }
    fmt::print("{:6} members  select {:6.1f}  toggle layer {:6.1f}  open chooser {:6.1f}  add {:6.1f}\n", count, select,
               toggle, open, add);
}

} // namespace

int main(int argc, char** argv)
{
    return MeasureWithoutPanes(argc, argv, [](CMainFrame& frame) {
        // Outlives all runs, which write the same file in turn.
        const QTemporaryDir folder;
        for (const bool shown : {false, true}) {
            for (const int count : {2500, 10000})
                MeasureBulk(frame, count, shown, folder.filePath("scene.mdl").toStdString());
        }
        for (const int count : {2500, 10000})
            MeasureGroup(frame, count);
    });
}
