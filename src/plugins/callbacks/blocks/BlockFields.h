#pragma once

#include "model/Visitor.h"
#include "plugins/callbacks/FieldExchange.h"

namespace zelto {

/// A visitor that holds a plugin's block for the kind of object that it is going to visit.
class BlockVisitor : public Visitor {
protected:
    /// The first versions of the blocks that have these.
    static constexpr int kWithInheritSwitch = 105;
    static constexpr int kWithMeshFields = 106;

    explicit BlockVisitor(void* block) : m_block(block) {}

    void* GetBlock() const { return m_block; }
    template <class Block>
    Block& As() const
    {
        return *static_cast<Block*>(m_block);
    }

private:
    void* m_block;
};

/// Exchanges those fields of a block that are a plain value of the object, in either direction.
class BlockFields final : public BlockVisitor {
public:
    BlockFields(void* block, FieldExchange& exchange) : BlockVisitor(block), m_exchange(exchange) {}

    void VisitCylinder(Cylinder& cylinder) override;
    void VisitCone(Cone& cone) override;
    void VisitTorus(Torus& torus) override;
    void VisitDisc(Disc& disc) override;
    void VisitSuperQuad(SuperQuad& superQuad) override;
    void VisitSweep(Sweep& sweep) override;
    void VisitTranslationalSweep(TranslationalSweep& sweep) override;
    void VisitPatch(Patch& patch) override;
    void VisitTrueType(TrueType& text) override;
    void VisitHeightField(HeightField& field) override;
    void VisitBlob(Blob& blob) override;
    void VisitMesh(Mesh& mesh) override;
    void VisitTriangleMesh(TriangleMesh& mesh) override;
    void VisitCamera(Camera& camera) override;
    void VisitLight(Light& light) override;
    void VisitSpotLight(SpotLight& light) override;
    void VisitAreaLight(AreaLight& light) override;
    void VisitCSG(CSG& csg) override;
    void VisitObjectRef(ObjectRef& reference) override;

private:
    FieldExchange& m_exchange;
};

} // namespace zelto
