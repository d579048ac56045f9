#include "model/ObjectType.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace zelto {

namespace {

constexpr ObjectTypeInfo kIllegal{"ILLEGAL!", "ILLEGAL!", ""};

constexpr std::pair<ObjectType, ObjectTypeInfo> kTypes[] = {
#define OBJECT_KIND(number, type, base, ...) {ObjectType::type, {__VA_ARGS__}},
#define OBJECT_TYPE(number, type, ...) {ObjectType::type, {__VA_ARGS__}},
#include "model/ObjectTypes.inc"
};

} // namespace

const ObjectTypeInfo& GetTypeInfo(ObjectType type)
{
    const auto* found = std::ranges::find(kTypes, type, &std::pair<ObjectType, ObjectTypeInfo>::first);
    return found == std::end(kTypes) ? kIllegal : found->second;
}

} // namespace zelto
