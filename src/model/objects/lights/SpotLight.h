#pragma once

#include "model/ObjectLink.h"
#include "model/objects/lights/Light.h"

#include <algorithm>

namespace zelto {

class Camera;

/// A light that shines along its negative z axis, and may drive a camera that shows what it lights.
class SpotLight final : public Light {
public:
    explicit SpotLight(CZeltoDoc& document);
    /// The copy drives no camera.
    SpotLight(const SpotLight& other);

    /// Half the angle of the outer cone, 0.1 to 89 degrees.
    double GetFalloff() const { return m_falloff; }
    void SetFalloff(double degrees);
    /// Half the angle of the inner cone, never above the falloff.
    double GetRadius() const { return m_radius; }
    void SetRadius(double degrees) { m_radius = degrees; }
    // For the user's entries: one cone takes the other along, so that the inner never exceeds the outer.
    void ChangeFalloff(double degrees)
    {
        m_radius = std::min(m_radius, degrees);
        SetFalloff(degrees);
    }
    void ChangeRadius(double degrees)
    {
        m_radius = degrees;
        SetFalloff(std::max(m_falloff, degrees));
    }
    /// Above 0.
    double GetAimDistance() const { return m_aimDistance; }
    void SetAimDistance(double distance);
    /// 0 to 100.
    double GetTightness() const { return m_tightness; }
    void SetTightness(double value) { m_tightness = value; }

    /// The camera it drives, or null.
    Camera* GetTarget() const;
    void SetTarget(Camera* camera);
    /// Makes the driven camera, when both its points follow this light, look along the cone. Runs by itself.
    void UpdateTargetCamera();

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void InitWire() override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

private:
    void OnMatrixUpdated() override;

    double m_falloff = 45.0;
    double m_radius = 30.0;
    double m_aimDistance = 5.0;
    double m_tightness = 0.0;
    ObjectLink m_camera;
};

} // namespace zelto
