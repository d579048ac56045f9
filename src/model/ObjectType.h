#pragma once

#include <string_view>

namespace zelto {

/// The kinds of things in a scene, from "ObjectTypes.inc".
enum class ObjectType {
#define OBJECT_KIND(number, type, ...) type = number,
#define OBJECT_TYPE(number, type, ...) type = number,
#include "model/ObjectTypes.inc"
};

/// What a kind is called.
struct ObjectTypeInfo {
    std::string_view name;
    std::string_view shortName;
    std::string_view defaultStem; ///< New objects are named by this and a number; empty when the kind has no default.
    int defaultDigits = 3;
};

/// The names of a kind; "ILLEGAL!" for a number that is none.
const ObjectTypeInfo& GetTypeInfo(ObjectType type);

/// The questions that `BaseObject::Supports` answers.
enum class Capability {
    Material = 1,           ///< Takes one material.
    Transform = 2,          ///< Can be moved, rotated and scaled.
    Referable = 4,          ///< May be the target of a reference.
    Grouping = 16,          ///< May be a member of a group.
    Primitives = 32,        ///< The number of primitives.
    Lights = 64,            ///< The number of lights.
    Attributes = 256,       ///< Has material, color, layers, visibility and flags, and may have a bound.
    CsgMember = 512,        ///< Asked of plugin objects; for all others ask `CZeltoDoc::CanJoin`.
    MaterialList = 2048,    ///< Has a list of several materials.
    PlainAttributes = 4096, ///< As `Attributes`, without the material.
    UVMapping = 8192,
    Photons = 0x4000,
};

} // namespace zelto
