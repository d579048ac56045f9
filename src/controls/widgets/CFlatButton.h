#pragma once

#include <QToolButton>

namespace zelto {

/// An icon button that is flat until the mouse is over it. Checking and auto-repeat are those of `QToolButton`.
class CFlatButton : public QToolButton {
    Q_OBJECT

public:
    /// The tip also names the button to screen readers.
    CFlatButton(const QIcon& icon, const QString& tip, QWidget* parent = nullptr);
};

} // namespace zelto
