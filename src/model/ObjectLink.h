#pragma once

#include <functional>

namespace zelto {

class Object;

/// A pointer to an object that its holder does not own. It becomes null when the object is destroyed.
class ObjectLink {
public:
    ObjectLink() = default;
    /// `onCleared` runs when the target's destruction has cleared the link; it must not touch the target.
    explicit ObjectLink(Object* target, std::function<void()> onCleared = {});
    /// A copy takes the target only: `onCleared` belongs to the holder.
    ObjectLink(const ObjectLink& other);
    ObjectLink& operator=(const ObjectLink& other);
    ~ObjectLink();

    Object* Get() const { return m_target; }
    void Set(Object* target);

    Object* operator->() const { return m_target; }
    explicit operator bool() const { return m_target != nullptr; }

private:
    friend class Object;
    void TargetDestroyed();

    Object* m_target = nullptr;
    ObjectLink* m_previous = nullptr; // the links to one object form a chain
    ObjectLink* m_next = nullptr;
    std::function<void()> m_onCleared;
};

} // namespace zelto
