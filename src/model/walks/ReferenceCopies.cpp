/*
 * Counts by turns between the total of a subtree and the total behind a reference's target. Each
 * total is kept by address, so a target shared by many references is walked once for the whole
 * count.
 */
#include "model/walks/ReferenceCopies.h"

#include "model/objects/groups/ObjectRef.h"
#include "model/walks/WalkTree.h"

#include <unordered_map>

namespace zelto {

namespace {

class Counter {
public:
    explicit Counter(GroupGrowth growth) : m_growth(std::move(growth)) {}

    double CountShown(const Object& object)
    {
        if (const auto found = m_known.find(&object); found != m_known.end())
            return found->second;
        double count = 0.0;
        WalkTree(object, [&](const Object& member) {
            const auto grown = m_growth.find(&member);
            count += 1.0 + CountCopiesMadeBy(member) + (grown == m_growth.end() ? 0.0 : grown->second);
        });
        // A group holding two references to a group with one box gives 1 + 2 * (1 + 2) = 7.
        return m_known[&object] = count;
    }

    double CountCopiesMadeBy(const Object& object)
    {
        const Object* target = object.AsReference() ? object.AsReference()->GetTarget() : nullptr;
        return target ? CountShown(*target) : 0.0;
    }

private:
    GroupGrowth m_growth;
    std::unordered_map<const Object*, double> m_known;
};

} // namespace

double CountReferenceCopies(const CZeltoDoc& document, const GroupGrowth& growth)
{
    Counter counter(growth);
    double count = 0.0;
    // Only what references show is added here, so a group's growth doesn't count for the place
    // where it stands itself.
    WalkTree(document, [&](const Object& object) { count += counter.CountCopiesMadeBy(object); });
    return count;
}

double CountShown(const Object& object)
{
    return Counter({}).CountShown(object);
}

} // namespace zelto
