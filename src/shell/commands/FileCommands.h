#pragma once

#include "controls/commands/CommandSet.h"

#include <QCoreApplication>

class QWidget;

namespace zelto {

class EditSession;
class RecentFileList;
struct FilePrompt;

/// The File menu: when a scene is read or written, and what the user is asked before.
class FileCommands : public CommandSet {
    Q_DECLARE_TR_FUNCTIONS(FileCommands)

public:
    FileCommands(QWidget& window, EditSession& editor, RecentFileList& recentFiles);

    /// Offers to save a changed scene until it is saved or discarded; false when the user cancels.
    bool ConfirmCloseScene();

    /// Has an untitled scene saved; false when it is still untitled.
    bool EnsureSceneNamed();

    /// Puts the file in the place of the open scene, after `ConfirmCloseScene`. True when all of it
    /// was read. The start-up scene opens untitled.
    bool OpenScene(const std::string& path);

    /// For a command line that names no scene: the last one if it still exists, or the start-up scene.
    std::string ChooseInitialScene() const;

    std::optional<CommandState> Query(CommandId id) const override;

private:
    void OnFileNew();
    void OnFileOpen();
    void OnMerge(const FilePrompt& prompt);
    void OnFileSave();
    void OnFileSaveAs(std::string proposal);
    void SaveTo(const std::string& path);
    void OnSaveObject();
    void OnRecentFile(int index);
    QString RecentFileText(int index) const;
    bool LoadScene(const std::string& path);

    QWidget& m_window;
    EditSession& m_editor;
    RecentFileList& m_recentFiles;
};

} // namespace zelto
