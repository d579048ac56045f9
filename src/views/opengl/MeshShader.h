#pragma once

#include <QOpenGLShaderProgram>

namespace zelto {

struct GlobalState;
struct PaneProjection;
struct SceneLights;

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
    /// The bound texture takes the place of the color.
    void SetTextured(bool textured);

private:
    QOpenGLShaderProgram m_program;
};

} // namespace zelto
