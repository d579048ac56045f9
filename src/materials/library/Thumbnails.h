#pragma once

// Where the pictures of materials lie, and how their files follow the materials.

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace zelto {

class CTextureDoc;
class CTextureModel;
class CTreeItem;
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

// A deleted material leaves its thumbnail under its name, where an Undo finds it again. So whatever takes that name
// afterwards has to put the file aside. These tell the user what fails.

/// The two change places, and either may be missing: the same again takes it back.
void ExchangeThumbnails(const std::string& one, const std::string& other, UserInterface& user);

/// The thumbnail that a new material brings, or that it has none.
class ArrivingThumbnail {
public:
    /// A copy of that file, if there is one.
    explicit ArrivingThumbnail(std::string source = {}) : m_source(std::move(source)) {}
    /// Takes the place of what lies under the material's name, and gives it back the next time.
    void Exchange(const ThumbnailFolder& folder, std::string_view material, UserInterface& user);

private:
    std::string m_source;                 ///< until it has been read
    std::optional<std::string> m_picture; ///< the one that is not in the folder now
};

/// For a material that has joined a document without a thumbnail, and not as a step of Undo. What Undo can bring back
/// will get another name, and its thumbnail gets that at once.
void ClearThumbnailInTheWay(CTextureDoc& doc, const CTreeItem& material);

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

/// The pictures of a library as they are now, for changes that may never be saved.
class ThumbnailBackup {
public:
    explicit ThumbnailBackup(const CTextureDoc& library);
    /// Call it while the library still holds the changes. Writes what has since been renamed, deleted or replaced.
    /// What came goes, unless it was rendered for a material that is still the same.
    void Restore(const CTextureDoc& library, UserInterface& user) const;

private:
    std::map<std::string, std::string> m_picturesByPath;
    std::map<std::string, std::weak_ptr<CTreeItem>> m_materialsByPath;
};

} // namespace zelto
