/*
 * Expands the list in `ObjectTypes.inc` twice: into a table that pairs object types with functions
 * making such objects, and into a `Copy` method for each listed class.
 */
#include "model/AllObjects.h"

namespace zelto {
namespace {

template <class Kind>
std::unique_ptr<Object> Make(CZeltoDoc& document)
{
    return std::make_unique<Kind>(document);
}

// Each class listed as `OBJECT_KIND` must be constructible from a document alone, or `Make` does
// not compile.
constexpr std::pair<ObjectType, std::unique_ptr<Object> (*)(CZeltoDoc&)> kMakers[] = {
#define OBJECT_KIND(number, Kind, ...) {ObjectType::Kind, Make<Kind>},
#include "model/ObjectTypes.inc"
};

} // namespace

std::unique_ptr<Object> MakeObjectOfType(CZeltoDoc& document, ObjectType type)
{
    for (const auto& [madeType, make] : kMakers) {
        if (madeType == type)
            return make(document);
    }
    return nullptr;
}

// `*this` is of the listed class here, so its own copy constructor runs and no derived part is
// lost.
#define OBJECT_KIND(number, Kind, ...)                                                                                 \
    std::unique_ptr<Object> Kind::Copy() const                                                                         \
    {                                                                                                                  \
        return std::make_unique<Kind>(*this);                                                                          \
    }
#include "model/ObjectTypes.inc"

} // namespace zelto
