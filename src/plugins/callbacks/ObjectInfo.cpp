// What all objects have: name, material, layers and switches.

#include "editing/Transformation.h"
#include "materials/CTextureDoc.h"
#include "model/CZeltoDoc.h"
#include "model/objects/TextureLink.h"
#include "model/objects/groups/BoundingBox.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/FieldExchange.h"
#include "plugins/callbacks/MaterialItems.h"
#include "plugins/callbacks/ObjectAccess.h"
#include "plugins/callbacks/SceneCallbacks.h"
#include "plugins/callbacks/blocks/TypeBlocks.h"
#include "plugins/objects/MeshDrafts.h"

namespace zelto {

namespace {

// The record version from which `GetObjectInfo` fills the layer list.
constexpr int kInfoWithLayers = 103;
// From this version on, one flag covers the whole table of switches. In an older record each row
// answers to its own flag, or to none.
constexpr int kInfoWithAllSwitches = 104;

// Ties one bit of the record's `switches` to the getter and setter behind it. Reading and writing
// walk the same rows, so a new switch needs only a new row to work both ways.
struct ObjectSwitch {
    int32_t bit;
    bool (Object::*get)() const;
    void (Object::*set)(bool);
    int olderFlag = 0; ///< What sets it in a record of before `kInfoWithAllSwitches`.
};

// Rows without an older flag hold 0 there. No set of flags can match 0, so a record of before
// `kInfoWithAllSwitches` reads these switches but cannot change them.
const ObjectSwitch kObjectSwitches[] = {
    {ZELTO_SWITCH_NO_SHADOW, &Object::GetNoShadow, &Object::SetNoShadow, ZELTO_SET_NO_SHADOW},
    {ZELTO_SWITCH_EXPORTED, &Object::IsExported, &Object::SetExported, ZELTO_SET_EXPORTED},
    {ZELTO_SWITCH_HOLLOW, &Object::GetHollow, &Object::SetHollow, ZELTO_SET_SWITCHES},
    {ZELTO_SWITCH_UV_MAPPING, &Object::UsesUVMapping, &Object::SetUVMapping},
    {ZELTO_SWITCH_NO_IMAGE, &Object::GetNoImage, &Object::SetNoImage},
    {ZELTO_SWITCH_NO_REFLECTION, &Object::GetNoReflection, &Object::SetNoReflection},
    {ZELTO_SWITCH_PHOTONS_TARGET, &Object::GetPhotonTarget, &Object::SetPhotonTarget},
    {ZELTO_SWITCH_PHOTONS_COLLECT, &Object::GetPhotonCollect, &Object::SetPhotonCollect},
    {ZELTO_SWITCH_PHOTONS_REFRACTION, &Object::GetPhotonRefraction, &Object::SetPhotonRefraction},
    {ZELTO_SWITCH_PHOTONS_REFLECTION, &Object::GetPhotonReflection, &Object::SetPhotonReflection},
    {ZELTO_SWITCH_PHOTONS_PASS_THROUGH, &Object::GetPhotonPassThrough, &Object::SetPhotonPassThrough},
};

int CheckInfoRecord(ZeltoObjectInfo* info)
{
    // The order matters: `size` is read only once the pointer is known to be set, and `version`
    // only once the record is known to be large enough. The size must cover the whole current
    // struct, whatever version the record names.
    if (!info)
        return ZELTO_ERROR_NULL;
    if (info->size < static_cast<int>(sizeof *info))
        return ZELTO_ERROR_SIZE;
    if (!CheckVersion(info->version, ZELTO_OBJECT_INFO_VERSION))
        return ZELTO_ERROR_VERSION;
    // A missing layer list is no error at this point, as a plugin may not want the layers. Only
    // `SetLayers` refuses a null list.
    const bool listsLayers = info->version >= kInfoWithLayers && info->layers;
    return listsLayers && !HasRoom(*info->layers) ? ZELTO_ERROR_SIZE : ZELTO_OK;
}

// Fills the fields that `GetObjectInfo` leaves out for cameras.
void GetAttributes(PluginHandles& handles, Object& object, ZeltoObjectInfo& info)
{
    CopyText(info.material, object.GetOwnTextureName());
    // An object without a texture link reports a default transformation, so the three vectors are
    // written in either case.
    const Transformation texture =
        object.GetTextureLink() ? Transformation::Of(*object.GetTextureLink()) : Transformation();
    CopyVector(info.textureScale, texture.scale);
    CopyVector(info.textureRotation, texture.rotate);
    CopyVector(info.textureTranslation, texture.translate);

    info.parent = handles.HandleOf(object.GetParent());
    info.visibility = object.GetVisibility();
    info.visibilityMode = static_cast<int32_t>(object.GetVisibilityMode());
    info.bound = handles.HandleOf(object.GetBound());
    info.referenceCount = object.GetRefCount();
    info.color = object.GetOwnColor();
    // The texture space shares this field with the switches. It is assigned first and the switch
    // bits are added to it; the other way round, the assignment would wipe them. `SetTextureSpace`
    // gets it back with `ZELTO_TEXTURE_SPACE_MASK`.
    info.switches = static_cast<int32_t>(object.GetTextureSpace());
    for (const ObjectSwitch& entry : kObjectSwitches)
        info.switches |= (object.*entry.get)() ? entry.bit : 0;
}

/// The steps of `SetObjectInfo`, each of which answers a result code. What is as it was is not announced.
class InfoSetter {
public:
    // Keeps references to the object and the record, so it must not outlive the call it serves.
    InfoSetter(PluginHost& host, Object& object, ZeltoObjectInfo& info, int flags)
        : m_host(host), m_object(object), m_info(info), m_flags(flags)
    {
    }

