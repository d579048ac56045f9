/*
 * Describes scale, rotation and translation as constant records of member pointers, so that one
 * piece of code can serve all three.
 */
#pragma once

#include "model/BaseObject.h"
#include "model/ObjectConstraints.h"

namespace zelto {

/// One of the three parts of a transformation, as the pages reach it.
struct TransformPart {
    const char* key;
    Vector3 (BaseObject::*get)() const;
    void (BaseObject::*set)(const Vector3&);
    // Fills all three axes when a part is cleared: 1 for scale, 0 for the others.
    double neutral;
    ObjectConstraints::Limits ObjectConstraints::*limits;
    ObjectConstraints::Joints ObjectConstraints::*joints; ///< Null: no part of inverse kinematics.
};

// Inline makes this one object across the whole program, so code may recognise the part by its
// address.
inline constexpr TransformPart kScalePart{"scale", &BaseObject::GetScale,     &BaseObject::SetScale,
                                          1,       &ObjectConstraints::scale, nullptr};
inline constexpr TransformPart kRotationPart{
    "rotate", &BaseObject::GetRotate,       &BaseObject::SetRotate,
    0,        &ObjectConstraints::rotation, &ObjectConstraints::rotationJoints};
inline constexpr TransformPart kTranslationPart{
    "translate", &BaseObject::GetTranslate,       &BaseObject::SetTranslate,
    0,           &ObjectConstraints::translation, &ObjectConstraints::translationJoints};
inline constexpr const TransformPart* kTransformParts[] = {&kScalePart, &kRotationPart, &kTranslationPart};

// Indexed by the same axis number as a Vector3.
inline constexpr const char* kAxisNames[] = {"X", "Y", "Z"};

} // namespace zelto
