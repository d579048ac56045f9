#pragma once

#include "model/Visitor.h"
#include "model/csg/SolidGroup.h"
#include "model/csg/Surroundings.h"

namespace zelto {

/// Where a solid is wanted.
struct SolidPlace {
    Matrix4 placement;        ///< Takes the object's wire there.
    Surroundings around;      ///< As far as the solid matters, in the frame that it is placed in.
    int32_t source;           ///< The tag of its triangles,
    bool keepSources = false; ///< but for those of faces that name their own.

    /// The triangles of a mesh in the object's frame.
    SolidTriangles Put(const MeshData& mesh) const;
};

/// What an object is for set operations, the only place that knows it: the closed mesh that POV-Ray takes for its
/// inside, the part of that which is seen, and how far it reaches. Groups, references and CSG objects count as what
/// they show, which `WalkPlaced` finds.
class SolidVisitor final : public Visitor {
public:
    /// Makes no solid.
    explicit SolidVisitor(const Object& shown);
    SolidVisitor(const Object& shown, const SolidPlace& place);

    /// False when only POV-Ray knows the object's shape.
    bool IsKnown() const { return m_extent != Extent::Unknown; }
    /// POV-Ray may show nothing of what closes it. A plane that only cuts the first member of a CSG object does not
    /// count.
    bool MayEndUnseen() const { return m_extent == Extent::Unseen || m_extent == Extent::Endless; }
    /// What closes it depends on what lies around it.
    bool DependsOnSurroundings() const { return m_extent == Extent::Endless; }

    /// None when there is nothing to join or to cut with.
    std::optional<Solid> TakeSolid() { return std::move(m_solid); }

    void VisitObject(Object& object) override;
    void VisitLight(Light&) override {}
    void VisitUserObject(UserObject&) override { m_extent = Extent::Unknown; }
    void VisitPlane(Plane& plane) override;
    void VisitDisc(Disc& disc) override;
    void VisitHeightField(HeightField& field) override;
    void VisitRotationalSweep(RotationalSweep& lathe) override;
    void VisitBlob(Blob& blob) override;
    void VisitTrueType(TrueType& text) override;
    void VisitPatch(Patch& patch) override;

private:
    enum class Extent { Closed, Unseen, Endless, Unknown };

    /// For a mesh that is in place already. Its faces from `seen` on only close it.
    Solid& SetPlaced(MeshData mesh, size_t seen);

    const SolidPlace* m_place = nullptr;
    Extent m_extent = Extent::Closed;
    std::optional<Solid> m_solid;
};

} // namespace zelto
