#include "shell/window/CPropertySheetMain.h"

#include "controls/Keyboard.h"
#include "dialogs/panel/CPropertyPageMainCreate.h"
#include "dialogs/panel/CPropertyPageMainModify.h"
#include "dialogs/panel/CPropertyPageMainSelect.h"

#include <QTabBar>

namespace zelto {

CPropertySheetMain::CPropertySheetMain(EditSession& editor, CommandTarget& commands, QWidget* parent)
    : QTabWidget(parent)
{
    setObjectName("toolPanel");
    setDocumentMode(true);
    tabBar()->setExpanding(true);
    tabBar()->setFocusPolicy(Qt::NoFocus);

    AddPanelTab(new CPropertyPageMainCreate(commands), tr("Create"), CommandId::CreateTab);
    AddPanelTab(new CPropertyPageMainModify(editor, commands), tr("Modify"), CommandId::ModifyTab);
    AddPanelTab(new CPropertyPageMainSelect(editor, commands), tr("Select"), CommandId::SelectTab);
    Execute(CommandId::ModifyTab);
    connect(this, &QTabWidget::tabBarClicked, this, CommitTyping);
}

std::optional<CommandState> CPropertySheetMain::Query(CommandId id) const
{
    if (IndexOfCommand(id) < 0)
        return std::nullopt;
    return CommandState{};
}

bool CPropertySheetMain::Execute(CommandId id)
{
    const int index = IndexOfCommand(id);
    if (index < 0 || index == currentIndex())
        return false;
    CommitTyping();
    setCurrentIndex(index);
    return true;
}

int CPropertySheetMain::IndexOfCommand(CommandId id) const
{
    for (int index = 0; index < count(); ++index) {
        if (tabBar()->tabData(index).toInt() == static_cast<int>(id))
            return index;
    }
    return -1;
}

void CPropertySheetMain::AddPanelTab(QWidget* page, const QString& title, CommandId command)
{
    tabBar()->setTabData(addTab(page, title), static_cast<int>(command));
}

} // namespace zelto
