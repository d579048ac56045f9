/*
 * Sends commands, keys and mouse events to a real main window, and answers what the program asks
 * meanwhile. Actions end in `Settle`, so a test sees their effects when they return. Messages and
 * file choices arrive through the `UserInterface` overrides, while modal dialogs are found by a
 * timer that goes on running in the event loop of the dialog. Both take their answers from queues
 * in the order given. `Start` and `Stop` build and remove the program around a home folder that
 * stays, which is how `Restart` finds what was stored.
 */
#include "support/window/AppDriver.h"

#include "foundation/AppClosing.h"
#include "foundation/files/HomeFolder.h"
#include "plugins/PluginHost.h"
#include "support/window/FormDriver.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

constexpr QSize kWindowSize(1280, 800);
constexpr int kDialogPollMs = 5;
constexpr int kDragSteps = 4;

QPoint PixelOf(const BaseView& pane, const Vector3& point)
{
    const std::optional<QPointF> pixel = pane.GetProjection().Project(point);
    if (!pixel)
        throw std::runtime_error("the pane does not show that point");
    return pixel->toPoint();
}

} // namespace

AppDriver::AppDriver()
{
    // The watch runs before the program starts, so that a dialog during startup is served too.
    QObject::connect(&m_dialogWatch, &QTimer::timeout, [this] { ServeDialog(); });
    m_dialogWatch.start(kDialogPollMs);
    Start();
    m_frame->resize(kWindowSize);
    ShowActive(*m_frame);
    m_frame->GetPluginHost().FinishStartup();
    Settle();
}

AppDriver::~AppDriver()
{
    // Checked here so that each test gets it without asking. These only record failures, since a
    // destructor should not throw.
    EXPECT_THAT(m_messages, testing::IsEmpty()) << "messages that the test did not take";
    EXPECT_TRUE(m_files.empty() && m_answers.empty() && m_dialogs.empty()) << "an expected question was not asked";
    Stop();
}

void AppDriver::Start()
{
    // The base class is private, so the conversion has to happen here; inside `make_unique` it
    // would not compile.
    UserInterface& user = *this;
    m_services = std::make_unique<ProgramServices>(PrepareHomeFolder(m_home.Path()), BuildFile("ZeltoWin"), user);
    if (!m_services->commandList.LoadCommandList(m_home.Path(), user))
        throw std::runtime_error("the home folder has no command list");
    m_frame = std::make_unique<CMainFrame>(*m_services);
}

void AppDriver::Stop()
{
    // The flag covers only the teardown. It is taken back because the same process may start the
    // program again.
    SetAppClosing(true);
    // The window was built on the services, so it goes first.
    m_frame.reset();
    m_services.reset();
    SetAppClosing(false);
}

void AppDriver::Restart()
{
    // A refused close, such as a canceled save prompt, leaves the old window running, and the test
    // can't go on from there.
    if (!m_frame->close())
        throw std::runtime_error("the window did not close");
    Stop();
    Start();
    m_frame->ActivateFrame();
    ShowActive(*m_frame);
    m_frame->GetPluginHost().FinishStartup();
    Settle();
}

BaseView& AppDriver::Pane(ViewType type)
{
    const ViewController& panes = m_frame->GetView().GetMainViewController();
    for (int i = 0; i < panes.GetViewCount(); ++i) {
        if (panes.GetViewByIndex(i).GetViewType() == type)
            return panes.GetViewByIndex(i);
    }
    throw std::runtime_error("there is no pane of that type");
}

bool AppDriver::Run(CommandId id)
{
    const bool taken = m_frame->GetCommands().Execute(id);
    Settle();
    return taken;
}

Object& AppDriver::Create(CommandId id)
{
    // Kept to tell a new object from one that was selected all along when the command does
    // nothing.
    const BaseObject* before = Editor().GetSelectedObject();
    Run(id);
    BaseObject* made = Editor().GetSelectedObject();
    if (!made || made == before)
        throw std::runtime_error("no object was created");
    return *made->AsObject();
}

void AppDriver::PressKey(Qt::Key key, Qt::KeyboardModifiers modifiers)
{
    // An open dialog gets the key before the main window does. The event goes straight to a
    // widget, so the one with the focus has to be looked up here.
    QWidget* window = QApplication::activeWindow() ? QApplication::activeWindow() : m_frame.get();
    QTest::keyClick(window->focusWidget() ? window->focusWidget() : window, key, modifiers);
    Settle();
}

void AppDriver::Drag(ViewType type, const Vector3& from, const Vector3& to, Qt::KeyboardModifiers modifiers,
                     Qt::MouseButton button)
{
    BaseView& pane = Pane(type);
    DragPixels(pane, PixelOf(pane, from), PixelOf(pane, to), modifiers, button);
}

