/*
 * Closes narrow cracks in a triangle surface by adding triangles between points that are already
 * there. Sides without a counterpart running the other way are collected, joined end to start into
 * loops, and each loop is filled corner by corner. Points are matched by position rather than by
 * index, so triangles that do not share indices still count as neighbours. The result is empty
 * when nothing is open, when too many sides are open or when too much area is missing. The surface
 * itself is not changed; the caller gets the new faces.
 */
#include "geometry/CrackFiller.h"

#include "geometry/DoublePoint.h"

#include <algorithm>
#include <bit>
#include <limits>
#include <map>

namespace zelto {

namespace {

/// So much of the surface may be missing.
constexpr double kMostOfArea = 1e-3;
/// The time grows with the square of the open sides.
constexpr size_t kMostSides = 10'000;

class CrackFiller {
public:
    CrackFiller(std::span<const CsgPoint> positions, std::span<const CornerIndices> triangles, CsgWatch* watch)
        : m_steps(watch), m_positions(positions), m_triangles(triangles)
    {
    }

    // The limits are checked before anything is filled, so the result covers all loops found or
    // none. The faces are moved out, so an object serves for one run.
    std::vector<CrackFace> Run()
    {
        const std::vector<Side> sides = FindOpenSides();
        if (sides.empty() || sides.size() > kMostSides)
            return {};
        std::vector<Loop> loops = FindLoops(sides);
        double missing = 0;
        for (const Loop& loop : loops)
            missing += MeasureArea(loop);
        if (missing > kMostOfArea * MeasureArea())
            return {};
        for (Loop& loop : loops)
            Fill(loop);
        return std::move(m_faces);
    }

private:
    /// As the missing triangle has it, which runs against the one that is there.
    struct Side {
        int from, to;
        // The triangle that has this side; new faces carry it on as their source.
        int triangle;
    };
    using Loop = std::vector<Side>;

    const CsgPoint& StartOf(const Side& side) const { return m_positions[side.from]; }
    const CsgPoint& EndOf(const Side& side) const { return m_positions[side.to]; }

    template <class Visit>
    void VisitSides(Visit visit)
    {
        for (int triangle = 0; triangle < std::ssize(m_triangles); ++triangle) {
            m_steps.Step();
            const auto& [a, b, c] = m_triangles[triangle];
            // The ends are swapped against the order of the corners, so a face built from these
            // sides is oriented like its neighbours.
            for (const Side& side : {Side{b, a, triangle}, Side{c, b, triangle}, Side{a, c, triangle}})
                visit(side);
        }
    }

    /// All open sides and few others, so that only these need to be sorted.
    std::vector<Side> FindDoubtfulSides()
    {
        std::vector<uint64_t> hashes(m_positions.size());
        std::ranges::transform(m_positions, hashes.begin(), [](const CsgPoint& point) { return HashOf(point, 1); });
        std::vector<uint64_t> sums(std::bit_ceil(m_triangles.size() + 1));
        const auto sumAt = [&](const Side& side) -> uint64_t& {
            // Adding the hashes gives both directions of a side the same slot. The mask replaces a
            // modulo because `std::bit_ceil` makes the size a power of two.
            return sums[(hashes[side.from] + hashes[side.to]) & (sums.size() - 1)];
        };
        // Relies on the numbers of a side and its reverse cancelling in wrapping arithmetic. A
        // slot shared by several sides may keep a sum other than 0 because of just one, so closed
        // sides can be among the doubtful.
        VisitSides([&](const Side& side) { sumAt(side) += SideNumber(hashes[side.from], hashes[side.to]); });
        std::vector<Side> doubtful;
        VisitSides([&](const Side& side) {
            if (sumAt(side) != 0)
                doubtful.push_back(side);
        });
        return doubtful;
    }

    /// Those along which not as many triangles run one way as the other.
    std::vector<Side> FindOpenSides()
    {
        std::vector<Side> sides = FindDoubtfulSides();
        // The smaller end comes first, so both directions of a side sort next to each other. The
        // pair holds references, which stay valid as they point into `m_positions`.
        const auto endsOf = [this](const Side& side) { return std::minmax(StartOf(side), EndOf(side)); };
        std::ranges::sort(sides, {}, endsOf);

        std::vector<Side> open;
        for (auto at = sides.begin(); at != sides.end();) {
            const auto end = std::upper_bound(
                at, sides.end(), *at, [&](const Side& one, const Side& other) { return endsOf(one) < endsOf(other); });
            const auto middle =
                std::partition(at, end, [this](const Side& side) { return StartOf(side) < EndOf(side); });
            // With two sides one way and one the other, one pair cancels and one side stays open.
            // At most one of the two insertions adds anything.
            const auto paired = std::min(middle - at, end - middle);
            open.insert(open.end(), at + paired, middle);
            open.insert(open.end(), middle + paired, end);
            at = end;
        }
        return open;
    }

