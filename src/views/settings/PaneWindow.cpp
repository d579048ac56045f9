/*
 * Ties a tool window to one pane: displayChanged reloads the form, and edits go back to the pane
 * through ChangeSettings.
 */
#include "views/settings/PaneWindow.h"

#include "controls/HelpTopic.h"
#include "views/BaseView.h"
#include "views/ViewController.h"

namespace zelto {
namespace {

constexpr int kWidthInLetters = 42; // room for the title

} // namespace

PaneWindow::PaneWindow(const QString& title, BaseView& pane)
    : FormDialog(title, &pane, QDialogButtonBox::NoButton), m_pane(pane)
{
    // Qt hides a window whose flags change, so this is done before it is first shown.
    setWindowFlags(Qt::Tool);
    SetHelpTopic(*this, HelpTopic::PaneSettings);
    GetForm().setMinimumWidth(kWidthInLetters * fontMetrics().averageCharWidth());
    GetForm().SetActive(false);
    GetForm().UseOptions(pane.GetController().GetSceneContext().state);
    connect(&pane, &BaseView::displayChanged, &GetForm(), &Form::Reload);
}

void PaneWindow::ShowInFront()
{
    show();
    raise();
    activateWindow();
}

const ViewSettings& PaneWindow::GetSettings() const
{
    return m_pane.GetSettings();
}

void PaneWindow::ChangeSettings(const std::function<void(ViewSettings&)>& change)
{
    // The change is made on a copy and handed over whole, so the pane gets one SetSettings call
    // even when several fields change.
    ViewSettings settings = GetSettings();
    change(settings);
    m_pane.SetSettings(settings);
}

} // namespace zelto
