/*
 * Tells apart the pairs of triangles that lie in one plane and so need no cutting from those that
 * do. Each pair it keeps leaves a bit on both faces that tells what kind of partner was met. These
 * bits gather over all calls, and only when no more pairs come do they show which kept pairs must
 * be cut after all.
 */
#include "geometry/seam/FlushFaces.h"

#include <bit>

namespace zelto {

namespace {

/// Among the kinds of a face: it nearly lies in the plane of another.
constexpr uint8_t kDoubtful = 0x30;
/// So many tolerances from a plane are near, and so high must a face be to have one.
constexpr double kNear = 16;

bool IsWithin(const FlushFaces::Distances& distances, double room)
{
    return std::ranges::all_of(distances, [room](double each) { return std::abs(each) <= room; });
}

} // namespace

FlushFaces::FlushFaces(SeamSurface& first, SeamSurface& second, double tolerance)
    : m_first(first), m_second(second), m_tolerance(tolerance),
      m_rounding(
          std::min(tolerance, std::max(first.GetOperand().GetNeedleHeight(), second.GetOperand().GetNeedleHeight())))
{
}

bool FlushFaces::Take(int first, int second, const Distances& ofFirst, const Distances& ofSecond)
{
    SeamFace &one = m_first.faces[first], &other = m_second.faces[second];
    const double near = kNear * m_tolerance;
    if (!(IsWithin(ofFirst, near) || IsWithin(ofSecond, near)) || std::min(one.height, other.height) <= near)
        return false;
    // Near the plane but not within rounding of it, the pair is refused. Both faces get two bits
    // at once, so any kept pair with one of them counts as mixed.
    if (!IsWithin(ofFirst, m_rounding) && !IsWithin(ofSecond, m_rounding)) {
        one.flushKinds |= kDoubtful;
        other.flushKinds |= kDoubtful;
        return false;
    }
    Note(m_first, first, m_second, second);
    Note(m_second, second, m_first, first);
    m_pairs.emplace_back(first, second);
    return true;
}

std::vector<std::pair<int, int>> FlushFaces::FindMixed() const
{
    std::vector<std::pair<int, int>> mixed;
    std::ranges::copy_if(m_pairs, std::back_inserter(mixed), [&](const std::pair<int, int>& pair) {
        return !std::has_single_bit(m_first.faces[pair.first].flushKinds) ||
               !std::has_single_bit(m_second.faces[pair.second].flushKinds);
    });
    return mixed;
}

void FlushFaces::Note(SeamSurface& own, int face, const SeamSurface& other, int otherFace) const
{
    SeamFace& noted = own.faces[face];
    const SeamFace& partner = other.faces[otherFace];
    const int looksAlike = Dot(noted.normal, partner.normal) > 0;
    // A closing partner with a like normal gives 2 * 1 + 1 = 3 and so the bit 0x08, still below
    // those of `kDoubtful`.
    noted.flushKinds |= 1 << (2 * other.GetOperand().IsClosing(partner.triangle) + looksAlike);
    // The first partner that fits stays. Later ones only add their bits.
    if (noted.flushFace < 0 && partner.HoldsNearly(noted.GetMiddle(), m_tolerance))
        noted.flushFace = otherFace;
}

} // namespace zelto
