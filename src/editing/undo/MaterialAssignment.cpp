#include "editing/undo/MaterialAssignment.h"

#include "editing/undo/UndoContext.h"
#include "model/objects/TextureLink.h"
#include "model/objects/meshes/Mesh.h"

#include <utility>

namespace zelto {

namespace {

/// Null for what has one material of its own.
Mesh* AsMesh(const ObjectLink& object)
{
    return dynamic_cast<Mesh*>(object.Get());
}

} // namespace

struct MaterialAssignment::Deed {
    bool isDone = false;
    /// A copy of the link that went last.
    std::unique_ptr<TextureLink> link;
    /// What the last `Undo` did to a mesh.
    std::optional<MeshMaterialsChange> removal;
    std::string removed; ///< As the material was called then.
};

MaterialAssignment::MaterialAssignment(Object& object, std::string material)
    : m_object(&object), m_after(std::move(material)), m_deed(std::make_shared<Deed>())
{
}

MaterialAssignment::~MaterialAssignment() = default;

bool MaterialAssignment::IsInScene() const
{
    return m_object && m_object->GetDocument().IsInScene(*m_object.Get());
}

bool MaterialAssignment::IsInEffect() const
{
    if (m_object->Supports(Capability::Material))
        return m_object->GetOwnTextureName() == m_after;
    return m_after.empty() || m_object->UsesMaterial(m_after);
}

bool MaterialAssignment::IsDone() const
{
    return m_deed->isDone;
}

bool MaterialAssignment::CanDo() const
{
    return !IsDone() && IsInScene() && !IsInEffect();
}

bool MaterialAssignment::CanUndo() const
{
    if (!IsDone() || !IsInScene())
        return false;
    if (const Mesh* mesh = AsMesh(m_object))
        return m_change->HasWhatItAdded(*mesh);
    return IsInEffect() && !m_before.IsLost(*m_object.Get());
}

void MaterialAssignment::Do(UndoContext& scene)
{
    if (!CanDo())
        return;
    const std::shared_ptr<Deed> last = std::exchange(m_deed, std::make_shared<Deed>());
    m_deed->isDone = true;
    m_deed->link = std::move(last->link);
    Mesh* mesh = AsMesh(m_object);
    if (!mesh) {
        m_before = FormerMaterial(m_object->GetOwnTextureName(), *m_object.Get());
        return Assign(scene, m_after);
    }
    m_change.emplace(*mesh, [&] {
        if (last->removal) {
            last->removal->FollowRename(last->removed, m_after);
            last->removal->TakeBack(*mesh);
        }
        Assign(scene, m_after);
    });
    scene.NoteChange(mesh, Change::Shape);
}

void MaterialAssignment::Undo(UndoContext& scene)
{
    if (!CanUndo())
        return;
    m_deed->isDone = false;
    Mesh* mesh = AsMesh(m_object);
    if (!mesh)
        return Assign(scene, m_before.name);
    m_deed->removal.emplace(*mesh, [&] { m_change->TakeBack(*mesh); });
    m_deed->removed = m_after;
    scene.NoteChange(mesh, Change::Shape);
}

void MaterialAssignment::TakeUndoBack(UndoContext& scene)
{
    m_deed->isDone = true;
    if (!m_deed->removal)
        return Assign(scene, m_after);
    std::exchange(m_deed->removal, std::nullopt)->TakeBack(*AsMesh(m_object));
    scene.NoteChange(m_object.Get(), Change::Shape);
}

void MaterialAssignment::Assign(UndoContext& scene, const std::string& material)
{
    if (const TextureLink* link = m_object->GetTextureLink(); link && material.empty())
        m_deed->link = std::make_unique<TextureLink>(*link);
    scene.AssignMaterial(*m_object.Get(), material, m_deed->link.get());
}

void MaterialAssignment::FollowRename(const std::string& from, const std::string& to)
{
    m_before.FollowRename(from, to);
    if (m_change)
        m_change->FollowRename(from, to);
    if (m_after == from)
        m_after = to;
}

} // namespace zelto
