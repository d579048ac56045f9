/*
 * Maps material names to picture files and moves those files as materials come, go and change
 * names. `ThumbnailFolder` is a small value made when needed; one from `Of` shares the document's
 * `SavedThumbnails`. `Exchange`, `Rename`, `Take` and `SetAside` first keep the present picture
 * there, so that `Restore` can bring back the saved state. Before a picture is stored, `Create`
 * replaces a linked folder by a real one, so what the link leads to stays as it is.
 */
#include "materials/library/Thumbnails.h"

#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "foundation/files/PlainFile.h"
#include "foundation/files/ReplacingFile.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "materials/MaterialUtilities.h"

#include <QDir>
#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <set>

namespace zelto {

namespace {

std::string AsFileName(std::string_view name)
{
    std::string fileName;
    // Unsigned, since bytes of UTF-8 text may be negative as plain char and would count as control
    // characters. "Oak/Dark" becomes "Oak%2FDark".
    for (const unsigned char c : name) {
        if (c < ' ' || c == 0x7f || c == '/' || c == '"')
            fileName += fmt::format("%{:02X}", c);
        else
            fileName += char(c);
    }
    return fileName;
}

/// Cut at the last dot only: "Room.1.mdl" and "Room.2.mdl" must not share their pictures.
std::string FolderNameFor(std::string_view path)
{
    return SetExtension(FileNameOf(path), kThumbnailFolderExtension) + "/";
}

bool IsFile(const std::string& path)
{
    return QFileInfo(ToQString(path)).isFile();
}

bool IsSymLink(const std::string& path)
{
    return QFileInfo(ToQString(path)).isSymLink();
}

/// Puts a folder in its place with links to the pictures that it has shown, or to their folders.
bool ReplaceLinkedFolder(const QString& link)
{
    const QDir shown(QFileInfo(link).symLinkTarget());
    // Listed while the link still stands. The folders matched by "*.thn" are there for the outer
    // folder of a scene, the pictures for an inner one.
    const QStringList files = shown.entryList({"*.thn", "*.png", "*.bmp"}, QDir::Dirs | QDir::Files | QDir::Hidden);
    if (!QFile::remove(link))
        return false;
    if (QDir().mkdir(link) && std::ranges::all_of(files, [&](const QString& file) {
            return QFile::link(shown.filePath(file), link + '/' + file);
        }))
        return true;
    // A half-filled folder would hide pictures, so it goes and the link is set again. Removing it
    // deletes the new links, not their targets.
    QDir(link).removeRecursively();
    QFile::link(shown.path(), link);
    return false;
}

ThumbnailPicture ReadPicture(const std::string& path)
{
    const QByteArray bytes = ReadWholeFile(path, kMostThumbnailBytes);
    // A null array means no picture; QByteArray tells it from one that is merely empty.
    return bytes.isNull() ? std::nullopt : std::optional(bytes.toStdString());
}

bool RenameFile(const std::string& from, const std::string& to)
{
    return std::rename(from.c_str(), to.c_str()) == 0;
}

/// Quicker for thousands of files: `ReplaceFile` searches the folder for what was left beside each old one.
bool WriteAnew(const std::string& path, const std::string& picture)
{
    QFile::remove(ToQString(path));
    return ReplaceFile(path, picture);
}

std::string BackupOf(const std::string& path)
{
    // "Gold.2.png" gives "Gold.2.bak" in the same folder, so a rename is enough to set it aside.
    return SetExtension(path, "bak");
}

void TellNotRenamed(const std::string& from, const std::string& to, UserInterface& user)
{
    user.Tell(fmt::format("Cannot rename thumbnail\n[{}]\nto\n[{}]", from, to));
}

} // namespace

std::string GetThumbnailExtension(ThumbnailKind kind, bool withDot)
{
    return std::string(withDot ? "." : "") + (kind == ThumbnailKind::Png ? "png" : "bmp");
}

std::string MakeThumbnailPath(std::string_view folder, std::string_view name, bool createFolder, ThumbnailKind kind)
{
    const std::string trimmed = Trim(folder);
    if (createFolder && !trimmed.empty())
        CreateFolderPath(trimmed);
    // The parts are simply joined, so a folder must end with a slash.
    return trimmed + AsFileName(name) + GetThumbnailExtension(kind, true);
}

ThumbnailFolder ThumbnailFolder::OfLibrary(std::string_view libraryPath)
{
    return {GetFolder(libraryPath) + FolderNameFor(libraryPath)};
}

ThumbnailFolder ThumbnailFolder::OfScene(std::string_view scenePath)
{
    ThumbnailFolder folder(GetFolder(scenePath) + "Thumbnails/" + FolderNameFor(scenePath));
    // Makes the "Thumbnails" folder count as the scene's own too, so a link there is noticed as
    // well.
    folder.m_isOfScene = true;
    return folder;
}

ThumbnailFolder ThumbnailFolder::Of(const CTextureDoc& doc)
{
    ThumbnailFolder folder = doc.IsLibrary() ? OfLibrary(doc.GetPath()) : OfScene(doc.GetPath());
    // Ties changes made through this folder to the document's saved state. In a folder made by
    // path alone it is null, and nothing is kept.
    folder.m_saved = doc.GetPictures().GetSaved();
    return folder;
}

bool ThumbnailFolder::Has(std::string_view material) const
{
    return IsFile(PathOf(material));
}

ThumbnailPicture ThumbnailFolder::Read(std::string_view material) const
{
    return ReadPicture(PathOf(material));
}

std::vector<std::string> ThumbnailFolder::GetOwnFolders() const
{
    // The trailing slash has to go, or the path would name what a link leads to and its parent
    // would be the folder itself. "Scenes/Thumbnails/Room.thn/" gives "Scenes/Thumbnails" and
    // "Scenes/Thumbnails/Room.thn".
    const QString inner = QDir::cleanPath(ToQString(m_path));
    std::vector<std::string> folders{inner.toStdString()};
    if (m_isOfScene)
        folders.insert(folders.begin(), QFileInfo(inner).path().toStdString());
    return folders;
}

bool ThumbnailFolder::IsLink() const
{
    return std::ranges::any_of(GetOwnFolders(), IsSymLink);
}

bool ThumbnailFolder::Exists() const
{
    return QFileInfo(ToQString(m_path)).isDir() && !IsLink();
}

bool ThumbnailFolder::Create() const
{
    // The outer folder comes first: once it is real, the inner one may be a link just made in it,
    // which is then replaced in turn.
    for (const std::string& folder : GetOwnFolders())
        if (IsSymLink(folder) && !ReplaceLinkedFolder(ToQString(folder)))
            return false;
    return CreateFolderPath(m_path);
}

std::vector<std::string> ThumbnailFolder::ListFiles() const
{
    // Hence `DeleteAll` and the clean-up in `CopyAllTo` delete nothing behind a link.
    if (IsLink())
        return {};
    const QString pictures = ToQString("*" + GetThumbnailExtension(m_kind, true));
    std::vector<std::string> files;
    for (const QFileInfo& file : QDir(ToQString(m_path)).entryInfoList({pictures}, QDir::Files | QDir::Hidden))
        files.push_back(m_path + file.fileName().toStdString());
    return files;
}

bool ThumbnailFolder::Write(const std::string& file, const std::string& picture, UserInterface& user) const
{
    if (Create() && ReplaceFile(file, picture))
        return true;
    user.Tell(fmt::format("Could not access/create [{}]", file));
    return false;
}

void ThumbnailFolder::Delete(const std::string& path, UserInterface& user) const
{
    if (QFile file(ToQString(path)); !file.remove())
        user.Tell(path + ": " + file.errorString().toStdString());
}

void ThumbnailFolder::KeepSaved(const std::string& file) const
{
    if (m_saved)
        m_saved->Keep(file);
}

// With picture A in the file and B in `picture`, the file gets B and `picture` gets A; the same
// call again reverses it. No picture on one side means no file.
void ThumbnailFolder::Exchange(std::string_view material, ThumbnailPicture& picture, UserInterface& user) const
{
    const std::string path = PathOf(material);
    KeepSaved(path);
    ThumbnailPicture present = ReadPicture(path);
    // In each of these cases `picture` stays as it was. The write is the last condition, so it
    // runs only when there is something to change.
    if (present == picture || (!picture && IsLink()) || (picture && !Write(path, *picture, user)))
        return;
    if (!picture && !QFile::remove(ToQString(path)))
        return user.Tell(fmt::format("Cannot delete thumbnail\n[{}]", path));
    // Only after the file has changed, or a failure would lose the picture that was to come.
    picture = std::move(present);
}

void ThumbnailFolder::Rename(std::string_view from, std::string_view to, UserInterface& user) const
{
    std::string source = PathOf(from), target = PathOf(to);
    KeepSaved(source);
    KeepSaved(target);
    // If only the target exists, the move goes the other way. After Gold to Brass the same call
    // finds just "Brass.png" and turns it into "Gold.png" again.
    if (!IsFile(source))
        std::swap(source, target);
    if (!IsFile(source) || IsLink())
        return;
    // Read first, because the rename may replace that file. It is then written under the name that
    // became free.
    const ThumbnailPicture inTheWay = ReadPicture(target);
    if (!RenameFile(source, target))
        user.Tell(fmt::format("Cannot rename thumbnail [{}] into [{}]", source, target));
    else if (inTheWay)
        Write(source, *inTheWay, user);
}

// Call it only when the folder is no link, as the removal would reach the files behind it.
ThumbnailPicture ThumbnailFolder::Take(std::string_view material) const
{
    const std::string path = PathOf(material);
    KeepSaved(path);
    ThumbnailPicture picture = ReadPicture(path);
    QFile::remove(ToQString(path));
    return picture;
}

// Does not keep the saved picture: a fresh render counts as saved, and for other changes `Take`
// has kept it already.
bool ThumbnailFolder::Store(std::string_view material, const std::string& picture) const
{
    return Create() && ReplaceFile(PathOf(material), picture);
}

ThumbnailPicture ThumbnailFolder::SetAside(std::string_view material, UserInterface& user) const
{
    const std::string path = PathOf(material);
    KeepSaved(path);
    ThumbnailPicture picture = IsLink() ? std::nullopt : ReadPicture(path);
    if (!picture || RenameFile(path, BackupOf(path)))
        return picture;
    TellNotRenamed(path, BackupOf(path), user);
    // None makes the later `PutBack` do nothing, which is right as the file has not moved.
    return std::nullopt;
}

void ThumbnailFolder::PutBack(std::string_view material, const ThumbnailPicture& picture, UserInterface& user) const
{
    const std::string path = PathOf(material), backup = BackupOf(path);
    if (!picture)
        return;
    // The backup counts only while it holds this very picture. If two materials named Gold were
    // deleted in turn, "Gold.bak" is the second one's, and the first is written from `picture`
    // instead.
    const bool isBack = !IsLink() && ReadPicture(backup) == picture && RenameFile(backup, path);
    if (!isBack && !(Create() && ReplaceFile(path, *picture)))
        TellNotRenamed(backup, path, user);
}

bool ThumbnailFolder::IsSameAs(const ThumbnailFolder& other) const
{
    return QDir(ToQString(m_path)) == QDir(ToQString(other.m_path));
}

bool ThumbnailFolder::CopyAllTo(const ThumbnailFolder& target, UserInterface& user) const
{
    std::set<std::string> copies;
    for (const std::string& file : ListFiles()) {
        const ThumbnailPicture picture = ReadPicture(file);
        // `ListFiles` puts `m_path` before each name, so cutting its length off leaves the bare
        // file name.
        const std::string copy = target.m_path + file.substr(m_path.size());
        if (!picture)
            continue;
        // Files that are already equal are not written again.
        if (ReadPicture(copy) != picture && !(target.Create() && WriteAnew(copy, *picture))) {
            user.Tell(fmt::format("Cannot copy thumbnail from\n[{}]\nto\n[{}]", file, copy));
            // Leaves before the clean-up, so the target's other files are still there after a
            // failure.
            return false;
        }
        copies.insert(copy);
    }
    for (const std::string& file : target.ListFiles())
        if (!copies.contains(file))
            target.Delete(file, user);
    return true;
}

void ThumbnailFolder::DeleteAll(UserInterface& user) const
{
    for (const std::string& file : ListFiles())
        Delete(file, user);
}

std::string GetCurrentMaterialThumbnailPath(const CTextureModel& model, const ThumbnailFolder& folder)
{
    const CTexData* material = nullptr;
    // Climbs to the root and overwrites the find on the way, so the last one, the outermost,
    // stays.
    for (auto position = model.GetCurrentPosition(); position && !position->IsRoot(); position->GoUp())
        if (const CTexData& node = GetItemNode(model.GetItemAt(*position)); node.IsMaterial())
            material = &node;
    return material ? folder.PathOf(material->GetName()) : std::string();
}

void SavedThumbnails::Keep(const std::string& file, std::shared_ptr<ThumbnailPicture> picture)
{
    // The first call since the last save wins, as later ones would see pictures that are already
    // changed.
    if (m_pictures.contains(file))
        return;
    // Without a given holder the file is read now, so the call must come before the file changes.
    m_pictures.emplace(file, picture ? std::move(picture) : std::make_shared<ThumbnailPicture>(ReadPicture(file)));
}

void SavedThumbnails::Restore(const ThumbnailFolder& folder, UserInterface& user)
{
    // Emptied at the start: with the changes gone, the next one begins a new record.
    const auto pictures = std::exchange(m_pictures, {});
    if (folder.IsLink()) // nothing in it has changed
        return;
    for (const auto& [file, picture] : pictures) {
        if (ReadPicture(file) == *picture)
            continue;
        // There was no picture at the time of saving, so the file has come since.
        if (!*picture)
            folder.Delete(file, user);
        else if (!folder.Create() || !WriteAnew(file, **picture))
            return user.Tell(fmt::format("Could not access/create [{}]", file));
    }
}

} // namespace zelto
