#pragma once

// Where the pictures of materials lie, and how their files follow the materials.

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace zelto {

class CTextureDoc;
class CTextureModel;
class ThumbnailFolder;
class UserInterface;

inline constexpr int kThumbnailSize = 160;
/// Some forty times what one takes. No file that is longer counts as a thumbnail.
inline constexpr std::int64_t kMostThumbnailBytes = 4 << 20;
inline constexpr char kThumbnailFolderExtension[] = "thn";

enum class ThumbnailKind { Bmp, Png };

std::string GetThumbnailExtension(ThumbnailKind kind, bool withDot);
/// A "/", a double quote or a control character of the name becomes "%XX", so the file always lies in the folder.
std::string MakeThumbnailPath(std::string_view folder, std::string_view name, bool createFolder, ThumbnailKind kind);

/// The picture that a material takes along while it is in no document, or that it has none.
using ThumbnailPicture = std::optional<std::string>;
using ThumbnailReader = std::function<ThumbnailPicture()>;
/// Takes a finished picture; false when there is no place for it.
using PictureKeeper = std::function<bool(const std::string& picture)>;

/// What the pictures of a scene or library were when it was saved, of those that have changed since. A picture that is
/// rendered for a material that has not changed counts as saved.
class SavedThumbnails {
public:
    /// Before the first change that concerns the file. The picture may still be rendered.
    void Keep(const std::string& file, std::shared_ptr<ThumbnailPicture> picture = nullptr);
    /// For changes that will not be saved.
    void Restore(const ThumbnailFolder& folder, UserInterface& user);
    void Clear() { m_pictures.clear(); }

private:
    std::map<std::string, std::shared_ptr<ThumbnailPicture>> m_pictures;
};

/// The thumbnails of one library or scene. Nothing else changes their files. The folder need not exist.
///
/// A picture belongs to a material, not to a name. But a deleted material leaves its picture under its name, where an
/// Undo finds it again, so the folder is told of each that comes, goes or is renamed, and puts aside what is in its
/// way. It tells the user what fails.
///
/// A scene or library from somebody else may bring links along. The pictures of a folder that is one are shown, but
/// nothing in it changes: a real folder takes its place when a picture is to be stored, with links to what it showed.
class ThumbnailFolder {
public:
    ThumbnailFolder(std::string path = {}, ThumbnailKind kind = ThumbnailKind::Png)
        : m_path(std::move(path)), m_kind(kind)
    {
    }
    /// "Libs/Metals.ztx" has "Libs/Metals.thn/".
    static ThumbnailFolder OfLibrary(std::string_view libraryPath);
    /// "Scenes/Room.mdl" has "Scenes/Thumbnails/Room.thn/". For a scene without a file, give the folder of scenes.
    static ThumbnailFolder OfScene(std::string_view scenePath);
    static ThumbnailFolder Of(const CTextureDoc& doc);

    const std::string& GetPath() const { return m_path; }
    ThumbnailKind GetKind() const { return m_kind; }
    std::string PathOf(std::string_view material) const { return MakeThumbnailPath(m_path, material, false, m_kind); }
    bool Has(std::string_view material) const;
    ThumbnailPicture Read(std::string_view material) const;
    ThumbnailReader ReaderOf(const std::string& material) const
    {
        return [folder = *this, material] { return folder.Read(material); };
    }
    /// Before a picture is stored.
    bool Create() const;
    bool IsLink() const;
    /// Not as a link.
    bool Exists() const;

    /// When a material comes with this picture, and when it goes again: what lies under its name and the picture change
    /// places.
    void Exchange(std::string_view material, ThumbnailPicture& picture, UserInterface& user) const;
    /// The two change places, and either may be missing: the same again takes it back.
    void Rename(std::string_view from, std::string_view to, UserInterface& user) const;
    /// The picture is no longer there; none when there was none.
    ThumbnailPicture Take(std::string_view material) const;
    /// For a picture that was rendered, or behind `Take`.
    bool Store(std::string_view material, const std::string& picture) const;

    /// That of a deleted material waits as a ".bak" file. A namesake that is deleted later takes the same, so the
    /// answer is needed too.
    ThumbnailPicture SetAside(std::string_view material, UserInterface& user) const;
    void PutBack(std::string_view material, const ThumbnailPicture& picture, UserInterface& user) const;

    /// Whatever the two are called.
    bool IsSameAs(const ThumbnailFolder& other) const;
    /// When a scene is saved under another name. What else the target holds is of the scene that was overwritten, and
    /// goes. False, and the user is told, when a copy fails.
    bool CopyAllTo(const ThumbnailFolder& target, UserInterface& user) const;
    /// When a scene that was never saved is closed, or has got a folder of its own.
    void DeleteAll(UserInterface& user) const;

private:
    friend class SavedThumbnails;

    /// Those that are the document's own, the outer one first. Links above them lead where the user wants.
    std::vector<std::string> GetOwnFolders() const;
    /// None of a folder that `IsLink`.
    std::vector<std::string> ListFiles() const;
    bool Write(const std::string& file, const std::string& picture, UserInterface& user) const;
    void Delete(const std::string& file, UserInterface& user) const;
    /// An unsaved change concerns the file.
    void KeepSaved(const std::string& file) const;

    std::string m_path;
    ThumbnailKind m_kind;
    bool m_isOfScene = false;
    std::shared_ptr<SavedThumbnails> m_saved; ///< Of an open document.
};

/// That of the outermost material around the current item; empty when there is none.
std::string GetCurrentMaterialThumbnailPath(const CTextureModel& model, const ThumbnailFolder& folder);

} // namespace zelto
