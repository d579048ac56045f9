#pragma once

#include "foundation/SceneMaterials.h"
#include "model/CZeltoDoc.h"
#include "model/Object.h"

#include <string>
#include <utility>

namespace zelto {

/// The name of a material that an object had.
struct FormerMaterial {
    FormerMaterial() = default;
    FormerMaterial(std::string material, const Object& object) : name(std::move(material)), wasKnown(IsKnown(object)) {}

    /// Whether it has left the scene since.
    bool IsLost(const Object& object) const { return wasKnown && !IsKnown(object); }
    void FollowRename(const std::string& from, const std::string& to)
    {
        if (name == from)
            name = to;
    }

    std::string name;
    bool wasKnown = false;

private:
    bool IsKnown(const Object& object) const
    {
        const SceneMaterials* materials = object.GetDocument().GetMaterials();
        return materials && !name.empty() && materials->IsNameUsed(name);
    }
};

} // namespace zelto