    // Runs the steps whose flags are set, in the order of the table, and stops at the first
    // refusal. What earlier steps did stays done: with the flags for name and material and an
    // unknown material, the object is renamed and the answer is `ZELTO_ERROR_NO_MATERIAL`.
    int SetAll()
    {
        // A step runs once when one or more of its flags are set. `SetSwitches` has three flags
        // and looks at them again for each switch.
        constexpr std::pair<int, int (InfoSetter::*)()> kSteps[] = {
            {ZELTO_SET_NAME, &InfoSetter::SetName},
            {ZELTO_SET_LAYERS, &InfoSetter::SetLayers},
            {ZELTO_SET_MATERIAL, &InfoSetter::SetMaterial},
            {ZELTO_SET_BOUND, &InfoSetter::SetBound},
            {ZELTO_SET_TEXTURE_TRANSFORM, &InfoSetter::SetTextureTransform},
            {ZELTO_SET_VISIBILITY, &InfoSetter::SetVisibility},
            {ZELTO_SET_SWITCHES | ZELTO_SET_NO_SHADOW | ZELTO_SET_EXPORTED, &InfoSetter::SetSwitches},
            {ZELTO_SET_COLOR, &InfoSetter::SetColor},
            {ZELTO_SET_TEXTURE_SPACE, &InfoSetter::SetTextureSpace},
            {ZELTO_SET_BLOCK, &InfoSetter::SetBlock},
        };
        // Other plugins hear of some steps at once, and may delete the object.
        const ObjectLink alive(&m_object);
        for (const auto& [flag, step] : kSteps) {
            if (!(m_flags & flag))
                continue;
            // The steps work through a plain reference, so the link is asked before each of them.
            // If the object went away during an earlier step, the next requested one is not
            // entered.
            if (const int result = alive ? (this->*step)() : ZELTO_ERROR_NOT_AN_OBJECT)
                return result;
        }
        return ZELTO_OK;
    }

private:
    // Answers `ZELTO_OK` in every case, so that a step can end with `return Edit(...)`.
    int Edit(Changes changes, const std::function<void()>& write)
    {
        EditForPlugin(m_host, m_object, changes, write);
        return ZELTO_OK;
    }

