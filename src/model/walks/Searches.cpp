/*
 * Answers questions about a scene by walking its objects in tree order. The visitors gather their
 * answer in members while the walk calls `Enter`, so they are read after it and hold the results
 * of one walk. The test for endless objects is a recursion of its own instead, since it must
 * follow references and weigh the parts of CSG objects differently.
 */
#include "model/walks/Searches.h"

#include "model/CZeltoDoc.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/groups/ObjectRef.h"

#include <algorithm>
#include <unordered_map>

namespace zelto {

NeighbourObjectVisitor::NeighbourObjectVisitor(const Object* object, Direction direction, Condition condition)
    : m_object(object), m_direction(direction), m_condition(std::move(condition)),
      m_passed(!object && direction == Direction::Next)
{
}

Object* NeighbourObjectVisitor::GetResult() const
{
    // If the walk never met the object, what was gathered says nothing about its neighbours. For
    // `Previous` it would be the last fitting object of the scene.
    return m_passed || !m_object ? m_result : nullptr;
}

bool NeighbourObjectVisitor::Enter(Object& object)
{
    // `Next` keeps the first fit after the object, while `Previous` overwrites its result until
    // the object comes. Without an object, `Previous` never passes it and so ends with the last
    // fit.
    if (&object == m_object)
        m_passed = true;
    else if ((m_direction == Direction::Next ? m_passed && !m_result : !m_passed) &&
             (!m_condition || m_condition(object)))
        m_result = &object;
    return true;
}

static Object* FindNeighbour(CZeltoDoc& document, const Object* object, NeighbourObjectVisitor::Direction direction,
                             const NeighbourObjectVisitor::Condition& condition = {})
{
    NeighbourObjectVisitor neighbour(object, direction, condition);
    document.AcceptObjects(neighbour);
    // Going round is a second walk without an object. It can't repeat again, and with a condition
    // it may come back to the object itself.
    return neighbour.GetResult() || !object ? neighbour.GetResult()
                                            : FindNeighbour(document, nullptr, direction, condition);
}

Object* FindNext(CZeltoDoc& document, const Object* object, const NeighbourObjectVisitor::Condition& condition)
{
    return FindNeighbour(document, object, NeighbourObjectVisitor::Direction::Next, condition);
}

Object* FindPrevious(CZeltoDoc& document, const Object* object)
{
    // This is the last top-level object, even if it is a group. Going back from the first object
    // instead gives the last in tree order, which may lie inside that group.
    if (!object && document.CountTopLevelObjects() > 0)
        return document.GetObjectList().back().get();
    return FindNeighbour(document, object, NeighbourObjectVisitor::Direction::Previous);
}

/// `known` keeps what is shown many times from being walked each time.
static bool IsEndless(const Object& object, std::unordered_map<const Object*, bool>& known)
{
    if (const auto found = known.find(&object); found != known.end())
        return found->second;
    bool isEndless = object.GetType() == ObjectType::Plane;
    const auto isChildEndless = [&](const auto& child) { return IsEndless(*child, known); };
    if (const ObjectRef* reference = object.AsReference()) {
        isEndless = reference->GetTarget() && IsEndless(*reference->GetTarget(), known);
    } else if (const Group* group = object.AsGroup(); group && group->GetChildCount() > 0) {
        const auto* csg = dynamic_cast<const CSG*>(group);
        const auto& children = group->GetChildList();
        // What is taken away from the first child can't make the result larger, so the others are
        // not asked.
        if (csg && csg->GetOperation() == CsgOperation::Difference)
            isEndless = isChildEndless(children.front());
        else if (csg && csg->Cuts())
            isEndless = std::ranges::all_of(children, isChildEndless);
        else
            isEndless = std::ranges::any_of(children, isChildEndless);
    }
    // Bounded results are kept too, so a shared target is worked out once either way.
    return known[&object] = isEndless;
}

bool IsEndless(const Object& object)
{
    std::unordered_map<const Object*, bool> known;
    return IsEndless(object, known);
}

bool ReferenceFinderVisitor::Enter(Object& object)
{
    // False leaves out only what is inside. The walk still comes to the objects beside it, so the
    // test for an earlier find is made again for each of them.
    if (&object == &m_object || (!m_collect && !m_references.empty()))
        return false;
    ObjectRef* reference = object.AsReference();
    if (reference && reference->GetTarget() && reference->GetTarget()->IsWithin(m_object))
        m_references.push_back(reference);
    return true;
}

bool TextureUseVisitor::Enter(Object& object)
{
    for (std::string& name : object.GetMaterialNames())
        m_names.insert(std::move(name));
    if (object.UsesMaterial(m_material))
        m_users.push_back(&object);
    return true;
}

} // namespace zelto
