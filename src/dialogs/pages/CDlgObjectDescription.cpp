/*
 * Shows the name, type and parent of the bound object as labels. Each label has a function that
 * asks the object anew, so nothing is stored here, and the only action is the rename button, which
 * runs a command.
 */
#include "dialogs/pages/CDlgObjectDescription.h"

#include "controls/Icons.h"
#include "foundation/QtText.h"
#include "model/objects/CSG.h"

#include <QLabel>
#include <QLayout>
#include <QToolButton>

namespace zelto {

namespace {

// For a CSG object the operation says more than the type, so the text is "CSG " and the name of
// the operation.
QString LongTypeName(const BaseObject& object)
{
    if (const auto* csg = dynamic_cast<const CSG*>(&object))
        return "CSG " + ToQString(GetOperationName(csg->GetOperation()));
    return ToQString(object.GetTypeName());
}

} // namespace

CDlgObjectDescription::CDlgObjectDescription(const PageContext& context) : CDialogBase({}, context)
{
    setAccessibleName(tr("Object Description"));
    Form& form = GetForm();
    // The cast is not checked and relies on the form using a `QGridLayout`.
    static_cast<QGridLayout*>(form.layout())->setVerticalSpacing(1);
    form.Line(tr("Name:"), [&] {
        QFont bold;
        bold.setBold(true);
        form.Label("name", {}, [this] { return ToQString(Bound().GetName()); })->setFont(bold);
        // The button is enabled only where `AsObject` yields an object.
        AddCommandButton("rename", Icon("rename"), CommandId::Rename).EnabledWhen([this] {
            return Bound().AsObject() != nullptr;
        });
    });
    form.Label("type", tr("Type:"), [this] { return LongTypeName(Bound()); });
    form.Label("parent", tr("Parent:"), [this] {
        // An object without a parent leaves the text empty.
        const BaseObject* parent = Bound().GetParent();
        return parent ? ToQString(parent->GetName()) : QString();
    });
}

} // namespace zelto