    /// A name that was too long for the record comes back cut.
    static bool IsSameName(const std::string& given, const std::string& name)
    {
        // If the size were 8, "Cylinder" would be handed out as "Cylinde", and "Cylinde" coming
        // back would count as unchanged. Without the cut, a plugin that reads a record and writes
        // it back would shorten the name.
        return given == CutToBytes(name, ZELTO_NAME_SIZE - 1);
    }

    int SetName()
    {
        const std::string name = PluginText(m_info.name);
        CZeltoDoc& document = m_object.GetDocument();
        // An empty name is passed over without an error, and so is one that has not changed, even
        // for an object outside the scene.
        if (name.empty() || IsSameName(name, m_object.GetName()))
            return ZELTO_OK;
        // An object joins the table of names together with the scene.
        if (!document.IsInScene(m_object))
            return ZELTO_ERROR_NOT_NOW;
        return Edit(Change::Renamed, [&] {
            // The old name leaves the table first, so that the object's own entry cannot stand in
            // the way of the new name.
            document.UnregisterName(m_object);
            document.GiveUniqueName(m_object, name);
        });
    }

    int SetLayers()
    {
        const ZeltoLayerList* list = m_info.layers;
        if (!list)
            return ZELTO_ERROR_NULL;
        // This has to come before the loop below, which uses `count` as its bound for reading
        // `ids`.
        if (list->count < 0 || list->count > ZELTO_MAX_LAYERS)
            return ZELTO_ERROR_RANGE;
        std::vector<int> ids;
        // The number of ids taken so far is also the index of the next one, and the loop ends at
        // the first id without a layer. Given 1, 2, 9, 3 and no layer 9, `ids` becomes 1, 2, and
        // the 3 is never looked at.
        while (std::ssize(ids) < list->count && m_object.GetDocument().GetLayer(list->ids[ids.size()]))
            ids.push_back(list->ids[ids.size()]);
        // The order counts too: the same layers in another order are a change.
        if (ids != m_object.GetLayers()) {
            Edit(Change::Color | Change::Tree, [&] {
                // The list is emptied and built anew, which leaves the layers in the plugin's
                // order. A count of zero takes the object off all its layers.
                while (m_object.GetLayerCount() > 0)
                    m_object.RemoveLayer(m_object.GetLayerAt(0));
                for (const int id : ids)
                    m_object.AddLayer(id);
            });
        }
        // The ids before an unknown one have been applied by now. In the example above the object
        // is on layers 1 and 2, and the answer is an error because 2 is not 4.
        return std::ssize(ids) == list->count ? ZELTO_OK : ZELTO_ERROR_LAYER_ID;
    }

    int SetMaterial()
    {
        const std::string name = PluginText(m_info.material);
        if (IsSameName(name, m_object.GetOwnTextureName()))
            return ZELTO_OK;
        const CTextureDoc* materials = m_host.GetHandles().GetSceneMaterials();
        // An empty name is not looked up but goes on to `AssignMaterial` as it is. Without scene
        // materials, any other name is refused.
        if (!name.empty() && !(materials && materials->HasMaterial(name)))
            return ZELTO_ERROR_NO_MATERIAL;
        if (!IsSceneAtRest()) // its link comes or goes
            return ZELTO_ERROR_NOT_NOW;
        // An object that supports neither is left alone, and the answer is still `ZELTO_OK`.
        if (m_object.Supports(Capability::Material) || m_object.Supports(Capability::MaterialList))
            m_host.GetSession().AssignMaterial(m_object, name);
        return ZELTO_OK;
    }

    // Makes a new bounding box for the object; the record's `bound` is not read. Unlike the other
    // steps, it answers an error when there is nothing left to do, because a bound is there
    // already.
    int SetBound()
    {
        if (m_object.GetBound())
            return ZELTO_ERROR_HAS_BOUND;
        if (!IsSceneAtRest())
            return ZELTO_ERROR_NOT_NOW;
        return m_host.GetSession().CreateBoundingBox(m_object) ? ZELTO_OK : ZELTO_ERROR_TAKES_NO_BOUND;
    }

