#pragma once

#include "model/Object.h"

namespace zelto {

/// The bound of an object: the box from (-1, -1, -1) to (1, 1, 1), in the world matrix of its owner.
/// Hand it to `Object::SetBound`.
class BoundingBox final : public Object {
public:
    explicit BoundingBox(CZeltoDoc& document);

    Matrix4 GetParentMatrix() const override;

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    int Supports(Capability capability) const override;
    void InitWire() override;
};

} // namespace zelto
