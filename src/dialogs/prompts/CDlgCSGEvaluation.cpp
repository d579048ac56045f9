#include "dialogs/prompts/CDlgCSGEvaluation.h"

#include <QCheckBox>
#include <QPushButton>

namespace zelto {

CDlgCSGEvaluation::CDlgCSGEvaluation(bool groupIsSelected, QWidget* parent)
    : NoticeDialog(tr("CSG Evaluation"), QStyle::SP_MessageBoxInformation, parent,
                   QDialogButtonBox::Ok | QDialogButtonBox::Cancel),
      m_onlySelected(groupIsSelected)
{
    AddText(tr("Evaluation of CSG objects may take a long time and may not lead to accurate results.\n\n"
               "It is recommended that you evaluate CSG differences and intersections only."));
    Form& form = GetForm();
    form.Gap();
    form.Check("onlyCuts", tr("Evaluate CSG &Differences and Intersesctions only"), m_onlyCuts);
    form.Check("onlySelected", tr("Only &Selected object"), m_onlySelected).EnabledWhen([groupIsSelected] {
        return groupIsSelected;
    });
    RenameButton(QDialogButtonBox::Ok, tr("&OK, Evaluate"));
    RenameButton(QDialogButtonBox::Cancel, tr("&Cancel"));
    GetButtons().button(QDialogButtonBox::Ok)->setDefault(true);
}

} // namespace zelto
