#pragma once

#include "controls/commands/CommandTarget.h"
#include "editing/MouseTools.h"
#include "editing/SceneFiles.h"
#include "foundation/UserInterface.h"
#include "model/AllObjects.h"
#include "model/CZeltoDoc.h"
#include "shell/CMainFrame.h"
#include "shell/CZeltoView.h"
#include "shell/ProgramServices.h"
#include "support/TestFiles.h"
#include "support/Waiting.h"
#include "views/BaseView.h"

#include <QImage>
#include <QTimer>

#include <deque>

class QDialog;

namespace zelto::test {

/// Works the real main window as a user does. It starts on an empty scene, 1280 x 800, with a home folder
/// of its own. Link it with `USES app_driver`; "support/window/FormDriver.h" has more for the editors in `Frame()`.
///
///     AppDriver app;
///     Object& cube = app.Create(CommandId::CreateCube);
///     app.Drag(ViewType::Top, {0, 0, 0}, {3, 0, 0});
///     app.AnswerFile(app.Home().File("a.mdl"));
///     app.Run(CommandId::FileSave);
///
/// Answers are given before the question comes. The test fails over a dialog that nobody expected, over answers
/// that are left over, and over messages that it has not taken.
class AppDriver : private UserInterface {
public:
    AppDriver();
    ~AppDriver() override;

    const TempFolder& Home() const { return m_home; }
    ProgramServices& Services() { return *m_services; }
    CMainFrame& Frame() { return *m_frame; }
    EditSession& Editor() { return m_frame->GetView().GetEditor(); }
    CZeltoDoc& Document() { return Editor().GetDocument(); }
    /// The first pane of that type.
    BaseView& Pane(ViewType type);
    void ChangeOptions(const std::function<void(GlobalState&)>& change) { m_services->preferences.Change(change); }

    // Each of these returns when the program has dealt with it.

    /// As its menu item would; false when the command was not taken.
    bool Run(CommandId id);
    /// Runs a command of the Create menu; throws unless a new object is selected then.
    Object& Create(CommandId id);
    void PressKey(Qt::Key key, Qt::KeyboardModifiers modifiers = {});
    /// From one world point to another, to the nearest pixel.
    void Drag(ViewType pane, const Vector3& from, const Vector3& to, Qt::KeyboardModifiers modifiers = {},
              Qt::MouseButton button = Qt::LeftButton);
    void DragPixels(BaseView& pane, QPoint from, QPoint to, Qt::KeyboardModifiers modifiers = {},
                    Qt::MouseButton button = Qt::LeftButton);
    void Click(ViewType pane, const Vector3& point, Qt::KeyboardModifiers modifiers = {});
    /// Types into the shown editor of that name and presses Enter.
    void Type(const QString& editor, const QString& text);
    /// Runs Raytrace and waits for the end of the render.
    RenderOutcome Render();
    /// Closes the window and starts the program again, with the window as it was stored.
    void Restart();

    CommandState State(CommandId id);
    std::string Title() const { return m_frame->windowTitle().toStdString(); }
    QImage Grab();
    /// Lets the program work off what is posted.
    void Settle();

    /// An empty path cancels the file dialog, as does having no answer.
    void AnswerFile(std::string path) { m_files.push_back(std::move(path)); }
    /// For the next message box with a choice. Without an answer that is No or Cancel.
    void AnswerMessage(MessageAnswer answer) { m_answers.push_back(answer); }
    /// Runs `work` in the next modal dialog, and cancels the dialog if it is left open.
    void AnswerDialog(std::function<void(QDialog&)> work) { m_dialogs.push_back(std::move(work)); }
    /// `Yes` saves the changed scene, `No` discards the changes.
    void AnswerSavePrompt(MessageAnswer answer);
    /// The texts of the message boxes since the last call.
    std::vector<std::string> TakeMessages() { return std::exchange(m_messages, {}); }
    /// While there is such a user, messages and file dialogs go there, and other dialogs are left alone.
    void LeaveQuestionsTo(UserInterface* user) { m_otherUser = user; }

private:
    MessageAnswer ShowMessage(MessageIcon icon, MessageButtons buttons, std::string_view text) override;
    std::optional<std::string> AskFile(std::string_view title, const FileSelectorType& kind, std::string_view startPath,
                                       FileFlags flags) override;
    void Start();
    void Stop();
    void ServeDialog();

    TempHome m_home;
    std::deque<std::string> m_files;
    std::deque<MessageAnswer> m_answers;
    std::deque<std::function<void(QDialog&)>> m_dialogs;
    std::vector<std::string> m_messages;
    UserInterface* m_otherUser = nullptr;
    QTimer m_dialogWatch;
    std::unique_ptr<ProgramServices> m_services;
    std::unique_ptr<CMainFrame> m_frame;
};

} // namespace zelto::test
