/*
 * Picks, for a shading point, which of several overlapping image maps gives the color. The head's
 * mapping turns the point into one pair of coordinates, and the live maps are all tested against
 * that pair, so the mapping of a map behind the head has no effect. Links to deleted maps are
 * skipped in the loops until the next Add erases them.
 */
#include "renderer/textures/ImageChain.h"

namespace vextral {

ImageMap* ImageChain::FindHead() const
{
    for (const Link<ImageMap>& map : m_maps)
        if (map)
            return map.Get();
    return nullptr;
}

void ImageChain::Add(ImageMap& map)
{
    std::erase_if(m_maps, [&](const Link<ImageMap>& link) { return !link || link.Get() == &map; });
    m_maps.emplace(m_maps.begin(), &map);
}

const ImageMap* ImageChain::FindForPoint(const ShadingPoint& point) const
{
    constexpr float kLowestPriority = -10000;
    const ImageMap* head = Head();
    if (!head)
        return nullptr;
    const ImageMap::Coords coords = head->CoordsOf(point);
    const ImageMap* best = nullptr;
    // The comparison is strict, so among equal priorities the map nearest the head, which was
    // added last, wins. A priority of -10000 or less is never chosen.
    for (const Link<ImageMap>& map : m_maps)
        if (map && map->placement.priority > (best ? best->placement.priority : kLowestPriority) && map->Covers(coords))
            best = map.Get();
    return best;
}

RtColor ImageChain::Sample(const ShadingPoint& point) const
{
    const ImageMap* map = FindForPoint(point);
    return map ? map->ColorAt(Head()->CoordsOf(point)) : kWhite;
}

ImageMap::Coords ImageChain::TexCoord(const ShadingPoint& point) const
{
    const ImageMap::Coords coords = Head()->CoordsOf(point);
    if (Head()->placement.mapping == ImageMap::Mapping::SurfaceUv)
        return coords;
    const ImageMap* map = FindForPoint(point);
    return map ? map->Normalized(coords) : ImageMap::Coords{0, 0};
}

} // namespace vextral
