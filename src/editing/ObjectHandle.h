#pragma once

#include "model/ObjectLink.h"

#include <memory>

namespace zelto {

class BaseObject;

/// Names an object, a material link or a coordinate system across events, without owning it.
class ObjectHandle {
public:
    ObjectHandle() = default;
    explicit ObjectHandle(BaseObject* object);

    /// Null once it is destroyed.
    BaseObject* Get() const;

private:
    enum class Part { Itself, TextureLink, Coordinates };

    ObjectLink m_owner;
    Part m_part = Part::Itself;
    std::weak_ptr<const void> m_link; ///< The identity of a material link: its owner may have another one now.
};

} // namespace zelto
