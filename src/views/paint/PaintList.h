#pragma once

#include "foundation/Colors.h"
#include "foundation/Maths.h"

#include <array>
#include <string>
#include <vector>

namespace zelto {

class BaseObject;
class TextureLink;
struct WireGeometry;

/// Red, green, blue and opacity, as OpenGL takes them.
using Rgba = std::array<uint8_t, 4>;

constexpr Rgba ToRgba(Color color, int alpha = 255)
{
    return {uint8_t(color >> 16), uint8_t(color >> 8), uint8_t(color), uint8_t(alpha)};
}

/// Drawn in this order.
enum class PaintLayer : uint8_t {
    Occluders, ///< faces that hide what is behind them and do not show themselves
    Faces,
    Lines,
    SelectedOutline, ///< lines whose depth the edge offsets shift
    OnTop,           ///< lines that nothing hides
};

enum class PaintShape : uint8_t { Faces, Edges, Outline, Points, Normals };

/// Where a geometry stands and its color: all that differs among the objects of one drawing call.
struct PaintInstance {
    std::array<std::array<float, 4>, 3> columns; ///< of the world matrix
    Rgba color;

    bool operator==(const PaintInstance&) const = default;
};

/// One shape of one wire.
struct PaintItem {
    BaseObject* picked;          ///< what a click on it selects
    const std::string* material; ///< whose image the faces show, or null
    const TextureLink* link;     ///< which places that material on the object, or null
    const WireGeometry* geometry;
    PaintInstance instance;
    int part; ///< of the geometry, for faces
    PaintLayer layer;
    PaintShape shape;
    bool mirrored; ///< the faces run clockwise
    bool twoSided; ///< their backs are drawn and picked like their fronts
    bool selected; ///< so it is likely to move
};

/// An end of a line in the world that belongs to no wire.
struct LineEnd {
    LineEnd(const Vector3& point, Rgba color) : point(point), color(color) {}

    Vector3 point;
    Rgba color;

    bool operator==(const LineEnd&) const = default;
};

struct WorldLabel {
    Vector3 position;
    std::string text;
    Color color;
};

/// What a pane shows of the scene, in the order of the scene. Drawing and picking both work from it.
struct PaintList {
    std::vector<PaintItem> items;
    std::vector<LineEnd> groundLines; ///< hidden by what stands in front of them
    std::vector<LineEnd> guideLines;  ///< axes and bones, over everything
    std::vector<WorldLabel> labels;
    int paintedTriangles = 0;
    int paintedQuads = 0;
    bool isCutShort = false; ///< references show more objects than are listed

    /// Keeps the memory.
    void Clear()
    {
        items.clear();
        groundLines.clear();
        guideLines.clear();
        labels.clear();
        paintedTriangles = paintedQuads = 0;
        isCutShort = false;
    }
};

} // namespace zelto
