#pragma once

class QMenuBar;
class QToolBar;

namespace zelto {

class CCommandToolBar;
class CommandRouter;
class CommandSet;
class ObjectKinds;

// What stands in the menus and toolbars of the main window, and in which order.

void FillMenuBar(QMenuBar& bar, CommandRouter& commands, const ObjectKinds& kinds);
void FillMainToolBar(CCommandToolBar& bar);
/// `idle` keeps its buttons, disabled, while no mesh is edited, and so its width.
void FillMeshToolBar(CCommandToolBar& bar, CommandSet& idle);
void FillObjectToolBar(QToolBar& bar, CommandRouter& commands, const ObjectKinds& kinds);

} // namespace zelto
