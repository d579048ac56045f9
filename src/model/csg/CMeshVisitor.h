#pragma once

#include "model/Visitor.h"
#include "model/csg/WholeSolids.h"
#include "model/csg/WireTriangles.h"

#include <map>

namespace zelto {

class Progress;

/// Gives the CSG object that it visits, and those inside it, the mesh of their solid as their wire.
///
/// It changes nothing else, and nothing at all when the user cancels. An object that is evaluated stays as it is, and
/// one whose solid is empty stays without a mesh.
class CMeshVisitor : public Visitor {
public:
    explicit CMeshVisitor(Progress& progress) : m_progress(progress) {}

    /// The progress steps of a visit: one for each member of every CSG object that has to be worked out.
    static int CountSteps(const CSG& csg);

    void VisitCSG(CSG& csg) override;

private:
    /// Null when its first member gives no solid, and after cancelling. `around` as for `SolidsOf`: a mere union needs
    /// none. Good until the next call for the same object.
    const MeshData* MeshOf(const CSG& csg, const std::optional<Surroundings>& around = {});
    std::optional<MeshData> Combine(const CSG& csg, std::optional<Surroundings> around);
    /// What a member shows, in the frame of its CSG object: one solid, or as many as it takes for those that overlap,
    /// such as members of a group, to be apart. None when it shows nothing that could count. With `around` it is what
    /// POV-Ray takes for solid.
    std::vector<SolidTriangles> SolidsOf(const Object& member, const std::optional<Surroundings>& around);
    /// The list must have one.
    SolidTriangles Unite(std::vector<SolidTriangles> solids);

    Progress& m_progress;
    std::map<const Object*, std::optional<MeshData>> m_results;
    std::map<const Object*, std::optional<MeshData>> m_wholeResults; // the newest, with what only closes their solid
};

} // namespace zelto
