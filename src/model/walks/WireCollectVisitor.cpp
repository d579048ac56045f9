/*
 * Gathers the wires of all that an object shows into one mesh, with material indices into one list
 * of names. `Collect` starts `AddAll`, which walks the objects and calls itself for each
 * reference, so that a chain of `Shown` records tells how the walk got there. `Add` copies a wire,
 * places it and asks `MaterialOf` for names, which climbs that chain. Mesh and list grow with each
 * visited object.
 */
#include "model/walks/WireCollectVisitor.h"

#include "model/CZeltoDoc.h"
#include "model/objects/groups/Group.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/walks/WalkTree.h"

#include <algorithm>
#include <map>

namespace zelto {

/// What is shown below a root. If a reference shows that, then as part of what `around` tells.
struct WireCollectVisitor::Shown {
    const Object& root;
    const ObjectRef* reference = nullptr;
    // Points to a record of the calling function, so a chain lasts only while the walk that built
    // it is running.
    const Shown* around = nullptr;
};

namespace {

constexpr int16_t kNoMaterial = -1;

bool HasFaces(const Object& object)
{
    return !object.GetCurrentWire().GetMesh().faces.empty();
}

/// The wire, without what is in it only for the panes' sake.
MeshData SurfaceOf(const Object& object)
{
    MeshData mesh = object.GetCurrentWire().GetMesh();
    const ObjectType type = object.GetType();
    if (type == ObjectType::Patch) {
        // Each face is followed by its own back.
        const size_t count = (mesh.faces.size() + 1) / 2;
        // Keeps faces 0, 2, 4 and so on. Moving them within the list works because the place read
        // is never before the place written.
        for (size_t index = 0; index < count; ++index)
            mesh.faces[index] = mesh.faces[2 * index];
        mesh.faces.resize(count);
        mesh.ComputeNormals();
    }
    if (mesh.edges.empty() || type == ObjectType::Patch || type == ObjectType::HeightField ||
        type == ObjectType::TriangleMesh || type == ObjectType::UserObject || type == ObjectType::PluginObject)
        mesh.BuildEdges();
    return mesh;
}

} // namespace

bool WireCollectVisitor::ShowsFaces(const Object& root)
{
    bool found = false;
    WalkPlaced(root, {}, [&](const Object& object, const Matrix4&) {
        // The matrices don't matter here. Once a face is found, false keeps the walk from going
        // deeper, and the remaining objects are no longer looked at.
        found = found || HasFaces(object);
        return !found;
    });
    return found;
}

void WireCollectVisitor::VisitObject(Object& object)
{
    Collect(object, object.GetEffectiveMatrix());
}

void WireCollectVisitor::Collect(const Object& root, const Matrix4& placement)
{
    AddAll({root}, placement);
    // All other faces inherit one from around the root. Beside those that have theirs, it must be in the list.
    const Group* around = m_materials.empty() ? nullptr : root.GetParentGroup();
    // `MaterialOf` stops at the root, so what lies around it is asked for here. If the list has
    // one name and the group has another, the nameless faces get 1; if the group has none, they
    // get 0.
    const int16_t inherited = around ? PlaceOf(around->GetTextureName()) : kNoMaterial;
    for (WireFace& face : m_mesh.faces) {
        if (face.material == kNoMaterial)
            face.material = std::max<int16_t>(inherited, 0);
    }
}

void WireCollectVisitor::AddAll(const Shown& shown, const Matrix4& placement)
{
    WalkPlaced(shown.root, placement, [&](const Object& object, const Matrix4& matrix) {
        if (HasFaces(object))
            Add(object, matrix, shown);
        const ObjectRef* reference = object.AsReference();
        if (!reference || !reference->GetTarget())
            return true;
        AddAll({*reference->GetTarget(), reference, &shown}, reference->PlaceTarget(matrix));
        // The target has just been added with its reference on record. True would let `WalkPlaced`
        // add it a second time, without that record.
        return false;
    });
}

std::string WireCollectVisitor::MaterialOf(const Object& object, int place, const Shown& shown)
{
    // An evaluated object has faces of its references.
    if (const ObjectRef* reference = object.AsReference(); reference && reference->GetTarget())
        return MaterialOf(*reference->GetTarget(), place, {*reference->GetTarget(), reference, &shown});

    std::string name;
    // A place that the object's list doesn't have falls back to the first entry.
    if (object.GetSubTextureName(place, name) || object.GetSubTextureName(0, name))
        return name;
    const Shown* part = &shown;
    for (const Object* holder = &object; holder && name.empty();) {
        name = holder->GetOwnTextureName();
        // At the root of a target the climb goes on from the reference that shows it. This repeats
        // when that reference is itself the root of a target. A linked material replaces a name
        // found on the root, but a name found deeper inside has ended the climb before.
        for (; holder == &part->root && part->reference; part = part->around) {
            holder = part->reference;
            if (holder->GetTextureLink()) // which POV-Ray lays over the material of what it shows
                name = holder->GetOwnTextureName();
        }
        holder = holder == &part->root ? nullptr : holder->GetParentGroup();
    }
    return name;
}

void WireCollectVisitor::Add(const Object& object, const Matrix4& placement, const Shown& shown)
{
    MeshData mesh = SurfaceOf(object);
    mesh.Transform(placement);
    // Many faces share few pairs of source and material, so each pair is looked up once. The pairs
    // hold for this object's wire only, as the places count within its own list.
    std::map<std::pair<int32_t, int16_t>, int16_t> known;
    for (WireFace& face : mesh.faces) {
        const auto [entry, isNew] = known.try_emplace({face.source, face.material});
        if (isNew) {
            const Object* source = face.source ? object.GetDocument().FindObject(face.source) : nullptr;
            entry->second = PlaceOf(MaterialOf(source ? *source : object, face.material, shown));
        }
        face.source = 0;
        face.material = entry->second;
    }
    m_mesh.Append(mesh);
}

int16_t WireCollectVisitor::PlaceOf(const std::string& material)
{
    if (material.empty())
        return kNoMaterial;
    const auto known = std::ranges::find(m_materials, material);
    // Taken before `push_back`, which may invalidate the iterator. For a new name the distance to
    // the end is the index it is about to get.
    const auto place = static_cast<int16_t>(known - m_materials.begin());
    if (known == m_materials.end())
        m_materials.push_back(material);
    return place;
}

} // namespace zelto
