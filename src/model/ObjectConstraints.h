#pragma once

#include "foundation/Maths.h"

#include <array>
#include <cstdint>

namespace zelto {

class BaseObject;
class RecordReader;
class RecordWriter;

/// Limits of an object's transformation, and how inverse kinematics may move it. A plain value.
class ObjectConstraints {
public:
    /// The range of one component.
    struct Limit {
        bool limited = false;
        double min = 0.0;
        double max = 0.0;

        /// The value brought into the range when it is limited; the two ends may stand in either order.
        double Clamp(double value) const;
        /// Limited to a single value.
        bool IsFixed() const { return limited && NearlyEqual(min, max); }
        bool operator==(const Limit&) const = default;
    };

    /// One axis as inverse kinematics sees it.
    struct Joint {
        bool used = false;
        double dampening = 0.0; ///< The largest step.

        bool operator==(const Joint&) const = default;
    };

    using Limits = std::array<Limit, 3>; ///< x, y, z
    using Joints = std::array<Joint, 3>; ///< x, y, z

    /// Masks for `GetFlags`: with all its bits set, that part of the transformation cannot change.
    static constexpr uint32_t kScaleFrozen = 0x0070007;
    static constexpr uint32_t kRotationFrozen = 0x0380038;
    static constexpr uint32_t kTranslationFrozen = 0x1c001c0;
    static constexpr uint32_t kFrozen = 0x1ff01ff;

    Limits scale;
    Limits rotation;
    Limits translation;
    Joints rotationJoints{{{false, 360.0}, {false, 360.0}, {false, 360.0}}};
    Joints translationJoints{{{false, 1000.0}, {false, 1000.0}, {false, 1000.0}}};

    void Reset() { *this = {}; }
    /// Limits all nine components to the object's present values.
    void FreezeFrom(const BaseObject& object);

    /// Bits 0-8: scale, rotation and translation x, y, z are limited. Bits 16-24: their two ends are the same.
    uint32_t GetFlags() const;
    /// The axes that inverse kinematics uses: bits 3-5 rotation x, y, z; bits 6-8 translation x, y, z.
    uint32_t GetAxisFlags() const;

    /// Cut a step of inverse kinematics down to the dampening of the axes it uses.
    void LimitRotateDelta(Vector3& delta) const;
    void LimitTranslateDelta(Vector3& delta) const;

    /// While suspended nothing is limited. That state is neither saved nor handed to another object.
    void SuspendClamping() { m_suspended = true; }
    void ResumeClamping() { m_suspended = false; }
    /// The value within `limits`, which is one of `scale`, `rotation` and `translation`.
    Vector3 Clamp(const Limits& limits, const Vector3& value) const;

    void Save(RecordWriter& out) const;
    void Load(RecordReader& in);

    bool operator==(const ObjectConstraints&) const = default;

private:
    bool m_suspended = false;
};

} // namespace zelto
