/*
 * Turns one scene object into the closed triangles that set operations work with, and tells how
 * far it reaches. A constructor sends the visitor through `Accept`, and the Visit method that gets
 * called leaves its findings in `m_extent` and `m_solid`; without a place only the extent is
 * found. Helpers build a plane's box, or close a disc or a lathe with extra faces, which follow
 * the seen ones. `SetPlaced` relies on that order, as it marks the faces from an index on as
 * unseen.
 */
#include "model/csg/SolidVisitor.h"

#include "foundation/Progress.h"
#include "model/AllObjects.h"
#include "model/curves/SweepForm.h"
#include "model/wires/BlobSurface.h"

#include <algorithm>
#include <set>

namespace zelto {

namespace {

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
    const double depth = std::abs(DotProduct(around.centre - box.vertices[0], outwards)) + around.radius;
    for (int corner = 0; corner < 4; ++corner)
        box.vertices.push_back(box.vertices[corner] - outwards * depth);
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
    // The length of the inverse's third column is the most that z can change per unit outside: a
    // placement that doubles sizes gives 0.5, so a radius of 10 reaches 5 down.
    const double lowest =
        (around.centre * inward).z - around.radius * Vector3(inward[0][2], inward[1][2], inward[2][2]).Length();
    MeshData block = field.MakeBlock(std::min(lowest, -1.0));
    block.Transform(placement);
    return block;
}

// Six times the signed volume, as the triple products are not divided: a cube of side 1 gives 6.
// The sign is what counts, positive when the faces run counter-clockwise seen from outside.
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
        // Sides match by vertex index and in opposite directions. Those shrunk to a point, as at a
        // pole, leave no gap.
        if (!sides.contains({to, from}) && !mesh.vertices[from].NearlyEquals(mesh.vertices[to]))
            open.emplace_back(mesh.vertices[from], mesh.vertices[to]);
    }
    return open;
}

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
    // In the disc's own frame, as its rim lies at 1 there and the far corners are just multiples
    // of it.
    const double beyond = 2 * (inside.centre.Length() + inside.radius);
    const Vector3 depth(0, 0, beyond);
    for (const auto& [from, to] : FindOpenSides(mesh)) {
        if (!NearlyEqual(DistanceFromAxis(from), 1.0)) {
            AddQuad(mesh, to, from, {}, {}); // the hole
            continue;
        }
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
    if (IsExportedAsPrimitive(lathe))
        core = DistanceFromAxis(*std::ranges::min_element(mesh.vertices, {}, DistanceFromAxis));

    const auto openSides = FindOpenSides(mesh);
    for (const auto& [from, to] : openSides) {
        const double share = core / DistanceFromAxis(from);
        const Vector3 innerFrom(from.x * share, from.y * share, from.z), innerTo(to.x * share, to.y * share, to.z);
        if (share < 1.0)
            AddQuad(mesh, to, from, innerFrom, innerTo);
        if (core > 0.0 && NearlyEqual(from.z, firstEnd))
            AddQuad(mesh, innerTo, innerFrom, {innerFrom.x, innerFrom.y, otherEnd}, {innerTo.x, innerTo.y, otherEnd});
    }
    // The profile may run either way, and the faces turn with it. The sign can be trusted only now
    // that the ends are closed.
    if (MeasureVolume(mesh) < 0)
        mesh.Flip();
    return !openSides.empty();
}

} // namespace

SolidTriangles SolidPlace::Put(const MeshData& mesh) const
{
    SolidTriangles triangles;
    AppendTriangles(triangles, mesh, placement, source, keepSources);
    return triangles;
}

// `m_place` stays null, which the Visit methods take as a wish for the extent alone.
SolidVisitor::SolidVisitor(const Object& shown)
{
    const_cast<Object&>(shown).Accept(*this);
}

SolidVisitor::SolidVisitor(const Object& shown, const SolidPlace& place) : m_place(&place)
{
    const_cast<Object&>(shown).Accept(*this);
}

