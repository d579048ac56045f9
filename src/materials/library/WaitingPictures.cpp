/*
 * Sets aside the picture of a deleted material when another takes its name, and stores it again
 * once a notice of the model shows that the material has a parent. Entries hold weak pointers, so
 * they do not keep a material alive.
 */
#include "materials/library/WaitingPictures.h"

#include "materials/CTextureDoc.h"

namespace zelto {

WaitingPictures::WaitingPictures(CTextureDoc& doc) : m_doc(doc)
{
    doc.GetModel().AddViewer(*this);
}

void WaitingPictures::MakeWayAt(const std::string& name)
{
    const ThumbnailFolder folder = ThumbnailFolder::Of(m_doc);
    if (m_doc.GetPath().empty() || folder.IsLink())
        return;
    ThumbnailPicture picture = folder.Take(name);
    // A picture that already waits for this owner is not replaced.
    if (const TreeItemPtr owner = m_doc.GetForeman().FindDeleted(name))
        m_pictures.try_emplace(owner, std::move(picture));
}

void WaitingPictures::PutBack()
{
    for (auto place = m_pictures.begin(); place != m_pictures.end();) {
        const TreeItemPtr material = place->first.lock();
        if (material && material->GetParentCount() == 0) { // still deleted
            ++place;
            continue;
        }
        const ThumbnailPicture picture = std::move(place->second);
        // Erased before `MakeWayAt`, which may add entries to the same map.
        place = m_pictures.erase(place);
        if (!material)
            continue;
        const std::string& name = GetItemNode(*material).GetName();
        MakeWayAt(name);
        if (picture)
            ThumbnailFolder::Of(m_doc).Store(name, *picture);
    }
}

} // namespace zelto
