/*
 * Owns its splines until it is destroyed itself, while a separate set of handles tells which are
 * still listed; only those lose their polylines in Untesselate.
 */
#include "renderer/nurbs/SplineList.h"

#include "renderer/nurbs/Spline.h"

namespace vextral {

SplineList::SplineList() = default;
SplineList::~SplineList() = default;

Spline* SplineList::Add(std::unique_ptr<Spline> spline)
{
    Spline* added = m_all.emplace_back(std::move(spline)).get();
    m_listed.insert(ToHandle(added));
    return added;
}

void SplineList::Untesselate()
{
    for (const std::unique_ptr<Spline>& spline : m_all)
        if (m_listed.contains(ToHandle(spline.get())))
            spline->polyline.clear();
}

} // namespace vextral