// `seen` must not exceed the number of faces. `AppendTriangles` gets no placement because the mesh
// has been transformed already. The solid counts as open unless the caller changes that through
// the returned reference.
Solid& SolidVisitor::SetPlaced(MeshData mesh, size_t seen)
{
    for (WireFace& face : std::span(mesh.faces).subspan(seen))
        face.source = kUnseen;
    m_solid = {.isOpen = true};
    AppendTriangles(m_solid->whole, mesh, {}, m_place->source, m_place->keepSources);
    return *m_solid;
}

// Takes the wire for closed as it stands. It leaves `m_extent` alone, since other Visit methods
// fall back on this after setting it. An empty wire gives no solid.
void SolidVisitor::VisitObject(Object& object)
{
    const MeshData& wire = object.GetCurrentWire().GetMesh();
    if (m_place && !wire.vertices.empty())
        m_solid = {.whole = m_place->Put(wire)};
}

void SolidVisitor::VisitPlane(Plane& plane)
{
    const auto* csg = dynamic_cast<const CSG*>(plane.GetParentGroup());
    // The extent stays `Closed` only in a CSG object that cuts, and there only if the plane is not
    // `GetChildAt(1)`.
    if (!csg || !csg->Cuts() || csg->GetChildAt(1) == &plane)
        m_extent = Extent::Endless;
    // The square is face 0, so the closing faces start at 1.
    if (m_place)
        SetPlaced(MakeHalfSpace(m_place->around, m_place->placement), 1).isOpen = false;
}

void SolidVisitor::VisitDisc(Disc& disc)
{
    m_extent = Extent::Endless;
    if (!m_place)
        return;
    const MeshData& wire = disc.GetCurrentWire().GetMesh();
    MeshData solid = wire;
    // The wire holds both sides, the upper one first: of 64 faces 32 stay, and 32 is then the
    // index of the first closing face.
    const size_t upper = wire.faces.size() / 2;
    solid.faces.resize(upper);
    CloseDisc(solid, m_place->placement, m_place->around);
    // Must wait for `CloseDisc`, which works in the disc's frame.
    solid.Transform(m_place->placement);
    SetPlaced(std::move(solid), upper).shown = m_place->Put(wire); // both sides
}

void SolidVisitor::VisitHeightField(HeightField& field)
{
    if (!field.IsLoaded())
        return VisitObject(field);
    m_extent = Extent::Endless;
    if (m_place) {
        // The block has to start with as many terrain faces as the wire has, or the wrong ones
        // become unseen.
        SetPlaced(MakeBlock(field, m_place->placement, m_place->around), field.GetCurrentWire().GetMesh().faces.size());
    }
}

void SolidVisitor::VisitRotationalSweep(RotationalSweep& lathe)
{
    // Set before the profile is looked at, so the answer is the same with and without a place.
    m_extent = Extent::Unseen;
    if (!m_place)
        return;
    MeshData solid = lathe.GetCurrentWire().GetMesh();
    const size_t seen = solid.faces.size();
    // `solid` may have been flipped even when this is false, so the fallback starts from the wire
    // again.
    if (!CloseEnds(solid, lathe))
        return VisitObject(lathe);
    solid.Transform(m_place->placement);
    SetPlaced(std::move(solid), seen);
}

void SolidVisitor::VisitBlob(Blob& blob)
{
    if (!m_place || blob.IsEvaluated())
        return VisitObject(blob);
    const MeshData surface = MakeBlobSurface(blob.GetComponents(), blob.GetThreshold(), blob.GetResolution());
    m_solid = {.whole = m_place->Put(surface)}; // the wire shows the components
}

void SolidVisitor::VisitTrueType(TrueType& text)
{
    if (!m_place)
        return;
    // Letters may overlap, so they are united instead of being put into one mesh. One without
    // faces adds nothing, and if none remains there is no solid.
    SolidGroup letters;
    for (const MeshData& letter : text.MakeLetters())
        if (!letter.faces.empty())
            letters.Add({.whole = m_place->Put(letter)});
    Progress atOnce;
    if (!letters.IsEmpty())
        m_solid = letters.Unite(atOnce);
}

void SolidVisitor::VisitPatch(Patch& patch)
{
    // `whole` stays empty: a patch is seen but has no inside to join or to cut with.
    if (m_place)
        m_solid = {.shown = m_place->Put(patch.GetCurrentWire().GetMesh()), .isOpen = true};
}

} // namespace zelto
