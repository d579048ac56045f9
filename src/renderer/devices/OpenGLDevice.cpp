/*
 * Draws a view with OpenGL's fixed functions, from world points and colours that are already lit.
 * BeginFrame finds or makes a context, then sets the matrices and states that the drawing methods
 * rely on. Images become textures when a polygon first needs them and stay until EndFrame, which
 * deletes them while the context is still current. The context may be the caller's, so settings
 * that matter are set here and not assumed.
 */
#include "renderer/devices/OpenGLDevice.h"

#include "renderer/devices/EglContext.h"
#include "renderer/devices/GraphicsLibraries.h"
#include "renderer/draw/PolygonShader.h"
#include "renderer/scene/Viewpoint.h"

#include <ranges>
#include <unordered_map>

namespace vextral {
namespace {

/// Unless shapes lie farther. Its depths are spread evenly, so a parallel view has no precision to spare.
constexpr double kFarthestInParallel = 1000;

class OpenGLDevice final : public Device {
public:
    OpenGLDevice(const OpenGLFunctions& functions, DeviceRecord& record, const Viewpoint& view)
        : m_gl(functions), m_record(record), m_view(view)
    {
    }

    bool BeginFrame(double farthest) override
    {
        // With a surface the device makes its own context. Without one the caller's must be
        // current, and glGetString gives null when there is none.
        m_madeContext = m_record.surface != nullptr;
        if (m_madeContext ? !CreateGLContext(m_record) : !m_gl.glGetString(GL_VERSION))
            return false;
        // The margin keeps the farthest shape off the far plane: 2000 becomes 2000.2, while 500 is
        // raised to 1000.
        SetupGLView(std::max(1.0001 * farthest, kFarthestInParallel));
        const RtColor& background = m_view.settings.background;
        m_gl.glClearColor(background.r, background.g, background.b, 0);
        const bool isFilled = m_view.mode == RenderMode::ZBuffer;
        Switch(GL_DEPTH_TEST, isFilled);
        if (isFilled) {
            // Clears the colours as well, so it must follow glClearColor.
            ResetDepths();
            Switch(GL_CULL_FACE, m_view.flags & RENDER_CULL);
            m_gl.glCullFace(GL_BACK);
        } else {
            m_gl.glClear(GL_COLOR_BUFFER_BIT);
        }
        m_gl.glPolygonMode(GL_FRONT_AND_BACK, isFilled ? GL_FILL : GL_LINE);
        return true;
    }

    void EndFrame() override
    {
        // Textures can be deleted only while their context is current, thus before the release
        // below.
        for (const auto& [map, texture] : m_textures)
            m_gl.glDeleteTextures(1, &texture.name);
        m_gl.glFinish();
        // A context that the caller made current is left alone.
        if (m_madeContext)
            ReleaseGLContext(m_record);
    }

    bool Clips() const override { return true; }

    void DrawPolygon(std::span<const DeviceVertex> vertices, const ImageChain* images) override
    {
        const auto pointOf = [](const DeviceVertex& vertex) { return ShadingPointOf(ValuesOf(*vertex.surface)); };
        // The first vertex chooses the map for the whole polygon, so there must be at least one.
        // Without a map the polygon shows its plain colours.
        const ImageMap* map = images ? images->FindForPoint(pointOf(vertices.front())) : nullptr;
        if (map) {
            Bind(*map);
            m_gl.glEnable(GL_TEXTURE_2D);
        }
        m_gl.glBegin(GL_POLYGON);
        // Polygons arrive clockwise, but OpenGL by default takes counterclockwise ones as facing
        // the eye. In the order given, culling would drop the wrong side.
        for (const DeviceVertex& vertex : std::views::reverse(vertices)) {
            if (map) {
                const auto [s, t] = images->TexCoord(pointOf(vertex));
                m_gl.glTexCoord2d(s, t);
            }
            Send(vertex.surface->world_point, vertex.color);
        }
        m_gl.glEnd();
        if (map)
            m_gl.glDisable(GL_TEXTURE_2D);
    }

    void DrawPoint(const RtVector& point, const RtColor& color, std::optional<double> size) override
    {
        // The size has to be set outside glBegin and glEnd, and is put back below so that later
        // points do not inherit it.
        if (size) {
            m_gl.glEnable(GL_POINT_SMOOTH);
            m_gl.glPointSize(float(*size));
        }
        m_gl.glBegin(GL_POINTS);
        Send(point, {color.r, color.g, color.b});
        m_gl.glEnd();
        if (size) {
            m_gl.glDisable(GL_POINT_SMOOTH);
            m_gl.glPointSize(1);
        }
    }

    bool DrawLine(const RtVector& from, const RtVector& to, const RtColor& color) override
    {
        m_gl.glBegin(GL_LINES);
        Send(from, color);
        Send(to, color);
        m_gl.glEnd();
        // OpenGL does not tell whether anything was visible, so false is never certain.
        return true;
    }

