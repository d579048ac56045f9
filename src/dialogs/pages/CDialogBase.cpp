/*
 * Ties a page to the object it edits at the moment and gives it the means to run commands and make
 * edits. `Rebind` replaces the object and then brings the form up to date; the getters and setters
 * built once reach the new object through `m_object`.
 */
#include "dialogs/pages/CDialogBase.h"

#include "controls/Keyboard.h"
#include "controls/commands/CommandTable.h"
#include "controls/commands/CommandTarget.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "editing/EditSession.h"
#include "model/SceneContext.h"

namespace zelto {

namespace {

constexpr QSize kButtonIconSize(18, 18);

} // namespace

CDialogBase::CDialogBase(const QString& title, const PageContext& context)
    : CDialogBaseNoObject(title, context.session), m_context(context)
{
    GetForm().UseOptions(context.session.GetState());
    GetForm().SetActive(false);
}

void CDialogBase::Rebind(BaseObject* object)
{
    // The pointer is replaced first, so `IsBound` is already false inside `OnReleased`. Going
    // straight from one object to another calls only `OnBound`; `OnReleased` is for ending with
    // none.
    if (std::exchange(m_object, object) && !object)
        OnReleased();
    GetForm().SetActive(object != nullptr);
    if (object)
        OnBound();
    GetForm().Reload();
}

UserInterface& CDialogBase::GetUser() const
{
    return GetSession().GetContext().user;
}

Form::Row<QToolButton> CDialogBase::AddCommandButton(const QString& key, const QIcon& icon, CommandId command)
{
    // The result is used unchecked, so the command must be in the command table.
    QToolButton* button = new CCtrlBitmapButton(icon, FindCommandInfo(command)->StatusTip());
    button->setIconSize(kButtonIconSize);
    connect(button, &QToolButton::clicked, this, [this, command] {
        // Text still being typed into a field is committed first, so that the command works on the
        // object with that value.
        CommitTyping();
        m_context.commands.Execute(command);
    });
    return GetForm().Custom(key, {}, button);
}

bool CDialogBase::TryEdit(Changes changes, const std::function<bool()>& write)
{
    bool done = false;
    // The write runs inside a preview, because its success is known only afterwards. Only a
    // successful one is followed by `Edit`, whose empty body changes nothing further.
    GetSession().Preview(m_object, changes, [&] { done = write(); });
    if (done)
        GetSession().Edit(m_object, Change::Value, [] {});
    return done;
}

} // namespace zelto
