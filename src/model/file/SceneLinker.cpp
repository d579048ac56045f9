/*
 * Turns the objects and links gathered during reading into a consistent scene. AddObject and
 * AddLink only queue what the file stored; Finish, called once reading is over, works through both
 * queues. It restores ids and makes the links first, because the later steps look at targets, then
 * drops unknown layers, enters names, cuts references that cannot be shown and replaces missing
 * spot cameras. Matrices, wires and colors come last, as they depend on all of that.
 */
#include "model/file/SceneLinker.h"

#include "model/AllObjects.h"
#include "model/file/SceneFile.h"
#include "model/file/SceneFormat.h"
#include "model/walks/ReferenceCopies.h"
#include "model/walks/WalkTree.h"

#include <limits>

namespace zelto {

namespace {

/// Takes the target from references to references without one, and from those that lead so deep that a walk through
/// them would overflow the stack. There must be no circle.
class ChainCutter {
public:
    /// Gives the number of levels that the object shows, lying `above` levels down.
    int Measure(Object& object, int above)
    {
        // Objects shared by several references are measured once; later callers get the stored
        // number.
        if (const auto known = m_levels.find(&object); known != m_levels.end())
            return known->second;
        int below = 0;
        if (const Group* group = object.AsGroup()) {
            for (const auto& child : group->GetChildList())
                below = std::max(below, Measure(*child, above + 1));
        } else if (ObjectRef* reference = object.AsReference(); reference && reference->GetTarget()) {
            Object& target = *reference->GetTarget();
            // `above` bounds the recursion itself: a reference lying kMaxLevels down does not
            // enter its target but counts it as too deep at once.
            below = above < kMaxLevels ? Measure(target, above + 1) : kMaxLevels;
            m_foundTooDeep |= below >= kMaxLevels;
            // The target was measured first and may have lost its own target in that call. A
            // reference to it would show nothing, so the loss travels back up a chain of
            // references. Only excessive depth sets the flag, not an empty target.
            if (below >= kMaxLevels || (target.AsReference() && !target.AsReference()->GetTarget())) {
                reference->SetTarget(nullptr);
                below = 0;
            }
        }
        // Stored after any cut, so that callers see the shortened depth. A leaf gives 1, a group
        // of leaves 2, and a reference to that group 3.
        return m_levels[&object] = below + 1;
    }

    bool FoundTooDeep() const { return m_foundTooDeep; }

private:
    static constexpr int kMaxLevels = 2 * mdl::kMaxNesting;

    std::unordered_map<const Object*, int> m_levels;
    bool m_foundTooDeep = false;
};

/// False when references that the file really has were more than can be shown.
bool SortOutReferences(const CZeltoDoc& document, std::vector<ObjectRef*>& lost)
{
    std::vector<ObjectRef*> references;
    std::vector<ObjectRef*> circular;
    WalkTree(document, [&](Object& object) {
        if (ObjectRef* reference = object.AsReference()) {
            references.push_back(reference);
            if (reference->GetTarget() && Shows(*reference->GetTarget(), *reference))
                circular.push_back(reference);
        }
    });
    // Cut only after the walk has tested them all. With two references that show each other,
    // cutting the first at once would hide the circle from the second, and the result would depend
    // on their order. A circle left in would be measured as too deep.
    for (ObjectRef* reference : circular)
        reference->SetTarget(nullptr);

    ChainCutter cutter;
    for (ObjectRef* reference : references)
        cutter.Measure(*reference, 0);

    // Counted on what the cuts above have left. If it is still too much, all references lose their
    // targets, not just the surplus.
    const bool tooMany = CountReferenceCopies(document) > mdl::kMaxReferenceCopies;
    for (ObjectRef* reference : references) {
        if (tooMany)
            reference->SetTarget(nullptr);
        if (!reference->GetTarget())
            lost.push_back(reference);
    }
    // Targets lost to a circle or a missing object are only listed in `lost`; they do not make the
    // result false.
    return !tooMany && !cutter.FoundTooDeep();
}

} // namespace

void SceneLinker::AddObject(Object& object, int32_t storedId)
{
    m_objects.push_back({ObjectLink(&object), storedId});
}

void SceneLinker::AddLink(Object& holder, int32_t targetId, std::function<void(Object*)> link)
{
    // The link is called in RestoreIds, when the ids are known, so a record may name a target that
    // is read after it.
    m_links.push_back({ObjectLink(&holder), targetId, std::move(link)});
}

bool SceneLinker::Finish(CZeltoDoc& document, int32_t nextId, int32_t activeId, LoadReport& report)
{
    // The loops over m_objects below use the object without a check, so emptied entries must go
    // first. Entries of m_links stay and are tested where they are used.
    std::erase_if(m_objects, [](const StoredObject& stored) { return !stored.object; });
    RestoreIds(document, nextId, activeId, report);
    DropUnknownLayers(document);

    std::vector<Object*> roots;
    for (const auto& camera : document.GetCameraList())
        roots.push_back(camera.get());
    for (const auto& object : document.GetObjectList())
        roots.push_back(object.get());
    report.renamed = document.RegisterAllNames(roots);
    const bool withinLimits = SortOutReferences(document, report.lostReferences);

    // A light without a camera keeps none, but one whose camera is missing gets another.
    for (const PendingLink& pending : m_links) {
        auto* spot = dynamic_cast<SpotLight*>(pending.holder.Get());
        if (spot && pending.targetId != 0 && !spot->GetTarget())
            document.CreateSpotCamera(*spot);
    }
    // Runs after the last change of targets, so that cameras created just above are taken into
    // account.
    WalkTree(document, [](Object& object) { object.ResolveLinks(); });
    document.UpdateAllMatrices();
    document.ReinitAllWires();
    document.ResolveAllColors();
    return withinLimits;
}

/// Also makes the links, before objects whose id was taken get new ones that a link could name by chance.
void SceneLinker::RestoreIds(CZeltoDoc& document, int32_t nextId, int32_t activeId, LoadReport& report)
{
    // All objects are forgotten before the first id is assigned, so that an id held until now does
    // not block the same number stored for another object.
    for (const StoredObject& stored : m_objects)
        document.Forget(*stored.object.Get());

    std::vector<Object*> withoutId;
    // The next id ends up above each restored one: with 5 from the file and stored ids 3 and 9 it
    // stays 5, then becomes 10. The largest int32_t is left out, as adding 1 would overflow.
    document.m_nextId = std::max(nextId, 1);
    for (const StoredObject& stored : m_objects) {
        if (!document.TryAssignId(*stored.object.Get(), stored.id))
            withoutId.push_back(stored.object.Get());
        else if (stored.id < std::numeric_limits<int32_t>::max())
            document.m_nextId = std::max(document.m_nextId, stored.id + 1);
    }

    for (const PendingLink& pending : m_links) {
        if (pending.holder)
            pending.link(document.FindObject(pending.targetId));
    }
    // Looked up before new ids are given out, or `activeId` could hit an object that has just
    // received that number.
    report.activeObject = document.FindObject(activeId);
    for (Object* object : withoutId)
        document.AssignId(*object);
}

void SceneLinker::DropUnknownLayers(CZeltoDoc& document)
{
    for (const StoredObject& stored : m_objects) {
        // Loops over a copy, because RemoveLayer changes the object's own list. This waits until
        // Finish since SceneWriter puts the layers after the objects.
        for (int id : std::vector(stored.object->GetLayers())) {
            if (!document.GetLayer(id))
                stored.object->RemoveLayer(id);
        }
    }
}

} // namespace zelto
