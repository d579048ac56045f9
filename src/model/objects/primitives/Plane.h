#pragma once

#include "model/Object.h"

namespace zelto {

/// The half space z <= 0. Its wire is the square from -1 to 1 of its surface.
class Plane final : public Object {
public:
    explicit Plane(CZeltoDoc& document);

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void InitWire() override;
};

} // namespace zelto
