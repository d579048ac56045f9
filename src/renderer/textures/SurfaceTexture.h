#pragma once

#include "renderer/math/RtColor.h"
#include "renderer/textures/Texture.h"

namespace vextral {

/// A texture with a surface block of its own.
class SurfaceTexture : public Texture {
public:
    Surface* GetSurface() override { return &m_surface; }

protected:
    SurfaceTexture();

    Surface m_surface{};
};

/// The same surface everywhere.
class StandardTexture final : public SurfaceTexture {
public:
    static std::unique_ptr<StandardTexture> Matte(const RtColor& color);
    static std::unique_ptr<StandardTexture> Shiny(const RtColor& color);

    const Surface* Evaluate(ShadingPoint&) override { return &m_surface; }
    bool IsOpaque() const override { return m_surface.transmission == 0; }
    bool CallsBack() const override { return false; }
};

/// A surface that the caller's function works out for each point. The block keeps the values of the last call.
class UserTexture final : public SurfaceTexture {
public:
    UserTexture(TextureCallback evaluate, ReleaseCallback release, void* user);
    ~UserTexture() override;

    const Surface* Evaluate(ShadingPoint& point) override;
    bool IsOpaque() const override { return false; }
    bool CallsBack() const override { return m_evaluate != nullptr; }
    void* UserData() const { return m_user; }

private:
    TextureCallback m_evaluate;
    ReleaseCallback m_release;
    void* m_user;
};

} // namespace vextral
