/*
 * Keeps a camera as two points, eye and aim, plus lens values, and derives the view matrix and the
 * wire from them. A point's stored value is an offset from the object it follows, or a world point
 * without one; `Locate` turns it into a world position. Nearly all else starts from
 * `GetEyeAndTarget`: `GetAxes` adds the directions, `UpdateView` the matrix, `InitWire` the
 * drawing. After a followed object has moved, one of the last two must run, as the matrix and the
 * remembered world points are not refreshed by themselves.
 */
#include "model/objects/Camera.h"

#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/objects/lights/SpotLight.h"
#include "model/wires/Shapes.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr double kStepFromTarget = 0.1;
constexpr double kStepFromVertical = 0.001;
constexpr int kPresetHasName = 0x8000;
// The least a stored view takes: a two-byte number and nine doubles, for three values and two
// points, 74 bytes. A name comes on top.
constexpr int kPresetRecordBytes = 2 + 9 * 8;

Vector3 PositionOf(const Object* object)
{
    // Without an object this is the origin, so a stored offset is then a world point as it stands.
    return object ? object->GetEffectiveMatrix().Row(3) : Vector3();
}

double UsableRatio(double ratio)
{
    // The ratio is used as a divisor. NaN fails the first comparison and is replaced too.
    return ratio > 0.0 && std::isfinite(ratio) ? ratio : Camera::kNewAspectRatio;
}

/// The body of a camera with the mark on its top, in (right, up, forward) from the eye.
MeshData MakeBody(double size)
{
    MeshData mesh = MakeBoxOutline();
    for (Vector3& corner : mesh.vertices)
        corner = {0.25 * corner.x, 0.2 * corner.y, 0.3 * (corner.z - 1.0)};
    // The size is read before the three corners are added, so the ring starts at the first of
    // them.
    AddRingEdges(mesh, static_cast<int>(mesh.vertices.size()), 3);
    mesh.vertices.insert(mesh.vertices.end(), {{-0.15, 0.2, -0.3}, {0.15, 0.2, -0.3}, {0.0, 0.4, -0.3}});
    for (Vector3& vertex : mesh.vertices)
        vertex *= size;
    return mesh;
}

/// In the frame of `MakeBody`.
void AddFrustum(MeshData& mesh, double halfWidth, double halfHeight, double distance)
{
    // Index `eye` is the near end of the line and `eye + 1` its far end, so the four corners start
    // at `eye + 2`. The ring names them before the loop adds them.
    const int eye = static_cast<int>(mesh.vertices.size());
    AddLine(mesh, {}, {0.0, 0.0, distance});
    AddRingEdges(mesh, eye + 2, 4);
    for (const auto& [x, y] : {std::pair(-1, -1), {1, -1}, {1, 1}, {-1, 1}}) {
        mesh.edges.push_back({eye, static_cast<int>(mesh.vertices.size())});
        mesh.vertices.push_back(Vector3(x * halfWidth, y * halfHeight, 1.0) * distance);
    }
}

} // namespace

// When the followed object goes, the callback turns the offset into the last known world point.
Camera::Point::Point(const Vector3& position)
    : stored(position), world(position), followed(nullptr, [this] { stored = world; })
{
}

// Delegating gives the copy a callback bound to itself, not to the point it was copied from.
Camera::Point::Point(const Point& other) : Point(other.stored)
{
    world = other.world;
    followed = other.followed;
}

Camera::Camera(CZeltoDoc& document) : Object(document, ObjectType::Camera)
{
    InitWire();
}

Camera::Camera(const Camera& other)
    : Object(other), m_eye(other.m_eye), m_aim(other.m_aim), m_values(other.m_values), m_presets(other.m_presets),
      m_view(other.m_view)
{
}

// ---- The two points

void Camera::SetPosition(const Vector3& position)
{
    // A point that is not finite is ignored and the old one stays.
    if (position.IsFinite())
        m_eye.stored = position;
    UpdateView();
}

void Camera::SetLookAt(const Vector3& lookAt)
{
    if (lookAt.IsFinite())
        m_aim.stored = lookAt;
    UpdateView();
}

void Camera::SetPositionObject(Object* object)
{
    Follow(m_eye, object);
}

void Camera::SetLookAtObject(Object* object)
{
    Follow(m_aim, object);
}

void Camera::SetWorldEye(const Vector3& eye)
{
    SetPosition(eye - PositionOf(GetPositionObject()));
}

