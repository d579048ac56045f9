#include "editing/undo/MaterialAssignment.h"

#include "editing/undo/UndoContext.h"
#include "model/objects/TextureLink.h"

namespace zelto {

struct MaterialAssignment::Deed {
    bool isDone = false;
    /// A copy of the link that went last.
    std::unique_ptr<TextureLink> link;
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
    return IsDone() && IsInScene() && IsInEffect() && !m_before.IsLost(*m_object.Get());
}

void MaterialAssignment::Do(UndoContext& scene)
{
    if (!CanDo())
        return;
    if (m_object->Supports(Capability::Material))
        m_before = FormerMaterial(m_object->GetOwnTextureName(), *m_object.Get());
    m_deed = std::make_shared<Deed>(Deed{true, std::move(m_deed->link)});
    Assign(scene, m_after);
}

void MaterialAssignment::Undo(UndoContext& scene)
{
    if (!CanUndo())
        return;
    m_deed->isDone = false;
    if (m_object->Supports(Capability::Material))
        return Assign(scene, m_before.name);
    m_object->RemoveSubTextureName(m_after);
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
    if (m_after == from)
        m_after = to;
}

} // namespace zelto
