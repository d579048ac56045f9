#include "editing/undo/MaterialAssignment.h"

#include "editing/undo/UndoContext.h"
#include "model/objects/TextureLink.h"

#include <utility>

namespace zelto {

namespace {

/// In place of one material of its own.
bool HasList(const Object& object)
{
    return !object.Supports(Capability::Material) && object.Supports(Capability::MaterialList);
}

} // namespace

struct MaterialAssignment::Deed {
    bool isDone = false;
    /// A copy of the link that went last.
    std::unique_ptr<TextureLink> link;
    /// What the last `Undo` did to a list.
    std::optional<MaterialListChange> removal;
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
    if (m_change)
        return m_change->HasWhatItAdded(*m_object.Get());
    return IsInEffect() && !m_before.IsLost(*m_object.Get());
}

void MaterialAssignment::Do(UndoContext& scene)
{
    if (!CanDo())
        return;
    const std::shared_ptr<Deed> last = std::exchange(m_deed, std::make_shared<Deed>());
    m_deed->isDone = true;
    m_deed->link = std::move(last->link);
    Object& object = *m_object.Get();
    if (!HasList(object)) {
        m_before = FormerMaterial(object.GetOwnTextureName(), object);
        return Assign(scene, m_after);
    }
    m_change.emplace(scene, object, [&] {
        if (last->removal) {
            last->removal->FollowRename(last->removed, m_after);
            last->removal->TakeBack(scene, object);
        }
        Assign(scene, m_after);
    });
}

void MaterialAssignment::Undo(UndoContext& scene)
{
    if (!CanUndo())
        return;
    m_deed->isDone = false;
    Object& object = *m_object.Get();
    if (!m_change)
        return Assign(scene, m_before.name);
    m_deed->removal.emplace(scene, object, [&] { m_change->TakeBack(scene, object); });
    m_deed->removed = m_after;
}

void MaterialAssignment::TakeUndoBack(UndoContext& scene)
{
    m_deed->isDone = true;
    if (!m_deed->removal)
        return Assign(scene, m_after);
    std::exchange(m_deed->removal, std::nullopt)->TakeBack(scene, *m_object.Get());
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
