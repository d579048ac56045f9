#pragma once

namespace vextral {

class Item;

/// The untyped part of a Link: one node in its target's chain of links.
class LinkNode {
protected:
    LinkNode() = default;
    LinkNode(const LinkNode& other) { Attach(other.m_target); }
    LinkNode& operator=(const LinkNode& other);
    ~LinkNode() { Attach(nullptr); }

    void Attach(Item* target);

    Item* m_target = nullptr;

private:
    friend class Item;

    LinkNode* m_next = nullptr;
    LinkNode* m_previous = nullptr;
};

/// Whatever a caller holds a handle to. The common base lets the interface check the kind of a handle.
class Item {
public:
    Item() = default;
    /// Links keep pointing at the original.
    Item(const Item&) {}
    Item& operator=(const Item&) = delete;
    virtual ~Item();

private:
    friend class LinkNode;

    LinkNode* m_links = nullptr;
};

/// A pointer that does not own and becomes null when its target is deleted.
template <class T>
class Link : LinkNode {
public:
    Link(T* target = nullptr) { Attach(target); }

    T* Get() const { return static_cast<T*>(m_target); }
    T* operator->() const { return Get(); }
    explicit operator bool() const { return m_target != nullptr; }
};

/// The handle that a caller sees.
inline void* ToHandle(const Item* item)
{
    return const_cast<Item*>(item);
}

} // namespace vextral
