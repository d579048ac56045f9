#pragma once

#include "renderer/prims/Prim.h"

#include <optional>

namespace vextral {

class ShadowCaster;

/// The way from a point to a light.
struct LightPath {
    Ray ray; ///< its direction has unit length
    double distance;

    static LightPath Between(const RtVector& point, const RtVector& light)
    {
        RtVector direction = light - point;
        const double distance = direction.Normalize();
        return {{point, direction}, distance};
    }
};

/// A stretch of a ray.
struct Interval {
    double t0, t1;
};

/// A point light, and the base of the other lights.
class LightPrim : public Prim {
public:
    LightPrim();

    void SetLocation(const RtVector& location);
    /// At distance d the light is divided by quadratic * d * d + linear * d + constant.
    void SetAttenuation(double quadratic, double linear, double constant);

    virtual LightPath DirectionToLight(const RtVector& point) const
    {
        return LightPath::Between(point, m_worldLocation);
    }

    /// The light that would arrive along `path` with nothing in its way; none where the light does not reach.
    virtual std::optional<RtColor> Illuminate(const LightPath& path) const;

    /// The share of each color that gets past the objects in the way; none in full shadow.
    virtual std::optional<RtColor> Visibility(const ShadowCaster& shadows, const LightPath& path) const;

    /// The stretch of `ray` that the light may reach, if any.
    virtual std::optional<Interval> LitInterval(const Ray& ray) const;

    void UpdateBounds() override { m_worldLocation = ToWorldPoint(m_location); }
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<LightPrim>(*this); }

protected:
    const RtVector& WorldLocation() const { return m_worldLocation; }
    double Attenuation(double distance) const
    {
        return 1 / ((m_quadratic * distance + m_linear) * distance + m_constant);
    }

private:
    RtVector m_location;
    RtVector m_worldLocation;
    double m_quadratic = 0;
    double m_linear = 0;
    double m_constant = 1;
};

} // namespace vextral