void Camera::SetWorldTarget(const Vector3& target)
{
    SetLookAt(target - PositionOf(GetLookAtObject()));
}

bool Camera::StayBehind(const Object& object, const Vector3& moved)
{
    const Vector3 eyeMoved = GetPositionObject() == &object ? moved : Vector3();
    const Vector3 aimMoved = GetLookAtObject() == &object ? moved : Vector3();
    if (eyeMoved == Vector3() && aimMoved == Vector3())
        return false;
    // Stored views hold offsets as well. If the object moves by (2, 0, 0), an offset of (1, 0, 0)
    // becomes (-1, 0, 0) and the world point stays.
    for (CameraView& view : m_presets) {
        view.position -= eyeMoved;
        view.lookAt -= aimMoved;
    }
    SetPosition(GetPosition() - eyeMoved);
    SetLookAt(GetLookAt() - aimMoved);
    return true;
}

void Camera::Follow(Point& point, Object* object)
{
    // Both are placed anew: leaving a spot light frees the other point from it too.
    const Vector3 eye = Locate(m_eye);
    const Vector3 target = Locate(m_aim);
    point.followed.Set(object);
    // The offsets are worked out against the new object: an eye at (0, -10, 3) that now follows
    // something at (5, 0, 0) is stored as (-5, -10, 3).
    SetWorldEye(eye);
    SetWorldTarget(target);
}

Vector3 Camera::Locate(const Point& point) const
{
    const Object* object = point.followed.Get();
    // When both points follow the same spot light, the stored offsets are not used: the eye sits
    // in the light and the target lies along its negative z axis at the aim distance. The type is
    // tested before the cast below relies on it.
    if (!object || object->GetType() != ObjectType::SpotLight || GetPositionObject() != GetLookAtObject())
        return point.stored + PositionOf(object);
    const double along = &point == &m_aim ? static_cast<const SpotLight*>(object)->GetAimDistance() : 0.0;
    return Vector3(0.0, 0.0, -along) * object->GetEffectiveMatrix();
}

void Camera::GetEyeAndTarget(Vector3& eye, Vector3& target) const
{
    eye = Locate(m_eye);
    target = Locate(m_aim);
    // `GetAxes` needs a horizontal part in the direction to find the right-hand side. An eye
    // straight above its target moves by 0.001 in y, one that coincides with it by 0.1. The stored
    // points do not change.
    if (NearlyEqual(eye.x, target.x) && NearlyEqual(eye.y, target.y))
        eye.y -= NearlyEqual(eye.z, target.z) ? kStepFromTarget : kStepFromVertical;
}

Vector3 Camera::GetTranslate() const
{
    return IsMovingLookAt() ? GetLookAt() : GetPosition();
}

void Camera::SetTranslate(const Vector3& point)
{
    if (IsMovingLookAt())
        SetLookAt(point);
    else
        SetPosition(point);
}

// ---- The view

void Camera::SetAngle(double degrees)
{
    m_values.angle = degrees;
    UpdateView();
}

void Camera::SetAspectRatio(double ratio)
{
    m_values.aspectRatio = UsableRatio(ratio);
    UpdateView();
}

void Camera::SetViewportRatio(double ratio)
{
    m_values.viewportRatio = UsableRatio(ratio);
    UpdateView();
}

void Camera::SetRoll(double degrees)
{
    m_values.roll = degrees;
    UpdateView();
}

void Camera::GetAxes(Vector3& forward, Vector3& right, Vector3& up) const
{
    Vector3 eye, target;
    GetEyeAndTarget(eye, target);
    forward = (target - eye).Normalized();
    // Perpendicular to the view and horizontal. Looking along (0, 1, 0) gives right (1, 0, 0) and
    // up (0, 0, 1); a roll of 90 degrees makes them (0, 0, -1) and (1, 0, 0).
    const Vector3 level = Vector3(forward.y, -forward.x, 0.0).Normalized();
    const Vector3 upright = CrossProduct(level, forward);
    const double cos = std::cos(m_values.roll * DegToRad);
    const double sin = std::sin(m_values.roll * DegToRad);
    right = level * cos - upright * sin;
    up = upright * cos + level * sin;
}

Matrix4 Camera::GetRollMatrix() const
{
    Matrix4 roll;
    if (m_values.roll != 0.0) {
        Vector3 eye, target;
        GetEyeAndTarget(eye, target);
        MatAxisRotation(roll, eye, target, m_values.roll);
    }
    return roll;
}

