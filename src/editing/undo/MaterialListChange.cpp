/*
 * Takes back a change of an object's material list without undoing what others did to it later.
 * The constructor notes the list and each face's place in it, runs the change, and notes both
 * again. FindList then merges the former list into the present one, and FindFaces translates the
 * places of the faces to that merged list by way of the material ids. CanTakeBack only compares
 * this outcome with the present state, while TakeBack writes it to the object.
 */
#include "editing/undo/MaterialListChange.h"

#include "editing/undo/UndoContext.h"
#include "model/objects/meshes/Mesh.h"

#include <algorithm>

namespace zelto {

namespace {

bool Has(const std::vector<int>& list, int material)
{
    return std::ranges::count(list, material) > 0;
}

/// What both have stands in the same order in both.
bool HaveSameOrder(std::vector<int> a, std::vector<int> b)
{
    // The second line compares with what is left of the first list, which by then holds only
    // common ids. So 1, 2, 3 and 3, 1, 4 shrink to 1, 3 and 3, 1, and the order differs.
    std::erase_if(a, [&](int material) { return !Has(b, material); });
    std::erase_if(b, [&](int material) { return !Has(a, material); });
    return a == b;
}

std::vector<int> IdsOf(const std::vector<ListedMaterial>& list)
{
    std::vector<int> ids;
    for (const ListedMaterial& material : list)
        ids.push_back(material.id);
    return ids;
}

/// None unless it is a mesh.
std::vector<int16_t> PlacesOfFaces(const Object& object)
{
    std::vector<int16_t> places;
    const auto* mesh = dynamic_cast<const Mesh*>(&object);
    if (!mesh)
        return places;
    places.reserve(mesh->GetControlMesh().faces.size());
    for (const WireFace& face : mesh->GetControlMesh().faces)
        places.push_back(face.material);
    return places;
}

/// An evaluated CSG object finds the materials of its faces by their places, so it stays as long as these do.
Changes ChangesOf(bool facesChange)
{
    return facesChange ? Change::Shape : Change::Value;
}

} // namespace

MaterialPlaces::MaterialPlaces(const std::vector<int>& from, const std::vector<int>& to)
{
    for (const int material : from) {
        // From 7, 8, 9 to 9, 7 the places become 1, none, 0. An id that stands twice in the other
        // list gives its first place.
        const auto found = std::ranges::find(to, material);
        m_places.push_back(found == to.end() ? std::nullopt : std::optional<int16_t>(found - to.begin()));
    }
}

std::optional<int16_t> MaterialPlaces::Find(int16_t place) const
{
    // A negative place or one past the end comes back unchanged, so a result is not always a valid
    // index into the other list.
    return place >= 0 && place < std::ssize(m_places) ? m_places[place] : place;
}

MaterialListChange::MaterialListChange(UndoContext& scene, Object& object, const std::function<void()>& change)
    : m_listBefore(object.GetSubTextureIds()), m_facesBefore(std::make_shared<const Faces>(PlacesOfFaces(object)))
{
    // FindList uses one index for both the ids and the names, so the two must have the same length
    // and order.
    for (const std::string& name : object.GetSubTextureNames())
        m_namesBefore.emplace_back(name, object);
    // The former state must be complete before this call, and the later state is read straight
    // after it.
    change();
    m_listAfter = object.GetSubTextureIds();
    Faces faces = PlacesOfFaces(object);
    // Equal places share one vector, so comparing the two pointers below is enough to tell whether
    // faces have changed.
    m_facesAfter = faces == *m_facesBefore ? m_facesBefore : std::make_shared<const Faces>(std::move(faces));
    scene.NoteChange(&object, ChangesOf(m_facesAfter != m_facesBefore));
}

std::vector<ListedMaterial> MaterialListChange::FindList(const Object& object) const
{
    std::vector<ListedMaterial> list = object.GetListedMaterials();
    // Only what the change itself added goes. A material that joined later is not in m_listAfter
    // and stays.
    std::erase_if(list, [&](const ListedMaterial& material) {
        return Has(m_listAfter, material.id) && !Has(m_listBefore, material.id);
    });
    // Ascending places let each material land where it was: with 1, 2, 3 before and 2 left, 1 goes
    // in at 0 and then 3 at 2. If the list has become shorter, the place is cut to its end.
    for (size_t place = 0; place < m_listBefore.size(); ++place) {
        if (!Has(m_listAfter, m_listBefore[place]) && !m_namesBefore[place].IsLost(object))
            list.insert(list.begin() + std::min(place, list.size()), {m_namesBefore[place].name, m_listBefore[place]});
    }
    // The former order returns only if nobody has reordered the list since. With 1, 2, 3 before,
    // 3, 1, 2 after and 3, 1, 2, 4 now, the result is 1, 2, 3, 4. The sort is stable, so newcomers
    // keep their order among themselves.
    if (HaveSameOrder(object.GetSubTextureIds(), m_listAfter))
        std::ranges::stable_sort(list, {}, [&](const ListedMaterial& material) {
            return std::ranges::find(m_listBefore, material.id); // behind them stands what has joined since
        });
    return list;
}

MaterialListChange::Faces MaterialListChange::FindFaces(const Object& object, const std::vector<int>& list) const
{
    Faces faces = PlacesOfFaces(object);
    const MaterialPlaces fromPresent(object.GetSubTextureIds(), list);
    const MaterialPlaces fromBefore(m_listBefore, list), fromAfter(m_listAfter, list);
    // Faces have no identity but their index. If their number has changed, the noted places no
    // longer belong to them, and only the present ones are translated.
    const bool areSameFaces = faces.size() == m_facesBefore->size();
    for (size_t index = 0; index < faces.size(); ++index) {
        const std::optional<int16_t> now = fromPresent.Find(faces[index]);
        const auto before = areSameFaces ? fromBefore.Find((*m_facesBefore)[index]) : std::nullopt;
        const auto after = areSameFaces ? fromAfter.Find((*m_facesAfter)[index]) : std::nullopt;
        const bool hasChangedSince = now && after && now != after;
        // With the list 7, 8, 9 throughout, a face that went from place 0 to 1 and still has 1
        // gets 0 again, while one that was given 2 since keeps 2. Place 0 is the last resort when
        // neither material is in the list.
        faces[index] = before && !hasChangedSince ? *before : now.value_or(0);
    }
    return faces;
}

bool MaterialListChange::CanTakeBack(const Object& object) const
{
    const std::vector<int> list = IdsOf(FindList(object));
    return list != object.GetSubTextureIds() || FindFaces(object, list) != PlacesOfFaces(object);
}

bool MaterialListChange::HasWhatItAdded(const Object& object) const
{
    return std::ranges::all_of(m_listAfter, [&](int material) {
        return Has(m_listBefore, material) || Has(object.GetSubTextureIds(), material);
    });
}

void MaterialListChange::TakeBack(UndoContext& scene, Object& object) const
{
    // Both results must be worked out before the new list is set, because they are derived from
    // the present one.
    const std::vector<ListedMaterial> list = FindList(object);
    const Faces faces = FindFaces(object, IdsOf(list));
    object.SetListedMaterials(list);
    const bool facesChange = faces != PlacesOfFaces(object);
    // PlacesOfFaces is empty for anything but a mesh, so only a Mesh gets here and the cast below
    // holds.
    if (facesChange) {
        for (size_t index = 0; WireFace & face : object.GetFirstWire().EditMesh().faces)
            face.material = faces[index++];
        static_cast<Mesh&>(object).SubdivideQuietly();
    }
    scene.NoteChange(&object, ChangesOf(facesChange));
}

void MaterialListChange::FollowRename(const std::string& from, const std::string& to)
{
    // FindList puts these names back into the list, so they have to keep up with renames.
    for (FormerMaterial& material : m_namesBefore)
        material.FollowRename(from, to);
}

// The change runs while m_change is being initialised and is not kept. The menu text is kept as a
// bare pointer, so it must outlive the record.
UndoMeshMaterials::UndoMeshMaterials(UndoContext& scene, Mesh& mesh, const char* menuText,
                                     const std::function<void()>& change)
    : m_mesh(&mesh), m_menuText(menuText), m_change(scene, mesh, change)
{
}

bool UndoMeshMaterials::IsValid() const
{
    return m_mesh && m_change.CanTakeBack(*m_mesh.Get());
}

void UndoMeshMaterials::Undo(UndoContext& scene)
{
    m_change.TakeBack(scene, *m_mesh.Get());
}

} // namespace zelto
