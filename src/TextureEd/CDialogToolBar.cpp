/*
 * Sets up immovable tool bars, filled either with commands of a window or button by button with
 * functions to run.
 */
#include "TextureEd/CDialogToolBar.h"

#include "controls/Icons.h"
#include "foundation/text/QtText.h"

#include <QAction>

namespace zelto {

CDialogToolBar::CDialogToolBar()
{
    setMovable(false);
}

CDialogToolBar::CDialogToolBar(CommandRouter& commands, std::initializer_list<CommandId> ids) : CDialogToolBar()
{
    AddCommands(*this, commands, ids);
}

QAction* CDialogToolBar::AddButton(std::string_view key, std::string_view icon, const QString& tip,
                                   const std::function<void()>& run)
{
    QAction* action = addAction(Icon(icon), tip);
    QWidget& button = *widgetForAction(action);
    button.setObjectName(ToQString(key));
    button.setFocusPolicy(Qt::TabFocus);
    // The bar is the context of the connection, so Qt drops it, together with `run`, when the bar
    // is destroyed.
    connect(action, &QAction::triggered, this, run);
    return action;
}

} // namespace zelto
