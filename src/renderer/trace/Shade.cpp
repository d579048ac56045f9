/*
 * Computes the color of a surface point. The Shade functions and LightVertex prepare the normal,
 * the surface and the base color, then hand them to a Shader that lives for one expression and
 * sums the terms. Reflection and transmission call Trace again with a greater depth and a smaller
 * weight, so shading is recursive and shares one context all the way down. Whatever a term changes
 * in that context for its further ray, such as the inside list, must be restored before it
 * returns.
 */
#include "renderer/trace/Shade.h"

#include "renderer/scene/Viewpoint.h"
#include "renderer/trace/RayContext.h"
#include "renderer/trace/ShadowCaster.h"
#include "renderer/trace/Trace.h"

namespace vextral {
namespace {

// Both vectors point away from the surface, and the normal must have unit length. A viewer at
// (0.6, 0.8, 0) over the normal (0, 1, 0) gives (-0.6, 0.8, 0).
RtVector MirrorDirection(const RtVector& toViewer, const RtVector& normal)
{
    return normal * (2 * toViewer.Dot(normal)) - toViewer;
}

/// None at total internal reflection. `ratio` is the index before the surface over the one behind it.
std::optional<RtVector> RefractDirection(double ratio, const RtVector& direction, const RtVector& normal)
{
    // Positive only if the normal faces the incoming ray, which Incidence ensures. With ratio 1.5
    // and cosine 0.5 the square is 1 - 2.25 * 0.75, about -0.69, so nothing passes; with cosine 1
    // it is 1, and the ray goes straight on.
    const double cosine = -direction.Dot(normal);
    const double square = 1 - ratio * ratio * (1 - cosine * cosine);
    if (square < 0)
        return std::nullopt;
    return direction * ratio + normal * (ratio * cosine - std::sqrt(square));
}

/// Spares the square root for a vector that has unit length already.
RtVector AsUnit(const RtVector& v)
{
    return std::fabs(v.Dot(v) - 1) < 1e-12 ? v : v.Normalized();
}

/// How a ray meets a surface, in unit vectors. The shapes rely on rays of unit length, and the caller's textures
/// and records may hold vectors of any.
struct Incidence {
    Incidence(const ShadingPoint& point, const RtVector& toViewer)
        : direction(AsUnit(point.ray)), normal(AsUnit(point.ray.Dot(point.normal) >= 0 ? -point.normal : point.normal)),
          mirrored(MirrorDirection(AsUnit(toViewer), normal))
    {
    }

    // Members are initialized in the order of declaration, and `mirrored` is computed from
    // `normal`, so it has to stay behind it.
    RtVector direction;
    RtVector normal; ///< on the side that the ray comes from
    RtVector mirrored;
};

// Changes the normal in place, so the surface evaluation that follows already sees it flipped and
// of unit length.
void OrientNormal(const Prim& prim, RtVector& normal)
{
    if (prim.IsInverted())
        normal = -normal;
    normal.Normalize();
}

/// Adds up the color of one point, term by term.
class Shader {
public:
    Shader(RayContext& context, const Prim* prim, const Surface& surface, const RtColor& base, int flags,
           const ShadingPoint& point, const RtVector& toViewer)
        : m_context(context), m_prim(prim), m_surface(surface), m_base(base), m_flags(flags), m_point(point),
          m_toViewer(toViewer)
    {
    }

    RtColor AllTerms(double ior)
    {
        AddAmbient();
        AddEmissive();
        if (m_surface.reflection != 0 || m_surface.transmission != 0) {
            const Incidence incidence(m_point, m_toViewer);
            ReflectRay(incidence, ior);
            TransmitRay(incidence, ior);
        }
        if (m_surface.diffuse != 0 || m_surface.specular != 0 || m_surface.blinn_specular != 0)
            AddLights();
        return m_color;
    }

    RtColor DirectLightOnly()
    {
        // With refraction off no ray is sent through the surface, so its transparency goes into
        // alpha instead: a transmission of 0.3 leaves 0.7.
        if (!(m_flags & RENDER_REFRACT))
            m_color.a = 1 - m_surface.transmission;
        if (m_surface.diffuse != 0 || m_surface.specular != 0)
            AddLights();
        return m_color;
    }

private:
    const RenderSettings& Settings() const { return m_context.view.settings; }

    /// A term's own color where the surface sets one.
    RtColor Tint(int flag, const float* own, const RtColor& otherwise) const
    {
        // The fallback differs by term: ambient, emissive and diffuse use the base color, while
        // highlights, reflection and transmission use white and so keep the color of the light
        // they pass on.
        return m_surface.color_flags & flag ? RtColor::FromArray(own) : otherwise;
    }

