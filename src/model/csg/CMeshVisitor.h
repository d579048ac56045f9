#pragma once

#include "model/Visitor.h"
#include "model/csg/SolidGroup.h"
#include "model/csg/Surroundings.h"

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
    /// As `Solid` has them.
    struct Meshes {
        MeshData whole;
        std::optional<MeshData> shown;

        bool IsOpen() const;
        MeshData TakeSeen();
    };

    /// Null when its first member gives no solid, and after cancelling. `around` reaches as far as open ends matter.
    /// Good until the next call for the same object.
    const Meshes* MeshesOf(const CSG& csg, const std::optional<Surroundings>& around = {});
    std::optional<Meshes> Combine(const CSG& csg, const std::optional<Surroundings>& around);
    /// In the frame of the CSG object, with that turned. So are the surroundings.
    std::optional<Solid> CombineSolids(CsgOperation operation, std::span<const Object* const> members,
                                       const Matrix4& turn, const Surroundings& around);
    /// Adds what a member shows.
    void AddSolids(SolidGroup& solids, const Object& member, const Matrix4& turn, const Surroundings& around);

    Progress& m_progress;
    std::map<const Object*, std::optional<Meshes>> m_results;
};

} // namespace zelto
