#include "editing/undo/MaterialAssignment.h"

#include "editing/undo/UndoContext.h"
#include "model/CZeltoDoc.h"
#include "model/objects/TextureLink.h"

namespace zelto {

MaterialAssignment::MaterialAssignment(Object& object, std::string material)
    : m_object(&object), m_before(object.GetOwnTextureName()), m_after(std::move(material)),
      m_link(object.GetTextureLink() ? std::make_unique<TextureLink>(*object.GetTextureLink()) : nullptr)
{
}

MaterialAssignment::~MaterialAssignment() = default;

bool MaterialAssignment::IsInScene() const
{
    return m_object && m_object->GetDocument().IsInScene(*m_object.Get());
}

bool MaterialAssignment::IsDone() const
{
    return m_object->Supports(Capability::Material) ? m_object->GetOwnTextureName() == m_after
                                                    : m_object->UsesMaterial(m_after);
}

bool MaterialAssignment::CanDo() const
{
    return IsInScene() && !IsDone();
}

bool MaterialAssignment::CanUndo() const
{
    return IsInScene() && IsDone();
}

void MaterialAssignment::Do(UndoContext& scene)
{
    if (CanDo())
        Assign(scene, m_after);
}

void MaterialAssignment::Undo(UndoContext& scene)
{
    if (!CanUndo())
        return;
    if (m_object->Supports(Capability::Material))
        return Assign(scene, m_before);
    m_object->RemoveSubTextureName(m_after);
    scene.NoteChange(m_object.Get(), Change::Shape);
}

void MaterialAssignment::Assign(UndoContext& scene, const std::string& material)
{
    if (const TextureLink* link = m_object->GetTextureLink(); link && material.empty())
        m_link = std::make_unique<TextureLink>(*link);
    scene.AssignMaterial(*m_object.Get(), material, m_link.get());
}

void MaterialAssignment::FollowRename(const std::string& from, const std::string& to)
{
    for (std::string* name : {&m_before, &m_after}) {
        if (*name == from)
            *name = to;
    }
}

} // namespace zelto
