#pragma once

#include "model/objects/groups/CSG.h"
#include "model/objects/groups/ObjectRef.h"

namespace zelto {

/// That of a plain group is a union.
inline CsgOperation OperationOf(const Group& group)
{
    const auto* csg = dynamic_cast<const CSG*>(&group);
    return csg ? csg->GetOperation() : CsgOperation::Union;
}

/// A union or a merge. The others cut.
inline bool Joins(const Group& group)
{
    return OperationOf(group) == CsgOperation::Union || OperationOf(group) == CsgOperation::Merge;
}

/// A set operation needs all its members, exported or not.
inline bool TakesPart(const Group& group, const Object& member)
{
    return member.IsExported() || group.GetType() == ObjectType::CSG;
}

/// What the member is or shows, behind all references. Null when one of them lacks its target.
inline const Object* ShownBy(const Object& member)
{
    const Object* shown = &member;
    while (shown && shown->AsReference())
        shown = shown->AsReference()->GetTarget();
    return shown;
}

inline const Group* GroupShownBy(const Object& member)
{
    const Object* shown = ShownBy(member);
    return shown ? shown->AsGroup() : nullptr;
}

} // namespace zelto
