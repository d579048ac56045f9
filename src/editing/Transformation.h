#pragma once

#include "foundation/Maths.h"

namespace zelto {

class BaseObject;

/// The own scale, rotation and translation of an object, as a value.
struct Transformation {
    Vector3 scale{1.0};
    Vector3 rotate;
    Vector3 translate;

    static Transformation Of(const BaseObject& object);
    /// The object keeps to its limits. Its matrices are the caller's.
    void ApplyTo(BaseObject& object) const;
    /// The same for values in another frame: what the limits have fixed is fixed anew at its new value.
    void ApplyInNewFrame(BaseObject& object) const;
    /// For Undo: the limits may have been set since, and hold nothing back. What they have fixed is fixed anew.
    void Restore(BaseObject& object) const;
    Matrix4 ToMatrix() const { return MatCompose(scale, rotate, translate); }

    bool operator==(const Transformation&) const = default;
};

} // namespace zelto
