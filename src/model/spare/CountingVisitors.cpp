/*
 * Counts objects while a visitor walks an object tree, with `Enter` adding each object it is given
 * to the totals.
 */
#include "model/spare/CountingVisitors.h"

#include "model/Object.h"

namespace zelto {

bool TypeCountVisitor::Contains(Object& root, ObjectType type)
{
    TypeCountVisitor visitor(type);
    root.Accept(visitor);
    return visitor.GetCount() > 0;
}

bool TypeCountVisitor::Enter(Object& object)
{
    m_count += object.GetType() == m_type;
    return true;
}

bool SceneStatisticsVisitor::Enter(Object& object)
{
    ++m_objects;
    // The first kind that fits is counted. A bounding box raises only `m_objects`, so the other
    // counts need not add up to it.
    if (object.AsGroup())
        ++m_groups;
    else if (object.AsLight())
        ++m_lights;
    else if (object.GetType() != ObjectType::BoundingBox)
        ++m_primitives;
    return true;
}

} // namespace zelto