    void ReadDepths(DepthBuffer& buffer) override
    {
        const int width = buffer.Width(), height = buffer.Height();
        float** rows = buffer.Rows();
        // The caller's context may have other packing settings, which would shift or spread the
        // rows.
        m_gl.glPixelStorei(GL_PACK_ALIGNMENT, 4);
        for (const GLenum layout : {GL_PACK_ROW_LENGTH, GL_PACK_SKIP_ROWS, GL_PACK_SKIP_PIXELS})
            m_gl.glPixelStorei(layout, 0);
        // Everything is written from rows[0] on, so the rows must lie one after another in memory.
        m_gl.glReadPixels(0, 0, width, height, GL_DEPTH_COMPONENT, GL_FLOAT, rows[0]);
        // OpenGL delivers the lowest row first. With 5 rows, 0 and 4 change places, then 1 and 3,
        // and the middle one stays.
        for (int row = 0; row < height / 2; ++row)
            std::swap_ranges(rows[row], rows[row] + width, rows[height - 1 - row]);
    }

    void ResetDepths() override
    {
        m_gl.glClearDepth(1);
        m_gl.glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    }

private:
    struct Uploaded {
        Link<ImageMap> map; ///< null once it is deleted, when another may get its address
        GLuint name = 0;
    };

    void Switch(GLenum capability, bool on) const { (on ? m_gl.glEnable : m_gl.glDisable)(capability); }

    void Send(const RtVector& point, const RtColor& color) const
    {
        // glVertex3d takes the colour that is current at that moment, so the colour goes first.
        m_gl.glColor4f(color.r, color.g, color.b, color.a);
        m_gl.glVertex3d(point.x, point.y, point.z);
    }

    /// The whole way from the world to the picture lies in the projection matrix.
    void SetupGLView(double farthestInParallel) const
    {
        m_gl.glMatrixMode(GL_PROJECTION);
        m_gl.glLoadIdentity();
        // In perspective the half height holds at distance 1 and is scaled to the near plane: 0.5
        // with hither 2 gives 1. A parallel view has the same height everywhere.
        const double top = m_view.HalfHeight() * (m_view.IsPerspective() ? m_view.hither : 1);
        const double side = m_view.aspect * top;
        if (m_view.IsPerspective())
            m_gl.glFrustum(-side, side, -top, top, m_view.hither, m_view.yon);
        else
            m_gl.glOrtho(-side, side, -top, top, m_view.hither, std::min(m_view.yon, farthestInParallel));

        // OpenGL looks along negative z, so the third row is the opposite of the view's direction.
        const RtVector rows[] = {m_view.Right(), m_view.up, -m_view.Direction()};
        GLfloat rotation[4][4] = {};
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 3; ++column)
                rotation[column][row] = float(rows[row][column]);
        rotation[3][3] = 1;
        m_gl.glMultMatrixf(&rotation[0][0]);
        // The matrix multiplied last acts on points first: they are moved to the eye, and then
        // rotated and projected.
        m_gl.glTranslatef(float(-m_view.location.x), float(-m_view.location.y), float(-m_view.location.z));
        m_gl.glMatrixMode(GL_MODELVIEW);
    }

    void Bind(const ImageMap& map)
    {
        // A new entry has neither name nor map. If a map was deleted and another got its address,
        // the name is there but the link is null, so the new image is uploaded under the old name.
        Uploaded& texture = m_textures[&map];
        if (!texture.name)
            m_gl.glGenTextures(1, &texture.name);
        m_gl.glBindTexture(GL_TEXTURE_2D, texture.name);
        if (!texture.map) {
            texture.map = const_cast<ImageMap*>(&map);
            UploadGL(map);
        }
    }

    void UploadGL(const ImageMap& map) const
    {
        for (const GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            m_gl.glTexParameteri(GL_TEXTURE_2D, wrap, GL_REPEAT);
        // OpenGL's default for shrinking needs mipmaps. Only level 0 is uploaded, so without this
        // the texture would be incomplete.
        for (const GLenum filter : {GL_TEXTURE_MAG_FILTER, GL_TEXTURE_MIN_FILTER})
            m_gl.glTexParameteri(GL_TEXTURE_2D, filter, map.placement.bilinear ? GL_LINEAR : GL_NEAREST);
        // Each row must fill a multiple of 4 bytes: 5 pixels of 3 channels take 15 bytes and are
        // read as 16.
        m_gl.glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
        for (const GLenum layout : {GL_UNPACK_ROW_LENGTH, GL_UNPACK_SKIP_ROWS, GL_UNPACK_SKIP_PIXELS})
            m_gl.glPixelStorei(layout, 0);
        m_gl.glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, map.Width(), map.Height(), 0,
                          map.Channels() == 4 ? GL_RGBA : GL_RGB, GL_UNSIGNED_BYTE, map.Pixels());
    }

    const OpenGLFunctions& m_gl;
    DeviceRecord& m_record;
    const Viewpoint& m_view;
    // Set by BeginFrame, and tells EndFrame whether there is a context to release.
    bool m_madeContext = false;
    std::unordered_map<const ImageMap*, Uploaded> m_textures;
};

} // namespace

std::unique_ptr<Device> OpenOpenGLDevice(DeviceRecord& record, const Viewpoint& view)
{
    // Only the library is checked here; whether the record serves shows in BeginFrame.
    const OpenGLFunctions* functions = OpenGLFunctions::Get();
    return functions ? std::make_unique<OpenGLDevice>(*functions, record, view) : nullptr;
}

} // namespace vextral
