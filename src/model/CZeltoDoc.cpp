/*
 * Keeps a scene's ownership lists in step with the tables that index them. Top-level objects live
 * in m_objects, with their addresses mirrored in m_topLevel; cameras have their own list, and
 * group members and bounds belong to their parents. m_ids and m_names point at objects without
 * owning them and also cover objects held outside the scene, so inserting and removing touch
 * neither. Merge joins these parts: layers and materials first, since they yield the translation
 * maps, then each object is adopted under a new id and appended, and names, matrices and colors
 * follow.
 */
#include "model/CZeltoDoc.h"

#include "foundation/log/Log.h"
#include "foundation/settings/GlobalState.h"
#include "model/AllObjects.h"
#include "model/file/SceneFormat.h"
#include "model/text/FontLibrary.h"
#include "model/walks/AcceptEach.h"
#include "model/walks/Changes.h"
#include "model/walks/ReferenceCopies.h"
#include "model/walks/Searches.h"
#include "model/walks/WalkTree.h"

#include <algorithm>
#include <limits>

namespace zelto {

namespace {

constexpr int kSpotCameraDigits = 3;

// Judges by type alone; CanJoin adds the checks that depend on position. A type without a case of
// its own is accepted by groups and CSG objects alike, so a new one that must be refused needs a
// case here.
JoinAnswer CheckKind(const Object& object, const Group& group)
{
    const bool intoCsg = group.GetType() == ObjectType::CSG;
    switch (object.GetType()) {
    case ObjectType::Camera:
    case ObjectType::BoundingBox: return intoCsg ? JoinAnswer::NoSolid : JoinAnswer::NoMember;
    case ObjectType::Group:
    case ObjectType::SpotLight:
    case ObjectType::AreaLight:
    case ObjectType::Disc: return intoCsg ? JoinAnswer::NoSolid : JoinAnswer::Yes;
    case ObjectType::PluginObject:
        if (intoCsg)
            return object.Supports(Capability::CsgMember) ? JoinAnswer::Yes : JoinAnswer::PluginNotInCsg;
        return object.Supports(Capability::Grouping) ? JoinAnswer::Yes : JoinAnswer::PluginNotInGroup;
    default: return JoinAnswer::Yes;
    }
}

// Counts parents of every kind up to the root: 0 for an object without a parent, 2 for one in a
// group within a group.
int CountLevelsAbove(const BaseObject& object)
{
    return object.GetParent() ? 1 + CountLevelsAbove(*object.GetParent()) : 0;
}

/// Of groups, with the object's own.
int CountLevelsIn(const Object& object)
{
    // A plain object counts 0, an empty group 1, and a group holding a group of plain solids 2.
    if (!object.AsGroup())
        return 0;
    int deepest = 0;
    for (const auto& child : object.AsGroup()->GetChildList())
        deepest = std::max(deepest, CountLevelsIn(*child));
    return deepest + 1;
}

/// From both ends, since that is where objects come and go by the thousand.
template <class List>
int IndexIn(const List& list, const BaseObject& object)
{
    // With five entries it compares indices 0 and 4, 1 and 3, then 2. An empty list starts with
    // high at -1, so the loop is skipped.
    const auto first = list.begin();
    for (int low = 0, high = static_cast<int>(list.end() - first) - 1; low <= high; ++low, --high) {
        if (first[low].get() == &object)
            return low;
        if (first[high].get() == &object)
            return high;
    }
    return -1;
}

int SumOf(const ObjectList& objects, Capability capability)
{
    // Adds up what Supports returns for the list's own entries and does not descend, so a group
    // counts for whatever it answers itself.
    int sum = 0;
    for (const auto& object : objects)
        sum += object->Supports(capability);
    return sum;
}

} // namespace

// The materials are made from m_context, not from the parameter, which has been moved from by
// then. This relies on m_context being declared before m_materials.
CZeltoDoc::CZeltoDoc(SceneContext context)
    : m_context(std::move(context)), m_materials(m_context.makeMaterials ? m_context.makeMaterials() : nullptr)
{
}

// Defined here because the header only forward-declares FontLibrary, and its unique_ptr needs the
// complete type to destroy it.
CZeltoDoc::~CZeltoDoc() = default;

FontLibrary& CZeltoDoc::GetFontLibrary()
{
    // Made on first request, so a scene that never asks for fonts has no library.
    if (!m_fontLibrary)
        m_fontLibrary = std::make_unique<FontLibrary>();
    return *m_fontLibrary;
}

void CZeltoDoc::StartNew(const CZeltoDoc& closed)
{
    m_visibilityLevel = closed.m_visibilityLevel;
    m_settings = closed.m_settings;
    // Works on the copied settings, so ResetForNewScene decides which of the closed scene's values
    // survive.
    m_settings.ResetForNewScene();
}

bool CZeltoDoc::IsModified() const
{
    return m_modified || (m_materials && m_materials->IsModified());
}

void CZeltoDoc::SetModified(bool modified)
{
    m_modified = modified;
    // Setting the mark leaves the materials' own mark alone; IsModified combines the two.
    if (!modified && m_materials)
        m_materials->SetSaved();
}

void CZeltoDoc::SetVisibilityLevel(int level)
{
    // Limits the level to 0 to 65535: -5 becomes 0 and 70000 becomes 65535.
    m_visibilityLevel = std::clamp<int>(level, 0, std::numeric_limits<uint16_t>::max());
}

bool CZeltoDoc::IsDrawn(const BaseObject& object) const
{
    // At the initial level of 100, an object of effective visibility 100 is drawn and one of 101
    // is not. From kShowAllLevel on, visibility no longer counts, but IsShown still has to agree.
    return object.IsShown() &&
           (m_visibilityLevel >= kShowAllLevel || object.GetEffectiveVisibility() <= m_visibilityLevel);
}

// ---- Objects

std::unique_ptr<Object> CZeltoDoc::MakeObject(ObjectType type)
{
    return MakeObjectOfType(*this, type);
}

std::unique_ptr<Object> CZeltoDoc::MakePluginObject(const PluginId& kind, bool toBeLoaded)
{
    return m_context.makePluginObject ? m_context.makePluginObject(*this, kind, toBeLoaded) : nullptr;
}

Object* CZeltoDoc::AddHead(std::unique_ptr<Object> object)
{
    // A camera goes to the end of its list even here. Null passes on to InsertObject, which
    // returns null.
    if (object && object->GetType() == ObjectType::Camera)
        return AddTail(std::move(object));
    return InsertObject(std::move(object), nullptr, 0);
}

Object* CZeltoDoc::AddTail(std::unique_ptr<Object> object)
{
    return InsertObject(std::move(object), nullptr, std::numeric_limits<int>::max());
}

Object* CZeltoDoc::InsertObject(std::unique_ptr<Object> object, Group* parent, int index)
{
    if (!object)
        return nullptr;
    // Tested before the parent, so a camera lands in the camera list even when a group is given.
    // The cast relies on this type belonging to Camera objects alone.
    if (object->GetType() == ObjectType::Camera)
        return m_cameras.Insert(std::unique_ptr<Camera>(static_cast<Camera*>(object.release())), index);
    if (parent)
        return parent->InsertObject(std::move(object), index);
    // A top-level object must have no parent, since IsInScene and RemoveObject climb or branch on
    // it. Its address is noted before the move below empties the pointer.
    object->SetParent(nullptr);
    m_topLevel.insert(object.get());
    // With three objects, index -1 inserts at 0 and index 10 at 3, the end; AddTail relies on
    // this.
    return m_objects.insert(m_objects.begin() + std::clamp(index, 0, CountTopLevelObjects()), std::move(object))->get();
}

int CZeltoDoc::IndexOf(const Object& object) const
{
    if (object.GetType() == ObjectType::Camera)
        return IndexIn(m_cameras, object);
    const Group* group = object.GetParentGroup();
    return IndexIn(group ? group->GetChildList() : m_objects, object);
}

std::unique_ptr<Object> CZeltoDoc::RemoveObject(Object& object)
{
    if (object.GetType() == ObjectType::Camera)
        return m_cameras.Remove(static_cast<Camera&>(object));
    if (Group* group = object.GetParentGroup())
        return group->RemoveObject(object);
    // A parent that is not a parent group means the object is that parent's bound, so clearing the
    // bound hands it back.
    if (object.GetParent())
        return object.GetParent()->AsObject()->SetBound(nullptr);

    // Without a parent it can only be in the top level; an object kept outside the scene gives -1
    // and thus null.
    const int index = IndexOf(object);
    if (index < 0)
        return nullptr;
    // Moved out before the erase, which would otherwise destroy the object. Its id and name stay
    // registered, so a caller that keeps it must take the names out itself.
    std::unique_ptr<Object> removed = std::move(m_objects[index]);
    m_objects.erase(m_objects.begin() + index);
    m_topLevel.erase(&object);
    return removed;
}

void CZeltoDoc::DeleteAllObjects()
{
    // Objects kept outside the scene survive with their ids, and m_nextId runs on.
    m_objects.clear();
    m_topLevel.clear();
    m_cameras.RemoveAll();
    m_layers.clear();
}

JoinAnswer CZeltoDoc::CanJoin(const Object& object, const Group& group) const
{
    // The order of the tests decides which reason is reported when several apply. The object
    // itself is left out here so that it can get its own answer below.
    if (&object != &group && group.IsWithin(object))
        return JoinAnswer::Ancestor;
    if (const JoinAnswer answer = CheckKind(object, group); answer != JoinAnswer::Yes)
        return answer;
    if (&object == &group)
        return JoinAnswer::Itself;
    if (Shows(object, group))
        return JoinAnswer::Circle;
    // Adds the levels above the group, the group itself and the levels the object brings. A group
    // inside one other group, taking in a group of plain solids, gives 1 + 1 + 1 = 3; reaching
    // kMaxNesting exactly is allowed.
    if (CountLevelsAbove(group) + 1 + CountLevelsIn(object) > mdl::kMaxNesting)
        return JoinAnswer::TooDeep;

    // Counts the move as if done: the new group gains what the object shows and its present parent
    // group loses it. For an object showing 5 that is already in this group, both fall on one
    // entry and give 0. A top-level object is charged to the null key.
    GroupGrowth growth{{&group, CountShown(object)}};
    growth[object.GetParentGroup()] -= CountShown(object);
    return CountReferenceCopies(*this, growth) > mdl::kMaxReferenceCopies ? JoinAnswer::TooManyCopies : JoinAnswer::Yes;
}

Camera& CZeltoDoc::CreateSpotCamera(SpotLight& light)
{
    Camera& camera = *m_cameras.Add(std::make_unique<Camera>(*this));
    GiveUniqueName(camera, m_names.MakeNumbered("SpotCam", 1, kSpotCameraDigits));
    camera.SetCachedColor(m_context.state.GetColor("Wireframe", "Camera"));
    // The two refer to each other: the light serves as the camera's position and look-at object,
    // and the camera is the light's target.
    camera.SetPositionObject(&light);
    camera.SetLookAtObject(&light);
    light.SetTarget(&camera);
    return camera;
}

Object* CZeltoDoc::FindObject(int32_t id) const
{
    const auto found = m_ids.find(id);
    return found == m_ids.end() ? nullptr : found->second;
}

Object* CZeltoDoc::FindObjectByName(std::string_view name) const
{
    Object* found = nullptr;
    WalkTree(*this, [&](Object& object) {
        // The walk is not cut short at a match, so this test keeps the first one in walk order.
        if (!found && object.GetName() == name)
            found = &object;
    });
    return found;
}

bool CZeltoDoc::IsInScene(const BaseObject& object) const
{
    // Members and bounds are judged by their outermost parent, so everything inside a removed
    // group counts as outside too.
    const BaseObject* root = &object;
    while (root->GetParent())
        root = root->GetParent();
    return root->GetType() == ObjectType::Camera ? IndexIn(m_cameras, *root) >= 0 : m_topLevel.contains(root);
}

void CZeltoDoc::AcceptObjects(Visitor& visitor)
{
    AcceptEach(m_objects, visitor);
}

void CZeltoDoc::ForEachLivingObject(const std::function<void(Object&)>& function)
{
    // The function must not create or destroy objects of this document: AssignId and Forget change
    // m_ids, which would invalidate this iteration.
    for (const auto& [id, object] : m_ids)
        function(*object);
}

std::vector<Group*> CZeltoDoc::FindEvaluated()
{
    std::vector<Group*> found;
    // Prunes while collecting: ids whose object is gone, is no group or has lost its mesh are
    // dropped, so a group that is evaluated later has to be noted again.
    std::erase_if(m_evaluated, [&](int32_t id) {
        Group* group = FindObject(id) ? FindObject(id)->AsGroup() : nullptr;
        const bool isEvaluated = group && group->IsEvaluated();
        if (isEvaluated)
            found.push_back(group);
        return !isEvaluated;
    });
    return found;
}

bool CZeltoDoc::GetSceneExtents(Vector3& min, Vector3& max, bool withCameras) const
{
    ResetBounds(min, max);
    bool found = false;
    // The |= evaluates its right side each time, so the box keeps growing after the first hit. A
    // short-circuiting || would stop at the first object with extents.
    for (const auto& object : m_objects)
        found |= IsDrawn(*object) && object->GetExtents(min, max, false);
    if (withCameras) {
        for (const auto& camera : m_cameras)
            found |= IsDrawn(*camera) && camera->GetExtents(min, max, false);
    }
    return found;
}

int CZeltoDoc::CountScenePrimitives() const
{
    return SumOf(m_objects, Capability::Primitives);
}

int CZeltoDoc::CountSceneLights() const
{
    return SumOf(m_objects, Capability::Lights);
}

Object* CZeltoDoc::FindMissingMaterial() const
{
    for (const auto& object : m_objects) {
        if (Object* missing = object->FindMissingMaterial())
            return missing;
    }
    return nullptr;
}

void CZeltoDoc::CollectResources(ResourceTable& resources) const
{
    for (const auto& object : m_objects)
        object->CollectResources(resources);
}

bool CZeltoDoc::DeleteUnusedMaterials()
{
    if (!m_materials)
        return false;
    TextureUseVisitor uses;
    AcceptObjects(uses);
    std::set<std::string> names = uses.GetMaterialNames();

    std::string& media = m_settings.globalMedia.name;
    const auto owner = m_materials->GetMaterialOfItem(media);
    // The global media refer to an item by name; the material that owns it is kept even when no
    // object uses it.
    if (owner)
        names.insert(*owner);
    // Without an owner the media name points nowhere and is cleared. Clearing a name that was set
    // counts as a change, even if no material is deleted.
    const bool losesMedia = !owner && !std::exchange(media, {}).empty();
    // The deletion stands on the left so that losesMedia cannot short-circuit it away.
    return m_materials->DeleteUnusedMaterials(names) || losesMedia;
}

void CZeltoDoc::UpdateAllMatrices()
{
    for (const auto& object : m_objects)
        object->UpdateMatrix(Matrix4());
    for (const auto& camera : m_cameras)
        camera->InitWire();
}

void CZeltoDoc::ReinitAllWires()
{
    for (const auto& object : m_objects)
        object->InitWire();
    for (const auto& camera : m_cameras)
        camera->InitWire();
}

void CZeltoDoc::ResolveAllColors()
{
    const Color plain = m_context.state.GetColor("Wireframe", "Default");
    for (const auto& object : m_objects)
        object->ResolveColor(plain);
    LayerVisitor restore(LayerVisitor::Operation::Restore);
    m_cameras.Accept(restore);
}

// ---- Ids and names

void CZeltoDoc::AssignId(Object& object)
{
    // m_nextId moves on after each try, successful or not. If it is 7 and 7 is taken, the object
    // gets 8 and m_nextId ends at 9. After the largest int32_t it starts again at 1.
    for (bool assigned = false; !assigned;) {
        assigned = TryAssignId(object, m_nextId);
        m_nextId = m_nextId == std::numeric_limits<int32_t>::max() ? 1 : m_nextId + 1;
    }
}

bool CZeltoDoc::TryAssignId(Object& object, int32_t id)
{
    // Refuses ids below 1, and emplace leaves a taken id with its holder. On failure the object's
    // id is unchanged. An earlier entry of the object is not removed, so Forget has to come first.
    if (id <= 0 || !m_ids.emplace(id, &object).second)
        return false;
    object.m_id = id;
    return true;
}

void CZeltoDoc::Forget(const Object& object)
{
    // The object still carries its old id afterwards, until AssignId gives it another.
    m_ids.erase(object.GetId());
    m_names.Remove(object);
}

std::string CZeltoDoc::MakeDefaultName(ObjectType type) const
{
    const ObjectTypeInfo& info = GetTypeInfo(type);
    return m_names.MakeNumbered(std::string(info.defaultStem), 1, info.defaultDigits);
}

std::string CZeltoDoc::MakeUniqueName(std::string_view base, bool always) const
{
    return m_names.MakeUnique(base, always);
}

void CZeltoDoc::GiveUniqueName(Object& object, std::string_view base, bool always)
{
    // The new name is chosen while the old one is still registered, so an object entered as
    // "Cube001" and given that base gets "Cube002" if that is free.
    RenameObject(object, MakeUniqueName(base, always));
}

void CZeltoDoc::RenameObject(Object& object, std::string_view name)
{
    m_names.Remove(object);
    object.SetName(name);
    RegisterName(object);
}

void CZeltoDoc::RegisterName(Object& object)
{
    // A refused object keeps its name but is not entered; the caller learns of it only through the
    // log.
    if (!m_names.Add(object))
        ErrorLog("SYMBOL: Attempt to directly add non-unique name [{}]", object.GetName());
}

void CZeltoDoc::UnregisterName(Object& object)
{
    if (!m_names.Remove(object))
        ErrorLog("SYMBOL: Attempt to delete non-registered name [{}]", object.GetName());
}

std::vector<RenamedObject> CZeltoDoc::RegisterAllNames(Object& object)
{
    return RegisterAllNames(std::vector{&object});
}

std::vector<RenamedObject> CZeltoDoc::RegisterAllNames(const std::vector<Object*>& objects)
{
    // Free names first, so that no replacement takes the name of an object further on.
    std::vector<RenamedObject> renamed;
    for (Object* root : objects) {
        WalkTreeWithBounds(*root, [&](Object& object) {
            if (object.GetName().empty() || !m_names.Add(object))
                renamed.push_back({&object, object.GetName()});
        });
    }
    // If "Cube001", "Cube001" and "Cube002" join an empty table, the first and third are entered
    // in the first pass, and the second now becomes "Cube003".
    for (const auto& [object, oldName] : renamed)
        GiveUniqueName(*object, oldName);
    return renamed;
}

void CZeltoDoc::UnregisterAllNames(Object& object)
{
    // The result of Remove is ignored, so members that were not registered cause no log entry,
    // unlike in UnregisterName.
    WalkTreeWithBounds(object, [this](Object& member) { m_names.Remove(member); });
}

// ---- Layers

Layer* CZeltoDoc::GetLayer(int id)
{
    // Without as_const this would call itself endlessly. Casting const away is sound because this
    // document is not const here.
    return const_cast<Layer*>(std::as_const(*this).GetLayer(id));
}

const Layer* CZeltoDoc::GetLayer(int id) const
{
    const auto found = std::ranges::find(m_layers, id, &Layer::GetId);
    return found == m_layers.end() ? nullptr : &*found;
}

Layer* CZeltoDoc::AddLayer(Layer layer)
{
    if (std::ssize(m_layers) >= kMaxLayers)
        return nullptr;
    // With ids 0, 1 and 3 in use the layer gets 2, whatever id it came with. Fewer than 64 layers
    // exist at this point, so the result is at most 63.
    int id = 0;
    while (GetLayer(id))
        ++id;
    layer.SetId(id);
    return &m_layers.emplace_back(std::move(layer));
}

void CZeltoDoc::RemoveLayer(int id)
{
    // Objects kept outside the scene must drop the id too: AddLayer may hand it out again, and
    // they would return into an unrelated layer.
    ForEachLivingObject([id](Object& object) { object.RemoveLayer(id); });
    std::erase_if(m_layers, [id](const Layer& layer) { return layer.GetId() == id; });
}

// ---- Merging

void CZeltoDoc::CountFacesWith(const CZeltoDoc& other)
{
    m_faceBudget = other.m_faceBudget;
    m_surfaceFaces = other.m_surfaceFaces;
    m_terrainPictures = other.m_terrainPictures;
}

std::vector<Object*> CZeltoDoc::Merge(CZeltoDoc& loaded, const MaterialMergeRules& rules,
                                      std::vector<RenamedObject>* renamed)
{
    const std::unordered_map<int, int> layerIds = MergeLayers(loaded);
    std::map<std::string, std::string> materialNames;
    if (m_materials && loaded.m_materials) {
        for (auto& [oldName, newName] : m_materials->MergeMaterials(*loaded.m_materials, rules))
            materialNames.emplace(std::move(oldName), std::move(newName));
    }

    // Takes ownership of the whole list at once and leaves the other document empty. The cameras
    // are appended after the objects, which fixes the order of the result.
    ObjectList moving = std::exchange(loaded.m_objects, {});
    loaded.m_topLevel.clear();
    while (Camera* camera = loaded.m_cameras.GetAt(0))
        moving.push_back(loaded.m_cameras.Remove(*camera));

    std::vector<Object*> joined;
    for (auto& root : moving) {
        WalkTreeWithBounds(*root, [&](Object& object) {
            Adopt(object, layerIds);
            if (object.GetType() == ObjectType::UserObject)
                object.InitWire(); // with this scene's wire density
            object.RenameMaterials([&](const std::string& material) {
                // Each name is looked up once in the old names, so a chain such as A to B and B to
                // C does not turn A into C. Names without an entry stay as they are.
                const auto other = materialNames.find(material);
                return other == materialNames.end() ? material : other->second;
            });
        });
        joined.push_back(AddTail(std::move(root)));
    }

    // Waits until everything has joined, so that names already free here are kept before any
    // replacement is chosen.
    std::vector<RenamedObject> newNames = RegisterAllNames(joined);
    if (renamed)
        *renamed = std::move(newNames);
    UpdateAllMatrices();
    LayerVisitor colors(LayerVisitor::Operation::Restore);
    for (Object* object : joined)
        object->Accept(colors);
    return joined;
}

/// Gives the ids here of the other document's layers; those that found no room are missing.
std::unordered_map<int, int> CZeltoDoc::MergeLayers(const CZeltoDoc& loaded)
{
    std::unordered_map<int, int> ids;
    for (const Layer& layer : loaded.m_layers) {
        const Layer* here = GetLayer(layer.GetId());
        // An equal id counts only with an equal name. If the other scene's layer 2 is "Lights"
        // while here 2 is "Walls" and 5 is "Lights", 2 maps to 5; with no "Lights" here, the layer
        // is added under a free id.
        if (!here || here->GetName() != layer.GetName()) {
            const auto same = std::ranges::find(m_layers, layer.GetName(), &Layer::GetName);
            here = same == m_layers.end() ? AddLayer(layer) : &*same;
        }
        if (here)
            ids.emplace(layer.GetId(), here->GetId());
    }
    return ids;
}

void CZeltoDoc::Adopt(Object& object, const std::unordered_map<int, int>& layerIds)
{
    // Must come first: GetDocument still names the old document and the object still has the id it
    // is listed under there. After the next steps the old entries could no longer be found.
    object.GetDocument().Forget(object);
    AssignId(object);
    for (BaseObject* part :
         std::initializer_list<BaseObject*>{&object, object.GetTextureLink(), object.GetCoordinates()}) {
        if (!part)
            continue;
        part->m_document = this;
        // The old ids are taken out before the new ones go in, so with 1 to 2 and 2 to 3 a part on
        // layer 1 ends on 2, not 3. Ids missing from the map are dropped.
        for (int id : std::exchange(part->m_layers, {})) {
            if (const auto here = layerIds.find(id); here != layerIds.end())
                part->AddLayer(here->second);
        }
    }
}

} // namespace zelto