    int SetTextureTransform()
    {
        TextureLink* link = m_object.GetTextureLink();
        if (!link)
            return ZELTO_OK;
        // The exchange works on a copy, and the link is written only after all three vectors have
        // passed. A bad translation therefore leaves scale and rotation as they were, too.
        Transformation own = Transformation::Of(*link);
        FieldExchange exchange(FieldExchange::Direction::FromRecord);
        exchange(m_info.textureScale, own.scale);
        exchange(m_info.textureRotation, own.rotate);
        exchange(m_info.textureTranslation, own.translate);
        if (!exchange.IsValid())
            return ZELTO_ERROR_RANGE;
        // The link is an object of its own, so the change is announced for it and not for
        // `m_object`, which is why `Edit` is not used.
        if (exchange.HasChanged())
            EditForPlugin(m_host, *link, Change::Transform, [&] { own.ApplyTo(*link); });
        return ZELTO_OK;
    }

    int SetVisibility()
    {
        const int level = m_info.visibility;
        // Any value but 0 means relative.
        const VisibilityMode mode = m_info.visibilityMode ? VisibilityMode::Relative : VisibilityMode::Absolute;
        // Compared before the range is checked, so a plugin can always write back the level it has
        // read.
        if (level == m_object.GetVisibility() && mode == m_object.GetVisibilityMode())
            return ZELTO_OK;
        if (level < 0 || level > ZELTO_MAX_VISIBILITY)
            return ZELTO_ERROR_RANGE;
        return Edit(Change::Value | Change::Tree, [&] {
            m_object.SetVisibility(level);
            m_object.SetVisibilityMode(mode);
        });
    }

    int SetSwitches()
    {
        for (const ObjectSwitch& entry : kObjectSwitches) {
            const bool on = m_info.switches & entry.bit;
            // In a version 103 record `ZELTO_SET_NO_SHADOW` reaches only the first row. In a
            // version 104 record that flag alone changes nothing, while `ZELTO_SET_SWITCHES`
            // reaches all eleven rows.
            const int flag = m_info.version < kInfoWithAllSwitches ? entry.olderFlag : int(ZELTO_SET_SWITCHES);
            // Each switch that differs is an edit of its own, so three changed switches are
            // announced three times.
            if ((m_flags & flag) && on != (m_object.*entry.get)())
                Edit(Change::Value | Change::Tree, [&] { (m_object.*entry.set)(on); });
        }
        return ZELTO_OK;
    }

    int SetColor()
    {
        const Color color = ToOwnColor(m_info.color);
        return color == m_object.GetOwnColor() ? ZELTO_OK : Edit(Change::Color, [&] { m_object.SetOwnColor(color); });
    }

    int SetTextureSpace()
    {
        const int bits = m_info.switches & ZELTO_TEXTURE_SPACE_MASK;
        const auto space = static_cast<TextureSpace>(bits);
        // No bits under the mask means that the plugin names no space, and the present one stays.
        if (bits == 0 || space == m_object.GetTextureSpace())
            return ZELTO_OK;
        return Edit(Change::Value, [&] {
            m_object.SetTextureSpace(space);
            // Belongs to the same edit, so that the matrix already fits the new space when the
            // change is announced.
            m_object.UpdateMatrix();
        });
    }

    int SetBlock() { return m_info.block ? SetTypeBlock(m_host, m_object, m_info.block) : ZELTO_ERROR_NULL; }

