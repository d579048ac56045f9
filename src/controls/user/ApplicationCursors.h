#pragma once

#include <QCursor>

namespace zelto {

enum class CursorKind {
    Arrow,
    Wait,
    Hand,
    Scrollable,
    DragScrolling,
    SpinDrag,
    FirstSwatch,
    SecondSwatch,
    AddPoints,
    RemovePoints,
    TogglePoints,
    VerticalDivider,
    HorizontalDivider,
};

/// The mouse cursors of the program.
struct ApplicationCursors {
    static QCursor Get(CursorKind kind);
};

/// Shows the wait cursor while it lives.
class WaitCursor {
public:
    WaitCursor();
    ~WaitCursor();
    WaitCursor(const WaitCursor&) = delete;
    WaitCursor& operator=(const WaitCursor&) = delete;
};

/// For a question in the middle of long work, which isn't asked under its wait cursor.
class ArrowCursor {
public:
    ArrowCursor();
    ArrowCursor(const ArrowCursor&) = delete;
    ~ArrowCursor();

private:
    bool m_set;
};

} // namespace zelto
