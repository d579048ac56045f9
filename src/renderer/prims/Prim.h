#pragma once

#include "renderer/math/RtColor.h"
#include "renderer/prims/GeomObject.h"
#include "renderer/prims/HitRecord.h"
#include "renderer/textures/ImageChain.h"

namespace vextral {

class Scene;
struct RayContext;

/// A shape or a light. The const functions are called from many threads at once: whatever one of them must
/// remember during a render belongs in the RayContext.
class Prim : public GeomObject {
public:
    /// Offers every crossing between `tmin` and `tmax` to RecordHit; true when one was stored. The ray's direction
    /// has unit length.
    virtual bool Intersect(RayContext& context, const Ray& ray, double tmin, double tmax, HitRecord& hit) const;

    /// The normal in world space, of any length, at a hit that Intersect stored.
    virtual RtVector NormalAt(const HitRecord& hit) const;

    /// The surface coordinates (u, v, 0) of such a hit: unless overridden, its x and y in object space.
    virtual RtVector UvAt(const HitRecord& hit) const;

    /// Whether the world point lies in the solid or on it. RT_INVERTED plays no part.
    virtual bool Inside(const RtVector& point) const;

    virtual std::unique_ptr<Prim> Clone() const = 0;

    /// Whether it is known without evaluating the texture that no light passes.
    bool IsOpaque() const { return GetTexture() ? GetTexture()->IsOpaque() : color.a > kOpaqueAlpha; }

    /// The scene that holds it and its number there, counted up as objects are added.
    Scene* Owner() const { return m_owner; }
    uint64_t Serial() const { return m_serial; }
    void SetOwner(Scene& scene, uint64_t serial);

    static constexpr float kOpaqueAlpha = 0.999f;

    ImageChain images;
    RtColor color = kWhite; ///< of a shape without texture and image; of a light
    int u_steps = 8;        ///< of the polygon grid; as the caller gave them, so clamp before use
    int v_steps = 8;

protected:
    static constexpr unsigned kShapeFlags = RT_BOUNDED | RT_VISIBLE | RT_ACTIVE;

    /// A ray in object space. Its direction has unit length, so distances there are `scale` times those in the world.
    struct LocalRay : Ray {
        double scale, tmin, tmax;
    };

    using GeomObject::GeomObject;

    LocalRay ToLocalRay(const Ray& ray, double tmin, double tmax) const
    {
        const Transform* transform = CurrentTransform();
        if (!transform)
            return {ray, 1, tmin, tmax};
        RtVector direction = transform->InverseTransformVector(ray.direction);
        const double scale = direction.Normalize();
        return {{transform->InverseTransformPoint(ray.origin), direction}, scale, tmin * scale, tmax * scale};
    }

    /// Stores the crossing at `localT` unless the record holds a nearer one. At equal distances the older object
    /// wins, so that the order of the tests does not show in the picture.
    bool RecordHit(const LocalRay& ray, double localT, HitRecord& hit) const
    {
        const double t = ray.scale == 1 ? localT : localT / ray.scale;
        const bool nearer = hit.t < 0 || t < hit.t || (t == hit.t && m_serial < hit.prim->m_serial);
        if (!nearer || !(t >= 0))
            return false;
        hit.t = t;
        hit.prim = this;
        hit.local_point = ray.PointAt(localT);
        return true;
    }

private:
    Scene* m_owner = nullptr;
    uint64_t m_serial = 0;
};

} // namespace vextral
