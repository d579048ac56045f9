#include "model/csg/SolidGroup.h"

#include "foundation/Progress.h"
#include "geometry/MeshCsg.h"

namespace zelto {

namespace {

constexpr unsigned kFlagsOfA =
    CsgFlag::AInsideB | CsgFlag::AOutsideB | CsgFlag::ReverseAInsideB | CsgFlag::ReverseAOutsideB;

/// With some room around it, since hits of a ray that lie close together may count as one.
RangeBox BoxAround(const MeshData& mesh, const Matrix4& placement)
{
    constexpr double kRoom = 0.001;
    RangeBox box;
    for (const Vector3& vertex : mesh.vertices) {
        const Vector3 placed = vertex * placement;
        box.Widen({ToCsgPoint(placed - Vector3(kRoom)), ToCsgPoint(placed + Vector3(kRoom))});
    }
    return box;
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
        MeshCsg(flags & kFlagsOfA, GetShown(), operand.whole, combined);
        MeshCsg(flags & ~kFlagsOfA, whole, isTakenAway ? operand.whole : operand.GetShown(), combined);
        shown = std::move(combined);
    }
    SolidTriangles combined;
    MeshCsg(flags, whole, operand.whole, combined);
    whole = std::move(combined);
}

void SolidGroup::AddClosed(const MeshData& mesh, const Matrix4& placement, int32_t source, bool keepSources)
{
    const RangeBox box = BoxAround(mesh, placement);
    auto layer = std::ranges::find_if(m_closed, [&](const Layer& each) { return !HasOverlap(each.boxes, box); });
    if (layer == m_closed.end())
        layer = m_closed.emplace(layer);
    layer->boxes.Insert(box, 0);
    AppendTriangles(layer->solid.whole, mesh, placement, source, keepSources);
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
                MeshCsg(CsgFlag::BOutsideA, united.whole, open.GetShown(), shown);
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
