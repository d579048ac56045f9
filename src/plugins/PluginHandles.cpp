/*
 * Gives plugins opaque handles for objects and material items, and turns handles back into
 * pointers. A `Table` keeps two maps, from handle to a watch on the thing and from address to
 * handle. Lookups go through the watch, so a destroyed thing gives null and no stale pointer. The
 * finders build on each other: living, then in the scene, then of the wanted type.
 */
#include "plugins/PluginHandles.h"

#include "editing/EditSession.h"
#include "materials/CTextureDoc.h"
#include "model/CZeltoDoc.h"

#include <atomic>

namespace zelto {

void* PluginHandles::MakeHandle()
{
    // Beyond the address space, so that no pointer of a plugin's is ever taken for one.
    static std::atomic<std::uintptr_t> next = std::uintptr_t(0x5A) << (8 * sizeof(void*) - 8);
    // With pointers of 8 bytes the shift is 56, so the first handle is 0x5A00000000000001. The
    // counter is atomic, so two threads cannot get the same one.
    return reinterpret_cast<void*>(++next);
}

template <class Thing, class Watch>
void* PluginHandles::Table<Thing, Watch>::HandleOf(Thing& thing)
{
    // A new thing can lie at the address of a dead one. The old handle is therefore reused only if
    // its watch still gives this very thing; otherwise a fresh one replaces it.
    if (const auto known = m_handles.find(&thing); known != m_handles.end() && Find(known->second) == &thing)
        return known->second;
    // Tidying waits until the table has more than doubled: after 50 entries were left, it comes
    // again once 101 are held.
    if (m_things.size() > 2 * m_tidiedAt)
        DropDead();
    void* handle = MakeHandle();
    m_things.try_emplace(handle, &thing);
    return m_handles[&thing] = handle;
}

template <class Thing, class Watch>
Thing* PluginHandles::Table<Thing, Watch>::Find(const void* handle) const
{
    const auto found = m_things.find(handle);
    return found == m_things.end() ? nullptr : found->second.Get();
}

template <class Thing, class Watch>
void PluginHandles::Table<Thing, Watch>::Forget(const Thing* thing)
{
    if (const auto known = m_handles.extract(thing))
        m_things.erase(known.mapped());
}

template <class Thing, class Watch>
void PluginHandles::Table<Thing, Watch>::DropDead()
{
    // The things go first, because an address is kept only while its handle is still among them.
    std::erase_if(m_things, [](const auto& entry) { return !entry.second.Get(); });
    std::erase_if(m_handles, [&](const auto& entry) { return !m_things.contains(entry.second); });
    m_tidiedAt = m_things.size();
}

PluginHandles::ItemWatch::ItemWatch(const CTreeItem* watched)
{
    // A weak reference needs the shared pointer, which is found among the children of the item's
    // parent. An item without a parent gets an empty watch, so its handle finds nothing.
    if (watched->GetParentCount() > 0)
        item = *std::ranges::find(watched->GetParent(0).GetChildren(), watched, &TreeItemPtr::get);
}

ZeltoObject PluginHandles::HandleOf(BaseObject* object)
{
    return object ? m_objects.HandleOf(*object) : nullptr;
}

ZeltoObject PluginHandles::HandleOf(const CTreeItem* item)
{
    return item ? m_items.HandleOf(*item) : nullptr;
}

BaseObject* PluginHandles::FindLiving(const void* handle) const
{
    return m_objects.Find(handle);
}

BaseObject* PluginHandles::FindBaseObject(const void* handle) const
{
    BaseObject* object = FindLiving(handle);
    return object && m_session.GetDocument().IsInScene(*object) ? object : nullptr;
}

Object* PluginHandles::FindObject(const void* handle) const
{
    BaseObject* object = FindBaseObject(handle);
    return object ? object->AsObject() : nullptr;
}

CTreeItem* PluginHandles::FindItem(const void* handle) const
{
    const CTreeItem* item = m_items.Find(handle);
    // The watch only proves that the item lives. The search through the scene's and the staged
    // materials decides whether a plugin may reach it, and gives the pointer that is not const.
    return item && GetSceneMaterials() ? m_staged.FindTreeItem(*GetSceneMaterials(), item) : nullptr;
}

void PluginHandles::Forget(const BaseObject& object)
{
    m_objects.Forget(&object);
}

CTextureDoc* PluginHandles::GetSceneMaterials() const
{
    return AsTextureDoc(m_session.GetDocument().GetMaterials());
}

} // namespace zelto
