#pragma once

#include "model/objects/sweeps/TranslationalSweep.h"

namespace zelto {

/// The cone from the origin through a closed section in the plane z = 1, cut at two heights. It shows no bevel.
class TaperingSweep final : public TranslationalSweep {
public:
    explicit TaperingSweep(CZeltoDoc& document);

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;

private:
    MeshData MakeMesh() const override;
    void SweepBox(Vector3& min, Vector3& max) const override;
};

} // namespace zelto
