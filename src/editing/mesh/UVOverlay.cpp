#include "editing/mesh/UVOverlay.h"

#include "editing/mesh/operations/FaceIterator.h"
#include "editing/modes/OverlayPen.h"
#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "model/objects/meshes/Mesh.h"
#include "views/BaseView.h"
#include "views/opengl/GLScopes.h"
#include "views/opengl/TextureCache.h"

#include <algorithm>

namespace zelto {
namespace {

constexpr int kFaceAlpha = 48;
constexpr int kMarkAlpha = 160;
constexpr int kImageBrightness = 200;
const Vector3 kUnitSquareCorners[] = {{0, 0, 0}, {1, 0, 0}, {1, 0, 0}, {1, 1, 0},
                                      {1, 1, 0}, {0, 1, 0}, {0, 1, 0}, {0, 0, 0}};

/// In the current color, one square around each of the centres. `toPicture` maps the unit square.
void DrawTexturedSquares(GLuint texture, GLint filter, GLint wrap, std::span<const Vector3> centres, double halfSize,
                         const Matrix4& toPicture = {})
{
    const auto textured = GLEnableScope(GL_TEXTURE_2D);
    glBindTexture(GL_TEXTURE_2D, texture);
    std::pair<GLenum, GLint> parameters[] = {{GL_TEXTURE_MIN_FILTER, filter},
                                             {GL_TEXTURE_MAG_FILTER, filter},
                                             {GL_TEXTURE_WRAP_S, wrap},
                                             {GL_TEXTURE_WRAP_T, wrap}};
    const auto swapParameters = [&] {
        for (auto& [name, value] : parameters) {
            const GLint wanted = value;
            glGetTexParameteriv(GL_TEXTURE_2D, name, &value);
            glTexParameteri(GL_TEXTURE_2D, name, wanted);
        }
    };
    swapParameters();
    glBegin(GL_QUADS);
    for (const Vector3& centre : centres) {
        for (const auto& [u, v] : {std::pair{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
            const Vector3 place = Vector3(u, v, 0) * toPicture;
            glTexCoord2d(place.x, place.y);
            glVertex2d(centre.x + (2 * u - 1) * halfSize, centre.y + (2 * v - 1) * halfSize);
        }
    }
    glEnd();
    swapParameters();
    glBindTexture(GL_TEXTURE_2D, 0);
}

void DrawWeldMarkers(BaseView& pane, const MeshDisplay& display, Color color)
{
    const GLuint marker = pane.FindWeldMarker();
    if (!marker)
        return;
    std::vector<Vector3> centres;
    for (const int index : display.selection.GetMarkedUVs())
        centres.push_back(display.mesh.GetControlMesh().texCoords[index]);
    glColor4ub(qRed(color), qGreen(color), qBlue(color), kMarkAlpha);
    DrawTexturedSquares(marker, GL_LINEAR, GL_CLAMP_TO_EDGE, centres, display.weld->radius);
}

} // namespace

void UVOverlay::Draw(BaseView& pane, const MeshDisplay& display)
{
    if (display.selection.GetSelectMode() != SelectMode::Faces)
        return;
    Prepare(display);
    const GlobalState& state = display.mesh.GetDocument().GetContext().state;
    const Color layout = state.GetColor("Wireframe", "Selected");
    const Color unmarked = state.GetColor("MeshEditor", "UVNodes");
    const Color marked = state.GetColor("MeshEditor", "UVNodesSelected");
    const WeldPreview* weld = display.weld && display.weld->target == WeldTarget::UVs ? display.weld : nullptr;

    const OverlayPen pen({});
    DrawImages(pane, display.mesh);
    pen.DrawLines(kUnitSquareCorners, layout);
    pen.DrawTriangles(m_arrays.triangles, layout, kFaceAlpha);
    pen.DrawLines(m_arrays.outlines, layout);
    if (weld) {
        DrawWeldMarkers(pane, display, marked);
        pen.DrawLines(weld->GetLines(display.mesh.GetControlMesh().texCoords), unmarked, 1.0, kMarkAlpha);
    }
    pen.DrawPoints(m_arrays.unmarked, unmarked, OverlayPen::kUnmarkedSize);
    pen.DrawPoints(m_arrays.marked, marked, OverlayPen::kMarkedSize, kMarkAlpha);
    if (weld)
        pen.DrawPoints(weld->GetCentres(), marked, OverlayPen::kMarkedSize, kMarkAlpha);
}

void UVOverlay::Prepare(const MeshDisplay& display)
{
    if (!m_stamp.Renew(display))
        return;
    m_arrays = {};

    const MeshData& mesh = display.mesh.GetControlMesh();
    for (const int face : MarkedFaces(mesh, display.selection))
        AddFace(mesh, mesh.faces[face]);
    for (const auto& [index, marked] : display.selection.GetUVSelection()) {
        if (index >= 0)
            (marked ? m_arrays.marked : m_arrays.unmarked).push_back(mesh.texCoords[index]);
    }
}

void UVOverlay::AddFace(const MeshData& mesh, const WireFace& face)
{
    if (!std::ranges::count(m_arrays.materials, face.material))
        m_arrays.materials.push_back(face.material);
    if (std::ranges::min(std::span(face.texCoords).first(face.CornerCount())) < 0)
        return;
    const auto at = [&](int corner) { return mesh.texCoords[face.texCoords[corner]]; };
    for (int corner = 0; corner < face.CornerCount(); ++corner) {
        m_arrays.outlines.insert(m_arrays.outlines.end(), {at(corner), at(NextCorner(face, corner))});
        if (corner >= 2)
            m_arrays.triangles.insert(m_arrays.triangles.end(), {at(0), at(corner - 1), at(corner)});
    }
}

void UVOverlay::DrawImages(BaseView& pane, const Mesh& mesh) const
{
    if (mesh.GetControlMesh().texCoords.empty())
        return;
    std::vector<MaterialTexture> textures;
    for (const int material : m_arrays.materials) {
        std::string name;
        const MaterialTexture texture =
            mesh.GetSubTextureName(material, name) ? pane.FindTexture(name) : MaterialTexture();
        if (texture.name && !std::ranges::count(textures, texture))
            textures.push_back(texture);
    }
    const Vector3 middle(0.5, 0.5, 0);
    for (const MaterialTexture& texture : textures) {
        glColor4ub(kImageBrightness, kImageBrightness, kImageBrightness, GLubyte(255 / textures.size()));
        DrawTexturedSquares(texture.name, GL_NEAREST, GL_REPEAT, {&middle, 1}, 0.5, texture.toPicture);
    }
}

} // namespace zelto
