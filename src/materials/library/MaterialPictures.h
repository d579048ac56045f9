#pragma once

#include "materials/library/Thumbnails.h"
#include "materials/tree/CTreeViewer.h"

#include <deque>

namespace zelto {

class CTreeItem;
struct InsertFlags;

/// Which picture lies among a document's thumbnails for each of its materials.
///
/// A picture belongs to the look that was rendered. A material that changes keeps it until it is rendered again, and
/// when Undo, Redo or an edit leads back to an earlier look, the picture of that look comes back.
class MaterialPictures final : public CTreeViewer, public std::enable_shared_from_this<MaterialPictures> {
public:
    explicit MaterialPictures(CTextureDoc& doc);

    /// For a render of the material that begins now. Whenever its picture comes, all is as if it had come at once.
    PictureKeeper Expect(const CTreeItem& material);
    /// After each change that the user sees as one: the looks on the way don't count. Answers whether a material has
    /// got back an earlier picture.
    bool FollowLooks();

    /// What lies there now is saved, and comes back when later changes are not.
    void SetSaved() { m_saved->Clear(); }
    /// For changes that will not be saved.
    void RestoreSaved(UserInterface& user) { m_saved->Restore(ThumbnailFolder::Of(m_doc), user); }
    const std::shared_ptr<SavedThumbnails>& GetSaved() const { return m_saved; }

    /// For the insertion of a new material: it brings what `read` answers when it comes first.
    InsertFlags Bring(ThumbnailReader read, UserInterface& user);
    /// The same for one that is pasted. One that was deleted or cut here has its thumbnail under its name.
    InsertFlags BringPasted(const CTreeItem& material, UserInterface& user);
    /// A material comes to bear the name, other than by such an insertion. What lies there is no picture of it.
    void MakeWayAt(const std::string& name);

    void OnItemChanging(const CTreePosition& position) override;
    void OnItemInserted(const CTreePosition&) override { PutBack(); }
    void OnRefresh() override { PutBack(); }

private:
    using Material = std::weak_ptr<const CTreeItem>;
    /// Shared by all looks that show it, also while it is still rendered.
    using SharedPicture = std::shared_ptr<ThumbnailPicture>;
    struct Look {
        Material material;
        size_t text; ///< What POV-Ray is told of it, as a hash.
        SharedPicture picture;
    };

    void ForgetOldest();
    void Show(const CTreeItem& material, const ThumbnailPicture& picture) const;
    void PutBack();

    CTextureDoc& m_doc;
    std::shared_ptr<SavedThumbnails> m_saved = std::make_shared<SavedThumbnails>();
    std::map<Material, SharedPicture, std::owner_less<>> m_shown; ///< Of materials that were changed or rendered.
    std::vector<Look> m_leftLooks;                                ///< Since `FollowLooks`.
    std::deque<Look> m_earlierLooks;                              ///< The latest first.
    /// Of deleted materials whose names others have taken since. They follow when Undo brings the material back, under
    /// whatever name it gets.
    std::map<Material, ThumbnailPicture, std::owner_less<>> m_waiting;
};

} // namespace zelto
