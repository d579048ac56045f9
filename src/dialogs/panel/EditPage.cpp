#include "dialogs/panel/EditPage.h"

#include "dialogs/pages/CDialogBase.h"
#include "editing/CMainViewController.h"
#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "foundation/settings/Preferences.h"
#include "model/BaseObject.h"

namespace zelto {

EditPage::EditPage(const PageContext& context, std::unique_ptr<CSubController> mode) : EditPage(context, *mode)
{
    m_ownMode = std::move(mode);
}

EditPage::EditPage(const PageContext& context, CSubController& mode) : m_mode(&mode)
{
    connect(m_mode, &CSubController::changed, this, &EditPage::Reload);
    connect(&context.session, &EditSession::objectChanged, this, &EditPage::Reload);
    connect(&context.session.GetTools(), &MouseTools::changed, this, &EditPage::Reload);
    connect(&context.session.GetPreferences(), &Preferences::changed, this, &EditPage::Reload);
}

EditPage::~EditPage()
{
    if (CMainViewController* panes = m_mode->GetController())
        panes->SetSubController(panes->GetDefaultSubController());
    for (const Dialog& each : std::exchange(m_dialogs, {}))
        delete each.dialog;
}

void EditPage::AddDialog(CDialogBase* dialog, std::function<bool(const BaseObject&)> suits)
{
    dialog->setParent(widget());
    dialog->hide();
    m_dialogs.push_back({dialog, std::move(suits)});
}

void EditPage::Reload()
{
    BaseObject* object = m_mode->GetObject();
    QWidgetList shown;
    for (Dialog& each : m_dialogs) {
        BaseObject* wanted = object && (!each.suits || each.suits(*object)) ? object : nullptr;
        if (std::exchange(each.bound, wanted) != wanted)
            each.dialog->Rebind(wanted);
        else if (wanted)
            each.dialog->GetForm().Reload();
        if (wanted)
            shown << each.dialog;
    }
    // What is half typed was meant for the object that has gone.
    if (QWidget* focus = window()->focusWidget(); !object && isAncestorOf(focus))
        focus->clearFocus();
    SetDialogs(shown);
}

} // namespace zelto
