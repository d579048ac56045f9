#pragma once

#include "materials/library/Thumbnails.h"
#include "materials/tree/CTreeViewer.h"

namespace zelto {

/// The pictures of deleted materials whose names others have taken since. When Undo brings such a material back, its
/// picture follows, under whatever name it gets.
class WaitingPictures final : public CTreeViewer {
public:
    explicit WaitingPictures(CTextureDoc& doc);

    /// A material comes to bear the name, and what lies there is no picture of it.
    void MakeWayAt(const std::string& name);

    void OnItemInserted(const CTreePosition&) override { PutBack(); }
    void OnRefresh() override { PutBack(); }

private:
    void PutBack();

    CTextureDoc& m_doc;
    std::map<std::weak_ptr<CTreeItem>, ThumbnailPicture, std::owner_less<>> m_pictures;
};

} // namespace zelto
