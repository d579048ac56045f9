#pragma once

#include "editing/undo/UndoRecord.h"

#include <deque>
#include <memory>
#include <string>

namespace zelto {

class UndoSeries;

/// The newest edits of a scene, each as one record. There is no redo.
class UndoStack {
public:
    static constexpr int kMinCapacity = 1;
    static constexpr int kMaxCapacity = 999;

    UndoStack() = default;
    ~UndoStack() { Clear(); }

    int GetCapacity() const { return m_capacity; }
    /// Drops the oldest records that no longer fit.
    void SetCapacity(int capacity);

    int GetCount() const { return static_cast<int>(m_records.size()); }
    /// The oldest first; some may no longer be valid.
    const std::deque<std::unique_ptr<UndoRecord>>& GetRecords() const { return m_records; }
    bool CanUndo() const { return GetTop() != nullptr; }
    /// The newest record that is still valid; null when there is none.
    const UndoRecord* GetTop() const;
    /// The text of the Undo menu item: the newest record's, or "Nothing to Undo".
    std::string GetMenuText() const;

    /// Drops the oldest record when the stack is full.
    void Push(std::unique_ptr<UndoRecord> record);
    /// What is pushed from here to the matching end is one step. The calls nest.
    void BeginSeries();
    void EndSeries();
    /// Takes that record off and drops the invalid ones above it; null when there is none.
    std::unique_ptr<UndoRecord> Pop();
    void FollowMaterialRename(const std::string& from, const std::string& to);
    void Clear();
    /// Differs from before after every push, pop and clearing.
    unsigned GetRevision() const { return m_revision; }

private:
    void Trim(int count);

    std::deque<std::unique_ptr<UndoRecord>> m_records; // the oldest first
    int m_capacity = 10;
    int m_openSeries = 0;
    UndoSeries* m_series = nullptr; ///< The newest record, while it takes more.
    unsigned m_revision = 0;
};

} // namespace zelto
