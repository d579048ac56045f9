/*
 * Carries out the File commands: it asks the user what is needed, hands reading and writing to the
 * session's scene files, and keeps the recent list in step with what succeeded. Whatever replaces
 * the open scene passes `ConfirmCloseScene` first and then goes to `LoadScene`, whereas merging
 * adds a file without that question. Both ways of saving a scene end in `SaveTo`. The recent
 * entries are a run of consecutive command ids, which `Query` turns back into list positions.
 */
#include "shell/commands/FileCommands.h"

#include "controls/Keyboard.h"
#include "controls/user/ApplicationCursors.h"
#include "dialogs/prompts/CNewSceneDlg.h"
#include "editing/EditSession.h"
#include "editing/SceneFiles.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/settings/RecentFileList.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"
#include "model/CZeltoDoc.h"

#include <QFileInfo>

namespace zelto {
namespace {

constexpr FileFlags kSaveFlags = FolderMustExist | AskOverwrite;
constexpr std::size_t kLongestRecentText = 50;

// Gives two spellings of one file the same form, so that `LoadScene` can compare them and the
// recent list gets full paths.
std::string AbsolutePath(const std::string& path)
{
    return QFileInfo(ToQString(path)).absoluteFilePath().toStdString();
}

} // namespace

FileCommands::FileCommands(QWidget& window, EditSession& editor, RecentFileList& recentFiles)
    : m_window(window), m_editor(editor), m_recentFiles(recentFiles)
{
    Add(CommandId::FileNew, [this] { OnFileNew(); });
    Add(CommandId::FileOpen, [this] { OnFileOpen(); });
    Add(CommandId::FileMerge, [this] { OnMerge(prompts::kMergeScene); });
    Add(CommandId::FileMergeObject, [this] { OnMerge(prompts::kMergeObject); });
    Add(CommandId::FileSave, [this] { OnFileSave(); });
    Add(CommandId::FileSaveAs, [this] { OnFileSaveAs(m_editor.GetDocument().GetScenePath()); });
    Add(
        CommandId::FileSaveObject, [this] { OnSaveObject(); },
        [this] {
            // `OnSaveObject` dereferences the selection without a test and relies on this
            // condition. A selection that is no scene object, such as a material, disables the
            // command.
            const BaseObject* selected = m_editor.GetSelectedObject();
            return CommandState{.enabled =
                                    selected && selected->AsObject() && selected->GetType() != ObjectType::BoundingBox};
        });
    for (int i = 0; i < RecentFileList::kMaxSize; ++i)
        Add(CommandId::FirstRecentFile + i, [this, i] { OnRecentFile(i); });
}

std::optional<CommandState> FileCommands::Query(CommandId id) const
{
    // The recent ids follow each other, so `FirstRecentFile + 2` gives index 2. A negative or too
    // large index belongs to another command, which the base class answers.
    const int index = id - CommandId::FirstRecentFile;
    if (index < 0 || index >= RecentFileList::kMaxSize)
        return CommandSet::Query(id);
    // A slot past the end of the list has no state at all, not a disabled one.
    if (index >= m_recentFiles.GetCount())
        return std::nullopt;
    return CommandState{.text = RecentFileText(index)};
}

QString FileCommands::RecentFileText(int index) const
{
    std::string path = m_recentFiles.GetAt(index);
    // Files below the scene folder are shown relative to it. The comparison is case-sensitive, so
    // a folder in other case keeps its full path.
    if (const std::string& sceneFolder = m_editor.GetState().ModelPath; path.starts_with(sceneFolder))
        path.erase(0, sceneFolder.size());
    QString number = QString::number(index + 1);
    // The mnemonic goes before the last digit: index 0 gives "&1" and index 9 gives "1&0", so the
    // first ten entries answer to different keys. Later entries have none.
    if (index < 10)
        number.insert(number.size() - 1, '&');
    // Qt menus read a single & as a mnemonic and a tab as the start of the shortcut column, so
    // neither may come through from a path. Shortening comes first, so that doubled ampersands do
    // not count towards the 50 characters and no pair is cut.
    return number + ' ' + ToQString(ShortenPath(path, kLongestRecentText)).replace('&', "&&").replace('\t', ' ');
}

bool FileCommands::ConfirmCloseScene()
{
    // Text still being typed is committed before `IsModified` is read, so that it can count as a
    // change.
    CommitTyping();
    // Asks again as long as the document stays modified: when the user chooses to save but then
    // cancels the file prompt, or when the save fails, the scene is not lost.
    while (m_editor.GetDocument().IsModified()) {
        CNewSceneDlg question(tr("Scene has changed"), m_editor.GetDocument().GetScenePath(), &m_window);
        if (question.exec() != QDialog::Accepted)
            return false;
        // Discarding leaves the loop with the document still marked as modified, and the caller
        // may go on.
        if (!question.WantsSave())
            break;
        OnFileSave();
    }
    return true;
}

bool FileCommands::EnsureSceneNamed()
{
    if (m_editor.GetDocument().GetScenePath().empty())
        OnFileSaveAs({});
    return !m_editor.GetDocument().GetScenePath().empty();
}

bool FileCommands::OpenScene(const std::string& path)
{
    // When the user cancels, the load is not even tried.
    return ConfirmCloseScene() && LoadScene(path);
}

bool FileCommands::LoadScene(const std::string& path)
{
    const std::string file = AbsolutePath(path);
    // The start-up scene serves as a template: it does not keep its name and stays out of the
    // recent list, even when the user picks it in the file prompt. Both paths are made absolute
    // and compared without regard to case.
    const bool keepName = !EqualNoCase(file, AbsolutePath(m_editor.GetState().StartupScene));
    const WaitCursor waiting;
    if (m_editor.GetFiles().OpenScene(file, keepName) != OpenResult::Opened)
        return false;
    if (keepName)
        m_recentFiles.Add(file);
    return true;
}

std::string FileCommands::ChooseInitialScene() const
{
    const GlobalState& state = m_editor.GetState();
    const std::string last = m_recentFiles.GetAt(0);
    // The condition covers the whole `&&` chain: the last scene is taken only if the setting asks
    // for it, the file exists and Shift is not held down. Otherwise the start-up scene is the
    // answer.
    return state.LoadLastScene && FileExists(last) && !IsShiftDown() ? last : state.StartupScene;
}

void FileCommands::OnFileNew()
{
    if (!ConfirmCloseScene())
        return;
    m_editor.GetFiles().NewScene();
    // Calls `LoadScene` and not `OpenScene`, since the user has already been asked about the old
    // scene.
    if (const GlobalState& state = m_editor.GetState(); state.LoadStartupOnNew && !state.StartupScene.empty())
        LoadScene(state.StartupScene);
}

void FileCommands::OnFileOpen()
{
    if (std::string path; m_editor.GetContext().files.PromptForFilename(path, prompts::kOpenScene, FileMustExist))
        OpenScene(path);
}

void FileCommands::OnMerge(const FilePrompt& prompt)
{
    FileSelector& files = m_editor.GetContext().files;
    std::string name;
    if (!files.PromptForFilename(name, prompt, FileMustExist))
        return;
    const std::string path = files.ResolveFile(prompt.kind, name);
    const WaitCursor waiting;
    m_editor.GetFiles().MergeScene(path);
}

void FileCommands::OnFileSave()
{
    const std::string path = m_editor.GetDocument().GetScenePath();
    if (path.empty())
        OnFileSaveAs({});
    else
        SaveTo(path);
}

void FileCommands::OnFileSaveAs(std::string proposal)
{
    // `proposal` goes into the prompt as the suggested name and comes back as the chosen one.
    if (proposal.empty())
        proposal = tr("Untitled.mdl").toStdString();
    if (!m_editor.GetContext().files.PromptForFilename(proposal, prompts::kSaveScene, kSaveFlags))
        return;

    // The name goes into the files that are exported, where these would end a line or a quotation.
    if (std::ranges::any_of(FileNameOf(proposal), [](unsigned char c) { return c < ' ' || c == '"'; })) {
        m_editor.GetContext().user.Tell(
            tr("The name of a scene cannot hold double quotes or control characters.").toStdString(),
            MessageIcon::Error);
        return;
    }
    SaveTo(proposal);
}

void FileCommands::SaveTo(const std::string& path)
{
    // A bare name goes into the scene folder. The two are joined without a separator, so
    // `ModelPath` has to end in one: "C:/models/" and "a.mdl" give "C:/models/a.mdl".
    const std::string file = GetFolder(path).empty() ? m_editor.GetState().ModelPath + path : path;
    const WaitCursor waiting;
    if (m_editor.GetFiles().SaveScene(file))
        m_recentFiles.Add(file);
}

void FileCommands::OnSaveObject()
{
    const SceneContext& context = m_editor.GetContext();
    const Object& object = *m_editor.GetSelectedObject()->AsObject();
    // References pass the test that enables the command, so that the user gets an explanation here
    // instead of a greyed entry.
    if (object.GetType() == ObjectType::ObjectRef) {
        const QString refusal = tr("Reference objects cannot be exported. Please select the object that is being "
                                   "referenced and export that.");
        context.user.Tell(refusal.toStdString(), MessageIcon::Warning);
        return;
    }

    std::string name;
    if (!context.files.PromptForFilename(name, prompts::kSaveObject, kSaveFlags))
        return;
    const std::string path = context.files.ResolveFile(FileKind::Object, name);
    const WaitCursor waiting;
    m_editor.GetFiles().SaveObject(object, path);
}

void FileCommands::OnRecentFile(int index)
{
    // Takes a copy of the path, because `OpenScene` adds to the same list while it still uses the
    // name.
    const std::string path = m_recentFiles.GetAt(index);
    if (FileExists(path)) {
        OpenScene(path);
        return;
    }
    m_editor.GetContext().user.Tell(tr("File no longer exists. Removing from list.").toStdString(), MessageIcon::Error);
    m_recentFiles.Remove(index);
}

} // namespace zelto
