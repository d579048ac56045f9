/*
 * Makes closed meshes of objects whose wire does not enclose all that POV-Ray counts as their
 * inside, and finds the ball of surroundings that they have to fill. `FindSurroundings` gets that
 * ball from the members of a group, `InFrame` carries it into another frame, and `MakeWholeSolid`
 * chooses by the kind of object how to close it. The seen faces come first in each mesh, so that
 * one index parts them from the unseen ones. `MayEndUnseen` answers without building a mesh.
 */
#include "model/csg/WholeSolids.h"

#include "model/csg/WireTriangles.h"
#include "model/curves/SweepForm.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/objects/primitives/HeightField.h"
#include "model/objects/sweeps/Sweep.h"

#include <algorithm>
#include <set>

namespace zelto {

namespace {

constexpr double kOversize = 1.1;

/// A square of the plane that cuts through all of the surroundings. Its corners run counter-clockwise seen from
/// outside.
MeshData MakePlaneSquare(const Surroundings& around, const Matrix4& plane)
{
    const Vector3 outwards = NormalMatrix(plane)({0, 0, 1});
    const Vector3 centre = ProjectOntoPlane(around.centre, plane.Row(3), outwards);
    const Vector3 u = plane.Row(0).Normalized() * around.radius;
    const Vector3 v = CrossProduct(outwards, u);
    MeshData square;
    square.vertices = {centre - u - v, centre + u - v, centre + u + v, centre - u + v};
    square.AddFace(0, 1, 2, 3);
    return square;
}

/// The box below a square.
MeshData MakeHalfSpace(const Surroundings& around, const Matrix4& plane)
{
    MeshData box = MakePlaneSquare(around, plane);
    const Vector3 outwards = box.GetFaceNormal(box.faces[0]);
    // Enough to hold what the ball has below the plane: with radius 5 and the centre 3 below, that
    // takes 8. A centre above it only makes the box deeper than needed.
    const double depth = std::abs(DotProduct(around.centre - box.vertices[0], outwards)) + around.radius;
    for (int corner = 0; corner < 4; ++corner)
        box.vertices.push_back(box.vertices[corner] - outwards * depth);
    // Each wall runs along the square's side backwards, from `next` to `corner`, so that both
    // faces agree on which side is outside.
    for (int corner = 0; corner < 4; ++corner) {
        const int next = (corner + 1) % 4;
        box.AddFace(corner, corner + 4, next + 4, next);
    }
    box.AddFace(7, 6, 5, 4);
    return box;
}

/// POV-Ray's goes on for ever below the terrain.
MeshData MakeBlock(const HeightField& field, const Matrix4& placement, const Surroundings& around)
{
    const Matrix4 inward = InverseOf(placement);
    const double lowest =
        (around.centre * inward).z - around.radius * Vector3(inward[0][2], inward[1][2], inward[2][2]).Length();
    // The floor lies at -1 or lower, even when the surroundings end above that.
    MeshData block = field.MakeBlock(std::min(lowest, -1.0));
    block.Transform(placement);
    return block;
}

/// Also by those of an evaluated group: its mesh may hold a plane's square, which would grow with every evaluation.
void WidenByParts(const Object& shown, const Matrix4& placement, Vector3& min, Vector3& max)
{
    if (const Group* group = shown.AsGroup()) {
        // The child's own matrix stands on the left, so it applies before that of the group.
        for (const auto& child : group->GetChildList())
            WidenByParts(*child, child->GetLocalMatrix() * placement, min, max);
    } else if (const ObjectRef* reference = shown.AsReference(); reference && reference->GetTarget()) {
        WidenByParts(*reference->GetTarget(), reference->PlaceTarget(placement), min, max);
    } else {
        shown.GetCurrentWire().WidenBounds(min, max, placement);
    }
}

double MeasureVolume(const MeshData& mesh)
{
    double volume = 0.0;
    for (const WireFace& face : mesh.faces) {
        const auto at = [&](int corner) { return mesh.vertices[face.vertices[corner]]; };
        for (int last = 2; last < face.CornerCount(); ++last)
            volume += DotProduct(at(0), CrossProduct(at(last - 1), at(last)));
    }
    return volume;
}

/// The sides that only one face has, as that runs along them.
std::vector<std::pair<Vector3, Vector3>> FindOpenSides(const MeshData& mesh)
{
    std::set<std::pair<int, int>> sides;
    for (const WireFace& face : mesh.faces) {
        for (int corner = 0; corner < face.CornerCount(); ++corner)
            sides.emplace(face.vertices[corner], face.vertices[(corner + 1) % face.CornerCount()]);
    }
    std::vector<std::pair<Vector3, Vector3>> open;
    for (const auto& [from, to] : sides) {
        if (!sides.contains({to, from}) && !mesh.vertices[from].NearlyEquals(mesh.vertices[to]))
            open.emplace_back(mesh.vertices[from], mesh.vertices[to]);
    }
    return open;
}

// The corners get vertices of their own, so `FindOpenSides` would take these sides for open. It
// has to run before the first quad is added. Two equal corners make a triangle.
void AddQuad(MeshData& mesh, const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d)
{
    const int first = static_cast<int>(mesh.vertices.size());
    mesh.vertices.insert(mesh.vertices.end(), {a, b, c, d});
    mesh.AddFace(first, first + 1, first + 2, first + 3);
}

double DistanceFromAxis(const Vector3& point)
{
    return std::hypot(point.x, point.y);
}

/// Adds all that lies below the plane of a disc to its upper side.
void CloseDisc(MeshData& mesh, const Matrix4& placement, const Surroundings& around)
{
    const Surroundings inside = *InFrame(around, placement);
    // The far rim has straight sides between its corners. Even with only three corners, the middle
    // of a side is half as far out as they are, so the doubling still keeps the ball inside.
    const double beyond = 2 * (inside.centre.Length() + inside.radius);
    const Vector3 depth(0, 0, beyond);
    for (const auto& [from, to] : FindOpenSides(mesh)) {
        if (!NearlyEqual(DistanceFromAxis(from), 1.0)) {
            AddQuad(mesh, to, from, {}, {}); // the hole
            continue;
        }
        // Three faces for each side of the rim: the plane carried on outwards, the outer wall, and
        // a slice of the floor that ends in its middle.
        const Vector3 farFrom = from * beyond, farTo = to * beyond;
        AddQuad(mesh, to, from, farFrom, farTo);
        AddQuad(mesh, farTo, farFrom, farFrom - depth, farTo - depth);
        AddQuad(mesh, farTo - depth, farFrom - depth, -depth, -depth);
    }
}

/// Closes both ends towards the axis. POV-Ray leaves out the core that its `lathe` does not touch. False when there is
/// nothing to close.
bool CloseEnds(MeshData& mesh, const Sweep& lathe)
{
    const SectionCurve profile = lathe.MakeCurve();
    if (mesh.faces.empty() || profile.empty() || profile.front().PointAt(0).NearlyEquals(profile.back().end))
        return false;
    const double firstEnd = profile.front().PointAt(0).y, otherEnd = profile.back().end.y;
    double core = 0.0;
    // Otherwise the core stays 0 and the ends close on the axis itself.
    if (IsExportedAsPrimitive(lathe))
        core = DistanceFromAxis(*std::ranges::min_element(mesh.vertices, {}, DistanceFromAxis));

    const auto openSides = FindOpenSides(mesh);
    for (const auto& [from, to] : openSides) {
        // With a core of 1, an end at distance 3 has a share of 1/3, and its corners move in to 1
        // at the same height. At a share of 1 the end touches the core already and needs no ring.
        const double share = core / DistanceFromAxis(from);
        const Vector3 innerFrom(from.x * share, from.y * share, from.z), innerTo(to.x * share, to.y * share, to.z);
        if (share < 1.0)
            AddQuad(mesh, to, from, innerFrom, innerTo);
        // The core's wall spans both ends, so only the sides of the first end add it.
        if (core > 0.0 && NearlyEqual(from.z, firstEnd))
            AddQuad(mesh, innerTo, innerFrom, {innerFrom.x, innerFrom.y, otherEnd}, {innerTo.x, innerTo.y, otherEnd});
    }
    // Needs the closing faces, as the volume of an open mesh says nothing reliable about its
    // direction.
    if (MeasureVolume(mesh) < 0)
        mesh.Flip();
    return !openSides.empty();
}

} // namespace

std::optional<Surroundings> InFrame(const std::optional<Surroundings>& around, const Matrix4& placement)
{
    if (!around)
        return std::nullopt;
    const Matrix4 inward = InverseOf(placement);
    // The root of all squares together is never less than the greatest stretch in any direction.
    // Without scaling it is about 1.73, so a radius of 10 becomes 17.3.
    const double stretch = std::hypot(inward.Row(0).Length(), inward.Row(1).Length(), inward.Row(2).Length());
    return Surroundings{around->centre * inward, around->radius * stretch};
}

Surroundings FindSurroundings(std::span<const Object* const> members)
{
    Vector3 min, max;
    ResetBounds(min, max);
    for (const Object* member : members) {
        WidenByParts(*member, member->GetLocalMatrix(), min, max);
    }
    const Vector3 extents = max - min;
    // Half the diagonal of a box is at most 0.87 of its largest extent, so the ball holds it with
    // room to spare: a cube of side 10 needs 8.66 and gets 11.
    return {(min + max) / 2, kOversize * std::max({extents.x, extents.y, extents.z})};
}

std::optional<MeshData> MakeWholeSolid(const Object& shown, const Matrix4& placement, const Surroundings& around)
{
    const MeshData& wire = shown.GetCurrentWire().GetMesh();
    MeshData solid;
    // How many leading faces of the solid are seen. This fits a plane only if its wire is a single
    // face, like the square that its box starts with.
    size_t seen = wire.faces.size();
    const auto* field = dynamic_cast<const HeightField*>(&shown);
    if (shown.GetType() == ObjectType::Plane) {
        solid = MakeHalfSpace(around, placement);
    } else if (field && field->IsLoaded()) {
        solid = MakeBlock(*field, placement, around);
    } else if (shown.GetType() == ObjectType::Disc) {
        solid = wire;
        solid.faces.resize(seen /= 2); // from above
        CloseDisc(solid, placement, around);
        solid.Transform(placement);
    } else if (shown.GetType() == ObjectType::RotationalSweep) {
        solid = wire;
        // A profile that is closed, or that leaves no open sides, needs no other mesh than the
        // wire.
        if (!CloseEnds(solid, static_cast<const Sweep&>(shown)))
            return std::nullopt;
        solid.Transform(placement);
    } else {
        return std::nullopt;
    }
    for (WireFace& face : std::span(solid.faces).subspan(seen))
        face.source = kUnseen;
    return solid;
}

// Depends on the kind of object and not on its shape: a lathe counts even when `CloseEnds` would
// find nothing to close.
bool MayEndUnseen(const Object& shown)
{
    switch (shown.GetType()) {
    case ObjectType::Disc:
    case ObjectType::RotationalSweep: return true;
    case ObjectType::HeightField: return static_cast<const HeightField&>(shown).IsLoaded();
    case ObjectType::Plane: {
        const auto* csg = dynamic_cast<const CSG*>(shown.GetParentGroup());
        // A plane counts if it stands outside a cutting CSG object, or is `GetChildAt(1)` in one.
        return !csg || !csg->Cuts() || csg->GetChildAt(1) == &shown;
    }
    default: return false;
    }
}

} // namespace zelto
