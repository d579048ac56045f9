// Finding, selecting, creating, deleting and regrouping objects.

#include "editing/Rebuild.h"
#include "editing/structure/DuplicateOptions.h"
#include "editing/structure/SceneStructure.h"
#include "foundation/files/FileSelector.h"
#include "materials/CTextureDoc.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "model/objects/groups/Group.h"
#include "plugins/OpenDialog.h"
#include "plugins/callbacks/CallWithObject.h"
#include "plugins/callbacks/MaterialItems.h"
#include "plugins/callbacks/ObjectAccess.h"
#include "plugins/callbacks/Records.h"
#include "plugins/callbacks/SceneCallbacks.h"
#include "plugins/objects/MeshDrafts.h"

namespace zelto {

namespace {

// Carries out plugin requests on scene objects: opaque handles are resolved through the host's
// handle table, the work is done in its edit session, and the answer is a result code, with new
// handles going to out parameters. Lookups and new materials go through CallHost, and deleting,
// duplicating and regrouping through CallHostToRestructure. Selecting and creating go through
// RequestOfHost, whose work may outlive the caller's wait, so those two capture nothing of the
// caller's by reference. Handles are resolved inside the host call, not before it.
int SelectSceneObject(ZeltoObject handle)
{
    return RequestOfHost(HostRequest::Select, [handle](PluginHost& host) -> int {
        BaseObject* object = host.GetHandles().FindBaseObject(handle);
        // A null handle gets past this test and passes on whatever the lookup gave; only a handle
        // that is set but resolves to nothing is refused.
        if (handle && !object)
            return ZELTO_ERROR_NOT_AN_OBJECT;
        if (IsOurDialogOpen()) // it is at work on the selected object
            return ZELTO_ERROR_NOT_NOW;
        host.GetSession().SelectObject(object);
        return ZELTO_OK;
    });
}

int GetSelectedSceneObject(ZeltoObject* selected)
{
    if (!selected)
        return ZELTO_ERROR_NULL;
    *selected = nullptr;
    return CallHost([&](PluginHost& host) {
        *selected = host.GetHandles().HandleOf(host.GetSession().GetSelectedObject());
        // OK whether or not something is selected, so the caller has to look at the handle as
        // well.
        return ZELTO_OK;
    });
}

int FindSceneObject(const char* name, ZeltoObject* found)
{
    // Cleared before any check, so that every refusal leaves a null handle and not the caller's
    // old value.
    if (found)
        *found = nullptr;
    if (!name || !found)
        return ZELTO_ERROR_NULL;
    if (!*name)
        return ZELTO_ERROR_EMPTY_NAME;
    // The first match wins: objects, then cameras, then materials. A material that shares its name
    // with an object is therefore never reached by name.
    return CallHost([&](PluginHost& host) {
        const CZeltoDoc& document = host.GetSession().GetDocument();
        PluginHandles& handles = host.GetHandles();
        if (Object* object = document.FindObjectByName(name))
            *found = handles.HandleOf(object);
        else if (Camera* camera = document.GetCameraList().Find(name))
            *found = handles.HandleOf(camera);
        else if (const CTextureDoc* materials = handles.GetSceneMaterials())
            *found = handles.HandleOf(materials->GetModel().FindItemByName(name));
        // Also reached with nothing found when the scene has no material document, as the last
        // branch is then skipped.
        return *found ? ZELTO_OK : ZELTO_ERROR_NOT_FOUND;
    });
}

/// It owns all that it needs, since the caller may have given up before it is carried out.
struct Creation {
    ObjectType type = ObjectType::Cube;
    CreateOptions options{.mayAskName = false};
    // A plugin's handle, not yet an object. CarryOut resolves it.
    const void* target = nullptr;
    // Set by CarryOut, and read by CreateSceneObject only after an OK.
    ZeltoObject made = nullptr;
};

// The host's half of CreateSceneObject. It uses nothing but the Creation and the host, so it can
// run after the plugin's call has returned.
int CarryOut(Creation& creation, PluginHost& host)
{
    CreateOptions& options = creation.options;
    EditSession& session = host.GetSession();
    // Resolved now and not when the plugin called, so the lookup sees the handles as they are when
    // the object is made.
    options.target = host.GetHandles().FindObject(creation.target);
    // A null target is no error here, since only a reference sets one.
    if (creation.target && !options.target)
        return ZELTO_ERROR_NOT_AN_OBJECT;
    // The second kind stands for every type but a blob, which does no harm: only blobs and user
    // objects ever carry a file name.
    const int fileKind = creation.type == ObjectType::Blob ? FileKind::Blob : FileKind::UserDefinedObject;
    if (!options.file.empty())
        options.file = session.GetContext().files.ResolveFile(fileKind, options.file);
    creation.made = host.GetHandles().HandleOf(session.CreateNewObject(creation.type, options));
    return creation.made ? ZELTO_OK : ZELTO_ERROR_FAILED;
}

// What `argument` points to depends on the type: a ZeltoNodeRequest for a material, a path for a
// user object or a blob, an object's handle for a reference, an id for a plugin object. Other
// types ignore it.
int CreateSceneObject(int type, const void* argument, ZeltoObject* made)
{
    if (made)
        *made = nullptr;
    // A blob is left out on purpose of this list: its file is optional, and without one it is
    // created with no file name.
    const bool needsArgument = type == ZELTO_TYPE_MATERIAL || type == ZELTO_TYPE_USER_OBJECT ||
                               type == ZELTO_TYPE_REFERENCE || type == ZELTO_TYPE_PLUGIN_OBJECT;
    if (!made || (needsArgument && !argument))
        return ZELTO_ERROR_NULL;
    // Materials leave here, because they are staged in the material document and not created by
    // the session. This branch works directly on the caller's request and out parameter, unlike
    // the shared Creation below.
    if (type == ZELTO_TYPE_MATERIAL) {
        const auto& request = *static_cast<const ZeltoNodeRequest*>(argument);
        return CallHost([&](PluginHost& host) { return StageMaterialItem(host, request, *made); });
    }

    // Shared between this call and the queued request, so it lives until the later of the two is
    // done with it.
    const auto creation = std::make_shared<Creation>();
    creation->type = static_cast<ObjectType>(type);
    if (type == ZELTO_TYPE_USER_OBJECT || (type == ZELTO_TYPE_BLOB && argument))
        creation->options.file = PluginText(static_cast<const char*>(argument), ZELTO_PATH_SIZE);
    else if (type == ZELTO_TYPE_REFERENCE)
        creation->target = argument;
    else if (type == ZELTO_TYPE_PLUGIN_OBJECT)
        creation->options.plugin = ToPluginId(argument);
    // An empty path passes for a blob, where CarryOut skips resolving it, but a user object can't
    // do without its file.
    if (type == ZELTO_TYPE_USER_OBJECT && creation->options.file.empty())
        return ZELTO_ERROR_FAILED;

    const int result =
        RequestOfHost(HostRequest::Create, [creation](PluginHost& host) { return CarryOut(*creation, host); });
    // Written here and not in the request: if the caller has given up, a late creation must not
    // write through a pointer that may be gone.
    if (result == ZELTO_OK)
        *made = creation->made;
    return result;
}

int DeleteSceneObject(ZeltoObject handle)
{
    if (!handle)
        return ZELTO_ERROR_NULL;
    // The handle is tried as an object first and as a material item second, so one entry deletes
    // both.
    return CallHostToRestructure([&](PluginHost& host) -> int {
        if (Object* object = host.GetHandles().FindObject(handle))
            return host.GetSession().DeleteObject(*object) ? ZELTO_OK : ZELTO_ERROR_FAILED;
        const CTreeItem* item = host.GetHandles().FindItem(handle);
        return item ? DeleteMaterialItem(host, *item) : ZELTO_ERROR_NOT_AN_OBJECT;
    });
}

int DuplicateSceneObject(ZeltoObject handle, ZeltoObject* copy)
{
    if (copy)
        *copy = nullptr;
    if (!handle || !copy)
        return ZELTO_ERROR_NULL;
    return CallHostToRestructure([&](PluginHost& host) -> int {
        Object* original = host.GetHandles().FindObject(handle);
        if (!original)
            return ZELTO_ERROR_NOT_AN_OBJECT;
        // Reports OK although `copy` stays null, so success alone does not promise a new handle.
        if (original->GetType() == ObjectType::BoundingBox)
            return ZELTO_OK;
        *copy = host.GetHandles().HandleOf(SceneStructure(host.GetSession()).Duplicate(*original, {}));
        return *copy ? ZELTO_OK : ZELTO_ERROR_FAILED;
    });
}

// The common part of adding and removing: it resolves both handles and calls `move` only when both
// fit. A handle of an object that is no group gives the same error as an unknown one.
int Regroup(ZeltoObject groupHandle, ZeltoObject handle,
            const std::function<int(const SceneStructure&, Group&, Object&)>& move)
{
    if (!groupHandle || !handle)
        return ZELTO_ERROR_NULL;
    return CallHostToRestructure([&](PluginHost& host) -> int {
        Group* group = host.GetHandles().Find<Group>(groupHandle);
        Object* object = host.GetHandles().FindObject(handle);
        return group && object ? move(SceneStructure(host.GetSession()), *group, *object) : ZELTO_ERROR_NOT_AN_OBJECT;
    });
}

int AddToGroup(ZeltoObject groupHandle, ZeltoObject handle, int keepPlace)
{
    return Regroup(groupHandle, handle, [&](const SceneStructure& structure, Group& group, Object& object) {
        return structure.AddObjectToGroup(object, group, keepPlace) ? ZELTO_OK : ZELTO_ERROR_FAILED;
    });
}

int RemoveFromGroup(ZeltoObject groupHandle, ZeltoObject handle, int keepPlace)
{
    return Regroup(groupHandle, handle, [&](const SceneStructure& structure, Group& group, Object& object) {
        // The parent is compared first, so an object of another group, or of none, is never taken
        // out of the group it is in. A removal that fails is reported with the same code.
        const bool left = object.GetParentGroup() == &group && structure.RemoveObjectFromGroup(object, keepPlace);
        return left ? ZELTO_OK : ZELTO_ERROR_NOT_A_MEMBER;
    });
}

} // namespace

void EditForPlugin(PluginHost& host, BaseObject& object, Changes changes, const std::function<void()>& write)
{
    host.GetSession().Edit(&object, changes, nullptr, write);
}

// Does nothing while updates are suspended or a scene walk is running; the changes then wait for a
// later flush.
void ShowChanges(PluginHost& host)
{
    if (!host.AreUpdatesSuspended() && !SceneWalk::IsRunning())
        host.GetSession().Flush();
}

int UpdateSceneObject(PluginHost& host, Object& object, int flags)
{
    // Announced as a change of the whole scene: a plugin that answers an object's event with this would never end.
    EditSession& session = host.GetSession();
    // Wire takes precedence: with wire and panes both set, only the rebuild runs. The object
    // itself goes to RebuildAfterChange, although the edit is announced without it.
    if (flags & ZELTO_UPDATE_WIRE)
        session.Edit(nullptr, Change::Value, [&] { RebuildAfterChange(object.GetDocument(), &object, Change::Shape); });
    else if (flags & (ZELTO_UPDATE_PANES | ZELTO_UPDATE_PAGES))
        session.Preview(nullptr, Change::Value, [] {});
    // Runs for every value of `flags`, even 0, so a plugin can commit its mesh drafts without
    // asking for a redraw.
    host.GetMeshDrafts().Commit(object);
    return ZELTO_OK;
}

void FillSceneObjectCallbacks(ZeltoSceneTable& table)
{
    table.SelectSceneObject = SelectSceneObject;
    table.GetSelectedSceneObject = GetSelectedSceneObject;
    table.FindSceneObject = FindSceneObject;
    table.CreateSceneObject = CreateSceneObject;
    table.DeleteSceneObject = DeleteSceneObject;
    table.DuplicateSceneObject = DuplicateSceneObject;
    table.AddToGroup = AddToGroup;
    table.RemoveFromGroup = RemoveFromGroup;
    // The table's signature knows only a handle, so this adapter has CallWithObject find the host
    // and the object first.
    table.UpdateSceneObject = [](ZeltoObject handle, int flags) {
        return CallWithObject<Object>(
            handle, [&](PluginHost& host, Object& object) { return UpdateSceneObject(host, object, flags); });
    };
}

} // namespace zelto
