/*
 * Builds the two GLSL programs and feeds their uniforms. One vertex shader serves both, and the
 * LIT define adds what lighting and textures need. Bind has to come before SetLights and
 * SetTexture, since uniforms go to the program that is current. A failed link is only logged here;
 * IsValid tells the caller.
 */
#include "views/opengl/MeshShader.h"

#include "foundation/log/Log.h"
#include "foundation/settings/GlobalState.h"
#include "views/paint/SceneLights.h"
#include "views/projection/PaneProjection.h"

#include <QMatrix4x4>

namespace zelto {
namespace {

// Each column attribute holds three factors and a shift, so one dot product gives one world
// coordinate: x = 2 with column0 = (1, 0, 0, 10) becomes 12. The sign of the determinant keeps the
// normals of mirrored instances from pointing to the wrong side.
constexpr char kVertexShader[] = R"(
attribute vec3 position;
attribute vec4 column0, column1, column2;
attribute vec4 color;
uniform mat4 worldToClip;
varying vec4 tint;

#ifdef LIT
attribute vec3 normal;
attribute vec2 texCoord;
uniform vec3 toPicture[2];
varying vec3 place, facing;
varying vec2 uv;
#endif

void main()
{
    vec4 local = vec4(position, 1.0);
    vec3 world = vec3(dot(local, column0), dot(local, column1), dot(local, column2));
    gl_Position = worldToClip * vec4(world, 1.0);
    tint = color;
#ifdef LIT
    // The cofactors turn a normal as the inverse transpose does, up to the determinant.
    vec3 a = column0.xyz, b = column1.xyz, c = column2.xyz;
    vec3 turned = vec3(dot(cross(b, c), normal), dot(cross(c, a), normal), dot(cross(a, b), normal));
    facing = normalize(turned) * sign(dot(cross(b, c), a));
    place = world;
    uv = vec2(dot(toPicture[0], vec3(texCoord, 1.0)), dot(toPicture[1], vec3(texCoord, 1.0)));
#endif
}
)";

constexpr char kPlainFragmentShader[] = R"(
varying vec4 tint;

void main()
{
    gl_FragColor = tint;
}
)";

constexpr char kLitFragmentShader[] = R"(
uniform int lampCount;
uniform vec3 lampPosition[8];
uniform vec4 lampColor[8]; // diffuse, and the specular level
uniform vec4 viewer;       // a point, or with w = 0 a direction
uniform float shininess;
uniform bool textured, once;
uniform sampler2D image;
varying vec4 tint;
varying vec3 place, facing;
varying vec2 uv;

void main()
{
    vec3 n = normalize(gl_FrontFacing ? facing : -facing);
    vec3 toViewer = normalize(viewer.xyz - place * viewer.w);

    // The ambient light comes a little more from the viewer and from above: shapes stay readable in the shade.
    vec3 light = vec3(0.28 + 0.26 * abs(dot(n, toViewer)) + 0.06 * n.z);
    float gloss = 0.0;
    for (int i = 0; i < lampCount; ++i) {
        vec3 toLamp = normalize(lampPosition[i] - place);
        float incidence = max(dot(n, toLamp), 0.0);
        light += 0.66 * incidence * lampColor[i].rgb;
        float mirror = max(dot(n, normalize(toLamp + toViewer)), 0.0001);
        gloss += min(4.0 * incidence, 1.0) * lampColor[i].a * pow(mirror, shininess);
    }

    vec4 surface = tint;
    if (textured && !(once && uv != clamp(uv, 0.0, 1.0)))
        surface = vec4(1.0, 1.0, 1.0, tint.a) * texture2D(image, uv);
    gl_FragColor = vec4(surface.rgb * light + gloss, surface.a);
}
)";

QVector3D ToQt(const Vector3& v)
{
    return {float(v.x), float(v.y), float(v.z)};
}

} // namespace

MeshShader::MeshShader(Kind kind)
{
    // GLSL wants the version before any other code, so the define comes after it and the shared
    // source last.
    const QByteArray head = kind == Kind::Lit ? "#version 120\n#define LIT\n" : "#version 120\n";
    m_program.addShaderFromSourceCode(QOpenGLShader::Vertex, head + kVertexShader);
    m_program.addShaderFromSourceCode(QOpenGLShader::Fragment,
                                      head + (kind == Kind::Lit ? kLitFragmentShader : kPlainFragmentShader));
    int attribute = kPosition;
    // The names follow the order of Attribute, and the locations take effect only if bound before
    // linking. The plain program lacks normal and texCoord, but its other attributes keep the same
    // slots.
    for (const char* name : {"position", "normal", "texCoord", "column0", "column1", "column2", "color"})
        m_program.bindAttributeLocation(name, attribute++);
    if (!m_program.link())
        ErrorLog("OpenGL: Cannot build the shaders. {}", m_program.log().toStdString());
}

void MeshShader::Bind(const PaneProjection& projection)
{
    const Matrix4 worldToClip = projection.GetWorldToClip();
    QMatrix4x4 matrix;
    for (int row = 0; row < 4; ++row) {
        // The indices are swapped because Matrix4 multiplies row vectors and the shader column
        // vectors.
        for (int column = 0; column < 4; ++column)
            matrix(column, row) = float(worldToClip[row][column]);
    }
    const Matrix4 view = projection.GetViewMatrix();
    // With w = 1 the shader subtracts the shaded point from the eye; with w = 0 that point drops
    // out, and the third column of the view matrix is one direction for the whole pane.
    const QVector4D viewer = projection.IsPerspective() && projection.camera
                                 ? QVector4D(ToQt(projection.camera->eye), 1.0F)
                                 : QVector4D(ToQt({view[0][2], view[1][2], view[2][2]}), 0.0F);
    m_program.bind();
    m_program.setUniformValue("worldToClip", matrix);
    m_program.setUniformValue("viewer", viewer);
}

// There may be at most kMaxLights lamps, the length of both arrays. Entries after the last lamp
// are sent as zeros, and the shader's loop stops before them.
void MeshShader::SetLights(const SceneLights& lights, const GlobalState& state)
{
    std::array<QVector3D, SceneLights::kMaxLights> positions;
    std::array<QVector4D, SceneLights::kMaxLights> colors;
    for (size_t i = 0; i < lights.lamps.size(); ++i) {
        const SceneLights::Lamp& lamp = lights.lamps[i];
        positions[i] = ToQt(lamp.position);
        colors[i] = QVector4D(ToQt(lamp.diffuse), float(lamp.specular * state.SpecularLevel));
    }
    m_program.setUniformValue("lampCount", int(lights.lamps.size()));
    m_program.setUniformValueArray("lampPosition", positions.data(), SceneLights::kMaxLights);
    m_program.setUniformValueArray("lampColor", colors.data(), SceneLights::kMaxLights);
    m_program.setUniformValue("shininess", float(state.Shininess));
}

void MeshShader::SetTexture(const TextureUse& texture)
{
    m_program.setUniformValue("textured", int(texture.name != 0));
    m_program.setUniformValue("once", int(texture.once));
    // The two rows lie next to each other in memory and are read as two vec3, six floats in all.
    m_program.setUniformValueArray("toPicture", texture.toPicture.front().data(), 2, 3);
}

} // namespace zelto
