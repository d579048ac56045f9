#include "model/polygons/EarClipping.h"

#include <algorithm>
#include <array>
#include <optional>

namespace zelto {

namespace {

constexpr double kSmallestCross = 1e-9;

using Ear = std::array<size_t, 3>;

Vector3 AreaNormal(const std::vector<Vector3>& points)
{
    Vector3 normal;
    for (size_t index = 2; index < points.size(); ++index)
        normal += CrossProduct(points[index - 1] - points[0], points[index] - points[0]);
    return normal;
}

/// Seen along `axis`. A point on a side counts, one on a corner does not: the bridges to holes double their ends.
bool Holds(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& point, const Vector3& axis)
{
    const auto isLeftOf = [&](const Vector3& from, const Vector3& to) {
        return DotProduct(CrossProduct(to - from, point - from), axis) >= 0.0;
    };
    return point != a && point != b && point != c && isLeftOf(a, b) && isLeftOf(b, c) && isLeftOf(c, a);
}

std::optional<Ear> FindEar(const std::vector<Vector3>& points)
{
    const size_t count = points.size();
    if (count <= 3)
        return count == 3 ? std::optional(Ear{0, 1, 2}) : std::nullopt;

    const Vector3 axis = DominantAxis(AreaNormal(points));
    for (size_t first = 0; first < count; ++first) {
        const Ear ear{first, (first + 1) % count, (first + 2) % count};
        const Vector3 &a = points[ear[0]], &b = points[ear[1]], &c = points[ear[2]];
        const Vector3 cross = CrossProduct(b - a, c - b);
        if (cross.Length() >= kSmallestCross && DotProduct(cross, axis) > 0.0 &&
            std::ranges::none_of(points, [&](const Vector3& point) { return Holds(a, b, c, point, axis); }))
            return ear;
    }
    return std::nullopt;
}

template <class Value>
void CutOff(const Ear& ear, std::vector<Value>& values, Value& a, Value& b, Value& c)
{
    a = values[ear[0]];
    b = values[ear[1]];
    c = values[ear[2]];
    values.erase(values.begin() + ear[1]);
}

} // namespace

bool ClipPolygonEar(std::vector<Vector3>& points, std::vector<int>& labels, int& a, int& b, int& c)
{
    const auto ear = labels.size() == points.size() ? FindEar(points) : std::nullopt;
    if (ear) {
        CutOff(*ear, labels, a, b, c);
        points.erase(points.begin() + (*ear)[1]);
    }
    return ear.has_value();
}

bool TriangulateNextEar(std::vector<Vector3>& points, Vector3& a, Vector3& b, Vector3& c)
{
    const auto ear = FindEar(points);
    if (ear)
        CutOff(*ear, points, a, b, c);
    return ear.has_value();
}

} // namespace zelto
