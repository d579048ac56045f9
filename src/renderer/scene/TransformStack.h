#pragma once

#include "renderer/math/Transform.h"
#include "renderer/support/Item.h"

#include <deque>

namespace vextral {

/// A transform that the caller has a handle to.
struct TransformItem final : Item {
    explicit TransformItem(const Transform& value = {}) : transform(value) {}

    Transform transform;
};

/// The global transforms of a scene. The top one is applied to every object that is added.
class TransformStack {
public:
    /// Adds a copy of the top, or the identity, and returns the new number of entries.
    int Push()
    {
        m_entries.emplace_back(Top() ? Top()->transform : Transform{});
        return int(m_entries.size());
    }

    void Pop()
    {
        if (!m_entries.empty())
            m_entries.pop_back();
    }

    /// Null while the stack is empty. An entry keeps its address.
    TransformItem* Top() { return m_entries.empty() ? nullptr : &m_entries.back(); }

private:
    std::deque<TransformItem> m_entries;
};

} // namespace vextral
