#pragma once

#include "editing/ObjectHandle.h"
#include "materials/PluginMaterials.h"
#include "plugins/zelto_plugin.h"

#include <set>
#include <unordered_map>

namespace zelto {

class CTextureDoc;
class EditSession;

/// The numbers by which plugins know objects, texture links and material items. A handle is no address: it is only
/// looked up, and never stands for a second thing.
class PluginHandles {
public:
    explicit PluginHandles(EditSession& session) : m_session(session) {}

    // The same thing always gets the same handle; null gets null.

    ZeltoObject HandleOf(BaseObject* object);
    ZeltoObject HandleOf(const CTreeItem* item);

    // These answer null for any other pointer, and for what is deleted or waits in an undo stack.

    /// An object or a texture link.
    BaseObject* FindBaseObject(const void* handle) const;
    Object* FindObject(const void* handle) const;
    template <class Kind>
    Kind* Find(const void* handle) const
    {
        return dynamic_cast<Kind*>(FindBaseObject(handle));
    }
    /// Of the scene's materials, or staged.
    CTreeItem* FindItem(const void* handle) const;

    /// Also one that is not in the scene, such as one that is just being made.
    BaseObject* FindLiving(const void* handle) const;
    /// For a texture link that is about to go: its object's next link is another one.
    void Forget(const BaseObject& object);

    /// The material items that plugins have made and not yet committed.
    PluginMaterials& GetStagedMaterials() { return m_staged; }
    /// Null when the scene has none.
    CTextureDoc* GetSceneMaterials() const;

    /// The scope of each iterator that a plugin holds.
    std::unordered_map<const void*, ZeltoObject>& GetIterators() { return m_iterators; }
    /// A copy of the text that stays where it is for as long as the host runs.
    const char* KeepText(const std::string& text) { return m_texts.insert(text).first->c_str(); }

    /// One that nothing has had, for whatever else plugins hold.
    static void* MakeHandle();

private:
    /// `Watch::Get` gives the thing, or null once it is destroyed.
    template <class Thing, class Watch>
    class Table {
    public:
        void* HandleOf(Thing& thing);
        Thing* Find(const void* handle) const;
        void Forget(const Thing* thing);

    private:
        void DropDead();

        std::unordered_map<const void*, Watch> m_things;
        std::unordered_map<const Thing*, void*> m_handles; // the address may be that of a thing that is gone
        size_t m_tidiedAt = 0;
    };

    struct ItemWatch {
        explicit ItemWatch(const CTreeItem* watched);
        const CTreeItem* Get() const { return item.lock().get(); }

        std::weak_ptr<CTreeItem> item;
    };

    EditSession& m_session;
    PluginMaterials m_staged;
    Table<BaseObject, ObjectHandle> m_objects;
    Table<const CTreeItem, ItemWatch> m_items;
    std::unordered_map<const void*, ZeltoObject> m_iterators;
    std::set<std::string> m_texts;
};

} // namespace zelto
