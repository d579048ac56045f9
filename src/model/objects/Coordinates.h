#pragma once

#include "model/BaseObject.h"

namespace zelto {

/// The local coordinate system of an object: a transformation, nothing more. Its wire stays empty.
class Coordinates final : public BaseObject {
public:
    /// It does not attach itself: hand it to `Object::SetCoordinates`.
    explicit Coordinates(Object& owner);

    int Supports(Capability capability) const override;
    Matrix4 GetParentMatrix() const override;
};

} // namespace zelto
