#include "materials/library/Thumbnails.h"

#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "foundation/files/ReplacingFile.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "materials/MaterialUtilities.h"

#include <QDir>
#include <fmt/format.h>

#include <cstdio>
#include <set>
#include <tuple>

namespace zelto {

namespace {

std::string AsFileName(std::string_view name)
{
    std::string fileName;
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

std::optional<std::string> ReadPicture(const std::string& path)
{
    QFile file(ToQString(path));
    return file.open(QIODevice::ReadOnly) ? std::optional(file.readAll().toStdString()) : std::nullopt;
}

bool CopyPicture(const std::string& from, const std::string& to, UserInterface& user)
{
    const std::optional<std::string> picture = ReadPicture(from);
    if (picture && ReplaceFile(to, *picture))
        return true;
    user.Tell(fmt::format("Cannot copy thumbnail from\n[{}]\nto\n[{}]", from, to));
    return false;
}

bool PrepareFolder(const ThumbnailFolder& folder, UserInterface& user)
{
    if (CreateFolderPath(folder.path))
        return true;
    user.Tell(fmt::format("Could not access/create [{}]", folder.path));
    return false;
}

bool Rename(const std::string& from, const std::string& to)
{
    return std::rename(from.c_str(), to.c_str()) == 0;
}

void TellNotRenamed(const std::string& from, const std::string& to, UserInterface& user)
{
    user.Tell(fmt::format("Cannot rename thumbnail\n[{}]\nto\n[{}]", from, to));
}

QFileInfoList ListPictures(const ThumbnailFolder& folder)
{
    return QDir(ToQString(folder.path))
        .entryInfoList({ToQString("*" + GetThumbnailExtension(folder.kind, true))}, QDir::Files | QDir::Hidden);
}

void RemovePicture(const QFileInfo& picture, UserInterface& user)
{
    if (QFile file(picture.filePath()); !file.remove())
        user.Tell((picture.filePath() + ": " + file.errorString()).toStdString());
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
    return trimmed + AsFileName(name) + GetThumbnailExtension(kind, true);
}

ThumbnailFolder ThumbnailFolder::OfLibrary(std::string_view libraryPath)
{
    return {GetFolder(libraryPath) + FolderNameFor(libraryPath)};
}

ThumbnailFolder ThumbnailFolder::OfScene(std::string_view scenePath)
{
    return {GetFolder(scenePath) + "Thumbnails/" + FolderNameFor(scenePath)};
}

ThumbnailFolder ThumbnailFolder::Of(const CTextureDoc& doc)
{
    return doc.IsLibrary() ? OfLibrary(doc.GetPath()) : OfScene(doc.GetPath());
}

bool ThumbnailFolder::Has(std::string_view material) const
{
    return IsFile(PathOf(material));
}

std::string GetCurrentMaterialThumbnailPath(const CTextureModel& model, const ThumbnailFolder& folder)
{
    std::string path;
    for (auto position = model.GetCurrentPosition(); position && !position->IsRoot(); position->GoUp())
        if (const CTexData& node = GetItemNode(model.GetItemAt(*position)); node.IsMaterial())
            path = folder.PathOf(node.GetName());
    return path;
}

void ExchangeThumbnails(const std::string& one, const std::string& other, UserInterface& user)
{
    const std::optional<std::string> inTheWay = IsFile(one) ? ReadPicture(other) : std::nullopt;
    const auto& [from, to] = IsFile(one) ? std::tie(one, other) : std::tie(other, one);
    if (!IsFile(from))
        return;
    if (!Rename(from, to))
        user.Tell(fmt::format("Cannot rename thumbnail [{}] into [{}]", from, to));
    else if (inTheWay && !ReplaceFile(from, *inTheWay))
        user.Tell(fmt::format("Could not access/create [{}]", from));
}

void ArrivingThumbnail::Exchange(const ThumbnailFolder& folder, std::string_view material, UserInterface& user)
{
    const std::string path = folder.PathOf(material);
    if (!m_source.empty())
        m_picture = ReadPicture(std::exchange(m_source, {}));
    std::optional<std::string> present = ReadPicture(path);
    if (present == m_picture)
        return;
    if (!m_picture && !QFile::remove(ToQString(path)))
        return user.Tell(fmt::format("Cannot delete thumbnail\n[{}]", path));
    if (m_picture && !(PrepareFolder(folder, user) && ReplaceFile(path, *m_picture)))
        return user.Tell(fmt::format("Could not access/create [{}]", path));
    m_picture = std::move(present);
}

void ClearThumbnailInTheWay(CTextureDoc& doc, const CTreeItem& material)
{
    const ThumbnailFolder folder = ThumbnailFolder::Of(doc);
    const std::string& name = GetItemNode(material).GetName();
    if (doc.GetPath().empty() || !folder.Has(name))
        return;
    if (doc.GetForeman().CanUndo())
        Rename(folder.PathOf(name), folder.PathOf(doc.GetModel().MakeNameBesideNamesake(name)));
    else
        QFile::remove(ToQString(folder.PathOf(name)));
}

void MoveThumbnails(const ThumbnailFolder& from, const ThumbnailFolder& to, UserInterface& user)
{
    const QFileInfoList pictures = ListPictures(from);
    if (pictures.isEmpty() || QDir(ToQString(from.path)) == QDir(ToQString(to.path)) || !PrepareFolder(to, user))
        return;
    for (const QFileInfo& picture : pictures) {
        if (!CopyPicture(picture.filePath().toStdString(), to.path + picture.fileName().toStdString(), user))
            return;
        RemovePicture(picture, user);
    }
}

void DeleteThumbnails(const ThumbnailFolder& folder, UserInterface& user)
{
    for (const QFileInfo& picture : ListPictures(folder))
        RemovePicture(picture, user);
}

SetAsideThumbnail::SetAsideThumbnail(std::string path, UserInterface& user) : m_path(std::move(path))
{
    std::optional<std::string> picture = ReadPicture(m_path);
    if (picture && Rename(m_path, GetBackupPath()))
        m_picture = std::move(*picture);
    else if (picture)
        TellNotRenamed(m_path, GetBackupPath(), user);
}

void SetAsideThumbnail::PutBack(UserInterface& user) const
{
    if (m_picture.empty())
        return;
    const std::string backup = GetBackupPath();
    if (!(ReadPicture(backup) == m_picture ? Rename(backup, m_path) : ReplaceFile(m_path, m_picture)))
        TellNotRenamed(backup, m_path, user);
}

std::string SetAsideThumbnail::GetBackupPath() const
{
    return SetExtension(m_path, "bak");
}

ThumbnailBackup::ThumbnailBackup(const CTextureDoc& library)
{
    const ThumbnailFolder folder = ThumbnailFolder::Of(library);
    for (const QFileInfo& file : ListPictures(folder))
        if (std::optional<std::string> picture = ReadPicture(file.filePath().toStdString()))
            m_picturesByPath.emplace(file.filePath().toStdString(), std::move(*picture));
    for (const TreeItemPtr& item : library.GetModel().GetRoot().GetChildren())
        m_materialsByPath.emplace(folder.PathOf(GetItemNode(*item).GetName()), item);
}

void ThumbnailBackup::Restore(const CTextureDoc& library, UserInterface& user) const
{
    for (const auto& [path, picture] : m_picturesByPath)
        if (ReadPicture(path) != picture && !ReplaceFile(path, picture))
            return user.Tell(fmt::format("Could not access/create [{}]", path));

    const ThumbnailFolder folder = ThumbnailFolder::Of(library);
    std::set<std::string> rendered;
    for (const TreeItemPtr& item : library.GetModel().GetRoot().GetChildren()) {
        const std::string path = folder.PathOf(GetItemNode(*item).GetName());
        if (const auto before = m_materialsByPath.find(path);
            before != m_materialsByPath.end() && before->second.lock() == item)
            rendered.insert(path);
    }
    for (const QFileInfo& file : ListPictures(folder)) {
        const std::string path = file.filePath().toStdString();
        if (!m_picturesByPath.contains(path) && !rendered.contains(path))
            RemovePicture(file, user);
    }
}

} // namespace zelto
