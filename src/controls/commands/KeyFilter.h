#pragma once

#include <QObject>

class QKeyEvent;
class QMainWindow;

namespace zelto {

class CommandRouter;

/// Turns the key strokes in a window into commands. Keys for typing stay with a text field that
/// has the focus, and a command's key wins over a menu's mnemonic. The window owns the filter.
class KeyFilter : public QObject {
    Q_OBJECT

public:
    KeyFilter(QMainWindow& window, CommandRouter& router);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    bool IsInWindow(const QWidget& widget) const;
    bool FilterKey(QWidget& receiver, QKeyEvent& event);

    QMainWindow& m_window;
    CommandRouter& m_router;
};

} // namespace zelto
