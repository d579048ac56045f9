#pragma once

#include <memory>
#include <unordered_set>

namespace vextral {

/// A member for the data that a shape shares with its clones, edits and all. `Shape` is a Prim with a function
/// `SharedDataChanged()`.
template <class Data, class Shape>
class SharedEdits {
public:
    SharedEdits(Shape& shape, Data data) : SharedEdits(shape, std::make_shared<Pool>(std::move(data))) {}
    SharedEdits(Shape& shape, const SharedEdits& source) : SharedEdits(shape, source.m_pool) {}
    SharedEdits(const SharedEdits&) = delete;
    SharedEdits& operator=(const SharedEdits&) = delete;
    ~SharedEdits() { m_pool->sharers.erase(&m_shape); }

    const Data& operator*() const { return m_pool->data; }
    const Data* operator->() const { return &m_pool->data; }

    /// Runs `change` on the data and then tells all sharers, in whatever scene they are.
    template <class Change>
    void Edit(Change change)
    {
        change(m_pool->data);
        for (Shape* sharer : m_pool->sharers) {
            sharer->NoteChange();
            sharer->SharedDataChanged();
        }
    }

private:
    struct Pool {
        explicit Pool(Data initial) : data(std::move(initial)) {}

        Data data;
        std::unordered_set<Shape*> sharers;
    };

    SharedEdits(Shape& shape, std::shared_ptr<Pool> pool) : m_shape(shape), m_pool(std::move(pool))
    {
        m_pool->sharers.insert(&shape);
    }

    Shape& m_shape;
    std::shared_ptr<Pool> m_pool;
};

} // namespace vextral