void AppDriver::DragPixels(BaseView& pane, QPoint from, QPoint to, Qt::KeyboardModifiers modifiers,
                           Qt::MouseButton button)
{
    // Delivered directly and in order, so no move is merged with another and the real pointer
    // plays no part.
    const auto send = [&](QEvent::Type type, QPoint point, Qt::MouseButton changed, Qt::MouseButtons held) {
        QMouseEvent event(type, point, pane.mapToGlobal(point), changed, held, modifiers);
        QApplication::sendEvent(&pane, &event);
    };
    pane.setFocus(Qt::MouseFocusReason);
    send(QEvent::MouseButtonPress, from, button, button);
    // From 0 to 40 the moves go to 10, 20, 30 and 40, so the last one is exactly at the end. Equal
    // points send no move, which makes the drag a plain click.
    for (int step = 1; step <= kDragSteps && from != to; ++step)
        send(QEvent::MouseMove, from + (to - from) * step / kDragSteps, Qt::NoButton, button);
    send(QEvent::MouseButtonRelease, to, button, Qt::NoButton);
    Settle();
}

void AppDriver::Click(ViewType pane, const Vector3& point, Qt::KeyboardModifiers modifiers)
{
    Drag(pane, point, point, modifiers);
}

void AppDriver::Type(const QString& editor, const QString& text)
{
    Enter(*m_frame, editor, text);
    Settle();
}

RenderOutcome AppDriver::Render()
{
    RenderCommands& render = m_frame->GetView().GetRenderCommands();
    std::optional<RenderOutcome> outcome;
    // Ends the connection when this method returns; the lambda refers to a local variable.
    const QObject listener;
    // Connected before the command runs, as a render may end before `Run` returns.
    QObject::connect(&render, &RenderCommands::renderEnded, &listener,
                     [&](const RenderOutcome& ended) { outcome = ended; });
    Run(CommandId::Raytrace);
    // A render that never began also ends the wait, and then the outcome stays empty unless
    // `Settle` still brings one.
    EXPECT_TRUE(WaitUntil([&] { return outcome || !render.IsRendering(); })) << "the render does not end";
    Settle();
    return outcome.value_or(RenderOutcome{.message = "no render ended"});
}

CommandState AppDriver::State(CommandId id)
{
    return m_frame->GetCommands().Query(id).value();
}

QImage AppDriver::Grab()
{
    Settle();
    return m_frame->grab().toImage();
}

void AppDriver::Settle()
{
    // What is posted may post again: changes, then the states of the commands, then layouts.
    constexpr int kRounds = 3;
    for (int round = 0; round < kRounds; ++round) {
        QCoreApplication::processEvents();
        // `processEvents` does not reliably carry out `deleteLater`, so those deletions are sent
        // explicitly.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
}

void AppDriver::AnswerSavePrompt(MessageAnswer answer)
{
    AnswerDialog([answer](QDialog& dialog) {
        // Looked up even for Cancel, so that a wrong dialog is reported by `ServeDialog` instead
        // of being taken for the prompt.
        FindEditor<QAbstractButton>(dialog, "save"); // throws in any other dialog
        // Cancel clicks nothing: `ServeDialog` rejects a dialog that is left open.
        if (answer != MessageAnswer::Cancel)
            test::Click(dialog, answer == MessageAnswer::Yes ? "save" : "discard");
    });
}

void AppDriver::ServeDialog()
{
    auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
    // Most polls end here, with no dialog open. Another user has to deal with the dialogs as well.
    if (!dialog || m_otherUser)
        return;
    try {
        if (m_dialogs.empty())
            throw std::runtime_error("nobody expected it");
        // Taken off the queue before it runs, so it is used up even when it throws.
        const auto work = std::move(m_dialogs.front());
        m_dialogs.pop_front();
        ShowActive(*dialog);
        work(*dialog);
    } catch (const std::exception& error) {
        // Exceptions must not pass through Qt's event loop, so they become test failures here.
        ADD_FAILURE() << "dialog \"" << dialog->windowTitle().toStdString() << "\": " << error.what();
    }
    // Also reached after an error or for an unexpected dialog. Without it the dialog's own event
    // loop would go on and the test would hang.
    if (dialog->isVisible())
        dialog->reject();
    if (dialog->parentWidget())
        dialog->parentWidget()->activateWindow(); // as a window manager would
}

MessageAnswer AppDriver::ShowMessage(MessageIcon icon, MessageButtons buttons, std::string_view text)
{
    if (m_otherUser)
        return m_otherUser->ShowMessage(icon, buttons, text);
    m_messages.emplace_back(text);
    // A plain notice uses up no answer, so one that was queued waits for the next real question.
    if (buttons == MessageButtons::Ok)
        return MessageAnswer::Ok;
    // A box with only Yes and No has no Cancel to fall back on.
    if (m_answers.empty())
        return buttons == MessageButtons::YesNo ? MessageAnswer::No : MessageAnswer::Cancel;
    const MessageAnswer answer = m_answers.front();
    m_answers.pop_front();
    return answer;
}

std::optional<std::string> AppDriver::AskFile(std::string_view title, const FileSelectorType& kind,
                                              std::string_view startPath, FileFlags flags)
{
    if (m_otherUser)
        return m_otherUser->AskFile(title, kind, startPath, flags);
    if (m_files.empty())
        return std::nullopt;
    const std::string path = std::move(m_files.front());
    m_files.pop_front();
    // An empty path holds its place in the queue, so a test can cancel one file dialog and answer
    // the next.
    return path.empty() ? std::nullopt : std::optional(path);
}

} // namespace zelto::test
