// An iterator only names its scope, so it shows the scene as that is at each call.

#include "materials/CTextureDoc.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "model/objects/groups/Group.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/SceneCallbacks.h"

namespace zelto {

namespace {

/// Null past the end; nothing for what is no scope.
std::optional<ZeltoObject> GetElementOfScope(PluginHost& host, ZeltoObject scope, int index)
{
    // Each branch below answers one sort of scope. A filled optional that holds null means the
    // scope is valid but has no element at this index, while an empty optional means the handle is
    // no scope.
    PluginHandles& handles = host.GetHandles();
    const CZeltoDoc& document = host.GetSession().GetDocument();
    // Only the upper end is tested, so the index must not be negative: CreateIterator passes 0 and
    // IteratorNext refuses less. In a list of three, index 3 gives null.
    const auto from = [&](const auto& list) {
        return index < std::ssize(list) ? handles.HandleOf(list[index].get()) : nullptr;
    };

    if (scope == ZELTO_SCOPE_OBJECTS)
        return from(document.GetObjectList());
    if (scope == ZELTO_SCOPE_CAMERAS)
        return handles.HandleOf(document.GetCameraList().GetAt(index));
    if (scope == ZELTO_SCOPE_MATERIALS) {
        // A scene without materials is an empty scope, not an invalid one, so an iterator can
        // still be made for it.
        const CTextureDoc* materials = handles.GetSceneMaterials();
        return materials ? from(materials->GetModel().GetRoot().GetChildren()) : nullptr;
    }
    // An object that is no group is a scope of one element, itself: index 0 gives back its own
    // handle and index 1 gives null.
    if (const Object* object = handles.FindObject(scope))
        return object->AsGroup() ? from(object->AsGroup()->GetChildList()) : index == 0 ? scope : nullptr;
    if (const CTreeItem* item = handles.FindItem(scope))
        return from(item->GetChildren());
    return std::nullopt;
}

int CreateIterator(ZeltoObject scope, ZeltoIterator* iterator)
{
    if (!iterator)
        return ZELTO_ERROR_NULL;
    *iterator = nullptr;
    return CallHost([&](PluginHost& host) {
        // Index 0 serves only to test the scope. An empty group passes, since its null element
        // still lies in a filled optional.
        if (!GetElementOfScope(host, scope, 0))
            return ZELTO_ERROR_NOT_AN_OBJECT;
        *iterator = PluginHandles::MakeHandle();
        host.GetHandles().GetIterators().emplace(*iterator, scope);
        return ZELTO_OK;
    });
}

int IteratorNext(ZeltoIterator iterator, int index, ZeltoObject* element)
{
    // Cleared before the checks, so that a refused call also leaves null behind.
    if (element)
        *element = nullptr;
    if (!iterator || !element)
        return ZELTO_ERROR_NULL;
    return CallHost([&](PluginHost& host) {
        const auto& iterators = host.GetHandles().GetIterators();
        const auto scope = iterators.find(iterator);
        if (scope == iterators.end())
            return ZELTO_ERROR_HANDLE;
        if (index < 0)
            return ZELTO_ERROR_RANGE;
        // The scope is looked up again on each call, as its object may have gone since the
        // iterator was made.
        const std::optional<ZeltoObject> found = GetElementOfScope(host, scope->second, index);
        if (!found)
            return ZELTO_ERROR_NOT_AN_OBJECT;
        *element = *found;
        return *element ? ZELTO_OK : ZELTO_ERROR_END;
    });
}

int FreeIterator(ZeltoIterator iterator)
{
    if (!iterator)
        return ZELTO_ERROR_NULL;
    return CallHost([&](PluginHost& host) {
        // The erase answers how many entries it removed, so freeing an iterator twice gives
        // ZELTO_ERROR_HANDLE the second time.
        return host.GetHandles().GetIterators().erase(iterator) ? ZELTO_OK : ZELTO_ERROR_HANDLE;
    });
}

} // namespace

void FillIteratorCallbacks(ZeltoSceneTable& table)
{
    table.CreateIterator = CreateIterator;
    table.IteratorNext = IteratorNext;
    table.FreeIterator = FreeIterator;
}

} // namespace zelto