void Camera::GetHalfExtents(double& halfWidth, double& halfHeight) const
{
    // An angle of 90 degrees gives a half width of 1; a ratio of 2 then gives a half height of
    // 0.5.
    halfWidth = std::tan(m_values.angle / 2.0 * DegToRad);
    halfHeight = halfWidth / m_values.aspectRatio;
}

void Camera::GetViewportHalfExtents(double& halfWidth, double& halfHeight) const
{
    GetHalfExtents(halfWidth, halfHeight);
    // The smaller ratio decides which side is filled. For a picture of 4:3 with half width 1, a
    // pane of ratio 2 keeps the half height 0.75 and widens to 1.5; a pane of ratio 1 keeps the
    // width and grows to a half height of 1.
    halfHeight = halfWidth / std::min(m_values.viewportRatio, m_values.aspectRatio);
    halfWidth = halfHeight * m_values.viewportRatio;
}

void Camera::UpdateView()
{
    // Remembered for the callback of `Point`, which runs when the object can no longer be asked.
    m_eye.world = Locate(m_eye);
    m_aim.world = Locate(m_aim);

    Vector3 eye, target, forward, right, up;
    double halfWidth = 0, halfHeight = 0;
    GetEyeAndTarget(eye, target);
    GetAxes(forward, right, up);
    GetViewportHalfExtents(halfWidth, halfHeight);
    // Dividing by the half extents brings the pane's edges to -1 and 1 once x and y are divided by
    // the depth. The last row moves the eye to the origin.
    const Vector3 columns[] = {right / halfWidth, up / halfHeight, forward};
    for (int column = 0; column < 3; ++column) {
        for (int row = 0; row < 3; ++row)
            m_view[row][column] = columns[column][row];
        m_view[3][column] = -DotProduct(eye, columns[column]);
    }
}

void Camera::InitWire()
{
    UpdateView();
    Vector3 eye, target, forward, right, up;
    GetEyeAndTarget(eye, target);
    GetAxes(forward, right, up);

    MeshData mesh = MakeBody(m_values.wireframeSize);
    if (!m_values.hideFrustum) {
        double halfWidth = 0, halfHeight = 0;
        GetViewportHalfExtents(halfWidth, halfHeight);
        AddFrustum(mesh, halfWidth, halfHeight, (target - eye).Length());
    }
    // From (right, up, forward) into the world. The body and frustum must be complete by now,
    // since all vertices are converted together.
    for (Vector3& vertex : mesh.vertices)
        vertex = eye + right * vertex.x + up * vertex.y + forward * vertex.z;

    // This runs after every move of any object; a camera that stood still keeps its revision.
    if (mesh != GetCurrentWire().GetMesh())
        GetCurrentWire().SetMesh(std::move(mesh));
}

// ---- Stored views

const CameraView* Camera::GetPreset(int number) const
{
    const auto found = std::ranges::find(m_presets, number, &CameraView::number);
    return found == m_presets.end() ? nullptr : &*found;
}

std::string Camera::GetPresetName(int number) const
{
    return HasPreset(number) ? GetPreset(number)->name : std::string();
}

CameraView& Camera::StorePreset(int number)
{
    const auto found = std::ranges::find(m_presets, number, &CameraView::number);
    CameraView& view = found == m_presets.end() ? m_presets.emplace_back() : *found;
    // The name is copied into the new value before the assignment, so storing over a view keeps
    // its name. The returned reference holds until views are added or deleted.
    view = {number, GetAngle(), GetAspectRatio(), GetRoll(), GetPosition(), GetLookAt(), view.name};
    return view;
}

void Camera::RecallPreset(int number)
{
    if (const CameraView* view = GetPreset(number)) {
        // Through the setters, so an unusable ratio is replaced and the view follows. The points
        // are taken as offsets from whatever is followed now, not when the view was stored.
        SetAngle(view->angle);
        SetAspectRatio(view->aspectRatio);
        SetRoll(view->roll);
        SetPosition(view->position);
        SetLookAt(view->lookAt);
    }
}

void Camera::DeletePreset(int number)
{
    std::erase_if(m_presets, [number](const CameraView& view) { return view.number == number; });
}

