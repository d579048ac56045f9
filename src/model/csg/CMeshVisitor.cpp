#include "model/csg/CMeshVisitor.h"

#include "foundation/Progress.h"
#include "geometry/MeshCsg.h"
#include "geometry/RangeTree.h"
#include "model/CZeltoDoc.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/walks/WalkTree.h"
#include "model/wires/BlobSurface.h"

#include <set>

namespace zelto {

namespace {

// In the order of CsgOperation.
constexpr unsigned kFlags[] = {CsgFlag::Union, CsgFlag::Intersection, CsgFlag::Difference, CsgFlag::Union};

/// Where the member is a plane or shows one, the matrix of that.
std::optional<Matrix4> FindPlane(const Object& member)
{
    const Object* shown = &member;
    Matrix4 placement = member.GetLocalMatrix();
    for (const ObjectRef* reference; (reference = shown->AsReference()) && reference->GetTarget();) {
        placement = reference->PlaceTarget(placement);
        shown = reference->GetTarget();
    }
    return shown->GetType() == ObjectType::Plane ? std::optional(placement) : std::nullopt;
}

/// In the order in which they are combined: a plane cuts what is there, so it comes last where the order is free.
std::vector<const Object*> OrderMembers(const CSG& csg)
{
    const bool isFree = csg.GetOperation() != CsgOperation::Difference;
    std::vector<const Object*> members;
    for (const bool last : {false, true}) {
        for (const auto& member : csg.GetChildList()) {
            if ((isFree && FindPlane(*member)) == last)
                members.push_back(member.get());
        }
    }
    return members;
}

/// The surface of a blob whose wire shows its components.
std::optional<MeshData> MakeHiddenSurface(const Object& shown)
{
    const auto* blob = dynamic_cast<const Blob*>(&shown);
    if (!blob || blob->IsEvaluated())
        return std::nullopt;
    return MakeBlobSurface(blob->GetComponents(), blob->GetThreshold(), blob->GetResolution());
}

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

/// Without the faces that only close it.
MeshData LeaveWhatIsSeen(MeshData mesh)
{
    if (std::erase_if(mesh.faces, [](const WireFace& face) { return face.source == kUnseen; }) == 0)
        return mesh;
    SolidTriangles seen;
    AppendTriangles(seen, mesh, {}, 0, true);
    return BuildMeshFromTriangles(seen);
}

void CombineWith(SolidTriangles& current, SolidTriangles& operand, unsigned flags, const CsgPlane* divider = nullptr)
{
    SolidTriangles combined;
    MeshCsg(flags, current, operand, combined, divider);
    current = std::move(combined);
}

} // namespace

int CMeshVisitor::CountSteps(const CSG& csg)
{
    std::set<const CSG*> counted;
    int steps = 0;
    WalkPlaced(csg, {}, [&](const Object& shown, const Matrix4&) {
        const auto* each = dynamic_cast<const CSG*>(&shown);
        if (each && (each->IsEvaluated() || !counted.insert(each).second))
            return false;
        steps += each ? each->GetChildCount() : 0;
        return true;
    });
    return steps;
}

void CMeshVisitor::VisitCSG(CSG& csg)
{
    if (csg.IsEvaluated())
        return;
    MeshOf(csg);
    if (!m_progress.IsCancelled()) {
        m_results.merge(m_wholeResults);
        WalkTree(csg, [this](Object& object) {
            if (const auto result = m_results.find(&object); result != m_results.end() && result->second) {
                object.GetCurrentWire().SetMesh(LeaveWhatIsSeen(std::move(*result->second)));
                object.GetDocument().NoteEvaluated(object);
            }
        });
    }
    m_results.clear();
    m_wholeResults.clear();
}

const MeshData* CMeshVisitor::MeshOf(const CSG& csg, const std::optional<Surroundings>& around)
{
    // What closes its solid depends on what lies around it, and the wire of an evaluated one lacks it.
    if (around && Shows(csg, MayEndUnseen)) {
        const auto& result = m_wholeResults.insert_or_assign(&csg, Combine(csg, around)).first->second;
        return result ? &*result : nullptr;
    }
    if (csg.IsEvaluated())
        return &csg.GetCurrentWire().GetMesh();
    auto result = m_results.find(&csg);
    if (result == m_results.end())
        result = m_results.emplace(&csg, Combine(csg, around)).first;
    return result->second ? &*result->second : nullptr;
}

std::optional<MeshData> CMeshVisitor::Combine(const CSG& csg, std::optional<Surroundings> around)
{
    const unsigned flags = kFlags[static_cast<int>(csg.GetOperation())];
    const std::vector<const Object*> members = OrderMembers(csg);
    if (members.empty())
        return std::nullopt;
    if (!around && csg.GetOperation() != CsgOperation::Union)
        around = FindSurroundings(members);
    std::vector<SolidTriangles> solids = SolidsOf(*members.front(), around);
    if (solids.empty() || !m_progress.Step())
        return std::nullopt;

    SolidTriangles current = Unite(std::move(solids));
    for (const Object* member : std::span(members).subspan(1)) {
        std::optional<Matrix4> plane = FindPlane(*member);
        if (around && flags == CsgFlag::Union)
            plane.reset(); // it counts as all that lies below it
        if (!plane)
            solids = SolidsOf(*member, around);
        if (!m_progress.Step())
            return std::nullopt;

        if (plane) {
            // Beyond the first member a cut finds nothing.
            const std::span<const Object* const> reached(members.data(), flags == CsgFlag::Union ? members.size() : 1);
            const bool isEndless = around && Shows(*members.front(), MayEndUnseen);
            const MeshData square = MakePlaneSquare(isEndless ? *around : FindSurroundings(reached), *plane);
            const CsgPlane divider = PlaneFromPoints(ToCsgPoint(square.vertices[0]), ToCsgPoint(square.vertices[2]),
                                                     ToCsgPoint(square.vertices[1]));
            SolidTriangles operand;
            AppendTriangles(operand, square, {}, member->GetId());
            CombineWith(current, operand, flags, &divider);
            continue;
        }
        if (flags == CsgFlag::Intersection && solids.size() > 1)
            solids = {Unite(std::move(solids))};
        for (SolidTriangles& solid : solids) {
            if (!m_progress.KeepAlive())
                return std::nullopt;
            CombineWith(current, solid, flags);
        }
    }
    return BuildMeshFromTriangles(current);
}

SolidTriangles CMeshVisitor::Unite(std::vector<SolidTriangles> solids)
{
    SolidTriangles united = std::move(solids.front());
    for (SolidTriangles& solid : std::span(solids).subspan(1)) {
        if (m_progress.KeepAlive())
            CombineWith(united, solid, CsgFlag::Union);
    }
    return united;
}

std::vector<SolidTriangles> CMeshVisitor::SolidsOf(const Object& member, const std::optional<Surroundings>& around)
{
    std::vector<SolidTriangles> solids;
    std::vector<RangeTree> boxes; // of what each of them holds
    const Object* reference = nullptr;
    WalkPlaced(member, member.GetLocalMatrix(), [&](const Object& shown, const Matrix4& placement) {
        // What a reference shows takes its color.
        const bool isOwn = shown.IsWithin(member);
        if (isOwn && shown.AsReference())
            reference = &shown;

        const auto* csg = dynamic_cast<const CSG*>(&shown);
        std::optional<MeshData> hidden = MakeHiddenSurface(shown);
        Matrix4 place = placement;
        if (auto whole = around ? MakeWholeSolid(shown, placement, *around) : std::nullopt) {
            hidden = std::move(whole);
            place = {};
        }
        const MeshData* mesh = csg      ? MeshOf(*csg, InFrame(around, placement))
                               : hidden ? &*hidden
                                        : &shown.GetCurrentWire().GetMesh();
        if (mesh && (csg || !mesh->vertices.empty()) && !shown.AsLight()) {
            const RangeBox box = BoxAround(*mesh, place);
            size_t index = 0;
            while (index < boxes.size() && HasOverlap(boxes[index], box))
                ++index;
            if (index == boxes.size()) {
                boxes.emplace_back();
                solids.emplace_back();
            }
            boxes[index].Insert(box, 0);
            AppendTriangles(solids[index], *mesh, place, (isOwn ? &shown : reference)->GetId(), isOwn);
        }
        return !csg;
    });
    return solids;
}

} // namespace zelto
