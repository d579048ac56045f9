#include "dialogs/panel/CDlgSelect.h"

#include "controls/commands/CommandMenu.h"
#include "editing/EditSession.h"
#include "model/Object.h"

namespace zelto {

CDlgSelect::CDlgSelect(EditSession& session, CommandTarget& commands, QWidget* parent)
    : CTreeWindow(
          session, SceneTreeModel::Scope::Scene, [&session] { return session.GetSelectedObject(); }, parent),
      m_session(session), m_commands(commands)
{
    setObjectName("sceneTree");
    setFrameShape(QFrame::NoFrame);
    connect(&session, &EditSession::selectionChanged, this, &CTreeWindow::ShowChosen);
    connect(this, &CTreeWindow::objectChosen, &session, &EditSession::SelectObject);
    connect(this, &CTreeWindow::menuRequested, this, &CDlgSelect::OnRightClick);
}

void CDlgSelect::OnRightClick(QPoint screenPoint)
{
    using enum CommandId;
    m_session.SetHighlightedObject(nullptr); // the menu is about this row, not about a member
    ShowCommandMenu(*this, m_commands,
                    {{tr("Cut"), Cut},
                     {tr("Copy"), Copy},
                     {tr("Paste"), Paste},
                     {},
                     {tr("Delete"), Delete},
                     {},
                     {tr("Material"), AssignMaterial},
                     {tr("Clear Material"), RemoveMaterial}},
                    screenPoint);
}

} // namespace zelto
