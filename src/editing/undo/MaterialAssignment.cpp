#include "editing/undo/MaterialAssignment.h"

#include "editing/undo/UndoContext.h"
#include "editing/undo/UndoRemoveMaterial.h"
#include "model/objects/TextureLink.h"
#include "model/objects/meshes/Mesh.h"

#include <algorithm>
#include <utility>

namespace zelto {

struct MaterialAssignment::Deed {
    bool isDone = false;
    /// A copy of the link that went last.
    std::unique_ptr<TextureLink> link;
    /// Out of the list of a mesh, by the last `Undo`.
    std::unique_ptr<UndoRemoveMaterial> removal;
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
    const auto removal = std::exchange(m_deed->removal, nullptr);
    m_deed = std::make_shared<Deed>(Deed{true, std::move(m_deed->link), nullptr});
    Assign(scene, m_after);
    if (removal)
        removal->ShowOnFaces(scene);
}

void MaterialAssignment::Undo(UndoContext& scene)
{
    if (!CanUndo())
        return;
    m_deed->isDone = false;
    if (m_object->Supports(Capability::Material))
        return Assign(scene, m_before.name);
    const std::vector<std::string>& list = m_object->GetSubTextureNames();
    const auto place = std::ranges::find(list, m_after);
    if (auto* mesh = dynamic_cast<Mesh*>(m_object.Get()); mesh && place != list.end())
        m_deed->removal = std::make_unique<UndoRemoveMaterial>(*mesh, place - list.begin());
    m_object->RemoveSubTextureName(m_after);
    scene.NoteChange(m_object.Get(), Change::Shape);
}

void MaterialAssignment::TakeUndoBack(UndoContext& scene)
{
    m_deed->isDone = true;
    if (const auto removal = std::exchange(m_deed->removal, nullptr))
        removal->Undo(scene);
    else
        Assign(scene, m_after);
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
