/*
 * Draws a spotlight as two nested cones and keeps a linked camera in line with it. Changes of the
 * falloff, the aim distance, the target or the matrix end in UpdateTargetCamera, which acts only
 * if both points of the camera follow this light. The light's own wire is made separately by
 * InitWire, under all the values that shape it.
 */
#include "model/objects/lights/SpotLight.h"

#include "foundation/settings/GlobalState.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/objects/Camera.h"
#include "model/wires/Shapes.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr double kMinCameraAngle = 2.0;

// Vertex 0 is the tip, 1 to n the outer ring, n + 1 to 2n the inner one and 2n + 1 the aim point.
// A falloff of 45 degrees at distance 5 gives a ring of radius 5.
MeshData MakeLightCone(int n, double falloff, double radius, double aimDistance)
{
    const Vector3 aim(0.0, 0.0, -aimDistance);
    MeshData mesh;
    mesh.vertices.emplace_back();
    for (double angle : {falloff, radius}) {
        // Takes the present vertex count as the first index of the ring, so it must run before the
        // points are added.
        AddRingEdges(mesh, static_cast<int>(mesh.vertices.size()), n);
        for (int index = 0; index < n; ++index)
            mesh.vertices.push_back(aim + CirclePoint(index, n) * (aimDistance * std::tan(angle * DegToRad)));
    }
    mesh.vertices.push_back(aim);
    // With n = 16 the four lines from the tip end at 1, 5, 9 and 13, on the outer ring.
    for (int quarter = 0; quarter < 4; ++quarter)
        mesh.edges.push_back({0, 1 + quarter * n / 4});
    mesh.edges.push_back({0, 2 * n + 1});
    return mesh;
}

} // namespace

SpotLight::SpotLight(CZeltoDoc& document) : Light(document, ObjectType::SpotLight)
{
    InitWire();
}

// A member added to the class must be added here too, or copies get its default.
SpotLight::SpotLight(const SpotLight& other)
    : Light(other), m_falloff(other.m_falloff), m_radius(other.m_radius), m_aimDistance(other.m_aimDistance),
      m_tightness(other.m_tightness)
{
}

void SpotLight::SetFalloff(double degrees)
{
    m_falloff = degrees;
    UpdateTargetCamera();
}

void SpotLight::SetAimDistance(double distance)
{
    m_aimDistance = distance;
    UpdateTargetCamera();
}

Camera* SpotLight::GetTarget() const
{
    // The cast holds because SetTarget and Load link nothing but cameras.
    return static_cast<Camera*>(m_camera.Get());
}

void SpotLight::SetTarget(Camera* camera)
{
    m_camera.Set(camera);
    UpdateTargetCamera();
}

void SpotLight::UpdateTargetCamera()
{
    Camera* camera = GetTarget();
    if (!camera || camera->GetPositionObject() != this || camera->GetLookAtObject() != this)
        return;
    camera->SetPosition({});
    camera->SetLookAt({});
    // The falloff is half an angle: 45 gives 90, while 0.1 gives 0.2 and is raised to 2.
    camera->SetAngle(std::clamp(2.0 * m_falloff, kMinCameraAngle, Camera::kMaxAngle));
    camera->InitWire();
}

void SpotLight::OnMatrixUpdated()
{
    Light::OnMatrixUpdated();
    UpdateTargetCamera();
}

void SpotLight::InitWire()
{
    const int n = GetSegments(WireDivs::Spotlight);
    ShareWire({static_cast<double>(n), m_falloff, m_radius, m_aimDistance},
              [&] { return MakeLightCone(n, m_falloff, m_radius, m_aimDistance); });
}

void SpotLight::Save(RecordWriter& out) const
{
    Light::Save(out);
    out.Write(m_falloff, m_radius, m_aimDistance, m_tightness, out.IdOf(m_camera.Get()));
}

void SpotLight::Load(RecordReader& in)
{
    Light::Load(in);
    double aimDistance = m_aimDistance;
    in.Read(m_falloff, m_radius, aimDistance, m_tightness);
    m_falloff = std::clamp(m_falloff, 0.1, 89.0);
    // Needs the clamped falloff as its bound: 120 and 100 from a file both become 89.
    m_radius = std::clamp(m_radius, 0.0, m_falloff);
    // A distance of 0 or less is dropped and the present one stays.
    if (aimDistance > 0.0)
        m_aimDistance = aimDistance;
    in.NoteLink(*this, in.ReadLong(), [this](Object* camera) {
        if (camera && camera->GetType() == ObjectType::Camera)
            m_camera.Set(camera);
    });
}

} // namespace zelto
