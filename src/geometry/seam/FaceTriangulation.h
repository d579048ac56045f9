#pragma once

#include <array>
#include <utility>
#include <vector>

namespace zelto {

/// Divides one triangle into smaller ones along given lines; but for these, into as stout ones as it can.
class FaceTriangulation {
public:
    using Point = std::array<double, 2>;

    struct Triangle {
        std::array<int, 3> corners; ///< Counter-clockwise.
        std::array<int, 3> beyond;  ///< The neighbour at the side opposite each corner; -1 at the border.
        std::array<bool, 3> isLine; ///< The side opposite each corner is part of a line.
    };

    /// Forgets all before. The corners run counter-clockwise, and are the points 0 to 2.
    void Start(const std::array<Point, 3>& corners);
    /// Adds a point between two that are neighbours on the border, and answers its index.
    int AddOnBorder(const Point& point, int from, int to);
    int AddInside(const Point& point);
    /// Makes the way from one point to another a side, or several when it leads through others.
    void AddLine(int from, int to);

    const std::vector<Triangle>& GetTriangles() const { return m_triangles; }
    /// How often lines crossed or led through a point, which they shouldn't.
    int CountFaults() const { return m_faults; }

private:
    static constexpr int kNone = -1;

    /// The side of a triangle that lies opposite a corner.
    struct Side {
        int triangle = kNone;
        int corner = 0;

        explicit operator bool() const { return triangle != kNone; }
    };

    double AreaOf(int a, int b, int c) const;
    bool IsInCircle(const std::array<int, 3>& corners, int point) const;

    int AddPoint(const Point& point);
    void Relink(int triangle, int old, int now);
    /// The same side, seen from beyond.
    Side Opposite(Side side) const;
    /// Calls `visit` with each triangle around a point, and its corner there, until that answers true.
    template <class Visit>
    void VisitAround(int point, Visit visit) const;
    Side FindSide(int end, int otherEnd) const;

    int FindTriangleAt(int point) const;
    void SplitInside(int triangle, int point);
    void SplitAtSide(Side side, int point);
    /// Parts the triangle from its corner to the point. The half at the end of the side is new, and answered.
    int Halve(Side side, int point);

    bool CanTurn(Side side) const;
    /// Puts the other diagonal of its two triangles in the place of the side.
    void Turn(Side side);
    /// Turns sides about the waiting triangles, as long as that makes stouter ones.
    void Improve();

    /// Makes the way to the first point on it a side, and answers that point; kNone when a line is in the way.
    int AddStretch(int from, int to);
    void MarkLine(Side side);
    /// Turns the sides that lie across the way.
    bool ClearWay(int from, int to);

    std::vector<Point> m_points;
    std::vector<int> m_triangleAt; // by point: one around it
    std::vector<Triangle> m_triangles;
    std::vector<int> m_waiting;
    std::vector<std::pair<int, int>> m_across; // sides across the way, by their ends
    int m_faults = 0;
};

} // namespace zelto
