/*
 * Edits the control net of a patch and tessellates it into the current wire. A newly made net
 * passes through `TakeNet`, which rebuilds the wire at once. The other methods that change points,
 * sub-patches or indices touch only `m_net`, so `InitWire` has to run before the wire and the
 * bounds taken from it show the change. Snapping and mirroring shift points with
 * `PatchPoint::Move` and then bring the dependent points up to date; `SetMarkedCoordinates` does
 * not.
 */
#include "model/objects/patches/Patch.h"

#include "model/CZeltoDoc.h"
#include "model/curves/SnapHalfUp.h"
#include "model/wires/PatchWire.h"

#include <algorithm>

namespace zelto {

Patch::Patch(CZeltoDoc& document) : Object(document, ObjectType::Patch) {}

Patch::Patch(const Patch& other)
    : Object(other), m_net(other.m_net), m_uSteps(other.m_uSteps), m_vSteps(other.m_vSteps),
      m_flatness(other.m_flatness), m_reserved(other.m_reserved), m_reservedFlag(other.m_reservedFlag)
{
    // `m_steps` is missing from the list above, so the copy starts at 8. If the source had 12, a
    // wire made with its steps would not match, and a new one is built.
    if (m_steps != other.m_steps)
        InitWire();
}

bool Patch::TakeNet(PatchNet net)
{
    // A net without sub-patches is taken as a refusal, and the present net and wire stay.
    if (net.subPatches.empty())
        return false;
    m_net = std::move(net);
    InitWire();
    return true;
}

bool Patch::SetPointCount(int count)
{
    if (count < 0 || count > PatchNet::kMaxPoints)
        return false;
    m_net.points.assign(count, {});
    for (SubPatch& subPatch : m_net.subPatches) {
        for (int i = 0; i < SubPatch::kSide; ++i) {
            for (int j = 0; j < SubPatch::kSide; ++j) {
                // Keeps the indices within the new points: with a count of 10, index 12 becomes 0
                // and index 9 stays. At a count of 0 even index 0 names no point; `Save` then
                // writes no sub-patches.
                if (subPatch.GetIndex(i, j) >= count)
                    subPatch.SetIndex(i, j, 0);
            }
        }
    }
    return true;
}

bool Patch::SetSubPatchCount(int count)
{
    if (count < 0 || count > PatchNet::kMaxSubPatches)
        return false;
    m_net.subPatches.resize(count);
    return true;
}

bool Patch::SetIndex(int subPatch, int i, int j, int point)
{
    // The point is checked against the present point count, so the points must be there before the
    // indices are set. `Load` depends on this order.
    const auto isBelow = [](int index, int64_t count) { return index >= 0 && index < count; };
    if (!isBelow(subPatch, std::ssize(m_net.subPatches)) || !isBelow(i, SubPatch::kSide) ||
        !isBelow(j, SubPatch::kSide) || !isBelow(point, GetPointCount()))
        return false;
    m_net.subPatches[subPatch].SetIndex(i, j, point);
    return true;
}

int Patch::CountMarkedPoints() const
{
    return static_cast<int>(std::ranges::count_if(m_net.points, &PatchPoint::IsMarked));
}

void Patch::MarkAll()
{
    std::ranges::for_each(m_net.points, &PatchPoint::Mark);
}

void Patch::UnmarkAll()
{
    std::ranges::for_each(m_net.points, &PatchPoint::Unmark);
}

void Patch::InvertMarks()
{
    for (PatchPoint& point : m_net.points)
        point.IsMarked() ? point.Unmark() : point.Mark();
}

bool Patch::GetMarkedCentre(Vector3& centre) const
{
    const int count = CountMarkedPoints();
    if (count == 0)
        return false;
    Vector3 sum;
    for (const PatchPoint& point : m_net.points) {
        if (point.IsMarked())
            sum += point.position;
    }
    centre = sum / count;
    return true;
}

void Patch::SetMarkedCoordinates(std::optional<double> x, std::optional<double> y, std::optional<double> z)
{
    for (PatchPoint& point : m_net.points) {
        // A coordinate without a value stays as it is. The position is set directly and not with
        // `Move`, so no other point is touched here.
        if (Vector3& place = point.position; point.IsMarked())
            place = {x.value_or(place.x), y.value_or(place.y), z.value_or(place.z)};
    }
}

void Patch::SnapMarkedToGrid(double gridX, double gridY, double gridZ)
{
    for (PatchPoint& point : m_net.points) {
        const auto [x, y, z] = point.position;
        // Worked out when the point has its turn, since each earlier `Move` was given the whole
        // array. With a step of 0.5, x = 1.3 has the target 1.5 and so the offset 0.2.
        const Vector3 target(SnapHalfUp(x, gridX), SnapHalfUp(y, gridY), SnapHalfUp(z, gridZ));
        if (point.IsMarked())
            point.Move(target - point.position, m_net.points);
    }
    UpdateDependentPoints();
}

void Patch::Mirror(int axis)
{
    for (PatchPoint& point : m_net.points) {
        // For axis 1 a point at x = 3 gets the offset -3: the first move takes it to 0, the second
        // to -3. Any other axis number leaves the offset zero.
        Vector3 offset;
        if (axis >= 1 && axis <= 3)
            offset[axis - 1] = -point.position[axis - 1];
        // In two steps: twice the way may be more than a number holds.
        point.Move(offset, m_net.points);
        point.Move(offset, m_net.points);
    }
    UpdateDependentPoints();
}

void Patch::UpdateDependentPoints()
{
    // Twice: where two seams cross, a point depends on dependent ones.
    for (int pass = 0; pass < 2; ++pass) {
        for (PatchPoint& point : m_net.points)
            point.UpdateDependent(m_net.points);
    }
}

int Patch::Supports(Capability capability) const
{
    if (capability == Capability::CsgMember)
        return 0;
    return capability == Capability::UVMapping ? 1 : Object::Supports(capability);
}

void Patch::InitWire()
{
    GetCurrentWire().Clear(); // its memory serves the new one
    FaceBudget& budget = GetDocument().GetFaceBudget();
    // The budget belongs to the document and is asked with two counts, the faces at `m_steps` and
    // those at the finest division. What it grants is handed to `MakePatchMesh` as the number of
    // faces to work with.
    const int64_t faces = budget.Grant(CountPatchFaces(m_net, m_steps), CountPatchFaces(m_net, kMostDivisions));
    GetCurrentWire().ShareMesh(budget.Share(MakePatchMesh(m_net, m_steps, faces)));
}

bool Patch::WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const
{
    // The bounds come from the tessellated vertices and not from the control points, so they are
    // as current as the last `InitWire`. With an empty wire both corners stay as they were and the
    // answer is false.
    for (const Vector3& vertex : GetCurrentWire().GetMesh().vertices) {
        const Vector3 placed = vertex * placement;
        min = ComponentMin(min, placed);
        max = ComponentMax(max, placed);
    }
    return !GetCurrentWire().IsEmpty();
}

} // namespace zelto
