#include "model/text/TextPolygon.h"

#include "model/polygons/EarClipping.h"

#include <algorithm>
#include <limits>

namespace zelto {

namespace {

constexpr double kFlatEnough = 0.001; // in em
constexpr int kMaxSteps = 16;

Vector3 ToVector(const TtfPoint& point)
{
    return {point.x, point.y, 0.0};
}

/// The end of a curve that the control point shares with a neighbour.
Vector3 EndTowards(const TtfPoint& neighbour, const TtfPoint& control)
{
    return neighbour.onCurve ? ToVector(neighbour) : (ToVector(neighbour) + ToVector(control)) / 2.0;
}

} // namespace

TextPolygon::TextPolygon(const TtfContour& contour)
{
    const size_t count = contour.size();
    for (size_t i = 0; i < count; ++i) {
        const TtfPoint& point = contour[i];
        if (point.onCurve) {
            m_points.push_back(ToVector(point));
            continue;
        }
        const Vector3 control = ToVector(point), from = EndTowards(contour[(i + count - 1) % count], point),
                      to = EndTowards(contour[(i + 1) % count], point);
        const double sag = (from - control * 2.0 + to).Length() / 4.0;
        const int steps = std::clamp(static_cast<int>(std::ceil(std::sqrt(sag / kFlatEnough))), 1, kMaxSteps);
        for (int step = 1; step <= steps; ++step) {
            const double t = double(step) / steps;
            m_points.push_back(from * ((1 - t) * (1 - t)) + control * (2 * t * (1 - t)) + to * (t * t));
        }
    }
    m_points.erase(std::ranges::unique(m_points).begin(), m_points.end());
    if (m_points.size() > 1 && m_points.back() == m_points.front())
        m_points.pop_back();
    for (size_t i = 0; i < m_points.size(); ++i)
        m_area += CrossProduct(m_points[i], m_points[(i + 1) % m_points.size()]).z / 2.0;
}

void TextPolygon::Reverse()
{
    std::ranges::reverse(m_points);
    m_area = -m_area;
}

bool TextPolygon::ContainsPoint(const Vector3& point) const
{
    bool inside = false;
    for (size_t i = 0; i < m_points.size(); ++i) {
        const Vector3 &a = m_points[i], &b = m_points[(i + 1) % m_points.size()];
        if ((a.y <= point.y) != (b.y <= point.y) && b.x + (a.x - b.x) * (point.y - b.y) / (a.y - b.y) > point.x)
            inside = !inside;
    }
    return inside;
}

/// The smaller, the more the corner opens towards the bridge. It tells apart the two ends of an earlier bridge.
double TextPolygon::MeasureOpening(size_t corner, const Vector3& bridge) const
{
    const size_t count = m_points.size();
    const auto distance = [&](size_t neighbour) {
        return ((m_points[neighbour % count] - m_points[corner]).Normalized() - bridge).Length();
    };
    return distance(corner + count - 1) + distance(corner + 1);
}

void TextPolygon::MergeHole(const TextPolygon& hole)
{
    size_t from = 0, to = 0;
    double shortest = std::numeric_limits<double>::max();
    for (size_t i = 0; i < m_points.size(); ++i) {
        for (size_t j = 0; j < hole.m_points.size(); ++j) {
            const Vector3 bridge = hole.m_points[j] - m_points[i];
            const double length = bridge.LengthSquared();
            if (length < shortest || (length == shortest && MeasureOpening(i, bridge) < MeasureOpening(from, bridge))) {
                shortest = length;
                from = i;
                to = j;
            }
        }
    }

    std::vector<Vector3> detour = hole.m_points;
    std::ranges::rotate(detour, detour.begin() + to);
    detour.insert(detour.end(), {hole.m_points[to], m_points[from]});
    m_points.insert(m_points.begin() + from + 1, detour.begin(), detour.end());
}

std::vector<std::array<int, 3>> TextPolygon::Triangulate() const
{
    return TriangulatePolygon(m_points);
}

} // namespace zelto
