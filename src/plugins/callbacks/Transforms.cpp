// The transformation of an object, and its limits.

#include "editing/Transformation.h"
#include "editing/drags/InverseKinematics.h"
#include "foundation/settings/GlobalState.h"
#include "model/ObjectConstraints.h"
#include "model/objects/Camera.h"
#include "model/objects/Coordinates.h"
#include "plugins/callbacks/CallWithObject.h"
#include "plugins/callbacks/FieldExchange.h"
#include "plugins/callbacks/ObjectAccess.h"
#include "plugins/callbacks/SceneCallbacks.h"
#include "plugins/objects/MeshDrafts.h"

namespace zelto {

namespace {

// One NaN or infinity in any of the nine numbers makes the whole transformation unusable.
bool AreAllFinite(const Transformation& own)
{
    return own.scale.IsFinite() && own.rotate.IsFinite() && own.translate.IsFinite();
}

// An object without coordinates of its own gives a default transformation, so callers that must
// tell the two cases apart have to ask GetCoordinates themselves.
Transformation GetLocalTransformation(const Object& object)
{
    return object.GetCoordinates() ? Transformation::Of(*object.GetCoordinates()) : Transformation();
}

// The point moves the eye or the target, and the eye wins when both flags are set. With neither
// flag, or for a camera that is a spot light's view, nothing happens and the call still succeeds.
int MoveCamera(PluginHost& host, Camera& camera, const Vector3& point, int flags)
{
    if (IsSpotLightView(camera) || !(flags & (ZELTO_SET_LOCATION | ZELTO_SET_LOOK_AT)))
        return ZELTO_OK;
    if (!point.IsFinite())
        return ZELTO_ERROR_RANGE;
    const bool movesEye = flags & ZELTO_SET_LOCATION;
    // Setting the point that is already there makes no edit, so nothing is announced for it.
    if (point != (movesEye ? camera.GetPosition() : camera.GetLookAt())) {
        EditForPlugin(host, camera, Change::Transform | Change::CameraView,
                      [&] { movesEye ? camera.SetPosition(point) : camera.SetLookAt(point); });
    }
    return ZELTO_OK;
}

// Apart from a target that is not finite, the plugin receives the solver's IKResult as a number,
// not one of the ZELTO codes. The limits on iterations and deviation come from the global state.
int ReachForTarget(PluginHost& host, Object& object, const Vector3& target)
{
    if (!target.IsFinite())
        return ZELTO_ERROR_RANGE;
    const GlobalState& state = host.GetSession().GetState();
    IKResult result = IKResult::NoChange;
    EditForPlugin(host, object, Change::Transform, [&] {
        result = SolveTargetPoint({object, target, state.IKMaxIterations, state.IKMaxDeviation});
    });
    return static_cast<int>(result);
}

// Builds the complete transformations first, then makes every check, and only then touches the
// object, so a refused call changes nothing.
int PlaceObject(PluginHost& host, Object& object, const ZeltoObjectTransform& record, int flags)
{
    constexpr int kAllThree = ZELTO_SET_SCALE | ZELTO_SET_ROTATION | ZELTO_SET_TRANSLATION;
    // Naming none of the three parts means all of them. This also holds for a call that passes
    // only ZELTO_SET_LOCAL_COORDINATES: the record's scale, rotation and translation are then
    // applied as well.
    if (!(flags & kAllThree))
        flags |= kAllThree;
    const Transformation before = Transformation::Of(object);
    // Parts that were not asked for are filled with the present values, because ApplyTo takes a
    // whole transformation.
    const Transformation own{flags & ZELTO_SET_SCALE ? ToVector(record.scale) : before.scale,
                             flags & ZELTO_SET_ROTATION ? ToVector(record.rotation) : before.rotate,
                             flags & ZELTO_SET_TRANSLATION ? ToVector(record.translation) : before.translate};
    const Transformation local{ToVector(record.localScale), ToVector(record.localRotation),
                               ToVector(record.localTranslation)};
    // An object that has no coordinates yet counts as changed even if the record holds the
    // defaults, since the coordinates must still be created.
    const bool setsLocal =
        (flags & ZELTO_SET_LOCAL_COORDINATES) && (!object.GetCoordinates() || local != GetLocalTransformation(object));
    // The local numbers are checked only when they will be used, so a plugin may leave them
    // unfilled otherwise.
    if (!AreAllFinite(own) || (setsLocal && !AreAllFinite(local)))
        return ZELTO_ERROR_RANGE;
    // This has to come before the object's own part is applied, or a refusal would leave half of
    // the request done.
    if (setsLocal && (object.AsReference() || object.GetType() == ObjectType::BoundingBox))
        return ZELTO_ERROR_FAILED;

    // Limits may leave it where it is, and what has not moved is not announced.
    own.ApplyTo(object);
    if (Transformation::Of(object) == before && !setsLocal)
        return ZELTO_OK;
    // The object's own transformation is already in place here; the edit adds the local part,
    // creating the coordinates before anything is applied to them.
    EditForPlugin(host, object, Change::Transform, [&] {
        if (setsLocal && !object.GetCoordinates())
            object.SetCoordinates(std::make_unique<Coordinates>(object));
        if (setsLocal)
            local.ApplyTo(*object.GetCoordinates());
    });
    return ZELTO_OK;
}

// Serves both directions: the exchange decides whether the record or the constraints are written,
// so getter and setter cannot drift apart in the fields they cover.
void ExchangeLimits(FieldExchange& exchange, ZeltoObjectConstraints& record, ObjectConstraints& constraints)
{
    using Limit = ObjectConstraints::Limit;
    // The bits for x, y and z lie next to each other, so shifting the bit of x by 2 gives the bit
    // of z.
    const auto exchangeAxes = [&](ZeltoLimit* fields, ObjectConstraints::Limits& limits, int bitOfX) {
        for (int axis = 0; axis < 3; ++axis) {
            exchange.Bit(record.flags, bitOfX << axis, limits[axis], &Limit::limited,
                         [](Limit& limit, bool on) { limit.limited = on; });
            exchange(fields[axis].minimum, limits[axis].min);
            exchange(fields[axis].maximum, limits[axis].max);
        }
    };
    exchangeAxes(record.scale, constraints.scale, ZELTO_LIMIT_SCALE);
    exchangeAxes(record.rotation, constraints.rotation, ZELTO_LIMIT_ROTATION);
    exchangeAxes(record.translation, constraints.translation, ZELTO_LIMIT_TRANSLATION);
}

// Takes only the limits from the record. Dampening and the other joint settings stay as the object
// has them.
int SetObjectConstraints(ZeltoObject handle, ZeltoObjectConstraints* record)
{
    if (!record)
        return ZELTO_ERROR_NULL;
    return CallWithObject<Object>(handle, [&](PluginHost& host, Object& object) {
        if (object.GetType() == ObjectType::Camera)
            return ZELTO_ERROR_CAMERA_CONSTRAINTS;
        // The exchange works on a copy, so a record that turns out invalid halfway leaves the
        // object's constraints untouched. An object without constraints starts from the defaults.
        ObjectConstraints constraints = object.GetConstraints() ? *object.GetConstraints() : ObjectConstraints();
        FieldExchange exchange(FieldExchange::Direction::FromRecord);
        ExchangeLimits(exchange, *record, constraints);
        if (!exchange.IsValid())
            return ZELTO_ERROR_RANGE;
        // An object that had none receives constraints even if the record matches the defaults, so
        // a later GetObjectConstraints finds some.
        if (exchange.HasChanged() || !object.GetConstraints())
            EditForPlugin(host, object, Change::Value | Change::Tree, [&] { object.SetConstraints(&constraints); });
        return ZELTO_OK;
    });
}

int GetObjectConstraints(ZeltoObject handle, ZeltoObjectConstraints* record)
{
    // The version is checked before the record is cleared, because clearing wipes it; it is then
    // written anew. After ZELTO_ERROR_NO_CONSTRAINTS the plugin is left with a record that is
    // empty but for the version.
    if (const int refusal = handle ? CheckRecord(record, ZELTO_CONSTRAINTS_VERSION) : ZELTO_ERROR_NULL)
        return refusal;
    *record = {};
    record->version = ZELTO_CONSTRAINTS_VERSION;
    return CallWithObject<Object>(handle, [&](PluginHost&, Object& object) {
        ObjectConstraints* constraints = object.GetConstraints();
        if (!constraints || object.GetType() == ObjectType::Camera)
            return ZELTO_ERROR_NO_CONSTRAINTS;
        FieldExchange exchange(FieldExchange::Direction::ToRecord);
        ExchangeLimits(exchange, *record, *constraints);
        // Replaces the flag word as a whole, including the limit bits that the exchange has just
        // put there.
        record->flags = static_cast<int32_t>(constraints->GetFlags());
        record->axisFlags = static_cast<int32_t>(constraints->GetAxisFlags());
        for (int axis = 0; axis < 3; ++axis) {
            record->rotationDampening[axis] = constraints->rotationJoints[axis].dampening;
            record->translationDampening[axis] = constraints->translationJoints[axis].dampening;
        }
        return ZELTO_OK;
    });
}

} // namespace

// True when eye and target hang on one and the same spot light. The test for null comes first,
// since a camera tied to no object has two equal null pointers.
bool IsSpotLightView(const Camera& camera)
{
    const Object* eye = camera.GetPositionObject();
    return eye && eye == camera.GetLookAtObject() && eye->GetType() == ObjectType::SpotLight;
}

// For a camera the record is read differently: translation holds the eye and rotation holds the
// point looked at, not angles.
int GetObjectTransform(PluginHost&, Object& object, ZeltoObjectTransform* record)
{
    if (const int refusal = CheckRecord(record, ZELTO_TRANSFORM_VERSION))
        return refusal;

    Transformation own = Transformation::Of(object);
    if (const auto* camera = dynamic_cast<const Camera*>(&object)) {
        own.translate = camera->GetPosition();
        own.rotate = camera->GetLookAt();
        // In a spot light's view both points come from GetEyeAndTarget, which overwrites the two
        // values set just above.
        if (IsSpotLightView(*camera))
            camera->GetEyeAndTarget(own.translate, own.rotate);
    }
    CopyVector(record->scale, own.scale);
    CopyVector(record->rotation, own.rotate);
    CopyVector(record->translation, own.translate);

    const Transformation local = GetLocalTransformation(object);
    // Lets the plugin tell real local coordinates from the defaults that are copied when there are
    // none.
    record->hasLocalCoordinates = object.GetCoordinates() != nullptr;
    CopyVector(record->localScale, local.scale);
    CopyVector(record->localRotation, local.rotate);
    CopyVector(record->localTranslation, local.translate);
    // The matrix goes only into a record of the current version; one with another number keeps its
    // bytes there.
    if (record->version == ZELTO_TRANSFORM_VERSION)
        std::memcpy(record->matrix, object.GetEffectiveMatrix().m, sizeof record->matrix);
    return ZELTO_OK;
}

// The kind of object decides before the flags do: a camera never reaches the constrained move.
// Camera and constrained move both take their point from the record's translation.
int SetObjectTransform(PluginHost& host, Object& object, ZeltoObjectTransform* record, int flags)
{
    if (const int refusal = CheckRecord(record, ZELTO_TRANSFORM_VERSION))
        return refusal;

    int result = ZELTO_OK;
    if (auto* camera = dynamic_cast<Camera*>(&object))
        result = MoveCamera(host, *camera, ToVector(record->translation), flags);
    else if (flags & ZELTO_SET_CONSTRAINED_MOVE)
        result = ReachForTarget(host, object, ToVector(record->translation));
    else
        result = PlaceObject(host, object, *record, flags);
    // The views are brought up to date even when the move was refused, unless
    // ZELTO_SET_REDRAW_ONLY is given too.
    if ((flags & ZELTO_SET_UPDATE) && !(flags & ZELTO_SET_REDRAW_ONLY))
        ShowChanges(host);
    return result;
}

void FillTransformCallbacks(ZeltoSceneTable& table)
{
    table.GetObjectTransform = [](ZeltoObject handle, ZeltoObjectTransform* record) {
        if (const int refusal = handle ? CheckRecord(record, ZELTO_TRANSFORM_VERSION) : ZELTO_ERROR_NULL)
            return refusal;
        // The lookup is done by hand here because a handle may also belong to an object still
        // being built in the mesh drafts, which is tried second.
        return CallHost([&](PluginHost& host) -> int {
            Object* object = host.GetHandles().FindObject(handle);
            if (!object)
                object = host.GetMeshDrafts().FindObjectInBuilding(handle);
            return object ? GetObjectTransform(host, *object, record) : ZELTO_ERROR_NOT_AN_OBJECT;
        });
    };
    table.SetObjectTransform = [](ZeltoObject handle, ZeltoObjectTransform* record, int flags) {
        if (const int refusal = handle ? CheckRecord(record, ZELTO_TRANSFORM_VERSION) : ZELTO_ERROR_NULL)
            return refusal;
        return CallWithObject<Object>(
            handle, [&](PluginHost& host, Object& object) { return SetObjectTransform(host, object, record, flags); });
    };
    table.SetObjectConstraints = SetObjectConstraints;
    table.GetObjectConstraints = GetObjectConstraints;
}

} // namespace zelto
