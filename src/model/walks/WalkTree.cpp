/*
 * Walks trees of objects depth first, on three levels. The plain walks keep to the tree itself,
 * the `Shows` search also follows references, and the placed walks follow them while carrying a
 * matrix down. The callback sees an object before its children, except in the walk over parts,
 * which calls it for the ends of the branches.
 */
#include "model/walks/WalkTree.h"

#include "model/CZeltoDoc.h"
#include "model/objects/groups/BoundingBox.h"
#include "model/objects/groups/Group.h"
#include "model/objects/groups/ObjectRef.h"

#include <unordered_set>

namespace zelto {

void WalkTree(Object& root, const std::function<void(Object&)>& function)
{
    function(root);
    if (const Group* group = root.AsGroup()) {
        for (const auto& child : group->GetChildList())
            WalkTree(*child, function);
    }
}

void WalkTree(const Object& root, const std::function<void(const Object&)>& function)
{
    function(root);
    if (const Group* group = root.AsGroup()) {
        // Without `as_const` the call would be ambiguous: the child fits the other overload
        // better, the function this one.
        for (const auto& child : group->GetChildList())
            WalkTree(std::as_const(*child), function);
    }
}

void WalkTree(const CZeltoDoc& document, const std::function<void(Object&)>& function)
{
    for (const auto& object : document.GetObjectList())
        WalkTree(*object, function);
}

void WalkTreeWithBounds(Object& root, const std::function<void(Object&)>& function)
{
    WalkTree(root, [&](Object& object) {
        function(object);
        // The bound comes before the object's children, and what is inside the bound is not
        // walked.
        if (object.GetBound())
            function(*object.GetBound());
    });
}

bool Shows(const Object& from, const Object& sought)
{
    return Shows(from, [&](const Object& shown) { return &shown == &sought; });
}

bool Shows(const Object& from, const std::function<bool(const Object&)>& isSought)
{
    // Without recursion and with each target once: the references of a file may form long chains and circles.
    std::vector<const Object*> open{&from};
    std::unordered_set<const Object*> targets;
    while (!open.empty()) {
        const Object* object = open.back();
        open.pop_back();
        if (isSought(*object))
            return true;
        if (const Group* group = object->AsGroup()) {
            for (const auto& child : group->GetChildList())
                open.push_back(child.get());
        } else if (const ObjectRef* reference = object->AsReference()) {
            // A target is opened only when it is new to the set, which is what ends a circle.
            // Children need no such check, since they are reached through their parent.
            if (reference->GetTarget() && targets.insert(reference->GetTarget()).second)
                open.push_back(reference->GetTarget());
        }
    }
    return false;
}

void WalkPlaced(const Object& root, const Matrix4& placement,
                const std::function<bool(const Object&, const Matrix4&)>& function)
{
    // False prunes this branch alone; the objects beside it are still walked.
    if (!function(root, placement))
        return;
    if (const Group* group = root.AsGroup(); group && !group->IsEvaluated()) {
        // The child's own matrix stands on the left and so acts first, then the placement of its
        // group.
        for (const auto& child : group->GetChildList())
            WalkPlaced(*child, child->GetLocalMatrix() * placement, function);
    } else if (const ObjectRef* reference = root.AsReference(); reference && reference->GetTarget()) {
        WalkPlaced(*reference->GetTarget(), reference->PlaceTarget(placement), function);
    }
}

// Unlike `WalkPlaced`, this can't be cut short by the callback, and it goes into evaluated groups
// for their parts instead of stopping at the result.
void WalkPlacedParts(const Object& root, const Matrix4& placement,
                     const std::function<void(const Object&, const Matrix4&)>& function)
{
    if (const Group* group = root.AsGroup()) {
        for (const auto& child : group->GetChildList())
            WalkPlacedParts(*child, child->GetLocalMatrix() * placement, function);
    } else if (const ObjectRef* reference = root.AsReference(); reference && reference->GetTarget()) {
        WalkPlacedParts(*reference->GetTarget(), reference->PlaceTarget(placement), function);
    } else {
        function(root, placement);
    }
}

} // namespace zelto