    void AddAmbient()
    {
        m_color.AddRgb(Settings().ambient * Tint(SURFACE_AMBIENT_COLOR, m_surface.ambient_color, m_base) *
                       m_surface.ambient);
    }

    void AddEmissive()
    {
        m_color.AddRgb(Tint(SURFACE_EMISSIVE_COLOR, m_surface.emissive_color, m_base) * m_surface.emissive);
    }

    void AddLights()
    {
        // A shape that receives no shadows is lit as if the shadow flag were off, but only for its
        // own light terms. The rays it sends on do not use these flags.
        const int shadowFlags = m_prim && m_prim->Has(RT_NO_RECEIVE_SHADOW) ? m_flags & ~RENDER_SHADOWS : m_flags;
        for (LightState& state : m_context.lights) {
            const LightPath path = state.light->DirectionToLight(m_point.world_point);
            const RtVector& toLight = path.ray.direction;
            const bool fromBehind = m_point.normal.Dot(toLight) <= 0;
            if (fromBehind && !(m_flags & RENDER_TWO_SIDED))
                continue;
            // From here on the normal is on the side of the light, so the cosine for the diffuse
            // term is not negative.
            const RtVector normal = fromBehind ? -m_point.normal : m_point.normal;
            // The viewer is on the side away from this light and would see the unlit face.
            if (normal.Dot(m_toViewer) < 0 && !(m_flags & RENDER_BACK_LIT))
                continue;

            // The light's own reach is checked first, since the shadow ray costs more. Filter may
            // still take away all of the light or tint it.
            auto light = state.light->Illuminate(path);
            if (light)
                light = ShadowCaster(m_context, state, shadowFlags, int(m_point.depth)).Filter(*light, path);
            if (!light)
                continue;
            AddDiffuse(*light, float(normal.Dot(toLight)));
            AddPhong(*light, normal, toLight);
            AddBlinn(*light, normal, toLight);
        }
    }

    void AddDiffuse(const RtColor& light, float cosine)
    {
        m_color.AddRgb(light * (m_surface.diffuse * cosine) *
                       Tint(SURFACE_DIFFUSE_COLOR, m_surface.diffuse_color, m_base));
    }

    void AddPhong(const RtColor& light, const RtVector& normal, const RtVector& toLight)
    {
        if (m_surface.specular == 0 || m_surface.phong <= EPSILON)
            return;
        // Mirrors the viewer instead of the light, which gives the same cosine. At 0.9 with
        // exponent 20 the power is about 0.12, and a specular of 0.5 makes it 0.06.
        const auto cosine = float(MirrorDirection(m_toViewer, normal).Dot(toLight));
        if (cosine > EPSILON)
            AddHighlight(light, std::pow(cosine, m_surface.phong) * m_surface.specular);
    }

    void AddBlinn(const RtColor& light, const RtVector& normal, const RtVector& toLight)
    {
        if (m_surface.blinn_specular == 0 || m_surface.blinn <= EPSILON)
            return;
        // Measures how near the normal is to the direction halfway between viewer and light, so it
        // needs no mirrored vector.
        const auto cosine = float((m_toViewer + toLight).Normalized().Dot(normal));
        if (cosine > 0)
            AddHighlight(light, std::pow(cosine, m_surface.blinn) * m_surface.blinn_specular);
    }

    void AddHighlight(const RtColor& light, float strength)
    {
        m_color.AddRgb(light * strength * Tint(SURFACE_SPECULAR_COLOR, m_surface.specular_color, kWhite));
    }

    // The weight is the product of all shares down to this point, which bounds the recursion: a
    // weight of 0.25 and a share of 0.2 make 0.05, and with a minimum of 0.1 no ray is sent.
    bool IsWorthTracing(float share) const { return share * m_point.weight > Settings().min_weight; }

    /// What a further ray from this point sees, times its share.
    RtColor TraceOn(const RtVector& direction, float share, double ior) const
    {
        const Ray ray{m_point.world_point, direction};
        // The share is used twice: in the weight, to decide how far the recursion goes on, and on
        // the color that comes back.
        return Trace(m_context, ray, int(m_point.depth) + 1, share * m_point.weight, ior) * share;
    }

