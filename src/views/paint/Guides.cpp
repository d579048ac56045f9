/*
 * Turns grids, axes and bones into line ends and letters of a PaintList; nothing is drawn here.
 * The grid and the world's axes go to `groundLines`, local axes and bones to `guideLines`. Points
 * are row vectors: a local point reaches the world as `point * frame`, and row 3 of the frame is
 * its origin. AddGroundGrid leaves a gap for the axes of AddWorldAxes, and both measure it by
 * kWorldAxisLength.
 */
#include "views/paint/Guides.h"

#include "views/paint/PaintList.h"
#include "views/paint/PaneColors.h"
#include "views/projection/PaneProjection.h"

#include <QLineF>

#include <algorithm>

namespace zelto {
namespace {

constexpr double kWorldAxisLength = 10.0;
// Concentrate divides by this and AddFadingLine multiplies by it, so both must use the same value
// for the blended color to come out right.
constexpr double kGridOpacity = 0.2;
constexpr std::array kAxisNames = {"X", "Y", "Z"};

Vector3 Along(int axis, double length)
{
    Vector3 point;
    point[axis] = length;
    return point;
}

// Two successive entries are one line, so ends must be added in pairs.
void AddLine(std::vector<LineEnd>& lines, const Vector3& from, const Vector3& to, Color color)
{
    lines.emplace_back(from, ToRgba(color));
    lines.emplace_back(to, ToRgba(color));
}

/// The color that, laid thinly over the background, looks like this one: over a floor the grid is then only a hint.
Color Concentrate(Color color, Color background)
{
    const Rgba wanted = ToRgba(color), below = ToRgba(background);
    const auto channel = [&](int i) {
        // With 100 below and 120 wanted this gives 200, and a fifth of 200 over four fifths of 100
        // is 120 again. A wanted 140 would need 300; it is clamped to 255 and comes out weaker, at
        // 131.
        return std::clamp(below[i] + int((wanted[i] - below[i]) / kGridOpacity), 0, 255);
    };
    return MakeRGB(channel(0), channel(1), channel(2));
}

void AddFadingLine(PaintList& list, const Vector3& from, const Vector3& to, Color color, double halfSize)
{
    // Opacity belongs to line ends. Uncut, a line through the middle would have just the faint
    // values of its two far ends.
    constexpr int kPieces = 6;

    const auto add = [&](int piece) {
        const Vector3 point = from + (to - from) * piece / kPieces;
        // The middle gets 1.0, hence alpha 51; a point at halfSize gets 0.3, hence 15. The grid's
        // corners would fall to -0.4, so 0.1 is the floor.
        const double opacity = std::max(1.0 - 0.7 * point.LengthSquared() / Square(halfSize), 0.1);
        list.groundLines.emplace_back(point, ToRgba(color, int(255 * kGridOpacity * opacity)));
    };
    for (int piece = 0; piece < kPieces; ++piece) {
        add(piece);
        add(piece + 1);
    }
}

} // namespace

void AddGroundGrid(PaintList& list, double halfSize, const PaneColors& colors)
{
    // The added half keeps the last line in spite of rounding: a halfSize of 10 gives 21 lines,
    // from -10 to 10.
    for (int line = 0; line < 2.0 * halfSize + 0.5; ++line) {
        const double at = line - halfSize;
        const bool major = NearlyEqual(at / 10.0, std::round(at / 10.0));
        const Color color = Concentrate(major ? colors.gridMajor : colors.gridMinor, colors.background);
        for (const int axis : {0, 1}) {
            const auto add = [&](double from, double to) {
                const Vector3 beside = Along(1 - axis, at);
                AddFadingLine(list, beside + Along(axis, from), beside + Along(axis, to), color, halfSize);
            };
            if (!NearlyEqual(at, 0.0)) {
                add(-halfSize, halfSize);
                continue;
            }
            // The middle line leaves out 0 to kWorldAxisLength, where the colored axis lies in the
            // same place.
            add(-halfSize, 0.0);
            if (halfSize > kWorldAxisLength)
                add(kWorldAxisLength, halfSize);
        }
    }
}

void AddWorldAxes(PaintList& list, const PaneColors& colors)
{
    for (int axis = 0; axis < 3; ++axis) {
        AddLine(list.groundLines, {}, Along(axis, kWorldAxisLength), colors.axes[axis]);
        list.labels.push_back({Along(axis, kWorldAxisLength + 1.0), kAxisNames[axis], colors.axes[axis]});
    }
}

void AddLocalAxes(PaintList& list, const Matrix4& frame, const PaneProjection& pane, const PaneColors& colors)
{
    constexpr double kPixelsForLetter = 24.0;
    constexpr size_t kMostLetters = 300;

    const Vector3 origin = frame.Row(3);
    const std::optional<QPointF> originPixel = pane.Project(origin);
    for (int axis = 0; axis < 3; ++axis) {
        const Color color = colors.axes[axis];
        const Vector3 tip = Along(axis, 1.0) * frame;
        AddLine(list.guideLines, origin, tip, color);
        // The two strokes of the arrowhead spread along Y, or along X for the Y axis itself, which
        // cannot spread along its own direction.
        for (const double side : {-0.05, 0.05})
            AddLine(list.guideLines, (Along(axis, 0.9) + Along(axis == 1 ? 0 : 1, side)) * frame, tip, color);

        const std::optional<QPointF> tipPixel = pane.Project(tip);
        // The arrow is already in the list at this point; just its letter is dropped. The limit
        // counts the labels of the whole list, not those of this object.
        if (!originPixel || !tipPixel || list.labels.size() >= kMostLetters)
            continue;
        const double pixels = QLineF(*originPixel, *tipPixel).length();
        // The letter sits about 9 pixels past the tip: an arrow of 60 pixels puts it at 1.15. The
        // minimum length also keeps the division away from zero.
        if (pixels >= kPixelsForLetter)
            list.labels.push_back({Along(axis, 1.0 + 9.0 / pixels) * frame, kAxisNames[axis], color});
    }
}

void AddBone(PaintList& list, const Vector3& start, const Matrix4& frame, const PaneColors& colors)
{
    const Vector3 along = -start;
    Vector3 side(-along.y, along.x, 0.0);
    // A bone along Z has no direction in the XY plane to turn by a right angle, so a fixed one
    // stands in.
    if (NearlyEqual(side.Length(), 0.0))
        side = {0.0, -1.0, 0.0};
    Vector3 up = CrossProduct(along, side);
    side.SetLength(0.1 * along.Length());
    up.SetLength(0.1 * along.Length());

    // The bone is a long double pyramid: a square ring a tenth of the way from `start`, joined to
    // both ends. For a start of (0, 0, -5) the ring's centre is (0, 0, -4.5) and its corners lie
    // 0.5 away. Four corners with three lines each make twelve lines.
    const Vector3 centre = start + along * 0.1;
    const std::array ring = {centre + side, centre + up, centre - side, centre - up};
    for (size_t i = 0; i < ring.size(); ++i) {
        for (const Vector3& end : {start, Vector3(), ring[(i + 1) % ring.size()]})
            AddLine(list.guideLines, ring[i] * frame, end * frame, colors.ikChain);
    }
}

} // namespace zelto
