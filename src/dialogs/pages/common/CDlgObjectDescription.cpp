#include "dialogs/pages/common/CDlgObjectDescription.h"

#include "controls/Icons.h"
#include "controls/widgets/Hairline.h"
#include "foundation/text/QtText.h"
#include "model/objects/groups/CSG.h"

#include <QGridLayout>
#include <QLabel>
#include <QToolButton>

namespace zelto {

namespace {

constexpr int kRowPadding = 8;

QString LongTypeName(const BaseObject& object)
{
    if (const auto* csg = dynamic_cast<const CSG*>(&object))
        return "CSG " + ToQString(GetOperationName(csg->GetOperation()));
    return ToQString(object.GetTypeName());
}

} // namespace

CDlgObjectDescription::CDlgObjectDescription(const PageContext& context) : CDialogBase({}, context)
{
    SetHelpTopic(*this, HelpTopic::Attributes);
    setAccessibleName(tr("Object Description"));
    Form& form = GetForm();
    // Three rows of one height, although only the first has a button.
    auto* rows = static_cast<QGridLayout*>(form.layout());
    rows->setVerticalSpacing(0);
    rows->setContentsMargins(rows->contentsMargins().left(), 3, rows->contentsMargins().right(), 3);
    for (int row = 0; row < 3; ++row)
        rows->setRowMinimumHeight(row, fontMetrics().height() + kRowPadding);
    form.Line(tr("Name:"), [&] {
        QFont bold;
        bold.setBold(true);
        form.Label("name", {}, [this] { return ToQString(Bound().GetName()); })->setFont(bold);
        AddCommandButton("rename", Icon("rename"), CommandId::Rename).EnabledWhen([this] {
            return Bound().AsObject() != nullptr;
        });
    });
    form.Label("type", tr("Type:"), [this] { return LongTypeName(Bound()); });
    form.Label("parent", tr("Parent:"), [this] {
        const BaseObject* parent = Bound().GetParent();
        return parent ? ToQString(parent->GetName()) : QString();
    });

    // The other pages scroll away below this line.
    layout()->addWidget(new Hairline);
}

} // namespace zelto
