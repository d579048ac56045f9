/*
 * Undoes edits of the scene's structure by taking objects out, putting them in, moving or renaming
 * them through the UndoContext. A deletion owns what it took out and hands it back, whereas the
 * other records hold mere links, whose objects may have gone in the meantime. A former place is
 * noted while the object still stands there, and is resolved only when the edit is undone.
 */
#include "editing/undo/StructureRecords.h"

#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "model/objects/TextureLink.h"
#include "model/objects/groups/Group.h"
#include "model/objects/lights/SpotLight.h"
#include "model/walks/WalkTree.h"

#include <algorithm>

namespace zelto {

namespace {

void Destroy(UndoContext& scene, const ObjectLink& object)
{
    // The object may be gone, or out of the scene in the hands of another record. TakeOut hands
    // over ownership, so dropping its result destroys the object.
    if (object && object->GetDocument().IsInScene(*object.Get()))
        scene.TakeOut(*object.Get());
}

/// While an object is out of the scene, its materials may be edited and the wires' fineness changed.
void CatchUpWithScene(Object& object)
{
    WalkTree(object, [](Object& member) {
        if (TextureLink* link = member.GetTextureLink())
            link->InitWire();
    });
    object.InitWire();
}

} // namespace

FormerPlace::FormerPlace(const Object& object)
    : m_parent(object.GetParent() ? object.GetParent()->AsObject() : nullptr),
      m_index(object.GetParentGroup() ? object.GetDocument().IndexOf(object) : 0)
{
}

ObjectPlace FormerPlace::Get() const
{
    // A parent that is alive but out of the scene, as when a deletion record holds it, cannot take
    // the object back.
    if (!m_parent || !m_parent->GetDocument().IsInScene(*m_parent.Get()))
        return {};
    return {m_parent.Get(), m_index};
}

// The place and the active camera are noted first, as the body takes objects out of the scene and
// could change both.
UndoDelete::UndoDelete(UndoContext& scene, Object& object)
    : m_place(object), m_renderCamera(object.GetDocument().GetCameraList().GetActive())
{
    WalkTree(object, [&](Object& member) {
        const auto* light = dynamic_cast<SpotLight*>(&member);
        // A camera that two lights drive is out of the scene when the second light is reached, so
        // it is not taken twice.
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
    return m_object && (m_object->GetType() != ObjectType::BoundingBox || m_place.HasLivingParent());
}

void UndoDelete::Undo(UndoContext& scene)
{
    // Whichever returning object was the active camera before the deletion becomes active again,
    // be it the object itself or a driven camera.
    const auto putIn = [&](std::unique_ptr<Object> kept, const ObjectPlace& where) -> Object& {
        Object& object = scene.PutIn(std::move(kept), where);
        if (&object == m_renderCamera.Get())
            object.GetDocument().GetCameraList().SetActive(static_cast<Camera*>(&object));
        return object;
    };
    const ObjectPlace place = m_place.Get();
    // IsValid asks only whether the owner is alive. If it is out of the scene, nothing happens and
    // the record keeps the bound.
    if (m_object->GetType() == ObjectType::BoundingBox && !place.parent)
        return;
    CatchUpWithScene(*m_object);
    // From here on m_object is empty, so IsValid is false and the record cannot be undone again.
    Object& object = putIn(std::move(m_object), place);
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
    // The selection is cleared before anything is destroyed, so it cannot point to an object that
    // is gone.
    scene.SelectObject(nullptr);
    for (const ObjectLink& companion : m_companions)
        Destroy(scene, companion);
    Destroy(scene, m_object);
}

std::string UndoPaste::GetMenuText() const
{
    return MenuText(QT_TRANSLATE_NOOP("Undo", "Undo Paste %1"), GetObject());
}

void UndoPaste::Undo(UndoContext& scene)
{
    // The parent has to be read before the object is destroyed, and selected afterwards, because
    // UndoCreate::Undo clears the selection.
    BaseObject* parent = GetObject()->GetParent();
    UndoCreate::Undo(scene);
    scene.SelectObject(parent);
}

std::string UndoCopy::GetMenuText() const
{
    return MenuText(QT_TRANSLATE_NOOP("Undo", "Undo Copy %1"), m_original.Get());
}

bool UndoCopy::IsValid() const
{
    // One surviving copy is enough, since Destroy passes over those that are gone.
    return std::ranges::any_of(m_copies, &ObjectLink::Get);
}

void UndoCopy::Undo(UndoContext& scene)
{
    scene.SelectObject(m_original.Get());
    for (auto copy = m_copies.rbegin(); copy != m_copies.rend(); ++copy)
        Destroy(scene, *copy);
}

UndoRegroup::UndoRegroup(Object& object) : m_object(&object), m_place(object), m_own(Transformation::Of(object)) {}

void UndoRegroup::Undo(UndoContext& scene)
{
    m_own.Restore(*GetObject());
    // The place is resolved only now, so a parent that has left the scene since gives way to the
    // top level.
    scene.MoveObject(*GetObject(), m_place.Get());
}

std::string UndoAddToGroup::GetMenuText() const
{
    return MenuText(QT_TRANSLATE_NOOP("Undo", "Undo Add %1 To Group"), GetObject());
}

std::string UndoRemoveFromGroup::GetMenuText() const
{
    return MenuText(QT_TRANSLATE_NOOP("Undo", "Undo Remove %1 From Group"), GetObject());
}

UndoRename::UndoRename(Object& object) : m_object(&object), m_name(object.GetName()) {}

std::string UndoRename::GetMenuText() const
{
    return MenuText(QT_TRANSLATE_NOOP("Undo", "Unde Rename"));
}

void UndoRename::Undo(UndoContext& scene)
{
    CZeltoDoc& document = m_object->GetDocument();
    // Another object may have taken the former name since, so the name that comes back can differ
    // from it. If the object already has its former name, it is left alone.
    if (m_object->GetName() != m_name)
        document.RenameObject(*m_object.Get(), document.MakeUniqueName(m_name));
    scene.NoteChange(m_object.Get(), Change::Renamed);
}

} // namespace zelto
