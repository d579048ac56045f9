#include "editing/undo/StructureRecords.h"

#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "model/objects/Group.h"
#include "model/objects/SpotLight.h"
#include "model/walks/WalkTree.h"

namespace zelto {

FormerPlace::FormerPlace(const Object& object)
    : m_parent(object.GetParent() ? object.GetParent()->AsObject() : nullptr),
      m_index(object.GetParentGroup() ? object.GetDocument().IndexOf(object) : 0)
{
}

ObjectPlace FormerPlace::Get() const
{
    if (!m_parent || !m_parent->GetDocument().IsInScene(*m_parent.Get()))
        return {};
    return {m_parent.Get(), m_index};
}

UndoDelete::UndoDelete(UndoContext& scene, Object& object)
    : m_place(object), m_renderCamera(object.GetDocument().GetCameraList().GetActive())
{
    WalkTree(object, [&](Object& member) {
        const auto* light = dynamic_cast<SpotLight*>(&member);
        if (light && light->GetTarget() && object.GetDocument().IsInScene(*light->GetTarget()))
            m_cameras.push_back(scene.TakeOut(*light->GetTarget()));
    });
    m_object = scene.TakeOut(object);
}

UndoDelete::~UndoDelete() = default;

std::string UndoDelete::GetMenuText() const
{
    return MenuText(QT_TRANSLATE_NOOP("Undo", "Undo Delete %1"), m_object.get());
}

bool UndoDelete::IsValid() const
{
    // A bound cannot stand without its owner.
    return m_object && (m_object->GetType() != ObjectType::BoundingBox || m_place.Get().parent);
}

void UndoDelete::Undo(UndoContext& scene)
{
    const auto putIn = [&](std::unique_ptr<Object> kept, const ObjectPlace& place) -> Object& {
        Object& object = scene.PutIn(std::move(kept), place);
        if (&object == m_renderCamera.Get())
            object.GetDocument().GetCameraList().SetActive(static_cast<Camera*>(&object));
        return object;
    };
    Object& object = putIn(std::move(m_object), m_place.Get());
    for (std::unique_ptr<Object>& camera : m_cameras)
        putIn(std::move(camera), {});
    scene.SelectObject(&object);
}

UndoCreate::UndoCreate(Object& object, const std::vector<Object*>& companions) : m_object(&object)
{
    for (Object* companion : companions)
        m_companions.emplace_back(companion);
}

std::string UndoCreate::GetMenuText() const
{
    return MenuText(QT_TRANSLATE_NOOP("Undo", "Undo Create %1"), GetObject());
}

void UndoCreate::Undo(UndoContext& scene)
{
    scene.SelectObject(nullptr);
    for (const ObjectLink& companion : m_companions) {
        if (companion && companion->GetDocument().IsInScene(*companion.Get()))
            scene.TakeOut(*companion.Get());
    }
    if (m_object && m_object->GetDocument().IsInScene(*GetObject()))
        scene.TakeOut(*GetObject());
}

std::string UndoPaste::GetMenuText() const
{
    return MenuText(QT_TRANSLATE_NOOP("Undo", "Undo Paste %1"), GetObject());
}

void UndoPaste::Undo(UndoContext& scene)
{
    BaseObject* parent = GetObject()->GetParent();
    UndoCreate::Undo(scene);
    scene.SelectObject(parent);
}

UndoAddToGroup::UndoAddToGroup(Object& object) : m_object(&object), m_place(object), m_own(Transformation::Of(object))
{
}

std::string UndoAddToGroup::GetMenuText() const
{
    return MenuText(QT_TRANSLATE_NOOP("Undo", "Undo Add %1 To Group"), m_object.Get());
}

void UndoAddToGroup::Undo(UndoContext& scene)
{
    m_own.ApplyTo(*m_object.Get());
    scene.MoveObject(*m_object.Get(), m_place.Get());
}

UndoRename::UndoRename(Object& object) : m_object(&object), m_name(object.GetName()) {}

std::string UndoRename::GetMenuText() const
{
    return MenuText(QT_TRANSLATE_NOOP("Undo", "Unde Rename"));
}

void UndoRename::Undo(UndoContext& scene)
{
    CZeltoDoc& document = m_object->GetDocument();
    if (m_object->GetName() != m_name)
        document.RenameObject(*m_object.Get(), document.MakeUniqueName(m_name));
    scene.NoteChange(m_object.Get(), Change::Renamed);
}

} // namespace zelto
