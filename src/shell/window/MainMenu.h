#pragma once

class QMenuBar;
class QToolBar;

namespace zelto {

class CCommandToolBar;
class CommandRouter;
class ObjectKinds;

// What stands in the menus and toolbars of the main window, and in which order.

void FillMenuBar(QMenuBar& bar, CommandRouter& commands, const ObjectKinds& kinds);
void FillMainToolBar(CCommandToolBar& bar);
void FillObjectToolBar(QToolBar& bar, CommandRouter& commands, const ObjectKinds& kinds);

} // namespace zelto
