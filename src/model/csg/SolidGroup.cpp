#include "model/csg/SolidGroup.h"

#include "foundation/Progress.h"
#include "geometry/MeshCsg.h"

namespace zelto {

namespace {

/// With some room around it, since hits of a ray that lie close together may count as one.
RangeBox BoxAround(const SolidTriangles& triangles)
{
    constexpr float kRoom = 0.001f;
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

bool HasOverlap(const RangeTree& boxes, const RangeBox& box)
{
    bool found = false;
    boxes.Query(box, [&](int) { found = true; });
    return found;
}

} // namespace

void Solid::CombineWith(const Solid& operand, unsigned flags)
{
    // Of what is taken away only the boundary shows.
    const bool isTakenAway = flags & CsgFlag::ReverseBInsideA;
    if (shown || (operand.shown && !isTakenAway)) {
        SolidTriangles combined;
        MeshCsg({flags, CsgFaces::OfA}, GetShown(), operand.whole, combined, &kUnseen);
        MeshCsg({flags, CsgFaces::OfB}, whole, isTakenAway ? operand.whole : operand.GetShown(), combined, &kUnseen);
        shown = std::move(combined);
    }
    SolidTriangles combined;
    MeshCsg({flags}, whole, operand.whole, combined, &kUnseen);
    whole = std::move(combined);
}

void SolidGroup::Add(Solid solid)
{
    if (solid.isOpen) {
        m_open.push_back(std::move(solid));
        return;
    }
    const RangeBox box = BoxAround(solid.whole);
    const auto layer = std::ranges::find_if(m_closed, [&](const Layer& each) { return !HasOverlap(each.boxes, box); });
    if (layer != m_closed.end()) {
        layer->boxes.Insert(box, 0);
        Append(layer->solid.whole, solid.whole);
    } else {
        Layer& own = m_closed.emplace_back(Layer{{}, std::move(solid)});
        own.boxes.Insert(box, 0);
    }
}

Solid SolidGroup::Unite(Progress& progress, int steps)
{
    const int count = static_cast<int>(m_closed.size() + m_open.size());
    int added = 0, taken = 0;
    Solid united;
    const auto add = [&](Solid& solid) {
        if (united.whole.Count() == 0 && !united.shown)
            united = std::move(solid);
        else if (progress.KeepAlive())
            united.CombineWith(solid, CsgFlag::Union);
        for (++added; taken < steps * added / count; ++taken)
            progress.Step();
    };
    for (Layer& layer : m_closed)
        add(layer.solid);
    if (count > 1 && !m_open.empty()) {
        SolidTriangles shown = united.whole;
        for (const Solid& open : m_open) {
            if (progress.KeepAlive())
                MeshCsg({CsgFlag::Union, CsgFaces::OfB}, united.whole, open.GetShown(), shown, &kUnseen);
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

} // namespace zelto
