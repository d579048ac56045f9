/*
 * Keeps the thumbnail files of a document in step with its materials as the model reports changes.
 * `OnItemChanging` notes the look and picture of a material before it changes, and `FollowLooks`
 * later compares the new look with those left behind and shows the picture of a match. Looks and
 * `m_shown` share each picture by pointer, so one that `Expect` fills late reaches all of them.
 * Apart from that, `m_waiting` holds pictures of deleted materials whose names were taken, until
 * `PutBack` finds them in the tree again.
 */
#include "materials/library/MaterialPictures.h"

#include "materials/CTextureDoc.h"
#include "materials/undo/ModelTasks.h"

#include <algorithm>

namespace zelto {

namespace {

/// If each was rendered, their pictures take some 30 MB.
constexpr std::ptrdiff_t kMostEarlierLooks = 1000;

/// Materials that differ in their names only look the same.
size_t HashLook(const CTreeItem& material)
{
    // Only the children are written, so the material's own node, and with it the name, stays out
    // of the hash.
    std::string text;
    for (const TreeItemPtr& part : material.GetChildren())
        text += CTextureDoc::WriteMaterialPOV(*part);
    return std::hash<std::string>()(text);
}

// Without a parent it is out of the tree, though Undo may still hold it.
bool IsDeleted(const CTreeItem& material)
{
    return material.GetParentCount() == 0;
}

} // namespace

MaterialPictures::MaterialPictures(CTextureDoc& doc) : m_doc(doc)
{
    doc.GetModel().AddViewer(*this);
}

// The new holder starts with what the file holds now. Looks noted while the render runs share it,
// so they get the picture even if the material has changed by then.
PictureKeeper MaterialPictures::Expect(const CTreeItem& material)
{
    const auto expected =
        std::make_shared<ThumbnailPicture>(ThumbnailFolder::Of(m_doc).Read(GetItemNode(material).GetName()));
    m_shown.insert_or_assign(material.weak_from_this(), expected);
    return [self = weak_from_this(), rendered = material.weak_from_this(), expected](const std::string& picture) {
        *expected = picture;
        // Another holder in `m_shown` means that a newer render or an earlier look has taken over.
        // The picture then stays with its look and the file is left alone, which is no failure.
        const auto pictures = self.lock();
        const auto item = rendered.lock();
        if (!pictures || !item || pictures->m_shown[item] != expected)
            return true;
        // Its name may belong to another material by now, so the picture must not go to the file.
        if (IsDeleted(*item))
            return pictures->m_waiting.insert_or_assign(item, picture), true;
        return ThumbnailFolder::Of(pictures->m_doc).Store(GetItemNode(*item).GetName(), picture);
    };
}

void MaterialPictures::OnItemChanging(const CTreePosition& position)
{
    const ThumbnailFolder folder = ThumbnailFolder::Of(m_doc);
    // Only the first look since `FollowLooks` counts: for A to B to C in one step, A is noted and
    // B is not.
    for (const CTreeItem* material : CTextureModel::GetOwningMaterials(GetModel()->GetParentItemAt(position))) {
        if (std::ranges::any_of(m_leftLooks, [&](const Look& look) { return look.material.lock().get() == material; }))
            continue;
        ThumbnailPicture present = folder.Read(GetItemNode(*material).GetName());
        // When the file differs from the holder, a new holder is made. Writing into the old one
        // would change the picture of earlier looks too.
        SharedPicture& shown = m_shown[material->weak_from_this()];
        if (!shown || *shown != present)
            shown = std::make_shared<ThumbnailPicture>(std::move(present));
        // Passing the holder instead of its content lets a render that is still running count as
        // saved.
        m_saved->Keep(folder.PathOf(GetItemNode(*material).GetName()), shown);
        m_leftLooks.push_back({material->weak_from_this(), HashLook(*material), shown});
    }
}

bool MaterialPictures::FollowLooks()
{
    bool hasReturned = false;
    for (const Look& left : std::exchange(m_leftLooks, {})) {
        const auto material = left.material.lock();
        if (!material)
            continue;
        // The look just left is searched too. If nothing changed in the end, it finds itself,
        // leaves the list again and has the same picture, so no file is touched.
        m_earlierLooks.push_front(left);
        const auto earlier = std::ranges::find_if(m_earlierLooks, [&, text = HashLook(*material)](const Look& look) {
            return look.text == text && look.material.lock() == material;
        });
        if (earlier == m_earlierLooks.end())
            continue;
        // Copied first, because erasing ends the entry that owns it. Example: after A to B the
        // list is [A]; Undo makes it [B, A], A matches and goes, and [B] remains for Redo.
        const SharedPicture picture = earlier->picture;
        m_earlierLooks.erase(earlier);
        if (std::exchange(m_shown[material], picture) == picture)
            continue;
        Show(*material, *picture);
        hasReturned = true;
    }
    ForgetOldest();
    return hasReturned;
}

void MaterialPictures::ForgetOldest()
{
    std::erase_if(m_shown, [](const auto& shown) { return shown.first.expired(); });
    std::erase_if(m_earlierLooks, [](const Look& look) { return look.material.expired(); });
    // The latest are in front, so of 1003 looks the last three go.
    if (std::ssize(m_earlierLooks) > kMostEarlierLooks)
        m_earlierLooks.erase(m_earlierLooks.begin() + kMostEarlierLooks, m_earlierLooks.end());
}

void MaterialPictures::Show(const CTreeItem& material, const ThumbnailPicture& picture) const
{
    const ThumbnailFolder folder = ThumbnailFolder::Of(m_doc);
    const std::string& name = GetItemNode(material).GetName();
    if (folder.Read(name) == picture)
        return;
    // Storing puts a real folder in place of a link, but removing would reach through the link, so
    // that is left out there.
    if (picture)
        folder.Store(name, *picture);
    else if (!folder.IsLink())
        folder.Take(name);
}

InsertFlags MaterialPictures::Bring(ThumbnailReader read, UserInterface& user)
{
    // The function is called in turn for the insertion, its Undo, its Redo and so on, and keeps
    // its state between calls. It refers to this object and to `user`, which must outlive it.
    return {.exchangeThumbnail = [this, read = std::move(read), picture = ThumbnailPicture(), &user,
                                  comes = true](const std::string& material) mutable {
        // Read once and before `MakeWayAt`, which may remove the very file that is read.
        if (read)
            picture = std::exchange(read, nullptr)();
        // True at the first, third and fifth call, when the material comes. When it goes,
        // `Exchange` alone takes its picture back.
        if (std::exchange(comes, !comes))
            MakeWayAt(material);
        ThumbnailFolder::Of(m_doc).Exchange(material, picture, user);
    }};
}

InsertFlags MaterialPictures::BringPasted(const CTreeItem& material, UserInterface& user)
{
    const std::string& name = GetItemNode(material).GetName();
    const TreeItemPtr deleted = m_doc.GetForeman().FindDeleted(name);
    ThumbnailReader read;
    // A waiting picture goes first, as the file under the name is then another material's.
    if (const auto waiting = m_waiting.find(deleted); waiting != m_waiting.end())
        read = [picture = waiting->second] { return picture; };
    else
        read = ThumbnailFolder::Of(m_doc).ReaderOf(name);
    // A deleted namesake that differs from the pasted material lends it no picture.
    return Bring(deleted && deleted->Equals(material) ? std::move(read) : nullptr, user);
}

void MaterialPictures::MakeWayAt(const std::string& name)
{
    const ThumbnailFolder folder = ThumbnailFolder::Of(m_doc);
    if (m_doc.GetPath().empty() || folder.IsLink())
        return;
    ThumbnailPicture picture = folder.Take(name);
    // Without a deleted owner the picture is dropped. One that already waits for the owner is
    // kept.
    if (const TreeItemPtr owner = m_doc.GetForeman().FindDeleted(name))
        m_waiting.try_emplace(owner, std::move(picture));
}

void MaterialPictures::PutBack()
{
    for (auto place = m_waiting.begin(); place != m_waiting.end();) {
        const auto material = place->first.lock();
        if (material && IsDeleted(*material)) {
            ++place;
            continue;
        }
        // Taken out before `MakeWayAt`, which may add to the map. Iterators of a `std::map` stay
        // valid then.
        const ThumbnailPicture picture = std::move(place->second);
        place = m_waiting.erase(place);
        if (!material)
            continue;
        const std::string& name = GetItemNode(*material).GetName();
        MakeWayAt(name);
        if (picture)
            ThumbnailFolder::Of(m_doc).Store(name, *picture);
    }
}

} // namespace zelto
