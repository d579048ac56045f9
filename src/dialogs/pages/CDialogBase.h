#pragma once

#include "controls/HelpTopic.h"
#include "controls/commands/CommandId.h"
#include "controls/form/CDialogBaseNoObject.h"
#include "dialogs/pages/PageContext.h"

#include <type_traits>

class QToolButton;

namespace zelto {

class BaseObject;
class UserInterface;

/// A page that edits the selected object. It is built once and bound to one object after the other.
class CDialogBase : public CDialogBaseNoObject {
    Q_OBJECT

public:
    /// Shows the object, which must be of the page's kind and selected. Without one the page does nothing.
    void Rebind(BaseObject* object);

protected:
    CDialogBase(const QString& title, const PageContext& context);

    /// Called when the page has got an object, before it is shown.
    virtual void OnBound() {}
    /// Called when it has let go of one.
    virtual void OnReleased() {}

    EditSession& GetSession() const { return m_context.session; }
    CommandTarget& GetCommands() const { return m_context.commands; }
    UserInterface& GetUser() const;
    bool IsBound() const { return m_object != nullptr; }

    template <class Kind = BaseObject>
    Kind& Bound() const
    {
        return static_cast<Kind&>(*m_object);
    }

    /// A value of whichever object is bound.
    template <class Kind, class Value, class Argument>
    Binding<std::decay_t<Value>> Field(Value (Kind::*get)() const, void (Kind::*set)(Argument)) const
    {
        return {[this, get] { return (Bound<Kind>().*get)(); },
                [this, set](const auto& value) { (Bound<Kind>().*set)(value); }};
    }

    /// An icon button that runs a command of the program.
    Form::Row<QToolButton> AddCommandButton(const QString& key, const QIcon& icon, CommandId command);
    /// For a change that may fail, and then has changed nothing and leaves the scene unmodified.
    bool TryEdit(Changes changes, const std::function<bool()>& write);

private:
    PageContext m_context;
    BaseObject* m_object = nullptr;
};

} // namespace zelto
