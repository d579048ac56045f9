/*
 * Sets up a toolbar that can be moved but not torn off, with its object name as key for
 * `QMainWindow::saveState`.
 */
#include "shell/window/CMeshToolBar.h"

namespace zelto {
namespace {

constexpr QSize kIconSize(22, 22);

} // namespace

CMeshToolBar::CMeshToolBar(const QString& title, const char* name, CommandRouter& commands, QWidget* parent)
    : QToolBar(title, parent), m_commands(commands)
{
    setObjectName(name);
    setIconSize(kIconSize);
    setFloatable(false);
}

} // namespace zelto
