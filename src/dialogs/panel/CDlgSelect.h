#pragma once

#include "editing/browser/CTreeWindow.h"

namespace zelto {

class CommandTarget;

/// The tree of the scene that shows and changes the selection, with a menu for the selected object.
class CDlgSelect : public CTreeWindow {
    Q_OBJECT

public:
    CDlgSelect(EditSession& session, CommandTarget& commands, QWidget* parent = nullptr);

private:
    void OnRightClick(QPoint screenPoint);

    EditSession& m_session;
    CommandTarget& m_commands;
};

} // namespace zelto
