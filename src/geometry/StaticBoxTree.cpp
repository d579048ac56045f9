#include "geometry/StaticBoxTree.h"

#include <numeric>

namespace zelto {

namespace {

constexpr int kBitsPerAxis = 10;
constexpr int kCells = 1 << kBitsPerAxis;

/// Puts two zeros between each of ten bits and the next.
uint32_t Spread(uint32_t bits)
{
    bits = (bits | bits << 16) & 0x030000ff;
    bits = (bits | bits << 8) & 0x0300f00f;
    bits = (bits | bits << 4) & 0x030c30c3;
    return (bits | bits << 2) & 0x09249249;
}

/// For each entry its Morton code in the upper half, and its index in the lower.
std::vector<uint64_t> MakeCodes(std::span<const StaticBoxTree::Entry> entries)
{
    RangeBox corners;
    for (const auto& entry : entries)
        corners.Widen({entry.box.low, entry.box.low});
    const auto extent = [&](int axis) { return corners.high[axis] - corners.low[axis]; };
    const float scale = (kCells - 1) / std::max({extent(0), extent(1), extent(2), 1e-30f});

    std::vector<uint64_t> codes(entries.size());
    for (size_t index = 0; index < entries.size(); ++index) {
        uint64_t code = 0;
        for (int axis = 0; axis < 3; ++axis) {
            const float cell = (entries[index].box.low[axis] - corners.low[axis]) * scale;
            code = code << 1 | Spread(cell < kCells ? static_cast<int>(cell) : 0);
        }
        codes[index] = code << 32 | index;
    }
    return codes;
}

void SortCodes(std::vector<uint64_t>& codes)
{
    if (codes.size() < kCells / 4) {
        std::ranges::sort(codes);
        return;
    }
    std::vector<uint64_t> sorted(codes.size());
    for (int shift = 32; shift < 32 + 3 * kBitsPerAxis; shift += kBitsPerAxis) {
        std::array<uint32_t, kCells> starts{};
        for (const uint64_t code : codes)
            ++starts[code >> shift & (kCells - 1)];
        std::exclusive_scan(starts.begin(), starts.end(), starts.begin(), 0u);
        for (const uint64_t code : codes)
            sorted[starts[code >> shift & (kCells - 1)]++] = code;
        codes.swap(sorted);
    }
}

} // namespace

StaticBoxTree::Node::Node()
{
    // No comparison with this holds, so an unused lane overlaps not even a box without end.
    for (int axis = 0; axis < 3; ++axis)
        low[axis] = high[axis] = Lanes{} + std::numeric_limits<float>::quiet_NaN();
}

RangeBox StaticBoxTree::Node::GetBox(int lane) const
{
    return {{low[0][lane], low[1][lane], low[2][lane]}, {high[0][lane], high[1][lane], high[2][lane]}};
}

void StaticBoxTree::Node::SetBox(int lane, const RangeBox& box)
{
    for (int axis = 0; axis < 3; ++axis) {
        low[axis][lane] = box.low[axis];
        high[axis][lane] = box.high[axis];
    }
}

unsigned StaticBoxTree::Node::FindOverlaps(const RangeBox& box) const
{
    const auto along = [&](int axis) { return (low[axis] <= box.high[axis]) & (high[axis] >= box.low[axis]); };
    const auto overlaps = along(0) & along(1) & along(2);
    return (overlaps[0] & 1) | (overlaps[1] & 2) | (overlaps[2] & 4) | (overlaps[3] & 8);
}

StaticBoxTree::StaticBoxTree(std::span<const Entry> entries)
{
    if (entries.empty())
        return;
    std::vector<uint64_t> codes = MakeCodes(entries);
    SortCodes(codes);

    m_items.resize(entries.size());
    std::vector<Node>& leaves = m_levels.emplace_back((entries.size() + 3) / 4);
    for (size_t index = 0; index < entries.size(); ++index) {
        const Entry& entry = entries[static_cast<uint32_t>(codes[index])];
        m_items[index] = entry.item;
        leaves[index / 4].SetBox(index % 4, entry.box);
    }

    for (size_t count = entries.size(); count > 1 || m_levels.size() == 1; count = (count + 3) / 4) {
        const std::vector<Node>& below = m_levels.back();
        std::vector<Node> level((below.size() + 3) / 4);
        for (size_t index = 0; index < below.size(); ++index) {
            RangeBox box;
            for (size_t lane = 0; lane < 4 && 4 * index + lane < count; ++lane)
                box.Widen(below[index].GetBox(lane));
            level[index / 4].SetBox(index % 4, box);
        }
        m_levels.push_back(std::move(level));
    }
}

template <class Visit>
void StaticBoxTree::VisitParts(Place place, const RangeBox& box, Visit visit) const
{
    for (unsigned lanes = m_levels[place.level - 1][place.index].FindOverlaps(box); lanes; lanes &= lanes - 1)
        visit(Place{place.level - 1, 4 * place.index + std::countr_zero(lanes)});
}

void StaticBoxTree::Query(const RangeBox& box, std::vector<int>& items) const
{
    if (!m_items.empty())
        Collect(GetRoot(), box, items);
}

void StaticBoxTree::Collect(Place place, const RangeBox& box, std::vector<int>& items) const
{
    VisitParts(place, box, [&](Place part) {
        if (part.level == 0)
            items.push_back(m_items[part.index]);
        else
            Collect(part, box, items);
    });
}

void StaticBoxTree::VisitPairs(const StaticBoxTree& other, const std::function<void(int, int)>& visit) const
{
    if (!m_items.empty() && !other.m_items.empty())
        Pair(GetRoot(), other, other.GetRoot(), visit);
}

void StaticBoxTree::Pair(Place own, const StaticBoxTree& other, Place others,
                         const std::function<void(int, int)>& visit) const
{
    if (own.level == 0 && others.level == 0)
        visit(m_items[own.index], other.m_items[others.index]);
    else if (own.level >= others.level)
        VisitParts(own, other.GetBox(others), [&](Place part) { Pair(part, other, others, visit); });
    else
        other.VisitParts(others, GetBox(own), [&](Place part) { Pair(own, other, part, visit); });
}

} // namespace zelto
