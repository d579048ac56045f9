#pragma once

class QMenuBar;
class QToolBar;

namespace zelto {

class CMeshToolBar;
class CommandRouter;
class CommandSet;
class ObjectKinds;

// What stands in the menus and toolbars of the main window, and in which order.

void FillMenuBar(QMenuBar& bar, CommandRouter& commands, const ObjectKinds& kinds);
void FillMainToolBar(CMeshToolBar& bar);
/// `idle` keeps its buttons, disabled, while no mesh is edited, and so its width.
void FillMeshToolBar(CMeshToolBar& bar, CommandSet& idle);
void FillObjectToolBar(QToolBar& bar, CommandRouter& commands, const ObjectKinds& kinds);

} // namespace zelto
