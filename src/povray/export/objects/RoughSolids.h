#pragma once

#include "foundation/Progress.h"
#include "model/csg/SolidGroup.h"
#include "povray/export/objects/SolidBox.h"

#include <utility>

namespace zelto {

/// Tells which ends a difference loses: works out its solid in few faces, however finely wires are drawn.
///
/// A body counts as no less than it fills, and a cutter as no more, so that no end is lost that stays.
class RoughSolids {
public:
    /// Those of what is left of the body in that box, which reaches from -1 to 1. All stay where that is nothing, or
    /// would take long.
    std::pair<Vector3, Vector3> FindEnds(const Group& difference, const SolidBox& body);

private:
    enum class Role { Body, Cutter };

    SolidGroup Make(const Object& object, const Matrix4& placement, Role role);
    std::optional<Solid> MakeShape(const Object& shape, const Matrix4& placement, Role role) const;
    Solid Cut(const Group& group, const Matrix4& placement, Role role);

    int m_room = 30;       ///< For more shapes. With many, somebody would wait for the export.
    bool m_isSound = true; ///< Only cutters were left out.
    Progress m_atOnce;
};

} // namespace zelto
