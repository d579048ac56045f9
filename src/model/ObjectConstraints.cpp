#include "model/ObjectConstraints.h"

#include "model/BaseObject.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"

#include <algorithm>
#include <utility>

namespace zelto {

namespace {

constexpr int kSameEndsShift = 16;
constexpr int kRotationShift = 3;
constexpr int kTranslationShift = 6;

void Dampen(const ObjectConstraints::Joints& joints, Vector3& delta)
{
    for (int axis = 0; axis < 3; ++axis) {
        if (joints[axis].used && std::abs(delta[axis]) > joints[axis].dampening)
            delta[axis] = Sign(delta[axis]) * joints[axis].dampening;
    }
}

/// The numbers of the record, in the file's order.
template <class Constraints, class Function>
void ForStoredNumbers(Constraints& constraints, Function function)
{
    for (auto* limits : {&constraints.translation, &constraints.scale, &constraints.rotation}) {
        for (int axis : {2, 1, 0}) {
            function((*limits)[axis].min);
            function((*limits)[axis].max);
        }
    }
    for (int axis : {0, 1, 2})
        function(constraints.rotationJoints[axis].dampening);
    for (int axis : {2, 1, 0})
        function(constraints.translationJoints[axis].dampening);
}

/// The flags of the record, from bit 0 up.
template <class Constraints, class Function>
void ForStoredFlags(Constraints& constraints, Function function)
{
    uint32_t bit = 1;
    for (auto* limits : {&constraints.rotation, &constraints.scale, &constraints.translation}) {
        for (auto& limit : *limits)
            function(limit.limited, std::exchange(bit, bit << 1));
    }
    for (auto* joints : {&constraints.rotationJoints, &constraints.translationJoints}) {
        for (auto& joint : *joints)
            function(joint.used, std::exchange(bit, bit << 1));
    }
}

} // namespace

double ObjectConstraints::Limit::Clamp(double value) const
{
    return limited ? std::clamp(value, std::min(min, max), std::max(min, max)) : value;
}

void ObjectConstraints::FreezeFrom(const BaseObject& object)
{
    const auto freeze = [](Limits& limits, const Vector3& value) {
        for (int axis = 0; axis < 3; ++axis)
            limits[axis] = {true, value[axis], value[axis]};
    };
    freeze(scale, object.GetScale());
    freeze(rotation, object.GetRotate());
    freeze(translation, object.GetTranslate());
}

uint32_t ObjectConstraints::GetFlags() const
{
    uint32_t flags = 0;
    uint32_t bit = 1;
    for (const Limits* limits : {&scale, &rotation, &translation}) {
        for (const Limit& limit : *limits) {
            if (limit.limited)
                flags |= bit;
            if (NearlyEqual(limit.min, limit.max))
                flags |= bit << kSameEndsShift;
            bit <<= 1;
        }
    }
    return flags;
}

uint32_t ObjectConstraints::GetAxisFlags() const
{
    uint32_t flags = 0;
    for (int axis = 0; axis < 3; ++axis) {
        flags |= uint32_t{rotationJoints[axis].used} << (kRotationShift + axis);
        flags |= uint32_t{translationJoints[axis].used} << (kTranslationShift + axis);
    }
    return flags;
}

void ObjectConstraints::LimitRotateDelta(Vector3& delta) const
{
    if (!m_suspended)
        Dampen(rotationJoints, delta);
}

void ObjectConstraints::LimitTranslateDelta(Vector3& delta) const
{
    if (!m_suspended)
        Dampen(translationJoints, delta);
}

Vector3 ObjectConstraints::Clamp(const Limits& limits, const Vector3& value) const
{
    if (m_suspended)
        return value;
    return {limits[0].Clamp(value.x), limits[1].Clamp(value.y), limits[2].Clamp(value.z)};
}

void ObjectConstraints::Save(RecordWriter& out) const
{
    ForStoredNumbers(*this, [&](double number) { out.Write(number); });
    uint32_t flags = 0;
    ForStoredFlags(*this, [&](bool flag, uint32_t bit) { flags |= flag ? bit : 0; });
    out.Write(flags);
}

void ObjectConstraints::Load(RecordReader& in)
{
    ForStoredNumbers(*this, [&](double& number) { in.Read(number); });
    uint32_t flags = 0;
    in.Read(flags);
    ForStoredFlags(*this, [&](bool& flag, uint32_t bit) { flag = flags & bit; });
}

} // namespace zelto