    PluginHost& m_host;
    Object& m_object;
    ZeltoObjectInfo& m_info;
    int m_flags;
};

int GetInfoOfHandle(ZeltoObject handle, ZeltoObjectInfo* info)
{
    // The record is checked here as well as in `GetObjectInfo`, because the branches for material
    // items and texture links write to it without going there.
    if (const int refusal = handle ? CheckInfoRecord(info) : ZELTO_ERROR_NULL)
        return refusal;
    return CallHost([&](PluginHost& host) -> int {
        PluginHandles& handles = host.GetHandles();
        BaseObject* object = handles.FindBaseObject(handle);
        // An object still being built is looked for among the mesh drafts, once the handles do not
        // know it.
        if (!object)
            object = host.GetMeshDrafts().FindObjectInBuilding(handle);
        if (!object) {
            const CTreeItem* item = handles.FindItem(handle);
            return item ? GetMaterialItemInfo(*item, *info) : ZELTO_ERROR_NOT_AN_OBJECT;
        }
        if (object->AsObject())
            return GetObjectInfo(host, *object->AsObject(), info);
        // What is a `BaseObject` but no `Object` is reported as a texture link. Only type, name
        // and parent are written; the other fields keep what the plugin had in them.
        info->type = ZELTO_TYPE_TEXTURE_LINK;
        CopyText(info->name, object->GetName());
        info->parent = handles.HandleOf(object->GetParent());
        return ZELTO_OK;
    });
}

// Does not ask the mesh drafts, so an object that is found only there can be read through its
// handle but not changed.
int SetInfoOfHandle(ZeltoObject handle, ZeltoObjectInfo* info, int flags)
{
    if (const int refusal = handle ? CheckInfoRecord(info) : ZELTO_ERROR_NULL)
        return refusal;
    return CallHost([&](PluginHost& host) -> int {
        if (Object* object = host.GetHandles().FindObject(handle))
            return SetObjectInfo(host, *object, info, flags);
        const CTreeItem* item = host.GetHandles().FindItem(handle);
        return item ? SetMaterialItemInfo(host, *item, *info, flags) : ZELTO_ERROR_NOT_AN_OBJECT;
    });
}

} // namespace

int GetObjectInfo(PluginHost& host, Object& object, ZeltoObjectInfo* info)
{
    if (const int refusal = CheckInfoRecord(info))
        return refusal;
    // The last check before the first write: a refused record comes back untouched.
    if (info->block && !FitsBlock(object, info->block))
        return ZELTO_ERROR_SIZE;

    info->type = static_cast<int32_t>(object.GetType());
    CopyText(info->name, object.GetName());
    if (info->version >= kInfoWithLayers && info->layers) {
        // An object on more layers than the list can hold reports the first `ZELTO_MAX_LAYERS` of
        // them, without an error.
        info->layers->count = std::min<int>(object.GetLayerCount(), ZELTO_MAX_LAYERS);
        std::copy_n(object.GetLayers().begin(), info->layers->count, info->layers->ids);
    }
    // For a camera these fields are not written at all, so a plugin must not take them for the
    // camera's values.
    if (object.GetType() != ObjectType::Camera)
        GetAttributes(host.GetHandles(), object, *info);
    if (info->block)
        GetTypeBlock(host, object, info->block);
    return ZELTO_OK;
}

int SetObjectInfo(PluginHost& host, Object& object, ZeltoObjectInfo* info, int flags)
{
    if (const int refusal = CheckInfoRecord(info))
        return refusal;

    // The other flags are dropped in silence: a plugin that sets a camera's material gets
    // `ZELTO_OK` and no change.
    if (object.GetType() == ObjectType::Camera)
        flags &= ZELTO_SET_NAME | ZELTO_SET_BLOCK | ZELTO_SET_UPDATE;
    const int result = InfoSetter(host, object, *info, flags).SetAll();
    // Done after a refusal too, since earlier steps may have changed something. The object is not
    // used any more here, because it may be gone after `SetAll`.
    if (flags & (ZELTO_SET_UPDATE | ZELTO_SET_TEXTURE_UPDATE | ZELTO_SET_NAME))
        ShowChanges(host);
    return result;
}

void FillObjectInfoCallbacks(ZeltoSceneTable& table)
{
    table.GetObjectInfo = GetInfoOfHandle;
    table.SetObjectInfo = SetInfoOfHandle;
}

} // namespace zelto
