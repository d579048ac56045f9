#include "model/walks/ReferenceCopies.h"

#include "model/objects/ObjectRef.h"
#include "model/walks/WalkTree.h"

#include <unordered_map>

namespace zelto {

namespace {

using CountsByTarget = std::unordered_map<const Object*, double>;

double CountCopiesMadeBy(const Object& object, CountsByTarget& known)
{
    const Object* target = object.AsReference() ? object.AsReference()->GetTarget() : nullptr;
    if (!target)
        return 0.0;
    if (const auto found = known.find(target); found != known.end())
        return found->second;
    double count = 0.0;
    WalkTree(*target, [&](const Object& member) { count += 1.0 + CountCopiesMadeBy(member, known); });
    return known[target] = count;
}

} // namespace

double CountReferenceCopies(const CZeltoDoc& document)
{
    CountsByTarget known;
    double count = 0.0;
    WalkTree(document, [&](const Object& object) { count += CountCopiesMadeBy(object, known); });
    return count;
}

} // namespace zelto
