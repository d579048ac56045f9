#pragma once

#include "model/Object.h"

namespace zelto {

/// The sphere of radius 1 about the origin.
class Sphere final : public Object {
public:
    explicit Sphere(CZeltoDoc& document);

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    int Supports(Capability capability) const override;
    void InitWire() override;
    bool WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const override;
};

} // namespace zelto