    /// None passes through a point twice.
    std::vector<Loop> FindLoops(const std::vector<Side>& sides)
    {
        std::multimap<CsgPoint, Side> byStart;
        for (const Side& side : sides)
            byStart.emplace(StartOf(side), side);
        std::vector<Loop> loops;
        Loop way;
        while (!byStart.empty()) {
            m_steps.Step();
            const auto next = way.empty() ? byStart.begin() : byStart.find(EndOf(way.back()));
            if (next == byStart.end()) { // the hashes of two points may be the same
                // The sides walked so far are dropped. The next round starts with a fresh side, so
                // the loop still ends.
                way.clear();
                continue;
            }
            way.push_back(next->second);
            byStart.erase(next);
            // Once the way comes back to a point it has left before, the part since then is a
            // loop. From A-B, B-C, C-B the last two are cut out, and the walk goes on from B with
            // A-B.
            const auto start = std::ranges::find(way, EndOf(way.back()),
                                                 [this](const Side& side) -> const CsgPoint& { return StartOf(side); });
            if (start != way.end()) {
                loops.emplace_back(start, way.end());
                way.erase(start, way.end());
            }
        }
        return loops;
    }

    // Half the length of the summed cross products is the area of a flat loop. The two edges of a
    // slit run against each other, so little is left.
    double MeasureArea(const Loop& loop) const
    {
        const DoublePoint start = ToDouble(StartOf(loop.front()));
        DoublePoint area{};
        for (const Side& side : loop)
            area = area + Cross(ToDouble(StartOf(side)) - start, ToDouble(EndOf(side)) - start);
        return LengthOf(area) / 2;
    }

    // Here the lengths are added, not the vectors, as those of a closed surface would cancel out.
    double MeasureArea() const
    {
        double area = 0;
        for (const auto& [a, b, c] : m_triangles) {
            const DoublePoint start = ToDouble(m_positions[a]);
            area += LengthOf(Cross(ToDouble(m_positions[b]) - start, ToDouble(m_positions[c]) - start)) / 2;
        }
        return area;
    }

    /// Cuts off the corner with the shortest way across until nothing is left, as one sews up a slit.
    void Fill(Loop& loop)
    {
        // Each round adds one face and takes away one side, so four sides give two faces. Loops of
        // two sides enclose nothing and get none.
        while (loop.size() >= 3) {
            m_steps.Step();
            const auto after = [&](size_t at) { return at + 1 < loop.size() ? at + 1 : 0; };
            size_t shortest = 0;
            double least = std::numeric_limits<double>::infinity();
            for (size_t at = 0; at < loop.size(); ++at) {
                // The way across runs from the start of this side to the end of the next, wrapping
                // at the last one.
                const double length = LengthOf(ToDouble(EndOf(loop[after(at)])) - ToDouble(StartOf(loop[at])));
                if (length < least) {
                    least = length;
                    shortest = at;
                }
            }
            Side& first = loop[shortest];
            const auto second = loop.begin() + after(shortest);
            // The face needs the old end of `first`, so it must be stored before that end moves.
            m_faces.push_back({{first.from, first.to, second->to}, first.triangle});
            first.to = second->to;
            // This must come last: erasing shifts the sides, and `first` may then refer to another
            // one.
            loop.erase(second);
        }
    }

    CsgSteps m_steps;
    // Views of the caller's arrays, which must outlive this object.
    std::span<const CsgPoint> m_positions;
    std::span<const CornerIndices> m_triangles;
    std::vector<CrackFace> m_faces;
};

} // namespace

std::vector<CrackFace> FillCracks(std::span<const CsgPoint> positions, std::span<const CornerIndices> triangles,
                                  CsgWatch* watch)
{
    return CrackFiller(positions, triangles, watch).Run();
}

} // namespace zelto
