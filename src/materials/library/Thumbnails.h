#pragma once

// Where the pictures of materials lie, and how their files follow the materials.

#include <map>
#include <string>
#include <string_view>

namespace zelto {

class CTextureDoc;
class CTextureModel;
class UserInterface;

inline constexpr int kThumbnailSize = 160;
inline constexpr char kThumbnailFolderExtension[] = "thn";

enum class ThumbnailKind { Bmp, Png };

std::string GetThumbnailExtension(ThumbnailKind kind, bool withDot);
/// A "/", a double quote or a control character of the name becomes "%XX", so the file always lies in the folder.
std::string MakeThumbnailPath(std::string_view folder, std::string_view name, bool createFolder, ThumbnailKind kind);

/// The thumbnails of one library or scene. It need not exist.
struct ThumbnailFolder {
    /// "Libs/Metals.ztx" has "Libs/Metals.thn/".
    static ThumbnailFolder OfLibrary(std::string_view libraryPath);
    /// "Scenes/Room.mdl" has "Scenes/Thumbnails/Room.thn/". For a scene without a file, give the folder of scenes.
    static ThumbnailFolder OfScene(std::string_view scenePath);
    static ThumbnailFolder Of(const CTextureDoc& doc);

    std::string PathOf(std::string_view material) const { return MakeThumbnailPath(path, material, false, kind); }
    bool Has(std::string_view material) const;

    std::string path;
    ThumbnailKind kind = ThumbnailKind::Png;
};

/// That of the outermost material around the current item; empty when there is none.
std::string GetCurrentMaterialThumbnailPath(const CTextureModel& model, const ThumbnailFolder& folder);

// These tell the user what fails. A thumbnail that does not exist is passed over, and one in the way is replaced.

void RenameThumbnail(const std::string& from, const std::string& to, UserInterface& user);
/// Makes the folder when it is missing.
void CopyThumbnail(const std::string& from, const ThumbnailFolder& folder, std::string_view name, UserInterface& user);
void DeleteThumbnail(const std::string& path, UserInterface& user);

/// When a scene is first saved. A picture goes only once its copy stands.
void MoveThumbnails(const ThumbnailFolder& from, const ThumbnailFolder& to, UserInterface& user);
/// When a scene that was never saved is closed.
void DeleteThumbnails(const ThumbnailFolder& folder, UserInterface& user);

/// The thumbnail of a deleted material, which waits as a ".bak" file for an Undo.
class SetAsideThumbnail {
public:
    SetAsideThumbnail(std::string path, UserInterface& user);
    void PutBack(UserInterface& user) const;

private:
    std::string GetBackupPath() const;

    std::string m_path;
    /// Empty when nothing was set aside. A namesake that is deleted later takes the same ".bak".
    std::string m_picture;
};

/// The pictures of a folder as they are now, for changes of its library that may never be saved.
class ThumbnailBackup {
public:
    explicit ThumbnailBackup(const ThumbnailFolder& folder);
    /// Writes those that have since been renamed, deleted or replaced. A renamed one goes from under its new name.
    void Restore(UserInterface& user) const;

private:
    ThumbnailFolder m_folder;
    std::map<std::string, std::string> m_picturesByPath;
};

} // namespace zelto
