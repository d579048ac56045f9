/*
 * Notes transformations, compares them with the present ones to see whether an edit did anything,
 * and writes them back on undo. MakeTransformRecord picks the kind of record, as a camera is
 * described by its view and other objects by a Transformation. Each undo tells the scene what has
 * changed. Most methods use the object without a check, so IsValid has to hold first; the IK
 * record checks each link of its chain itself.
 */
#include "editing/undo/TransformRecords.h"

#include "editing/undo/UndoContext.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "model/objects/Coordinates.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr const char* kTransformText = QT_TRANSLATE_NOOP("Undo", "Undo Transform %1");

std::optional<Transformation> CoordinatesOf(const BaseObject& object)
{
    // None stands for an object without a coordinate system of its own, and for a BaseObject that
    // is not an Object.
    if (!object.AsObject() || !object.AsObject()->GetCoordinates())
        return std::nullopt;
    return Transformation::Of(*object.AsObject()->GetCoordinates());
}

/// The cameras that follow the object stay.
void MoveAlone(UndoContext& scene, Object& object, const Transformation& own)
{
    // Row 3 holds the position, which must be read before the object moves. From (1, 0, 0) to (4,
    // 0, 0) the cameras are told of (3, 0, 0); a turn on the spot gives zero.
    const Vector3 before = object.GetEffectiveMatrix().Row(3);
    own.Restore(object);
    scene.NoteChange(&object, Change::Transform);
    const Vector3 moved = object.GetEffectiveMatrix().Row(3) - before;
    for (const auto& camera : object.GetDocument().GetCameraList()) {
        if (camera->StayBehind(object, moved))
            scene.NoteChange(camera.get(), Change::Transform | Change::CameraView);
    }
}

int IdOf(const Object* object)
{
    // 0 stands for following nothing, so two such points compare as equal.
    return object ? object->GetId() : 0;
}

} // namespace

std::unique_ptr<UndoRecord> MakeTransformRecord(BaseObject& object)
{
    if (auto* camera = dynamic_cast<Camera*>(&object))
        return std::make_unique<UndoCameraTransform>(*camera);
    return std::make_unique<UndoTransform>(object);
}

UndoTransform::UndoTransform(BaseObject& object)
    : m_object(&object), m_own(Transformation::Of(object)), m_coordinates(CoordinatesOf(object))
{
}

std::string UndoTransform::GetMenuText() const
{
    return MenuText(kTransformText, m_object.Get());
}

bool UndoTransform::IsWorthKeeping() const
{
    const BaseObject& object = *m_object.Get();
    // A coordinate system that has been added or removed since counts as a change too, as an empty
    // optional differs from a filled one.
    return Transformation::Of(object) != m_own || CoordinatesOf(object) != m_coordinates;
}

void UndoTransform::Undo(UndoContext& scene)
{
    BaseObject& object = *m_object.Get();
    m_own.Restore(object);
    // If there was no coordinate system at the time, one added since stays. If there was one and
    // it has been removed, it is made anew before its values are applied. A filled m_coordinates
    // also means that AsObject is not null.
    if (m_coordinates) {
        Object& owner = *object.AsObject();
        if (!owner.GetCoordinates())
            owner.SetCoordinates(std::make_unique<Coordinates>(owner));
        m_coordinates->ApplyTo(*owner.GetCoordinates());
    }
    scene.NoteChange(&object, Change::Transform);
}

UndoMoveAlone::UndoMoveAlone(UndoContext& scene, Object& object, const Transformation& own)
    : m_object(&object), m_own(Transformation::Of(object))
{
    MoveAlone(scene, object, own);
}

std::string UndoMoveAlone::GetMenuText() const
{
    return MenuText(kTransformText, m_object.Get());
}

void UndoMoveAlone::Undo(UndoContext& scene)
{
    MoveAlone(scene, *m_object.Get(), m_own);
}

// GetPresentView reads m_camera, so that member must stay declared before m_view.
UndoCameraTransform::UndoCameraTransform(Camera& camera) : m_camera(&camera), m_view(GetPresentView()) {}

Camera& UndoCameraTransform::GetCamera() const
{
    return static_cast<Camera&>(*m_camera.Get());
}

UndoCameraTransform::View UndoCameraTransform::GetPresentView() const
{
    const Camera& camera = GetCamera();
    Vector3 eye, target;
    camera.GetEyeAndTarget(eye, target);
    // Each point is kept both as the camera stores it and in world space, with the id of what it
    // follows, because only the undo can tell which of the two fits.
    return {{camera.GetPosition(), eye, IdOf(camera.GetPositionObject())},
            {camera.GetLookAt(), target, IdOf(camera.GetLookAtObject())},
            camera.GetAngle(),
            camera.GetRoll(),
            camera.GetAspectRatio(),
            camera.GetWireframeSize()};
}

std::string UndoCameraTransform::GetMenuText() const
{
    return MenuText(kTransformText, m_camera.Get());
}

bool UndoCameraTransform::IsWorthKeeping() const
{
    // A camera that is excluded from undo never yields a record worth keeping, however far it has
    // moved.
    return !GetCamera().GetExcludeUndo() && GetPresentView() != m_view;
}

void UndoCameraTransform::Undo(UndoContext& scene)
{
    Camera& camera = GetCamera();
    // The stored value fits only as long as the same object is followed. If the eye followed
    // object 12 and now follows nothing, the ids 12 and 0 differ and the world position is used.
    // The target below is decided on its own.
    if (IdOf(camera.GetPositionObject()) == m_view.eye.followed)
        camera.SetPosition(m_view.eye.stored);
    else
        camera.SetWorldEye(m_view.eye.world);
    if (IdOf(camera.GetLookAtObject()) == m_view.target.followed)
        camera.SetLookAt(m_view.target.stored);
    else
        camera.SetWorldTarget(m_view.target.world);
    camera.SetAngle(m_view.angle);
    camera.SetRoll(m_view.roll);
    camera.SetAspectRatio(m_view.aspectRatio);
    camera.SetWireframeSize(m_view.wireframeSize);
    scene.NoteChange(&camera, Change::Transform | Change::CameraView);
}

UndoIKTransforms::UndoIKTransforms(BaseObject& object)
{
    // The object itself comes first and its topmost ancestor last; IsValid relies on this when it
    // looks at the front.
    for (BaseObject* link = &object; link; link = link->GetParent())
        m_chain.push_back({ObjectHandle(link), Transformation::Of(*link)});
}

std::string UndoIKTransforms::GetMenuText() const
{
    return MenuText(QT_TRANSLATE_NOOP("Undo", "Undo IK Transforms"));
}

bool UndoIKTransforms::IsWorthKeeping() const
{
    return std::ranges::any_of(m_chain, [](const IKTransformEntry& entry) {
        return entry.object.Get() && Transformation::Of(*entry.object.Get()) != entry.own;
    });
}

void UndoIKTransforms::Undo(UndoContext& scene)
{
    for (const IKTransformEntry& entry : m_chain) {
        // An ancestor that is gone is skipped, and the others still get their transformations
        // back.
        if (BaseObject* object = entry.object.Get()) {
            entry.own.Restore(*object);
            scene.NoteChange(object, Change::Transform);
        }
    }
}

} // namespace zelto
