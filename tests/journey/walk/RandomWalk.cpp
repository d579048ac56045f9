/*
 * Takes random steps through the program: each one picks a window, makes one weighted move in it
 * and lets the program settle. Run does this in rounds and checks the scene after each. Dialogs
 * and popups are noticed by the event filter and worked by Visit, whose steps run nested inside
 * the one that opened them and count towards the same total. The choices made here come from
 * m_dice, so the order in which it is asked is part of what a seed repeats.
 */
#include "journey/walk/RandomWalk.h"

#include "TextureEd/CDlgTextureEditor.h"
#include "foundation/files/Paths.h"
#include "foundation/text/QtText.h"
#include "journey/ExamplePlugins.h"
#include "journey/walk/Hands.h"
#include "journey/walk/SceneChecks.h"
#include "model/walks/WalkTree.h"
#include "support/RunPovray.h"
#include "support/window/FormDriver.h"
#include "support/window/PaneComparison.h"

#include <QColorDialog>
#include <QDialogButtonBox>
#include <QDockWidget>
#include <QFileDialog>
#include <QMenu>
#include <QTabWidget>
#include <QWindow>
#include <gtest/gtest.h>

namespace zelto::test {
namespace {

constexpr QSize kWalkedWindow(800, 600);
constexpr int kStepsPerPainting = 16;
constexpr int kStepsPerCheck = 60;
// Counted in checks, not steps: with 60 steps to a check, the scene is reopened after about 300.
constexpr int kChecksPerReopening = 5;
constexpr int kMostStepsInDialog = 30;
constexpr int kMostObjects = 60;
constexpr size_t kMostFaces = 8000;

QAbstractButton* FindConfirmingButton(const QWidget& dialog)
{
    for (const QDialogButtonBox* box : dialog.findChildren<QDialogButtonBox*>()) {
        for (QAbstractButton* button : box->buttons()) {
            // The search also goes into child windows, so a button counts only if it belongs to
            // this dialog itself.
            if (box->buttonRole(button) == QDialogButtonBox::AcceptRole && button->window() == &dialog)
                return button;
        }
    }
    return nullptr;
}

/// No failure: the pages take values and texts that POV-Ray refuses. It is for the reader to judge.
void NarrateRefusalOfPovray(const std::string& scene)
{
    try {
        // Only the parsing matters, so the picture is 2 by 2 pixels at the lowest quality and no
        // file is written.
        RunPovray(GetFolder(scene), {ToQString(FileNameOf(scene)), "+W2", "+H2", "+Q0", "-F"});
    } catch (const std::runtime_error& error) {
        Narrate("POV-Ray refuses: " + QString(error.what()).simplified().right(300));
    }
}

bool IsShown(const QWidget* window)
{
    return window && window->isVisible();
}

} // namespace

// Members are built in the order of their declaration, so the dice and the program exist before
// the helpers that are given them.
RandomWalk::RandomWalk(const WalkPlan& plan)
    : m_plan(plan), m_dice(plan.seed), m_user(m_dice, m_app.Home().Path()), m_widgets(m_dice), m_scene(m_app, m_dice)
{
    RestartWithExamplePlugins(m_app);
    // Where typed paths lead, ".." among them.
    QDir::setCurrent(ToQString(m_app.Home().File("Maps")));
    m_app.LeaveQuestionsTo(&m_user);
    m_app.Frame().resize(kWalkedWindow);
    m_app.ChangeOptions([](GlobalState& options) { options.Resolution = {32, 24}; });
    m_app.Editor().GetFiles().OpenScene(m_app.Editor().GetState().StartupScene, false);
    m_app.Settle();
    CMainViewController& panes = m_app.Frame().GetView().GetMainViewController();
    for (int index = 0; index < panes.GetViewCount(); ++index)
        panes.GetViewByIndex(index).SetShortcuts(Shortcuts::Always);
    // Installed last, so that windows shown while the program is set up are not taken for part of
    // the walk.
    qApp->installEventFilter(this);
}

// The filter goes first, as it uses the members. The program must also let go of m_user, which is
// destroyed before m_app.
RandomWalk::~RandomWalk()
{
    qApp->removeEventFilter(this);
    m_app.LeaveQuestionsTo(nullptr);
    QDir::setCurrent(m_folderBefore);
}

void RandomWalk::Run()
{
    Narrate(QString("walk with seed %1").arg(m_plan.seed));
    const auto walk = [this] {
        for (int check = 1; GoesOn(); ++check) {
            // The end is computed from the present count, which can rise by more than one per
            // pass: a step that opens a dialog includes the steps taken there.
            for (const int end = m_steps + kStepsPerCheck; m_steps < end && GoesOn();) {
                Step(PickWindow());
                KeepSceneSmall();
            }
            Narrate("checking the scene");
            if (const std::string exported = ExpectExportOfNumbers(m_app); m_plan.renders && !exported.empty())
                NarrateRefusalOfPovray(exported);
            // Checks 5, 10 and so on reopen the scene; the others read back a copy.
            check % kChecksPerReopening == 0 ? ExpectSceneReopens(m_app) : ExpectCopyReadsBack(m_app);
        }
    };
    // Inside an event loop, as in the program: that decides when what is to be deleted later goes.
    QEventLoop loop;
    QTimer::singleShot(0, &loop, [&] {
        // An exception becomes a test failure here, before it could pass through Qt's event loop,
        // and the loop is quit in either case.
        EXPECT_NO_THROW(walk());
        loop.quit();
    });
    loop.exec();
    Narrate(QString("%1 steps taken with seed %2").arg(m_steps).arg(m_plan.seed));
}

bool RandomWalk::GoesOn() const
{
    // Any failed expectation of the running test ends the walk, also from inside a nested dialog,
    // since the loops there ask this too.
    return m_steps < m_plan.steps && !testing::Test::HasFailure();
}

// Sees the events of the whole application. Returning true swallows an event, which is how
// painting is held back; windows being shown are only noted and pass on.
bool RandomWalk::eventFilter(QObject* watched, QEvent* event)
{
    // This comes to the QWindow behind the main window, which is no widget, so it has to be tested
    // before the next line turns such objects away.
    if (event->type() == QEvent::Expose && watched == m_app.Frame().windowHandle())
        return true;
    if (!watched->isWidgetType() || !static_cast<QWidget*>(watched)->isWindow())
        return false;
    if (event->type() == QEvent::UpdateRequest)
        return !m_paints;

    const QPointer<QWidget> window = static_cast<QWidget*>(watched);
    if (event->type() != QEvent::Show || event->spontaneous() || window->windowType() == Qt::ToolTip)
        return false;
    if (window->isModal() || window->windowType() == Qt::Popup) {
        // A dialog is not yet ready for use while its show event is handled. The queued call runs
        // later, in the loop that the dialog or popup keeps going, and the pointer turns null if
        // the window is destroyed before that.
        QMetaObject::invokeMethod(
            this, [this, window] { EXPECT_NO_THROW(Visit(window)); }, Qt::QueuedConnection);
    } else if (window != &m_app.Frame()) {
        // A window without a loop of its own is not visited but becomes the current one for the
        // coming steps. It is listed once, however often it is shown.
        m_window = window;
        if (std::ranges::count(m_windows, window) == 0)
            m_windows.push_back(window);
    }
    return false;
}

QWidget& RandomWalk::PickWindow()
{
    std::erase_if(m_windows, [](const QWidget* window) { return !IsShown(window); });
    // Another window keeps the walk until it closes or, one time in 40, loses it to the main
    // window. Otherwise one time in 25 an open window is drawn from the list. A null m_window, as
    // at the start, leads to the main window, so the result is never null.
    if (m_window != &m_app.Frame() && (!IsShown(m_window) || m_dice.OneIn(40)))
        m_window = &m_app.Frame();
    else if (!m_windows.empty() && m_dice.OneIn(25))
        m_window = m_dice.Pick(m_windows);
    return *m_window;
}

void RandomWalk::Step(QWidget& window)
{
    Narrate(QString("step %1 in %2").arg(++m_steps).arg(Describe(window)));
    // Repeated before each step, because an earlier move may have changed the engine's path in the
    // options.
    KeepRendersOff();
    // Activating the window handles events that can close or destroy it, so the reference is used
    // again only after this pointer has been checked.
    const QPointer<QWidget> alive(&window);
    if (window.windowType() != Qt::Popup && QApplication::activeWindow() != &window)
        ShowActive(window);
    if (!IsShown(alive))
        return;
    &window == &m_app.Frame() ? MoveInMainWindow() : MoveInOtherWindow(window);
    m_app.Settle();
    if (m_dice.OneIn(kStepsPerPainting))
        Paint();
}

void RandomWalk::MoveInMainWindow()
{
    struct Move {
        int weight;
        std::function<void()> make;
    };
    CMainFrame& frame = m_app.Frame();
    CMainViewController& panes = frame.GetView().GetMainViewController();
    // An edit mode shows itself by a sub-controller other than the default one.
    const bool editsPoints = &panes.GetCurrentSubController() != &panes.GetDefaultSubController();
    // Outside an edit mode the six moves weighted by this make up 144 of 316, nearly half. Within
    // one they are 12 of 409, about 3 in 100, so the walk stays there long enough to do some
    // editing.
    const int elsewhere = editsPoints ? 1 : 12; // most of those moves end an edit mode
    // During editing only the open page of the tool panel is worked, not the controls of the whole
    // frame.
    const QWidget* controls = editsPoints ? frame.findChild<QTabWidget*>("toolPanel")->currentWidget() : &frame;
    const Move moves[] = {
        {3 * elsewhere, [&] { m_scene.RunAnyCommand(); }},
        {3 * elsewhere, [&] { m_scene.RunLeadingCommand(); }},
        {elsewhere, [&] { m_widgets.TriggerActionOf(frame); }},
        {2 * elsewhere, [&] { m_scene.Create(); }},
        {elsewhere, [&] { m_scene.Select(); }},
        {2 * elsewhere, [&] { m_scene.Restructure(); }},
        {editsPoints ? 0 : 5, [&] { m_scene.EnterEditMode(); }},
        {editsPoints ? 120 : 10, [&] { m_scene.RunModeCommand(); }},
        {editsPoints ? 25 : 0, [&] { Hands(frame).Press(Qt::Key_Z, Qt::ControlModifier); }},
        {editsPoints ? 140 : 45, [&] { m_scene.UseMouse(); }},
        {100, [&] { m_widgets.WorkControlIn(*controls); }},
        {12, [&] { m_widgets.PressKeyIn(frame); }},
    };
    // A weight of 0 rules a move out, as for entering an edit mode while in one.
    m_dice.PickByWeight(moves).make();
}

void RandomWalk::MoveInOtherWindow(QWidget& window)
{
    if (auto* menu = qobject_cast<QMenu*>(&window)) {
        // ChooseFrom returning false means that nothing was chosen, and the menu is closed so that
        // the walk does not hang on it.
        if (m_dice.OneIn(8) || !m_widgets.ChooseFrom(*menu))
            menu->close();
    } else if (!window.isModal() && m_dice.OneIn(window.inherits("QMainWindow") ? 80 : 8)) {
        // Main windows are closed one time in 80 and others one in 8, as there is more to do in
        // them. Modal ones are left to Visit, which closes them itself.
        Narrate("  close");
        window.close();
    } else if (auto* editor = qobject_cast<CDlgTextureEditor*>(&window); editor && m_dice.OneIn(40)) {
        Narrate("  open the libraries");
        editor->GetCommands().Execute(CommandId::MaterialLibraries);
    } else if (m_dice.OneIn(20)) {
        m_widgets.PressKeyIn(window);
    } else if (!(m_dice.OneIn(4) && m_widgets.TriggerActionOf(window)) && !m_widgets.WorkControlIn(window)) {
        // The last resort: one time in four an action is tried, then a control, and only if
        // neither was found does the mouse scribble.
        m_widgets.Scribble(window);
    }
}

void RandomWalk::Visit(const QPointer<QWidget>& window)
{
    // The call was queued, so the window may have closed in the meantime.
    if (!IsShown(window))
        return;
    if (window->windowType() == Qt::Popup)
        return VisitPopup(window);

    // Qt's own dialogs are only answered: their buttons reach outside the home folder and the window.
    if (auto* files = qobject_cast<QFileDialog*>(window)) {
        m_user.Answer(*files);
    } else if (auto* colors = qobject_cast<QColorDialog*>(window)) {
        colors->setCurrentColor(QColor::fromRgb(static_cast<QRgb>(m_dice.Below(0x1000000))));
    } else {
        // A dialog with 5 controls gets at most 6 steps, and a crowded one at most 30. None at all
        // is possible too, so dialogs are also left untouched.
        const int most = std::min<int>(std::ssize(WidgetMoves::FindControls(*window)) + 1, kMostStepsInDialog);
        for (int left = m_dice.Between(0, most); left > 0 && IsShown(window) && GoesOn(); --left)
            Step(*window);
    }
    // Also reached after the answers to Qt's dialogs; if the dialog is already closed, Leave does
    // nothing.
    Leave(window);
}

void RandomWalk::VisitPopup(const QPointer<QWidget>& popup)
{
    // A menu gets one step, which chooses or closes; other popups get up to three. What is still
    // open is then closed, because the step below waits for it.
    for (int left = qobject_cast<QMenu*>(popup) ? 1 : 3; left > 0 && IsShown(popup) && GoesOn(); --left)
        Step(*popup);
    if (IsShown(popup))
        popup->close();
}

void RandomWalk::Leave(const QPointer<QWidget>& dialog)
{
    if (!IsShown(dialog))
        return;
    QAbstractButton* confirm = FindConfirmingButton(*dialog);
    // Three times in four the dialog is confirmed, if it has a button for that. Costs are limited
    // just before, after the last step that could raise them.
    if (confirm && !m_dice.OneIn(4)) {
        WidgetMoves::LimitCosts(*dialog);
        Narrate("  confirm " + Describe(*dialog));
        Hands(*confirm).Click(confirm->rect().center());
    }
    // Reached by a dialog that was not confirmed, and by one that stayed open in spite of the
    // click, for instance because it refused a value.
    if (IsShown(dialog))
        Narrate("  cancel " + Describe(*dialog));
    // It may ask whether it really should, or have work to finish.
    if (!WaitUntil([&] { return !IsShown(dialog) || dialog->close(); })) {
        // The failure ends the walk. Hiding a dialog also ends its own event loop, so the steps
        // waiting for it can return.
        ADD_FAILURE() << "the dialog does not close";
        dialog->hide();
    }
}

/// Painting takes most of the time, so the windows' requests for it are held back until this.
void RandomWalk::Paint()
{
    Narrate("  paint");
    // Lets the filter pass the requests sent below. It is reset before the panes are compared, so
    // further requests are held back again.
    m_paints = true;
    for (QWidget* window : QApplication::topLevelWidgets()) {
        QEvent request(QEvent::UpdateRequest);
        if (window->isVisible())
            QApplication::sendEvent(window, &request);
    }
    m_paints = false;
    ExpectPanesToBeRenewed(m_app.Frame().GetView().GetMainViewController());
    ExpectShortcutsNotToShow(m_app.Frame().GetView().GetMainViewController());
}

void RandomWalk::KeepRendersOff()
{
    const std::string nothing = m_app.Home().File("no-engine");
    // Compared first, so that the options are changed only when a move has altered the path.
    if (!m_plan.renders && m_app.Editor().GetState().POVRayEXE != nothing)
        m_app.ChangeOptions([&](GlobalState& options) { options.POVRayEXE = nothing; });
}

// Counts the objects of the whole tree, members included. Either limit is enough: 61 objects or
// 8001 faces start a new scene. Run calls it between its own steps and not within a dialog, so the
// scene is not replaced while a dialog is being worked.
void RandomWalk::KeepSceneSmall()
{
    int objects = 0;
    size_t faces = 0;
    WalkTree(m_app.Document(), [&](const Object& object) {
        ++objects;
        faces += object.GetCurrentWire().GetMesh().faces.size();
    });
    if (objects <= kMostObjects && faces <= kMostFaces)
        return;
    Narrate(QString("starting anew after %1 objects with %2 faces").arg(objects).arg(faces));
    m_app.Editor().GetFiles().OpenScene(m_app.Editor().GetState().StartupScene, false);
    m_app.Settle();
}

} // namespace zelto::test
