/*
 * Puts back the nodes of a sweep or the control points of a patch from a copy. The caller hands
 * over the sweep's former nodes, while the patch's points are copied from the patch itself.
 * IsWorthKeeping compares the copy with the present shape, so it tells something only after the
 * edit and needs an object that still exists.
 */
#include "editing/undo/PointRecords.h"

#include "editing/undo/UndoContext.h"
#include "model/objects/patches/Patch.h"
#include "model/objects/sweeps/Sweep.h"

#include <algorithm>

namespace zelto {

UndoSweepEdit::UndoSweepEdit(Sweep& sweep, std::vector<SweepNode> nodes)
    : m_sweep(&sweep), m_nodes(std::move(nodes)), m_splineType(sweep.GetSplineType())
{
}

bool UndoSweepEdit::IsWorthKeeping() const
{
    // Only the position and the on-curve flag count, so an edit of anything else in a node is not
    // worth a record.
    const auto shapeOf = [](const SweepNode& node) { return std::pair(node.GetPosition(), node.IsOnCurve()); };
    return !std::ranges::equal(m_nodes, static_cast<Sweep*>(m_sweep.Get())->GetNodeList(), {}, shapeOf, shapeOf);
}

void UndoSweepEdit::Undo(UndoContext& scene)
{
    Sweep& sweep = static_cast<Sweep&>(*m_sweep.Get());
    // The nodes are moved out, so the record can be undone only once.
    sweep.GetNodeList() = std::move(m_nodes);
    // The type chosen since then may need more nodes.
    if (sweep.MakeCurve().empty())
        sweep.SetSplineType(m_splineType);
    scene.NoteChange(m_sweep.Get(), Change::Shape);
}

UndoBezierEdit::UndoBezierEdit(Patch& patch)
    : m_patch(&patch), m_points(patch.GetPointArray().begin(), patch.GetPointArray().end())
{
    std::ranges::for_each(m_points, &PatchPoint::Unmark);
}

bool UndoBezierEdit::IsValid() const
{
    // A plugin may have given it another net.
    return m_patch && static_cast<Patch*>(m_patch.Get())->GetPointCount() == std::ssize(m_points);
}

bool UndoBezierEdit::IsWorthKeeping() const
{
    return !std::ranges::equal(m_points, static_cast<Patch*>(m_patch.Get())->GetPointArray(), {}, &PatchPoint::position,
                               &PatchPoint::position);
}

void UndoBezierEdit::Undo(UndoContext& scene)
{
    // IsValid has to hold here: equal point counts keep the copy within the patch's array.
    std::ranges::copy(m_points, static_cast<Patch*>(m_patch.Get())->GetPointArray().begin());
    scene.NoteChange(m_patch.Get(), Change::Shape);
}

} // namespace zelto
