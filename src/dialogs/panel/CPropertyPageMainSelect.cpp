#include "dialogs/panel/CPropertyPageMainSelect.h"

#include "controls/HelpTopic.h"
#include "controls/commands/CommandMenu.h"
#include "editing/EditSession.h"
#include "editing/browser/CTreeWindow.h"
#include "model/Object.h"

#include <QVBoxLayout>

namespace zelto {

CPropertyPageMainSelect::CPropertyPageMainSelect(EditSession& session, CommandTarget& commands, QWidget* parent)
    : QWidget(parent)
{
    auto* tree =
        new CTreeWindow(session, SceneTreeModel::Scope::Scene, [&session] { return session.GetSelectedObject(); });
    tree->setObjectName("sceneTree");
    tree->setFrameShape(QFrame::NoFrame);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(tree);
    setFocusProxy(tree);
    SetHelpTopic(*this, HelpTopic::Select);

    connect(&session, &EditSession::selectionChanged, tree, &CTreeWindow::ShowChosen);
    connect(tree, &CTreeWindow::objectChosen, &session, &EditSession::SelectObject);
    connect(tree, &CTreeWindow::menuRequested, this, [this, &session, &commands](QPoint point) {
        using enum CommandId;
        session.SetHighlightedObject(nullptr); // the menu is about this row, not about a member
        ShowCommandMenu(*this, commands,
                        {{tr("Cut"), Cut},
                         {tr("Copy"), Copy},
                         {tr("Paste"), Paste},
                         {},
                         {tr("Delete"), Delete},
                         {},
                         {tr("Material"), AssignMaterial},
                         {tr("Clear Material"), RemoveMaterial}},
                        point);
    });
}

} // namespace zelto
