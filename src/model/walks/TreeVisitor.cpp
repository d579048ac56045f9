/*
 * Visits an object before its children, and enters a group only when `Enter` agrees.
 */
#include "model/walks/TreeVisitor.h"

#include "model/objects/groups/Group.h"

namespace zelto {

void TreeVisitor::VisitObject(Object& object)
{
    if (Enter(object) && object.AsGroup())
        object.AsGroup()->AcceptChildren(*this);
}

} // namespace zelto
