#include "model/csg/SolidGroup.h"

#include "foundation/Progress.h"
#include "geometry/MeshCsg.h"
#include "model/objects/groups/CSG.h"

namespace zelto {

namespace {

// In the order of CsgOperation.
constexpr unsigned kFlags[] = {CsgFlag::Union, CsgFlag::Intersection, CsgFlag::Difference, CsgFlag::Union};

/// So many layers keep the order of their members.
constexpr size_t kMostInOrder = 8;

/// Around each solid, since hits of a ray that lie close together may count as one.
constexpr float kRoom = 0.001f;

RangeBox BoxAround(const SolidTriangles& triangles)
{
    RangeBox box;
    for (const auto& [position, normal] : triangles.GetVertices()) {
        const auto& [x, y, z] = position;
        box.Widen({{x - kRoom, y - kRoom, z - kRoom}, {x + kRoom, y + kRoom, z + kRoom}});
    }
    return box;
}

void Append(SolidTriangles& list, const SolidTriangles& more)
{
    std::vector<int> indices;
    for (const CsgVertex& vertex : more.GetVertices())
        indices.push_back(list.AddVertex(vertex));
    for (int index = 0; index < more.Count(); ++index) {
        const auto& [a, b, c] = more.GetCorners()[index];
        list.AddTriangle({indices[a], indices[b], indices[c]}, more.GetTags()[index]);
    }
}

/// `MeshCsg`, until the user cancels.
void Cut(CsgRequest request, const SolidTriangles& a, const SolidTriangles& b, SolidTriangles& out, Progress& progress)
{
    CsgWatch watch([&progress] { return progress.KeepAlive(); });
    request.watch = &watch;
    try {
        MeshCsg(request, a, b, out, &kUnseen);
    } catch (const CsgStopped&) {
    }
}

/// Makes a progress step for each of `steps` equal shares of the work.
class SharedSteps {
public:
    SharedSteps(Progress& progress, int steps, size_t parts)
        : m_progress(progress), m_steps(steps), m_parts(static_cast<int>(parts))
    {
    }

    void EndPart()
    {
        for (++m_done; m_taken < m_steps * m_done / m_parts; ++m_taken)
            m_progress.Step();
    }

private:
    Progress& m_progress;
    int m_steps, m_parts;
    int m_done = 0, m_taken = 0;
};

} // namespace

SolidGroup::Outline::Outline(const SolidTriangles& triangles)
{
    constexpr int kMostTriangles = 300;
    if (triangles.Count() > kMostTriangles)
        return;
    for (const CsgVertex& vertex : triangles.GetVertices())
        corners.push_back(vertex.position);
    for (int index = 0; index < triangles.Count(); ++index) {
        const auto [a, b, c] = triangles.GetTriangle(index).GetPoints();
        const DoublePoint start = ToDouble(a), normal = Cross(ToDouble(b) - start, ToDouble(c) - start);
        const Side side{start, normal * (1 / LengthOf(normal))};
        if (std::ranges::all_of(corners, [&](const CsgPoint& corner) { return side.DistanceTo(corner) < kRoom / 2; }))
            sides.push_back(side);
    }
}

bool SolidGroup::Outline::IsClearOf(const Outline& other) const
{
    const auto parts = [](const Outline& own, const Outline& beyond) {
        return !beyond.corners.empty() && std::ranges::any_of(own.sides, [&](const Side& side) {
            return std::ranges::all_of(beyond.corners,
                                       [&](const CsgPoint& corner) { return side.DistanceTo(corner) > 2 * kRoom; });
        });
    };
    return parts(*this, other) || parts(other, *this);
}

bool SolidGroup::Layer::IsClearOf(const RangeBox& box, const Outline& outline) const
{
    bool isClear = true;
    boxes.Query(box, [&](int member) { isClear = isClear && outlines[member].IsClearOf(outline); });
    return isClear;
}

void SolidGroup::Layer::Note(const RangeBox& box, Outline outline)
{
    boxes.Insert(box, static_cast<int>(outlines.size()));
    outlines.push_back(std::move(outline));
}

void Solid::CombineWith(Solid operand, CsgOperation operation, Progress& progress)
{
    if (operation == CsgOperation::Merge)
        std::swap(*this, operand);
    const unsigned flags = kFlags[static_cast<int>(operation)];
    // Of what is taken away only the boundary shows.
    const bool isTakenAway = flags & CsgFlag::ReverseBInsideA;
    if (shown || (operand.shown && !isTakenAway)) {
        SolidTriangles combined;
        Cut({flags, CsgFaces::OfA}, GetShown(), operand.whole, combined, progress);
        Cut({flags, CsgFaces::OfB}, whole, isTakenAway ? operand.whole : operand.GetShown(), combined, progress);
        shown = std::move(combined);
    }
    SolidTriangles combined;
    Cut({flags}, whole, operand.whole, combined, progress);
    whole = std::move(combined);
}

void SolidGroup::Add(Solid solid)
{
    if (solid.isOpen) {
        m_open.push_back(std::move(solid));
        return;
    }
    const RangeBox box = BoxAround(solid.whole);
    Outline outline(solid.whole);
    const auto isClear = [&](const Layer& layer) { return layer.IsClearOf(box, outline); };
    // After the last that it overlaps, so that of flush faces the first member's stays. But many in a row share layers.
    auto layer = std::find_if_not(m_closed.rbegin(), m_closed.rend(), isClear).base();
    if (layer == m_closed.end() && m_closed.size() >= kMostInOrder)
        layer = std::ranges::find_if(m_closed, isClear);
    if (layer == m_closed.end())
        layer = m_closed.insert(layer, Layer{.solid = std::move(solid)});
    else
        Append(layer->solid.whole, solid.whole);
    layer->Note(box, std::move(outline));
}

void SolidGroup::Add(SolidGroup group)
{
    for (Layer& layer : group.m_closed)
        Add(std::move(layer.solid));
}

Solid SolidGroup::Unite(Progress& progress, int steps)
{
    const size_t count = m_closed.size() + m_open.size();
    SharedSteps shared(progress, steps, count);
    Solid united;
    const auto add = [&](Solid& solid) {
        if (united.whole.Count() == 0 && !united.shown)
            united = std::move(solid);
        else if (progress.KeepAlive())
            united.CombineWith(std::move(solid), CsgOperation::Union, progress);
        shared.EndPart();
    };
    for (Layer& layer : m_closed)
        add(layer.solid);
    if (count > 1 && !m_open.empty()) {
        SolidTriangles shown = united.whole;
        for (const Solid& open : m_open) {
            if (progress.KeepAlive())
                Cut({CsgFlag::Union, CsgFaces::OfB}, united.whole, open.GetShown(), shown, progress);
        }
        for (Solid& open : m_open) {
            open.shown.reset();
            add(open);
        }
        united.shown = std::move(shown);
    } else if (!m_open.empty()) {
        add(m_open.front());
    }
    *this = {};
    return united;
}

void SolidGroup::CutOutOf(Solid& solid, Progress& progress, int steps)
{
    SharedSteps shared(progress, steps, m_closed.size());
    for (Layer& layer : m_closed) {
        if (progress.KeepAlive())
            solid.CombineWith(std::move(layer.solid), CsgOperation::Difference, progress);
        shared.EndPart();
    }
    *this = {};
}

} // namespace zelto
