#include "model/csg/CMeshVisitor.h"

#include "foundation/Progress.h"
#include "model/CZeltoDoc.h"
#include "model/csg/SolidVisitor.h"
#include "model/csg/TurnOntoAxes.h"
#include "model/objects/groups/CSG.h"
#include "model/walks/WalkTree.h"

#include <set>

namespace zelto {

namespace {

bool MayEndUnseen(const Object& shown)
{
    return SolidVisitor(shown).MayEndUnseen();
}

bool DependsOnSurroundings(const Object& shown)
{
    return SolidVisitor(shown).DependsOnSurroundings();
}

bool IsSeen(const WireFace& face)
{
    return face.source != kUnseen;
}

} // namespace

bool CMeshVisitor::Meshes::IsOpen() const
{
    return shown || !std::ranges::all_of(whole.faces, IsSeen);
}

MeshData CMeshVisitor::Meshes::TakeSeen()
{
    MeshData mesh = std::move(shown ? *shown : whole);
    if (std::erase_if(mesh.faces, std::not_fn(IsSeen)) == 0)
        return mesh;
    SolidTriangles seen;
    AppendTriangles(seen, mesh, {}, 0, true);
    return BuildMeshFromTriangles(seen);
}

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
    MeshesOf(csg);
    if (!m_progress.IsCancelled()) {
        WalkTree(csg, [this](Object& object) {
            const auto result = m_results.find(&object);
            if (result == m_results.end() || !result->second || object.AsGroup()->IsEvaluated())
                return;
            object.GetCurrentWire().SetMesh(result->second->TakeSeen());
            object.GetDocument().NoteEvaluated(object);
        });
    }
    m_results.clear();
}

const CMeshVisitor::Meshes* CMeshVisitor::MeshesOf(const CSG& csg, const std::optional<Surroundings>& around)
{
    // The wire of an evaluated open solid lacks what closes it.
    const bool isWhole = csg.IsEvaluated() && !Shows(csg, MayEndUnseen);
    auto result = m_results.find(&csg);
    if (Shows(csg, DependsOnSurroundings))
        result = m_results.insert_or_assign(&csg, Combine(csg, around)).first;
    else if (result == m_results.end() && isWhole)
        result = m_results.emplace(&csg, Meshes{csg.GetCurrentWire().GetMesh(), {}}).first;
    else if (result == m_results.end())
        result = m_results.emplace(&csg, Combine(csg, {})).first;
    return result->second ? &*result->second : nullptr;
}

std::optional<CMeshVisitor::Meshes> CMeshVisitor::Combine(const CSG& csg, const std::optional<Surroundings>& around)
{
    std::vector<const Object*> members;
    for (const auto& member : csg.GetChildList())
        members.push_back(member.get());
    if (members.empty())
        return std::nullopt;
    // Beyond a first member that is closed a cut finds nothing.
    const bool isWithinFirst = csg.Cuts() && !Shows(*members.front(), MayEndUnseen);
    const std::span<const Object* const> reached(members.data(), isWithinFirst ? 1 : members.size());
    Surroundings reach = around ? *around : FindSurroundings(reached);

    const Matrix4 turn = FindTurnOntoAxes(members), back = InverseOf(turn);
    reach.centre = reach.centre * turn;
    const std::optional<Solid> solid = CombineSolids(csg.GetOperation(), members, turn, reach);
    if (!solid || m_progress.IsCancelled())
        return std::nullopt;
    const auto toMesh = [&](const SolidTriangles& triangles) {
        MeshData mesh = BuildMeshFromTriangles(triangles);
        if (back != Matrix4())
            mesh.Transform(back);
        return mesh;
    };
    Meshes meshes{toMesh(solid->whole), {}};
    if (solid->shown)
        meshes.shown = toMesh(*solid->shown);
    return meshes;
}

std::optional<Solid> CMeshVisitor::CombineSolids(CsgOperation operation, std::span<const Object* const> members,
                                                 const Matrix4& turn, const Surroundings& around)
{
    SolidGroup solids, gathered;
    int gatheredCount = 0;
    std::optional<Solid> current;
    for (const Object* member : members) {
        AddSolids(solids, *member, turn, around);
        if (solids.IsEmpty() && member == members.front())
            return std::nullopt;
        if (!m_progress.KeepAlive())
            return std::nullopt;
        if (operation == CsgOperation::Union)
            continue;
        const bool gathers = current && operation != CsgOperation::Intersection;
        if (gathers && !solids.IsEmpty() && !solids.HasOpen()) {
            // Those that lie apart are joined or cut at once.
            gathered.Add(std::exchange(solids, {}));
            ++gatheredCount;
            continue;
        }
        if (!solids.IsEmpty()) {
            Solid operand = solids.Unite(m_progress);
            if (current)
                current->CombineWith(std::move(operand), operation, m_progress);
            else
                current = std::move(operand);
        }
        m_progress.Step();
    }
    if (gatheredCount > 0 && operation == CsgOperation::Merge) {
        current->CombineWith(gathered.Unite(m_progress, gatheredCount - 1), operation, m_progress);
        m_progress.Step();
    } else if (gatheredCount > 0) {
        gathered.CutOutOf(*current, m_progress, gatheredCount);
    }
    return current ? std::move(current) : solids.Unite(m_progress, static_cast<int>(members.size()));
}

void CMeshVisitor::AddSolids(SolidGroup& solids, const Object& member, const Matrix4& turn, const Surroundings& around)
{
    const Object* reference = nullptr;
    WalkPlaced(member, member.GetLocalMatrix() * turn, [&](const Object& shown, const Matrix4& placement) {
        // What a reference shows takes its color.
        const bool isOwn = shown.IsWithin(member);
        if (isOwn && shown.AsReference())
            reference = &shown;
        const int32_t source = (isOwn ? &shown : reference)->GetId();
        const SolidPlace place{placement, around, source, isOwn};
        if (const auto* csg = dynamic_cast<const CSG*>(&shown)) {
            if (const Meshes* inner = MeshesOf(*csg, InFrame(around, placement))) {
                Solid solid{.whole = place.Put(inner->whole), .isOpen = inner->IsOpen()};
                if (inner->shown)
                    solid.shown = place.Put(*inner->shown);
                solids.Add(std::move(solid));
            }
            return false;
        }
        if (auto solid = SolidVisitor(shown, place).TakeSolid())
            solids.Add(std::move(*solid));
        return true;
    });
}

} // namespace zelto
