/*
 * Keeps the section of a swept surface, edits its nodes and stores them. InitWire has the derived
 * class make the mesh, then measures the curve by probes and lets SweepBox turn that flat box into
 * the surface's. WidenByShape answers from this stored box, so edits to the nodes count only after
 * the next InitWire.
 */
#include "model/objects/sweeps/Sweep.h"

#include "model/CZeltoDoc.h"
#include "model/curves/SnapHalfUp.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"

#include <algorithm>
#include <limits>

namespace zelto {

namespace {

/// Of each piece, when the curve is measured or searched.
constexpr int kProbes = 20;
// Two coordinates of 8 bytes and flags of 2, as Save writes them.
constexpr int kNodeBytes = 18;

template <class Function>
void ForEachProbe(const SectionCurve& curve, Function function)
{
    // Both ends of a piece are visited, which makes 21 probes, so a joint between pieces comes up
    // twice.
    for (size_t piece = 0; piece < curve.size(); ++piece) {
        for (int step = 0; step <= kProbes; ++step)
            function(curve[piece].PointAt(static_cast<double>(step) / kProbes), piece, step);
    }
}

} // namespace

// Leaves InitWire to the derived constructors, because MakeMesh and SweepBox are pure virtual here
// and cannot be called yet.
Sweep::Sweep(CZeltoDoc& document, ObjectType type, std::vector<SweepNode> nodes)
    : Object(document, type), m_nodes(std::move(nodes))
{
    GetCurrentWire().SetFlags(Wire::kTwoSided);
}

void Sweep::SetSplineType(SplineType type)
{
    m_splineType = type;
    // A Glyph section starts from an on-curve node.
    if (type == SplineType::Glyph && !m_nodes.empty())
        m_nodes.front().SetOnCurve();
}

int Sweep::CountMarkedNodes() const
{
    return static_cast<int>(std::ranges::count_if(m_nodes, &SweepNode::IsMarked));
}

void Sweep::MarkAllNodes()
{
    std::ranges::for_each(m_nodes, &SweepNode::Mark);
}

void Sweep::UnmarkAllNodes()
{
    std::ranges::for_each(m_nodes, &SweepNode::Unmark);
}

void Sweep::ToggleNodeMarks()
{
    // Flips the mark alone; the on-curve bit stays.
    for (SweepNode& node : m_nodes)
        node.flags ^= SweepNode::kMarked;
}

Vector3 Sweep::GetMarkedCentroid() const
{
    Vector3 sum;
    for (const SweepNode& node : m_nodes) {
        if (node.IsMarked())
            sum += node.GetPosition();
    }
    // With no marks the sum is zero, and dividing by 1 instead of 0 gives the origin.
    return sum / std::max(CountMarkedNodes(), 1);
}

SweepNode* Sweep::FindNearestNode(const Vector3& point)
{
    const auto nearest = std::ranges::min_element(
        m_nodes, {}, [&](const SweepNode& node) { return (node.GetPosition() - point).LengthSquared(); });
    // The pointer goes into the node list, so it holds only until nodes are added or removed.
    return nearest == m_nodes.end() ? nullptr : &*nearest;
}

void Sweep::InsertNodeNear(const Vector3& point)
{
    // Closed for every kind, so that piece i runs from node i to the next.
    const bool isGlyph = m_splineType == SplineType::Glyph;
    // For Glyph the search follows straight lines between the nodes, not the parabolas.
    const SectionCurve curve = MakeSectionCurve(m_nodes, isGlyph ? SplineType::Linear : m_splineType, true);
    if (GetNodeCount() >= kMaxNodes)
        return;

    // If there is no probe at all, these stand, and the point itself is appended.
    Vector3 place = point;
    size_t index = m_nodes.size();
    double nearest = std::numeric_limits<double>::max();
    ForEachProbe(curve, [&](const Vector3& probe, size_t piece, int step) {
        const double distance = (probe - point).LengthSquared();
        // Of equal distances the first wins. A Glyph piece leaves out its end, which is also the
        // start of the next piece.
        if (distance < nearest && !(isGlyph && step == kProbes)) {
            nearest = distance;
            place = probe;
            index = isGlyph ? (piece + 1) % m_nodes.size() : piece + 1;
        }
    });
    UnmarkAllNodes();
    // The new node has no flags, so it is neither marked nor on-curve.
    m_nodes.insert(m_nodes.begin() + index, {place.x, place.y});
}

void Sweep::Mirror(int axis)
{
    // Subtracted from 0, so that no -0 comes to be shown.
    for (SweepNode& node : m_nodes)
        node.SetPosition(axis == 1 ? 0.0 - node.x : node.x, axis == 2 ? 0.0 - node.y : node.y);
    std::ranges::reverse(m_nodes);
}

void Sweep::SnapMarkedNodes(double gridX, double gridY)
{
    for (SweepNode& node : m_nodes) {
        if (node.IsMarked())
            node.SetPosition(SnapHalfUp(node.x, gridX), SnapHalfUp(node.y, gridY));
    }
}

int Sweep::Supports(Capability capability) const
{
    // A sweep refuses this whatever the base class would answer.
    if (capability == Capability::CsgMember)
        return 0;
    return capability == Capability::UVMapping ? 1 : Object::Supports(capability);
}

void Sweep::InitWire()
{
    GetCurrentWire().Clear(); // so that its faces are free again
    GetCurrentWire().ShareMesh(GetDocument().GetFaceBudget().Share(MakeMesh()));
    // Comes last, as it widens the bounds of the wire just shared.
    MeasureSurface();
}

void Sweep::MeasureSurface()
{
    ResetBounds(m_min, m_max);
    ForEachProbe(MakeCurve(), [&](const Vector3& probe, size_t, int) {
        m_min = ComponentMin(m_min, probe);
        m_max = ComponentMax(m_max, probe);
    });
    // Up to here the box is that of the flat curve, with z at 0.
    SweepBox(m_min, m_max);
    GetCurrentWire().WidenBounds(m_min, m_max, Matrix4());
}

bool Sweep::WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const
{
    // Without a wire there is no surface to count, and the caller's box stays as it was.
    if (GetCurrentWire().IsEmpty())
        return false;
    Vector3 low = m_min, high = m_max;
    TransformBounds(low, high, placement);
    min = ComponentMin(min, low);
    max = ComponentMax(max, high);
    return true;
}

void Sweep::Save(RecordWriter& out) const
{
    Object::Save(out);
    // The count goes first, as Load sizes the list by it. The rest must keep Load's order too.
    out.WriteCount(m_nodes.size());
    for (const SweepNode& node : m_nodes) {
        out.Write(node.x, node.y);
        out.WriteInt16(node.flags);
    }
    out.WriteInt16(static_cast<int>(m_splineType));
    out.WriteWord(m_divisions);
    for (double value : m_frame)
        out.Write(value);
    out.WriteWord(m_rotationalDivisions);
    out.Write(m_smoothing);
}

void Sweep::Load(RecordReader& in)
{
    Object::Load(in);
    // The count is checked against the bytes a node takes before the list is sized by it.
    m_nodes.assign(in.CheckCount(in.ReadWord(), kNodeBytes), {});
    for (SweepNode& node : m_nodes) {
        in.Read(node.x, node.y);
        node.flags = in.ReadInt16();
    }
    m_splineType = static_cast<SplineType>(in.ReadInt16());
    SetDivisions(in.ReadWord());
    for (double& value : m_frame)
        in.Read(value);
    SetRotationalDivisions(in.ReadWord());
    in.Read(m_smoothing);
}

} // namespace zelto
