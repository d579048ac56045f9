#pragma once

#include <memory>
#include <span>
#include <vector>

namespace vextral {

/// An array that never changes, so that its copies can share the elements.
template <class T>
class SharedArray : public std::span<const T> {
public:
    SharedArray() = default;

    SharedArray(std::vector<T> elements)
    {
        const auto owner = std::make_shared<const std::vector<T>>(std::move(elements));
        *this = SharedArray(*owner, owner);
    }

    /// The elements last as long as `owner`.
    SharedArray(std::span<const T> elements, std::shared_ptr<const void> owner)
        : std::span<const T>(elements), m_owner(std::move(owner))
    {
    }

private:
    std::shared_ptr<const void> m_owner;
};

} // namespace vextral
