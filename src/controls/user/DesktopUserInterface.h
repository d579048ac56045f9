#pragma once

#include "controls/user/DesktopProgress.h"
#include "controls/user/FilePreview.h"
#include "foundation/UserInterface.h"

#include <QPointer>
#include <QWidget>

namespace zelto {

/// Asks and tells the user through message boxes, dialogs and progress displays.
class DesktopUserInterface : public UserInterface {
public:
    /// The window above which questions appear; until there is one they stand alone.
    void SetMainWindow(QWidget* window);
    /// Where progress without a window of its own is shown.
    void SetStatusProgress(StatusProgress* display) { m_progress.SetStatusProgress(display); }
    /// With it, the dialogs that open or merge a scene show the picture of the chosen file.
    void SetScenePreviewReader(FilePreview::Reader reader) { m_readScenePreview = std::move(reader); }

    MessageAnswer ShowMessage(MessageIcon icon, MessageButtons buttons, std::string_view text) override;
    std::optional<int> ChoosePath(std::string_view question, const std::vector<std::string>& paths) override;
    std::optional<std::string> AskFile(std::string_view title, const FileSelectorType& kind, std::string_view startPath,
                                       FileFlags flags) override;
    Progress& GetProgress() override { return m_progress; }

private:
    QWidget* GetOwner() const;

    QPointer<QWidget> m_window;
    /// Of the main window and those like it, such as the materials editor. Just after a dialog, none is active.
    QPointer<QWidget> m_lastUsedWindow;
    /// Ends the connection that follows the focus.
    QObject m_focusWatch;
    DesktopProgress m_progress;
    FilePreview::Reader m_readScenePreview;
};

} // namespace zelto
