#pragma once

#include "controls/form/Change.h"

#include <functional>

namespace zelto {

/// The road by which a `Form` commits what the user entered.
class EditTarget {
public:
    virtual ~EditTarget() = default;

    /// Runs `write` and does everything that changes of these kinds need before and after.
    virtual void Edit(Changes changes, const std::function<void()>& write) = 0;

    /// Bracket a drag of a number field or slider. The edits between them are the steps of one
    /// change: the scene follows each, and together they leave at most one undo record.
    virtual void BeginLiveChange() = 0;
    virtual void EndLiveChange() = 0;
};

} // namespace zelto