    void ReflectRay(const Incidence& incidence, double ior)
    {
        if (!(m_flags & RENDER_REFLECT) || !IsWorthTracing(m_surface.reflection))
            return;
        ++m_context.counters.reflected;
        m_color.AddRgb(TraceOn(incidence.mirrored, m_surface.reflection, ior) *
                       Tint(SURFACE_REFLECTION_COLOR, m_surface.reflection_color, kWhite));
    }

    void TransmitRay(const Incidence& incidence, double ior)
    {
        if (!(m_flags & RENDER_REFRACT))
            m_color.a = 1 - m_surface.transmission;
        else if (IsWorthTracing(m_surface.transmission))
            m_color.AddRgb((ior == 1 && m_surface.ior == 1 ? TraceStraight(incidence) : TraceBent(incidence, ior)) *
                           Tint(SURFACE_TRANSMISSION_COLOR, m_surface.transmission_color, kWhite));
    }

    /// Only a ray that is not bent enters and leaves the volumes of objects.
    RtColor TraceStraight(const Incidence& incidence) const
    {
        ++m_context.counters.transmitted;
        const Prim* owner = m_prim ? m_prim->TextureOwner() : nullptr;
        if (!owner)
            return TraceOn(incidence.direction, m_surface.transmission, 1);
        // The list belongs to the context and is used by all rays of this recursion. Without the
        // undo, later rays from this point or its callers would march the wrong volumes.
        const int crossing = CrossSurface(m_context.inside, *owner);
        const RtColor seen = TraceOn(incidence.direction, m_surface.transmission, 1);
        UndoCrossing(m_context.inside, *owner, crossing);
        return seen;
    }

    RtColor TraceBent(const Incidence& incidence, double ior) const
    {
        // An index other than 1 means that the ray is already inside something, and passing the
        // surface is taken to lead back out to index 1. For a surface index of 1.5, entering uses
        // the ratio 1/1.5 and goes on with 1.5; leaving uses 1.5 and goes on with 1.
        const bool leaves = ior != 1;
        const double own = m_surface.ior;
        if (const auto bent = RefractDirection(leaves ? own : 1 / own, incidence.direction, incidence.normal)) {
            ++m_context.counters.transmitted;
            return TraceOn(*bent, m_surface.transmission, leaves ? 1 : own);
        }
        // Total reflection: the ray stays on its side and keeps its index, but carries the share
        // meant for transmission.
        ++m_context.counters.reflected;
        return TraceOn(incidence.mirrored, m_surface.transmission, ior);
    }

    RayContext& m_context;
    const Prim* m_prim;
    const Surface m_surface; ///< a copy: further rays may evaluate the same user texture anew
    const RtColor m_base;
    const int m_flags;
    // A reference, so the point must outlive the shader; the callers here use the shader up within
    // one statement.
    const ShadingPoint& m_point;
    const RtVector m_toViewer;
    RtColor m_color = kBlack;
};

} // namespace

RtColor Shade(RayContext& context, const Prim& prim, ShadingPoint& point, double ior)
{
    // Taken before the surface is evaluated, so the light terms use the direction of the ray as it
    // arrived.
    const RtVector toViewer = -point.ray;
    OrientNormal(prim, point.normal);
    const Surface* surface = EvaluateSurface(prim, point);
    // Images win over the texture's color, and that over the shape's own. Without a surface the
    // base color is final and no light is applied.
    const RtColor base = prim.images.Head() ? prim.images.Sample(point)
                         : surface          ? RtColor::FromArray(surface->color)
                                            : prim.color;
    if (!surface)
        return base;
    return Shader(context, &prim, *surface, base, context.view.flags, point, toViewer).AllTerms(ior);
}

// Without a shape there is no inverted normal, no exemption from shadows and no owner whose
// volumes a ray could enter. The point is a copy, so the caller's normal stays as it was.
RtColor Shade(RayContext& context, const Surface& surface, int flags, ShadingPoint point)
{
    point.normal.Normalize();
    return Shader(context, nullptr, surface, RtColor::FromArray(surface.color), flags, point, -point.ray).AllTerms(1);
}

RtColor LightVertex(RayContext& context, const Prim& prim, int flags, ShadingPoint& point)
{
    const RtVector toViewer = -point.ray;
    OrientNormal(prim, point.normal);
    const Surface* surface = EvaluateSurface(prim, point);
    // The white base leaves the light untinted unless the surface sets a color for the term. A
    // shape without a surface counts as fully lit.
    return surface ? Shader(context, &prim, *surface, kWhite, flags, point, toViewer).DirectLightOnly() : kWhite;
}

} // namespace vextral
