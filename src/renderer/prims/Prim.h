#pragma once

#include "renderer/draw/SurfacePolygon.h"
#include "renderer/math/RtColor.h"
#include "renderer/prims/GeomObject.h"
#include "renderer/prims/HitRecord.h"
#include "renderer/textures/ImageChain.h"
#include "renderer/trace/RaySearch.h"

#include <optional>

namespace vextral {

class PrimTesselation;
class Scene;

/// What a shape is prepared for. One that is prepared for rays can send its polygons too.
enum class Purpose { Polygons, Rays };

/// Whether a point on a member of `node` survives the operations above it. Null accepts all.
bool CSGAcceptHit(const CSGPrim* node, const RtVector& point);

/// A shape or a light. Intersect, NormalAt, UvAt and Inside are called from many threads at once: whatever one of
/// them must remember belongs on the stack or in the RayContext, and whatever they need is built by Prepare.
class Prim : public GeomObject {
public:
    /// False while Prepare has work to do.
    virtual bool IsPrepared(Purpose) const { return true; }
    /// Builds meshes, trees and levels, which then last until the shape changes. UpdateBounds follows.
    /// Shapes are prepared side by side, so what clones share must be guarded here.
    virtual void Prepare(Purpose) {}
    /// Shapes that answer true are prepared one after the other, in the scene's order.
    virtual bool PreparesInTurn() const { return false; }

    /// Offers the crossings within the search to RecordHit, until it has stored one and none is nearer; true when it
    /// has.
    virtual bool Intersect(const RaySearch& search, HitRecord& hit) const;

    /// The normal in world space, of any length, at a hit that Intersect stored.
    virtual RtVector NormalAt(const HitRecord& hit) const;

    /// The surface coordinates (u, v, 0) of such a hit: unless overridden, its x and y in object space.
    virtual RtVector UvAt(const HitRecord& hit) const;
    /// Whether they follow from the hit's point alone. If not, the corners of the polygons have the same.
    virtual bool HasUvByPoint() const { return true; }

    /// Whether the world point lies in the solid or on it. RT_INVERTED plays no part.
    virtual bool Inside(const RtVector& point) const;
    /// Whether Inside is known to be false outside Bounds().
    virtual bool LiesWithinBounds() const { return false; }

    /// A box within Bounds() that still holds the surface; much smaller when a round shape is turned.
    BoundingBox TightBounds() const;

    /// The surface at these parameters.
    virtual SurfaceVertex EvaluatePoint(double u, double v) const;
    /// Sends the polygons of a prepared shape; true when the target asked to stop. `extent` is its size in pixels.
    virtual bool Tesselate(PolygonTarget& target, int extent) const;
    /// Whether their normals are the reverse of those that rays find. Callers who collect polygons get them so.
    virtual bool SendsReverseNormals() const { return false; }
    /// Whether rays meet an exact curved surface, which the polygons only come close to.
    virtual bool IsCurved() const { return false; }
    /// Those polygons as triangles, counted from `origin` and kept until the shape changes. For one thread at a time.
    virtual std::shared_ptr<const PrimTesselation> GetTesselation(const RtVector& origin) const;
    /// Forgets them, and those of the nodes above.
    void DropTesselation();
    /// Comes with every change of form, place or visibility: the scene and the nodes above forget what they made of it.
    void NoteChange();

    virtual std::unique_ptr<Prim> Clone() const = 0;

    /// This one if it has a texture, else the nearest node above that has one, else null.
    const Prim* TextureOwner() const { return GetTexture() ? this : InheritedTextureOwner(); }
    Texture* GetEffectiveTexture() const
    {
        const Prim* owner = TextureOwner();
        return owner ? owner->GetTexture() : nullptr;
    }

    /// Whether it is known without evaluating the texture that no light passes.
    bool IsOpaque() const
    {
        const Texture* texture = GetEffectiveTexture();
        return texture ? texture->IsOpaque() : color.a > kOpaqueAlpha;
    }

    /// Whether any accepted crossing of this shape answers the query as well as the nearest.
    bool AnyHitAnswers(RayQuery query) const
    {
        return query == RayQuery::AnyBlocker || (query == RayQuery::NearestFilter && IsOpaque());
    }

    /// Whether shading turns the normal round: by its own RT_INVERTED or by that of its node.
    bool IsInverted() const;

