#pragma once

#include <QOpenGLShaderProgram>

#include <array>

namespace zelto {

struct GlobalState;
struct PaneProjection;
struct SceneLights;

/// A texture, and how it lies on what is drawn with it.
struct TextureUse {
    unsigned name = 0; ///< 0 for none
    /// Times (u, v, 1), the place in the picture.
    std::array<std::array<float, 3>, 2> toPicture{};
    bool once = false; ///< not repeated

    auto operator<=>(const TextureUse&) const = default;
};

/// The two programs that draw wires: one lights faces pixel by pixel, the other leaves lines their color.
class MeshShader {
public:
    enum class Kind { Lit, Plain };
    /// The places of the vertex attributes; those from `kColumn` on are given once for each instance.
    enum Attribute { kPosition, kNormal, kTexCoord, kColumn, kColor = kColumn + 3, kAttributeCount };

    /// Needs a current context.
    explicit MeshShader(Kind kind);

    bool IsValid() const { return m_program.isLinked(); }
    void Bind(const PaneProjection& projection);
    void Release() { m_program.release(); }

    void SetLights(const SceneLights& lights, const GlobalState& state);
    /// The bound texture takes the place of the color, where it lies.
    void SetTexture(const TextureUse& texture);

private:
    QOpenGLShaderProgram m_program;
};

} // namespace zelto
