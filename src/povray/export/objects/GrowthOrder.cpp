#include "povray/export/objects/GrowthOrder.h"

#include "povray/export/ExportedMaterials.h"
#include "povray/export/objects/SetOperation.h"

#include <algorithm>

namespace zelto {

namespace {

Offset operator+(const Offset& one, const Offset& other)
{
    return {one.gaps + other.gaps, one.margins + other.margins};
}

void WidenTo(Offset& offset, const Offset& other)
{
    offset.gaps = std::max(offset.gaps, other.gaps);
    offset.margins = std::max(offset.margins, other.margins);
}

/// Nobody sees the slit that a margin leaves between merged parts. But what a cut leaves stands in the open.
bool IsSeen(const Offset& offset, CsgOperation operation)
{
    return operation == CsgOperation::Difference ? offset.margins > 0 : offset.gaps > 0;
}

} // namespace

const GrowthOrder::Order& GrowthOrder::FindOrder(const Group& group, bool isHole)
{
    const auto [found, isNew] = m_orders.try_emplace({&group, isHole});
    Order& order = found->second;
    const std::vector<Part> parts = isNew ? ListParts(group, isHole) : std::vector<Part>();
    if (parts.empty())
        return order;

    const CsgOperation operation = OperationOf(group);
    const bool cuts = operation == CsgOperation::Difference;
    order.members.staying = parts.front().member;
    std::vector<std::pair<SolidBox, Offset>> hollows;
    for (const Part& part : parts) {
        Offset growth;
        if (part.member != order.members.staying) {
            Task& task = order.members.others[part.member];
            if (cuts || operation == CsgOperation::Merge) {
                for (const auto& [box, depth] : hollows) {
                    if (part.box && part.box->Overlaps(box))
                        WidenTo(task.toOutgrow, depth);
                }
                task.holdsDrink = cuts && !isHole && IsClear(*part.member);
                growth = task.toOutgrow;
                WidenTo(growth, {task.holdsDrink ? 1.0 : 0.0, 0});
                growth.margins += 1;
            }
        }
        Faces faces = part.faces;
        if (IsSeen(faces.sunk, operation)) {
            faces.sunk = faces.sunk + growth; // since it takes its hollows along
            // Those of the body that a difference cuts lie around it.
            const bool isBody = cuts && part.member == order.members.staying;
            auto inside = isBody ? std::nullopt : m_boxes.FindHollows(*part.member, part.member->GetLocalMatrix());
            if (inside && part.box && faces.sunk.gaps == 0)
                inside->NarrowTo(*part.box); // the core of a groove is often longer
            if (const auto& box = inside ? inside : part.box)
                hollows.emplace_back(*box, faces.sunk);
        }
        if (IsSeen(growth, operation))
            faces.raised = faces.raised + growth;
        WidenTo(order.faces.sunk, faces.sunk);
        WidenTo(order.faces.raised, faces.raised);
    }
    if (cuts)
        std::swap(order.faces.sunk, order.faces.raised);
    return order;
}

bool GrowthOrder::HoldsDrinks(const Group& group)
{
    const auto hasGaps = [&](bool isHole) {
        const Faces& faces = FindOrder(group, isHole).faces;
        return faces.sunk.gaps > 0 || faces.raised.gaps > 0;
    };
    return hasGaps(false) || hasGaps(true);
}

/// The one that stays comes first, and those with hollows before what may fill them: from large to small.
std::vector<GrowthOrder::Part> GrowthOrder::ListParts(const Group& group, bool isHole)
{
    const CsgOperation operation = OperationOf(group);
    const bool cuts = operation == CsgOperation::Difference;
    std::vector<Part> parts;
    for (const auto& member : group.GetChildList()) {
        Part part{member.get(), {}, {}};
        if (operation != CsgOperation::Union) // nothing is filled there, and large meshes take long to measure
            part.box = m_boxes.Find(*member, member->GetLocalMatrix());
        const bool isTakenAway = cuts && !parts.empty();
        if (const Group* shown = GroupShownBy(*member))
            part.faces = FindOrder(*shown, isHole != isTakenAway).faces;
        if (cuts && !isTakenAway)
            std::swap(part.faces.sunk, part.faces.raised); // as the air around it has them
        parts.push_back(part);
    }
    const auto sizeOfHollow = [operation](const Part& part) {
        return part.box && IsSeen(part.faces.sunk, operation) ? part.box->GetVolume() : 0;
    };
    const auto first = parts.begin();
    std::ranges::stable_sort(first + (cuts && !parts.empty()), parts.end(), std::greater(), sizeOfHollow);
    if (operation == CsgOperation::Intersection && !parts.empty() && sizeOfHollow(*first) == 0) {
        // The parts of what joins would come apart.
        const auto joins = [](const Part& part) {
            const Group* shown = GroupShownBy(*part.member);
            return shown && Joins(*shown);
        };
        if (const auto joined = std::ranges::find_if(parts, joins); joined != parts.end())
            std::rotate(first, joined, joined + 1);
    }
    return parts;
}

/// The first part of a group stands for all.
bool GrowthOrder::IsClear(const Object& member) const
{
    const Object* shown = ShownBy(member);
    while (shown) {
        if (const std::vector<std::string> materials = shown->GetMaterialNames(); !materials.empty())
            return m_materials.IsClear(materials.front());
        const Group* group = shown->AsGroup();
        shown = group && group->GetChildCount() > 0 ? ShownBy(*group->GetChildList().front()) : nullptr;
    }
    return m_materials.IsClear(member.GetTextureName());
}

} // namespace zelto
