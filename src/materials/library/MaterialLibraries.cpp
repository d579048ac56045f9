/*
 * Lists the library files below a root folder as a tree and loads each one when it is first
 * opened. The constructor lets Search fill the tree with documents that know just their paths;
 * Open and ReadAgain fill them through ReadLibrary. AskToSaveChanges goes through the modified
 * ones and either saves them or returns them to what is on disk. The free functions below do the
 * reading, saving and asking for a single library, and report failures to the user.
 */
#include "materials/library/MaterialLibraries.h"

#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "materials/library/LibraryFile.h"
#include "materials/library/Thumbnails.h"

#include <QDir>
#include <fmt/format.h>

namespace zelto {

MaterialLibraries::MaterialLibraries(const std::string& rootFolder, UserInterface& user) : m_user(user)
{
    // The root counts as visited from the start, so a link back to it isn't followed.
    std::set<std::string> visited{QDir(ToQString(rootFolder)).canonicalPath().toStdString()};
    // An empty path would make QDir list the current directory.
    if (!rootFolder.empty())
        Search(rootFolder, m_root, visited);
}

MaterialLibraries::~MaterialLibraries() = default;

void MaterialLibraries::Search(const std::string& path, LibraryFolder& folder, std::set<std::string>& visited)
{
    const QDir directory(ToQString(path));
    constexpr QDir::SortFlags kByName = QDir::Name | QDir::IgnoreCase;
    for (const QFileInfo& file : directory.entryInfoList({QString("*.") + kLibraryExtension}, QDir::Files, kByName)) {
        m_libraries.push_back(std::make_unique<CTextureDoc>(file.filePath().toStdString()));
        // The folder tree holds plain pointers. They stay good while m_libraries grows, because
        // the documents are allocated one by one and just their owners move.
        folder.libraries.push_back(m_libraries.back().get());
    }
    for (const QFileInfo& entry : directory.entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot, kByName)) {
        // A link may lead back to a folder that is listed already.
        if (EqualNoCase(entry.suffix().toStdString(), kThumbnailFolderExtension) ||
            !visited.insert(entry.canonicalFilePath().toStdString()).second)
            continue;
        folder.folders.push_back({entry.fileName().toStdString()});
        // The reference to the new folder stays valid during the call, which appends to that
        // folder's own lists and not to the one holding it.
        Search(entry.filePath().toStdString(), folder.folders.back(), visited);
    }
}

CTextureDoc* MaterialLibraries::Find(const std::string& path) const
{
    // The canonical path is empty for a file that doesn't exist. Without the test for that below,
    // two missing files would match each other.
    const QString wanted = QFileInfo(ToQString(path)).canonicalFilePath();
    for (const auto& library : m_libraries)
        if (library->GetPath() == path ||
            (!wanted.isEmpty() && QFileInfo(ToQString(library->GetPath())).canonicalFilePath() == wanted))
            return library.get();
    return nullptr;
}

bool MaterialLibraries::Open(CTextureDoc& library)
{
    // A failed read leaves the library unloaded, so the next call tries again.
    return library.IsLoaded() || ReadLibrary(library, m_user);
}

void MaterialLibraries::ReadAgain(const std::string& path)
{
    CTextureDoc* library = Find(path);
    // A library that isn't loaded needs nothing, as Open will read the file in its new state.
    if (library && library->IsLoaded())
        ReadLibrary(*library, m_user);
}

bool MaterialLibraries::AskToSaveChanges()
{
    for (const auto& library : m_libraries) {
        if (!library->IsModified())
            continue;
        const SaveAnswer answer = AskSaveLibrary(library->GetModel(), library->GetPath(), m_user);
        // Stops at once, but libraries answered for earlier in the loop stay saved or restored.
        if (answer == SaveAnswer::Cancelled)
            return false;
        if (answer == SaveAnswer::Saved) {
            library->SetSaved();
            library->GetPictures().SetSaved();
            continue;
        }
        // The pictures go back before the read, because ReadLibrary marks the pictures it finds as
        // the saved state.
        library->GetPictures().RestoreSaved(m_user);
        if (!ReadLibrary(*library, m_user)) {
            // With the changes dropped and the file unreadable, the library becomes empty and
            // unloaded, so Open will read it anew.
            library->ClearMaterials();
            library->SetLoaded(false);
        }
    }
    return true;
}

bool ReadLibrary(CTextureDoc& library, UserInterface& user)
{
    // Loaded into a model of its own first, so a failed read leaves the library's present
    // materials in place.
    const std::unique_ptr<CTextureModel> stored = LoadTextureLibrary(library.GetPath());
    if (!stored) {
        user.Tell("Error loading " + library.GetPath(), MessageIcon::Error);
        return false;
    }
    library.ClearMaterials();
    stored->GetRoot().MoveChildrenTo(library.GetModel().GetRoot());
    library.SetLoaded(true);
    library.GetPictures().SetSaved();
    library.GetModel().Refresh();
    return true;
}

bool SaveLibrary(const CTextureModel& model, const std::string& path, UserInterface& user)
{
    while (!WriteTextureLibrary(path, model)) {
        const MessageAnswer answer =
            user.ShowMessage(MessageIcon::Error, MessageButtons::AbortRetryIgnore, "Could not save Texture Library.?");
        // Retry goes round the loop again. Ignore answers true so that the caller carries on
        // without the file; Abort, like any other answer, is false, which AskSaveLibrary turns
        // into Cancelled.
        if (answer != MessageAnswer::Retry)
            return answer == MessageAnswer::Ignore;
    }
    return true;
}

SaveAnswer AskSaveLibrary(const CTextureModel& model, const std::string& path, UserInterface& user)
{
    const std::string question =
        fmt::format("Texture Library [{}] has changed.\nSave changes?", FileNameOf(path, false));
    switch (user.ShowMessage(MessageIcon::Question, MessageButtons::YesNoCancel, question)) {
    case MessageAnswer::Yes: return SaveLibrary(model, path, user) ? SaveAnswer::Saved : SaveAnswer::Cancelled;
    case MessageAnswer::No: return SaveAnswer::Dropped;
    // Closing the box counts as Cancelled, so changes are dropped on a clear No alone.
    default: return SaveAnswer::Cancelled;
    }
}

std::optional<std::string> CheckNewLibraryName(const std::string& folder, const std::string& name, UserInterface& user)
{
    // The trimmed name is what gets checked and used: " Stone " becomes "Stone.ztx" in the folder,
    // while "a/b" and ".Stone" are refused. On Unix a leading dot would hide the file from Search,
    // which doesn't ask for hidden entries.
    const std::string trimmed = Trim(name);
    const std::string fileName = trimmed + '.' + kLibraryExtension;
    if (trimmed.empty())
        user.Tell("Please enter a name.");
    else if (trimmed.find_first_of("/\\") != std::string::npos || trimmed.starts_with('.'))
        user.Tell("The name of a library cannot hold a \"/\" or a \"\\\", nor begin with a dot.");
    else if (!FindFileNoCase(Trim(folder), fileName).empty())
        user.Tell("Library exists already.");
    else
        return AddBackslash(Trim(folder)) + fileName;
    return std::nullopt;
}

} // namespace zelto
