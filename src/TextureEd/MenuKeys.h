#pragma once

#include <QObject>

class QAction;
class QKeyEvent;
class QMenuBar;

namespace zelto {

class CommandRouter;

/// Lets Alt with a menu's letter open that menu, also where a button or a field of the window bears the same letter.
/// The keys of commands go before it. The router owns it.
class MenuKeys : public QObject {
public:
    MenuKeys(QMenuBar& menus, CommandRouter& router);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QAction* FindMenu(const QKeyEvent& key) const;

    QMenuBar& m_menus;
    const CommandRouter& m_router;
};

} // namespace zelto
