/*
 * Shows a table of POV-Ray settings with their present state and a box for having each one
 * corrected. POVSetup keeps the state of every row: a click writes the tick into it, and a reload
 * carries it back to the widgets. NeedsChanges has to run before the dialog is shown, and Validate
 * then applies the ticked rows.
 */
#include "shell/render/CDlgPOVSetup.h"

#include "foundation/UserInterface.h"
#include "foundation/settings/GlobalState.h"
#include "model/SceneContext.h"
#include "povray/render/PovrayPaths.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>
#include <fmt/format.h>

namespace zelto {
namespace {

struct RowText {
    const char* key;
    const char* caption;
};

// The order must be that of POVSetup::Row, since MakeTable uses one index for both. QT_TR_NOOP
// only marks the captions; tr() translates them when the table is made.
constexpr RowText kRowTexts[POVSetup::RowCount] = {
    {"singleInstance", QT_TR_NOOP("Only single Instance allowed:")},
    {"extensions", QT_TR_NOOP("GUI Extensions enabled:")},
    {"library", QT_TR_NOOP("Zelto Communication DLL installed:")},
    {"noErrorFile", QT_TR_NOOP("Auto-Load Error File disabled:")},
    {"parseMessages", QT_TR_NOOP("Auto-Show Parse Messages enabled:")},
    {"paths", QT_TR_NOOP("I/O Restrictions allow Zelto path:")},
};

} // namespace

CDlgPOVSetup::CDlgPOVSetup(const std::string& iniPath, const SceneContext& context, QWidget* parent)
    : NoticeDialog(tr("POV-Ray Configuration"), QStyle::SP_MessageBoxInformation, parent,
                   QDialogButtonBox::Ok | QDialogButtonBox::Cancel),
      m_context(context), m_setup(iniPath, ZeltoCtrlPath(context.state), context.state.HomeFolder)
{
    AddHeading(tr("POV-Ray Configuration"));
    AddText(tr("In order for Zelto For Windows to optimally work together with  POV-Ray For Windows, the following "
               "settings need to be made"));
    GetForm().Custom("settings", {}, MakeTable());
    AddText(tr("Click on OK if you want Zelto to make these adjustments for you."));
    AddText(tr("NOTE: POV-Ray must be closed if OK is clicked."));
}

QWidget* CDlgPOVSetup::MakeTable()
{
    auto* table = new QWidget;
    auto* grid = new QGridLayout(table);
    grid->setHorizontalSpacing(fontMetrics().height());
    grid->addWidget(new QLabel(tr("Current Setting")), 0, 1);
    grid->addWidget(new QLabel(tr("Let Zelto set it?")), 0, 2);

    // Grid row 0 holds the headings, so setting 0 goes to grid row 1 and so on.
    for (int row = 0; row < POVSetup::RowCount; ++row) {
        auto* caption = new QLabel(tr(kRowTexts[row].caption));
        auto* present = new QLabel;
        auto* change = new QCheckBox;
        change->setObjectName(kRowTexts[row].key);
        change->setAccessibleName(caption->text());
        grid->addWidget(caption, row + 1, 0);
        grid->addWidget(present, row + 1, 1, Qt::AlignHCenter);
        grid->addWidget(change, row + 1, 2, Qt::AlignHCenter);

        // Refers into m_setup, so both functions below work on the state that Apply uses, and
        // nothing has to be collected at OK.
        POVSetup::RowState& state = m_setup.GetRow(POVSetup::Row(row));
        // QCheckBox sends clicked only for the user's action, so setChecked during a reload does
        // not write back.
        connect(change, &QCheckBox::clicked, this, [&state](bool ticked) { state.change = ticked; });
        GetForm().OnReload([=, &state] {
            caption->setEnabled(state.known);
            // A setting that could not be determined shows no text, neither Yes nor No.
            present->setText(!state.known ? QString() : state.right ? tr("Yes") : tr("No"));
            // Only a setting that is known to be wrong can be ticked.
            change->setEnabled(state.known && !state.right);
            change->setChecked(state.change);
        });
    }
    return table;
}

bool CDlgPOVSetup::Validate()
{
    // A failed write is told to the user, but the result is true all the same.
    if (!m_setup.Apply())
        m_context.user.Tell(fmt::format("Cannot write {}.", m_setup.GetIniPath()), MessageIcon::Error);
    return true;
}

} // namespace zelto
