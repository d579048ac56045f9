#include "povray/export/objects/ShownSizes.h"

#include "model/objects/groups/ObjectRef.h"
#include "povray/export/ExportRun.h"
#include "povray/export/objects/SetOperation.h"

#include <algorithm>

namespace zelto {

double SizeIn(const Matrix4& placement)
{
    return std::cbrt(std::abs(DotProduct(CrossProduct(placement.Row(0), placement.Row(1)), placement.Row(2))));
}

double ShownSizes::Find(const Object& object)
{
    const Range& range = FindRange(object);
    return std::max(range.smallest, range.largest / 10);
}

void ShownSizes::Range::Add(const Range& place, double factor)
{
    const double low = place.smallest * factor, high = place.largest * factor;
    if (!(low > 0) || !std::isfinite(high))
        return;
    smallest = largest > 0 ? std::min(smallest, low) : low;
    largest = std::max(largest, high);
}

const ShownSizes::Range& ShownSizes::FindRange(const Object& object)
{
    const auto [found, isNew] = m_found.try_emplace(&object);
    Range& range = found->second;
    if (!isNew)
        return range;
    const double own = SizeIn(object.GetLocalMatrix());
    const Group* parent = object.GetParentGroup();
    if (parent ? TakesPart(*parent, object) : object.IsExported())
        range.Add(parent ? FindRange(*parent) : Range{1, 1}, own);
    for (const ObjectRef* reference : m_run.GetReferencesTo(object))
        range.Add(FindRange(*reference), reference->GetNoInherit() ? 1 : own);
    return range;
}

} // namespace zelto
