/*
 * Cuts pieces in rounds, until a round finds nothing to cut or a limit is reached. A round looks
 * up near pairs in a box tree, notes in m_places where they touch or cross, and leaves it to
 * Divide to replace the cut pieces by their parts. m_pieces stays as it is during the search,
 * since m_places and the tree refer to it by index. The caller's nodes and pieces are changed in
 * place.
 */
#include "geometry/outlines/SideCutter.h"

#include <algorithm>

namespace zelto {

void SideCutter::Cut()
{
    // A cut moves a side by a hair, so that it may touch another one: mostly there are two or three rounds.
    constexpr int kMostRounds = 30;
    // A scribble that needs more stays crossed.
    constexpr size_t kMostCuts = 300'000;
    constexpr size_t kMostPairs = 100'000'000;
    const size_t mostPieces = m_pieces.size() + kMostCuts;
    std::vector<int> near;
    size_t firstNew = 0, pairs = 0;
    // A place adds at most one piece, so the places noted count as pieces to come.
    const auto maySearch = [&] { return m_pieces.size() + m_places.size() < mostPieces && pairs < kMostPairs; };
    for (int round = 0; round < kMostRounds && firstNew < m_pieces.size(); ++round) {
        std::vector<StaticBoxTree::Entry> entries;
        for (const SidePiece& piece : m_pieces)
            entries.push_back(
                {BoxAround(m_nodes[piece.from], m_nodes[piece.to], m_distance), static_cast<int>(entries.size())});
        const StaticBoxTree tree(entries);
        for (size_t a = firstNew; a < m_pieces.size() && maySearch(); ++a) {
            near.clear();
            tree.Query(entries[a].box, near);
            pairs += near.size();
            for (const int b : near) {
                // Old pieces have been compared with each other in earlier rounds, so one of the
                // pair has to be new. Two new ones are taken once, when a is the lower index.
                if (static_cast<size_t>(b) < firstNew || static_cast<size_t>(b) > a)
                    CutWhereTheyMeet(static_cast<int>(a), b);
            }
        }
        firstNew = Divide();
    }
}

void SideCutter::CutWhereTheyMeet(int a, int b)
{
    const SidePiece &one = m_pieces[a], &other = m_pieces[b];
    if (LiesBeside(one, other) || LiesBeside(other, one))
        return;
    bool touch = CutAt(a, other.from);
    touch |= CutAt(a, other.to);
    touch |= CutAt(b, one.from);
    touch |= CutAt(b, one.to);
    // After a touch the parts are compared again in the next round. Straight pieces that share a
    // node have no other crossing.
    if (touch || one.from == other.from || one.from == other.to || one.to == other.from || one.to == other.to)
        return;

    const PlanePoint &from = m_nodes[one.from], &to = m_nodes[one.to];
    const PlanePoint &start = m_nodes[other.from], along = m_nodes[other.to] - start;
    const double before = along.Cross(from - start), behind = along.Cross(to - start);
    const double right = (to - from).Cross(start - from), left = (to - from).Cross(m_nodes[other.to] - from);
    // An end that is close to the other's line, but not to the other, lies beyond its end: there is no crossing, though
    // rounding may make the signs differ.
    const auto crosses = [&](double one, double other, const PlanePoint& line) {
        // The cross products are distances from the line times its length. Both ends must be more
        // than half the distance away, on different sides.
        return (one > 0.0) != (other > 0.0) &&
               std::min(std::abs(one), std::abs(other)) > 0.5 * m_distance * line.Length();
    };
    if (!crosses(before, behind, along) || !crosses(right, left, to - from))
        return;
    // The signed distances give the share: with 3 before and -1 behind, the crossing is at 3 / 4
    // of the piece.
    const double share = before / (before - behind), otherShare = right / (right - left);
    const int node = m_nodes.Add(Between(from, to, share));
    // If the node is an end of one piece, just the other is cut there.
    if (node != one.from && node != one.to)
        m_places.push_back({a, share, node});
    if (node != other.from && node != other.to)
        m_places.push_back({b, otherShare, node});
}

bool SideCutter::LiesBeside(const SidePiece& piece, const SidePiece& other) const
{
    const PlanePoint &start = m_nodes[other.from], along = m_nodes[other.to] - start;
    const double from = along.Cross(m_nodes[piece.from] - start), to = along.Cross(m_nodes[piece.to] - start);
    // The sum is never less than the length and needs no root: 7 instead of 5 for (3, 4). It can
    // only let too many pairs through to the exact tests.
    const double reach = m_distance * (std::abs(along.x) + std::abs(along.y));
    return std::min(from, to) > reach || std::max(from, to) < -reach;
}

bool SideCutter::CutAt(int piece, int node)
{
    const int from = m_pieces[piece].from, to = m_pieces[piece].to;
    if (node == from || node == to)
        return false;
    const PlanePoint along = m_nodes[to] - m_nodes[from], offset = m_nodes[node] - m_nodes[from];
    const double length = along.Length(), share = along.Dot(offset) / (length * length);
    // A piece without length has a share of 0 / 0, which fails every comparison; the negated form
    // turns it away as well.
    if (!(share > 0.0 && share < 1.0 && std::abs(along.Cross(offset)) <= m_distance * length))
        return false;
    m_places.push_back({piece, share, node});
    return true;
}

size_t SideCutter::Divide()
{
    // Brings the cuts of a piece together, in order from its start.
    std::ranges::sort(m_places);
    std::vector<SidePiece> parts;
    for (auto place = m_places.begin(); place != m_places.end();) {
        SidePiece& whole = m_pieces[place->piece];
        SidePiece rest = whole;
        for (const int piece = place->piece; place != m_places.end() && place->piece == piece; ++place) {
            // Several others may have noted the same node. A second cut there would make a piece
            // without length.
            if (place->node == rest.from)
                continue;
            // The place holds a share of the piece, but pieces keep shares of the side: half of a
            // piece from 0.5 to 1 is at 0.75.
            const double cut = std::lerp(whole.start, whole.end, place->share);
            parts.push_back({rest.from, place->node, rest.outline, rest.side, rest.start, cut});
            rest.from = place->node;
            rest.start = cut;
        }
        parts.push_back(rest);
        // Marks the piece for erase_if below, so real sides have to count from 0.
        whole.side = -1;
    }
    m_places.clear();
    std::erase_if(m_pieces, [](const SidePiece& piece) { return piece.side < 0; });
    const size_t uncut = m_pieces.size();
    m_pieces.insert(m_pieces.end(), parts.begin(), parts.end());
    return uncut;
}

} // namespace zelto
