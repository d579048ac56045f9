#pragma once

#include "views/input/PopupItemList.h"

#include <QPoint>

namespace zelto {

class BaseView;

/// The menu of a pane, with the editor's items and the present keys: how it is displayed for a click on its title,
/// else what can be done in it.
CPopupItemList BuildPaneMenu(BaseView& pane, bool titleClick, QPoint click = {});
/// The item to open the next menu on, after this command was chosen; `None` for no item.
CommandId GetPopupDefaultCommand(CommandId last);
/// Opens the menu for a right click at that point of the pane, and returns at once.
/// On the title, Ctrl shows the OpenGL settings instead, and Shift the polygon offsets.
void ShowPaneMenu(BaseView& pane, QPoint point, Qt::KeyboardModifiers keys = {});

} // namespace zelto
