/*
 * Fills the surface blocks that textures hand out. The base constructor sets defaults, the
 * factories overwrite a few of them, and a user texture lets the caller's function write its block
 * at each point. Evaluate returns a pointer into the texture itself, so a later call on the same
 * user texture changes what an earlier result shows.
 */
#include "renderer/textures/SurfaceTexture.h"

namespace vextral {

SurfaceTexture::SurfaceTexture()
{
    Surface& s = m_surface;
    for (float* color : {s.color, s.ambient_color, s.emissive_color, s.diffuse_color, s.specular_color,
                         s.reflection_color, s.transmission_color})
        kWhite.ToArray(color);
    s.ambient = 0.1f;
    s.diffuse = 0.8f;
    s.phong = 10;
    s.blinn = 10;
    s.ior = 1;
}

std::unique_ptr<StandardTexture> StandardTexture::Matte(const RtColor& color)
{
    auto texture = std::make_unique<StandardTexture>();
    color.ToArray(texture->m_surface.color);
    texture->m_surface.emissive = 0.1f;
    texture->m_surface.diffuse = 0.9f;
    return texture;
}

std::unique_ptr<StandardTexture> StandardTexture::Shiny(const RtColor& color)
{
    // The emissive share of 0.1 that Matte sets stays in force.
    auto texture = Matte(color);
    texture->m_surface.diffuse = 0.6f;
    texture->m_surface.specular = 0.6f;
    return texture;
}

UserTexture::UserTexture(TextureCallback evaluate, ReleaseCallback release, void* user)
    : m_evaluate(evaluate), m_release(release), m_user(user)
{
}

UserTexture::~UserTexture()
{
    if (m_release)
        m_release(m_user);
}

const Surface* UserTexture::Evaluate(ShadingPoint& point)
{
    // Without a function the block is returned as it stands, and the point is left alone.
    if (m_evaluate) {
        TextureRecord record = point.ToRecord();
        m_evaluate(&record, &m_surface, m_user);
        const ShadingPoint changed = ShadingPoint::FromRecord(record);
        // Only these five fields are taken back; what the function writes to the local point,
        // depth or weight is dropped.
        point.texture_point = changed.texture_point;
        point.normal = changed.normal;
        point.uv = changed.uv;
        point.world_point = changed.world_point;
        point.ray = changed.ray;
    }
    return &m_surface;
}

} // namespace vextral
