#pragma once

#include "model/Object.h"

namespace zelto {

/// The box from (-1, -1, -1) to (1, 1, 1).
class Cube final : public Object {
public:
    explicit Cube(CZeltoDoc& document);

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void InitWire() override;
};

} // namespace zelto