    /// The scene that holds it and its number there, counted up as objects are added.
    Scene* Owner() const { return m_owner; }
    uint64_t Serial() const { return m_serial; }
    void SetOwner(Scene& scene, uint64_t serial);

    static constexpr float kOpaqueAlpha = 0.999f;
    /// The extent for polygons that are collected, not drawn.
    static constexpr int kCollectedExtent = 1000;

    ImageChain images;
    RtColor color = kWhite; ///< of a shape without texture and image; of a light
    int u_steps = 8;        ///< of the polygon grid; as the caller gave them, so clamp before use
    int v_steps = 8;
    bool caller_chose_steps = false;

protected:
    static constexpr unsigned kShapeFlags = RT_BOUNDED | RT_VISIBLE | RT_ACTIVE;

    /// A ray in object space. Its direction has unit length, so distances there are `scale` times those in the world.
    struct LocalRay : Ray {
        double scale, tmin, tmax;
        const Ray* world;

        double DistanceInWorld(double t) const { return scale == 1 ? t : t / scale; }

        /// Where it meets the plane with this unit normal, if it does so from `tmin` to `tmax` and does not graze it.
        std::optional<double> PlaneCrossing(const RtVector& point, const RtVector& normal) const
        {
            const double approach = direction.Dot(normal), t = (point - origin).Dot(normal) / approach;
            return std::fabs(approach) >= EPSILON && t >= tmin && t <= tmax ? std::optional(t) : std::nullopt;
        }
    };

    using GeomObject::GeomObject;
    Prim(const Prim& other);

    LocalRay ToLocalRay(const RaySearch& search) const
    {
        const Ray& ray = search.ray;
        const Transform* transform = CurrentTransform();
        if (!transform)
            return {ray, 1, search.tmin, search.tmax, &ray};
        RtVector direction = transform->InverseTransformVector(ray.direction);
        const double scale = direction.Normalize();
        const RtVector origin = transform->InverseTransformPoint(ray.origin);
        return {{origin, direction}, scale, search.tmin * scale, search.tmax * scale, &ray};
    }

    /// The same ray in object space at the pace that it has in the world: distances along it stay as they are.
    Ray AtWorldPace(const Ray& ray) const
    {
        const Transform* transform = CurrentTransform();
        return transform
                   ? Ray{transform->InverseTransformPoint(ray.origin), transform->InverseTransformVector(ray.direction)}
                   : ray;
    }

    /// Stores the crossing at `localT` unless the record holds a nearer one or a CSG node above rejects it. At equal
    /// distances the older object wins, so that the order of the tests does not show in the picture.
    bool RecordHit(const LocalRay& ray, double localT, HitRecord& hit, const HitDetail& detail = {}) const
    {
        const double t = ray.DistanceInWorld(localT);
        return Counts(*ray.world, t, hit) && Store(t, ray.PointAt(localT), detail, hit);
    }

    /// The same for a shape that finds its crossings along the ray in the world.
    bool RecordWorldHit(const Ray& ray, double t, HitRecord& hit, const HitDetail& detail = {}) const
    {
        return Counts(ray, t, hit) && Store(t, ToLocalPoint(ray.PointAt(t)), detail, hit);
    }

    /// No point p of the surface has a greater p . direction, in object space. Infinite when that is not known.
    virtual double Reach(const RtVector& /*direction*/) const { return HUGE_VAL; }

    /// From a point and a normal in object space.
    SurfaceVertex MakeVertex(const RtVector& point, const RtVector& normal, double u, double v) const;

    bool HasTesselation(const RtVector& origin) const;

    mutable std::shared_ptr<const PrimTesselation> m_tesselation;

private:
    bool Counts(const Ray& ray, double t, const HitRecord& hit) const
    {
        const bool nearer = hit.t < 0 || t < hit.t || (t == hit.t && m_serial < hit.prim->m_serial);
        return nearer && t >= 0 && (!Parent() || CSGAcceptHit(Parent(), ray.PointAt(t)));
    }

    bool Store(double t, const RtVector& localPoint, const HitDetail& detail, HitRecord& hit) const
    {
        hit.t = t;
        hit.prim = this;
        hit.local_point = localPoint;
        hit.detail = detail;
        return true;
    }

    const Prim* InheritedTextureOwner() const;

    Scene* m_owner = nullptr;
    uint64_t m_serial = 0;
};

} // namespace vextral
