/*
 * Decodes a glyph's outline into contours, first in font units and at the end in em. A simple
 * glyph gives its points directly; a composite one reads its components recursively and places
 * their contours. One `OutlineReader` serves one glyph, as its counts of points and components run
 * through the whole recursion and are never reset.
 */
#include "model/text/TtfOutline.h"

#include "model/text/TtfCursor.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int kMaxNesting = 8;
constexpr int kMaxPoints = 0xffff;
constexpr int kMaxComponents = 0xffff;

enum PointFlag { kOnCurve = 1, kShortX = 2, kShortY = 4, kRepeat = 8, kSameX = 16, kSameY = 32 };
enum ComponentFlag {
    kArgumentsAreWords = 1,
    kArgumentsAreOffsets = 2,
    kHasScale = 8,
    kMoreComponents = 32,
    kHasTwoScales = 64,
    kHasMatrix = 128,
    kUseMyMetrics = 512,
};

struct Placement {
    double a = 1.0, b = 0.0, c = 0.0, d = 1.0, dx = 0.0, dy = 0.0;

    TtfPoint Apply(const TtfPoint& p) const { return {a * p.x + c * p.y + dx, b * p.x + d * p.y + dy, p.onCurve}; }
};

Placement ReadPlacement(TtfCursor& in, int flags)
{
    Placement placement;
    // The arguments are read in full even when they are point numbers and the component is left
    // out, so that `in` reaches the next component.
    placement.dx = flags & kArgumentsAreWords ? in.Short() : in.SignedByte();
    placement.dy = flags & kArgumentsAreWords ? in.Short() : in.SignedByte();
    if (flags & kHasScale) {
        placement.a = placement.d = in.F2Dot14();
    } else if (flags & kHasTwoScales) {
        placement.a = in.F2Dot14();
        placement.d = in.F2Dot14();
    } else if (flags & kHasMatrix) {
        for (double* value : {&placement.a, &placement.b, &placement.c, &placement.d})
            *value = in.F2Dot14();
    }
    return placement;
}

std::vector<int> ReadFlags(TtfCursor& in, int count)
{
    std::vector<int> flags;
    while (std::ssize(flags) < count) {
        const int flag = in.Byte();
        // A repeated flag is followed by the number of further points that have it: bytes 9 and 3
        // stand for four points. A run beyond the last point is cut off below.
        flags.insert(flags.end(), flag & kRepeat ? 1 + in.Byte() : 1, flag);
    }
    flags.resize(count);
    return flags;
}

/// Each is stored as the step from the one before.
std::vector<double> ReadCoordinates(TtfCursor& in, const std::vector<int>& flags, int isShort, int isSame)
{
    std::vector<double> values;
    double value = 0.0;
    for (const int flag : flags) {
        // For a short step `isSame` is the sign: byte 5 means +5 with it and -5 without. For the
        // others it means no step at all, and nothing is stored.
        if (flag & isShort)
            value += flag & isSame ? in.Byte() : -in.Byte();
        else if (!(flag & isSame))
            value += in.Short();
        values.push_back(value);
    }
    return values;
}

/// Works in font units, and keeps count so that no font can make it run on for ever.
class OutlineReader {
public:
    explicit OutlineReader(std::span<const std::string_view> entries) : m_entries(entries) {}

    bool IsWhole() const { return m_isWhole; }

    TtfGlyph Read(int index, int depth)
    {
        // The depth stops a glyph that contains itself, but nested lists can still multiply, so
        // the components are also counted over the whole glyph. Exceeding either limit makes the
        // glyph invalid.
        ExpectValid(index < std::ssize(m_entries) && depth <= kMaxNesting && ++m_components <= kMaxComponents);
        TtfGlyph glyph{index, index, 0, {}};
        if (m_entries[index].empty())
            return glyph;

        TtfCursor in(m_entries[index]);
        const int contourCount = in.Short();
        glyph.xMin = in.Short();
        in.Skip(6);
        if (contourCount > 0)
            ReadContours(in, contourCount, glyph);
        else if (contourCount < 0)
            ReadComponents(in, depth, glyph);
        for (const TtfContour& contour : glyph.contours) {
            // Clamped first, because converting a double that does not fit into an int is
            // undefined; scales and offsets can push points far out.
            for (const TtfPoint& point : contour)
                glyph.xMin = std::min(glyph.xMin, static_cast<int>(std::clamp<double>(point.x, INT16_MIN, INT16_MAX)));
        }
        return glyph;
    }

private:
    void ReadContours(TtfCursor& in, int contourCount, TtfGlyph& glyph)
    {
        std::vector<int> ends(contourCount);
        // The font stores the last point of each contour, and 1 more makes it an end: 3 and 7
        // become 4 and 8, for points 0 to 3 and 4 to 7.
        std::ranges::generate(ends, [&] { return in.UShort() + 1; });
        // Only when the ends are sorted is the last one the number of points.
        ExpectValid(std::ranges::is_sorted(ends) && (m_points += ends.back()) <= kMaxPoints);
        // Passes over the glyph's instructions, which are not used.
        in.Skip(in.UShort());

        const std::vector<int> flags = ReadFlags(in, ends.back());
        const std::vector<double> x = ReadCoordinates(in, flags, kShortX, kSameX);
        const std::vector<double> y = ReadCoordinates(in, flags, kShortY, kSameY);
        int point = 0;
        for (const int end : ends) {
            // A contour whose end equals the one before has no points and is dropped.
            if (point < end)
                glyph.contours.emplace_back();
            for (; point < end; ++point)
                glyph.contours.back().push_back({x[point], y[point], (flags[point] & kOnCurve) != 0});
        }
    }

    void ReadComponents(TtfCursor& in, int depth, TtfGlyph& glyph)
    {
        // Drops the value from the header; `Read` then lowers it to the leftmost point, if that is
        // below 0.
        glyph.xMin = 0;
        for (int flags = kMoreComponents; flags & kMoreComponents;) {
            flags = in.UShort();
            const int index = in.UShort();
            const Placement placement = ReadPlacement(in, flags);
            if (!(flags & kArgumentsAreOffsets)) {
                // `Read`, which counts the other components, is not called for this one.
                ExpectValid(++m_components <= kMaxComponents);
                m_isWhole = false;
                continue;
            }
            for (TtfContour& contour : Read(index, depth + 1).contours) {
                for (TtfPoint& point : contour)
                    point = placement.Apply(point);
                glyph.contours.push_back(std::move(contour));
            }
            // When several components have this flag, the last one counts.
            if (flags & kUseMyMetrics)
                glyph.metricsGlyph = index;
        }
    }

    std::span<const std::string_view> m_entries;
    int m_points = 0;
    int m_components = 0;
    bool m_isWhole = true;
};

} // namespace

TtfOutline TtfReadOutline(std::span<const std::string_view> entries, int index, int unitsPerEm)
{
    OutlineReader reader(entries);
    TtfGlyph glyph = reader.Read(index, 0);
    // Comes last because component offsets are in font units. `xMin` is left in those units.
    for (TtfContour& contour : glyph.contours) {
        for (TtfPoint& point : contour)
            point = {point.x / unitsPerEm, point.y / unitsPerEm, point.onCurve};
    }
    return {std::move(glyph), reader.IsWhole()};
}

} // namespace zelto