bool Camera::IsPresetCurrent(int number) const
{
    const CameraView* view = GetPreset(number);
    // Compares stored values, so a camera carried along by its object still counts as being at the
    // view.
    return view && NearlyEqual(view->angle, GetAngle()) && NearlyEqual(view->aspectRatio, GetAspectRatio()) &&
           NearlyEqual(view->roll, GetRoll()) && view->position == GetPosition() && view->lookAt == GetLookAt();
}

// ---- As an object

int Camera::Supports(Capability) const
{
    return 0;
}

void Camera::Save(RecordWriter& out) const
{
    Object::Save(out);
    for (const Point* point : {&m_eye, &m_aim})
        out.Write(out.IdOf(point->followed.Get()) ? point->stored : Locate(*point));
    for (const Point* point : {&m_eye, &m_aim}) {
        const int32_t id = out.IdOf(point->followed.Get());
        out.Write(id);
        if (id)
            out.Write(Locate(*point) - point->stored); // for the aim of a spot light that is not the light's position
    }

    const Values& v = m_values;
    // `Load` reads the fields in this same order; a change here needs its counterpart there.
    out.Write(v.angle, v.aspectRatio, v.roll, v.wireframeSize);
    out.WriteBits(!IsMovingLookAt(), v.hideFrustum, m_active, v.excludeUndo, v.focalBlur);
    out.WriteInt16(v.samples);
    out.Write(v.aperture, v.confidence, v.variance);

    out.WriteCount(m_presets.size());
    for (const CameraView& view : m_presets) {
        out.WriteWord(view.number | kPresetHasName);
        out.Write(view.angle, view.aspectRatio, view.roll, view.position, view.lookAt, view.name);
    }
}

void Camera::Load(RecordReader& in)
{
    Object::Load(in);
    m_eye.stored = kNewPosition;
    in.Read(m_eye.stored, m_aim.stored);
    LoadFollowed(in, m_eye);
    LoadFollowed(in, m_aim);

    Values& v = m_values;
    bool movesPosition = true;
    in.Read(v.angle, v.aspectRatio, v.roll, v.wireframeSize);
    in.ReadBits(movesPosition, v.hideFrustum, m_active, v.excludeUndo, v.focalBlur);
    v.samples = std::clamp(in.ReadInt16(), 0, kMaxSamples);
    in.Read(v.aperture, v.confidence, v.variance);
    // Written straight to the members, so the limits are applied here. The view is out of date
    // until `InitWire` or `UpdateView` runs.
    v.angle = std::clamp(v.angle, kMinAngle, kMaxZoomedAngle);
    v.aspectRatio = UsableRatio(v.aspectRatio);
    v.editMode = movesPosition ? CameraEditMode::Position : CameraEditMode::LookAt;
    // Comes last because the camera's angle and ratio serve as starting values for the views.
    LoadPresets(in);
}

void Camera::LoadFollowed(RecordReader& in, Point& point)
{
    const int32_t id = in.ReadLong();
    if (id == 0)
        return;
    Vector3 lastPosition;
    in.Read(lastPosition);
    // Runs once the id is resolved, so the camera must still exist then. If the object is not
    // found, offset and last position add up to the old world point: (1, 0, 0) and (5, 0, 0) give
    // (6, 0, 0).
    in.NoteLink(*this, id, [&point, lastPosition](Object* object) {
        point.followed.Set(object);
        if (!object)
            point.stored += lastPosition;
    });
}

void Camera::LoadPresets(RecordReader& in)
{
    for (int left = in.CheckCount(in.ReadWord(), kPresetRecordBytes); left > 0; --left) {
        const int word = in.ReadWord();
        CameraView view{word & ~kPresetHasName, GetAngle(), GetAspectRatio(), 0.0, {}, {}, {}};
        in.Read(view.angle, view.aspectRatio, view.roll, view.position, view.lookAt);
        // The high bit says that a name follows: 0x8003 is view 3 with a name, 3 the same view
        // without. Reading a name that is not there would shift everything after it.
        if (word & kPresetHasName)
            in.Read(view.name);
        // Limited here because `SetAngle` takes the value as it is on recall.
        view.angle = std::clamp(view.angle, kMinAngle, kMaxZoomedAngle);
        // Tested after the whole record is read, so that a dropped view leaves the reader at the
        // next one. Of two with the same number the first stays.
        if (view.number < kPresetCount && !HasPreset(view.number))
            m_presets.push_back(std::move(view));
    }
}

} // namespace zelto
