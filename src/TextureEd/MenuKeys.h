#pragma once

#include <QObject>

class QAction;
class QKeyEvent;
class QMenuBar;

namespace zelto {

/// Lets Alt with a menu's letter open that menu, also where a button or a field of the window bears the same letter.
class MenuKeys : public QObject {
public:
    explicit MenuKeys(QMenuBar& menus);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QAction* FindMenu(const QKeyEvent& key) const;

    QMenuBar& m_menus;
};

} // namespace zelto
