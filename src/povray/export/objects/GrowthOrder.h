#pragma once

#include "povray/export/objects/SolidBox.h"

#include <map>
#include <unordered_map>
#include <vector>

namespace zelto {

class ExportedMaterials;
class Group;
class Object;

/// How far a face may lie off its place: by so many gaps for drinks, and so many margins. Both may double with each
/// level of groups, beyond what an integer holds.
struct Offset {
    double gaps = 0;
    double margins = 0;
};

/// Tells who has to outgrow whom in a set operation.
///
/// Margins move faces, and so do the gaps for drinks in glasses. What ends flush with a moved face has to reach it:
/// else a slit stays in the glass, or a film of what was cut away. So the rule is that each member outgrows the hollows
/// that it may fill. What a difference takes away fills hollows, too: those around its first member. This counts only
/// where drinks are: elsewhere `SceneMargins` moves no hollows.
class GrowthOrder {
public:
    GrowthOrder(const ExportedMaterials& materials, SolidBoxes& boxes) : m_materials(materials), m_boxes(boxes) {}

    struct Task {
        Offset toOutgrow;
        bool holdsDrink = false; ///< It is a hole in clear glass.
    };
    struct Members {
        const Object* staying = nullptr; ///< None in an empty group.
        std::unordered_map<const Object*, Task> others;
    };
    /// A hole is what a difference takes away; what is taken away from that is none.
    const Members& Find(const Group& group, bool isHole) { return FindOrder(group, isHole).members; }
    /// Some of its faces make room for drinks, as a hole or otherwise. Only then does `isHole` matter here.
    bool HoldsDrinks(const Group& group);

private:
    struct Faces {
        Offset sunk; ///< In its hollows.
        Offset raised;
    };
    struct Part {
        const Object* member;
        std::optional<SolidBox> box;
        Faces faces;
    };
    struct Order {
        Members members;
        Faces faces;
    };

    const Order& FindOrder(const Group& group, bool isHole);
    std::vector<Part> ListParts(const Group& group, bool isHole);
    bool IsClear(const Object& member) const;

    const ExportedMaterials& m_materials;
    SolidBoxes& m_boxes;
    std::map<std::pair<const Group*, bool>, Order> m_orders;
};

} // namespace zelto
