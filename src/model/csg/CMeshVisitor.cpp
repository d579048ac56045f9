#include "model/csg/CMeshVisitor.h"

#include "foundation/Progress.h"
#include "geometry/MeshCsg.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/walks/WalkTree.h"

#include <set>

namespace zelto {

namespace {

// In the order of CsgOperation.
constexpr unsigned kFlags[] = {CsgFlag::Union, CsgFlag::Intersection, CsgFlag::Difference, CsgFlag::Union};

constexpr double kPlaneOversize = 1.1;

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

/// A square of the plane that cuts through all of the box that matters: that of the first member, or in a union of all.
/// Its corners run counter-clockwise seen from outside.
MeshData MakePlaneSquare(const CSG& csg, const Matrix4& plane)
{
    Vector3 min, max;
    ResetBounds(min, max);
    for (const auto& member : csg.GetChildList()) {
        WalkPlaced(*member, member->GetLocalMatrix(), [&](const Object& shown, const Matrix4& placement) {
            shown.GetCurrentWire().WidenBounds(min, max, placement);
            return true;
        });
        if (kFlags[static_cast<int>(csg.GetOperation())] != CsgFlag::Union)
            break;
    }

    const Vector3 extents = max - min, outwards = NormalMatrix(plane)({0, 0, 1});
    const Vector3 centre = ProjectOntoPlane((min + max) / 2, plane.Row(3), outwards);
    const Vector3 u = plane.Row(0).Normalized() * (kPlaneOversize * std::max({extents.x, extents.y, extents.z}));
    const Vector3 v = CrossProduct(outwards, u);
    MeshData square;
    square.vertices = {centre - u - v, centre + u - v, centre + u + v, centre - u + v};
    square.AddFace(0, 1, 2, 3);
    return square;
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
        WalkTree(csg, [this](Object& object) {
            if (const auto result = m_results.find(&object); result != m_results.end() && result->second)
                object.GetCurrentWire().SetMesh(std::move(*result->second));
        });
    }
    m_results.clear();
}

const MeshData* CMeshVisitor::MeshOf(const CSG& csg)
{
    if (csg.IsEvaluated())
        return &csg.GetCurrentWire().GetMesh();
    auto result = m_results.find(&csg);
    if (result == m_results.end())
        result = m_results.emplace(&csg, Combine(csg)).first;
    return result->second ? &*result->second : nullptr;
}

std::optional<MeshData> CMeshVisitor::Combine(const CSG& csg)
{
    SolidTriangles current;
    if (csg.GetChildCount() == 0 || !ObjectToTriangles(current, *csg.GetChildAt(1)) || !m_progress.Step())
        return std::nullopt;

    for (int position = 2; position <= csg.GetChildCount(); ++position) {
        const Object& member = *csg.GetChildAt(position);
        SolidTriangles operand, combined;
        std::optional<CsgPlane> divider;
        if (const auto plane = FindPlane(member)) {
            const MeshData square = MakePlaneSquare(csg, *plane);
            AppendTriangles(operand, square, {}, member.GetId());
            divider = PlaneFromPoints(ToCsgPoint(square.vertices[0]), ToCsgPoint(square.vertices[2]),
                                      ToCsgPoint(square.vertices[1]));
        } else if (!ObjectToTriangles(operand, member)) {
            m_progress.Step();
            continue;
        }
        if (!m_progress.Step())
            return std::nullopt;
        MeshCsg(kFlags[static_cast<int>(csg.GetOperation())], current, operand, combined,
                divider ? &*divider : nullptr);
        current = std::move(combined);
    }
    return BuildMeshFromTriangles(current);
}

bool CMeshVisitor::ObjectToTriangles(SolidTriangles& list, const Object& member)
{
    bool found = false;
    const Object* reference = nullptr;
    WalkPlaced(member, member.GetLocalMatrix(), [&](const Object& shown, const Matrix4& placement) {
        // What a reference shows takes its color.
        const bool isOwn = shown.IsWithin(member);
        if (isOwn && shown.AsReference())
            reference = &shown;

        const auto* csg = dynamic_cast<const CSG*>(&shown);
        const MeshData* mesh = csg ? MeshOf(*csg) : &shown.GetCurrentWire().GetMesh();
        if (mesh && (csg || !mesh->vertices.empty()) && !shown.AsLight()) {
            AppendTriangles(list, *mesh, placement, (isOwn ? &shown : reference)->GetId(), isOwn);
            found = true;
        }
        return !csg;
    });
    return found;
}

} // namespace zelto
