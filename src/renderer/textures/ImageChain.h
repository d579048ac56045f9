#pragma once

#include "renderer/textures/ImageMap.h"

namespace vextral {

/// The image maps of one primitive. It does not own them; deleted ones drop out.
class ImageChain {
public:
    /// The map added last; its mapping decides for the whole chain. Null when there is none.
    ImageMap* Head() const { return m_maps.empty() ? nullptr : FindHead(); }

    /// Makes `map` the head, also when it is in the chain already.
    void Add(ImageMap& map);
    void Clear() { m_maps.clear(); }

    /// The map of the highest priority that covers the point, or null.
    const ImageMap* FindForPoint(const ShadingPoint& point) const;

    /// That map's color; opaque white outside all maps.
    RtColor Sample(const ShadingPoint& point) const;

    /// Where a device finds the point in its texture. There must be a map.
    ImageMap::Coords TexCoord(const ShadingPoint& point) const;

private:
    ImageMap* FindHead() const;

    std::vector<Link<ImageMap>> m_maps; ///< the head first
};

} // namespace vextral
