#pragma once

#include <QObject>

namespace zelto {

class CMainFrame;

/// Lets the user save when the desktop logs out, or when a signal asks the program to end. The same signal again,
/// before the user has answered, ends it at once, unless it is that of a closed terminal.
class SessionEnd : public QObject {
    Q_OBJECT

public:
    explicit SessionEnd(CMainFrame& window);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void CatchSignals();

    CMainFrame& m_window;
    bool m_hasAsked = false; ///< For a logout, to which the user has agreed.
};

} // namespace zelto
