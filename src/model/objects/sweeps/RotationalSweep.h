#pragma once

#include "model/objects/sweeps/Sweep.h"

namespace zelto {

/// An open profile, turned about the z axis: a node's x is the radius, its y the height.
class RotationalSweep final : public Sweep {
public:
    explicit RotationalSweep(CZeltoDoc& document);

    bool IsClosed() const override { return false; }
    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void Load(RecordReader& in) override;

private:
    MeshData MakeMesh() const override;
    void SweepBox(Vector3& min, Vector3& max) const override;
    void PutEndsOnCurve();
};

} // namespace zelto
