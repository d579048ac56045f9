#include "dialogs/panel/CPropertyPageMainSelect.h"

#include "controls/HelpTopic.h"
#include "controls/commands/CommandTarget.h"
#include "editing/EditSession.h"
#include "editing/SceneTreeModel.h"
#include "model/Object.h"

#include <QMenu>
#include <QScopedValueRollback>
#include <QTreeView>
#include <QVBoxLayout>

namespace zelto {

namespace {

constexpr QSize kIconSize(20, 20);

} // namespace

CPropertyPageMainSelect::CPropertyPageMainSelect(EditSession& session, CommandTarget& commands, QWidget* parent)
    : QWidget(parent), m_session(session), m_commands(commands),
      m_model(new SceneTreeModel(session, SceneTreeModel::Scope::Scene, this)), m_tree(new QTreeView)
{
    SetHelpTopic(*this, HelpTopic::Select);
    // Connected before the tree's own slots: it moves its selection on when the current row goes.
    connect(m_model, &SceneTreeModel::rowsAboutToBeRemoved, this, [this] { m_following = true; });
    m_tree->setModel(m_model);
    connect(m_model, &SceneTreeModel::rowsRemoved, this, [this] {
        m_following = false;
        ShowSelection();
    });

    m_tree->setObjectName("sceneTree");
    m_tree->setHeaderHidden(true);
    m_tree->setFrameShape(QFrame::NoFrame);
    m_tree->setUniformRowHeights(true);
    m_tree->setIconSize(kIconSize);
    m_tree->setContextMenuPolicy(Qt::CustomContextMenu);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(m_tree);
    setFocusProxy(m_tree);

    connect(&session, &EditSession::selectionChanged, this, &CPropertyPageMainSelect::ShowSelection);
    connect(m_model, &SceneTreeModel::modelReset, this, &CPropertyPageMainSelect::ShowSelection);
    connect(&session, &EditSession::batchEnded, this, &CPropertyPageMainSelect::ShowSelection);
    connect(m_tree->selectionModel(), &QItemSelectionModel::selectionChanged, this, [this] {
        if (!m_following)
            Select(m_tree->selectionModel()->selectedIndexes().value(0));
    });
    connect(m_tree, &QWidget::customContextMenuRequested, this, &CPropertyPageMainSelect::ShowMenu);
    ShowSelection();
}

void CPropertyPageMainSelect::ShowSelection()
{
    const QScopedValueRollback following(m_following, true);
    const QModelIndex index = m_model->IndexOf(m_session.GetSelectedObject());
    m_tree->selectionModel()->setCurrentIndex(index, QItemSelectionModel::ClearAndSelect);
    if (index.isValid() && isVisible())
        m_tree->scrollTo(index);
}

void CPropertyPageMainSelect::showEvent(QShowEvent*)
{
    ShowSelection();
}

void CPropertyPageMainSelect::Select(const QModelIndex& index)
{
    if (Object* object = m_model->GetObject(index); object != m_session.GetSelectedObject())
        m_session.SelectObject(object);
}

void CPropertyPageMainSelect::ShowMenu(QPoint point)
{
    const QModelIndex index = m_tree->indexAt(point);
    if (!index.isValid())
        return;
    Select(index);

    auto* menu = new QMenu(this);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    const auto add = [&](const QString& text, CommandId id) {
        if (const auto state = m_commands.Query(id))
            menu->addAction(text, this, [this, id] { m_commands.Execute(id); })->setEnabled(state->enabled);
    };
    add(tr("Cut"), CommandId::Cut);
    add(tr("Copy"), CommandId::Copy);
    add(tr("Paste"), CommandId::Paste);
    menu->addSeparator();
    add(tr("Delete"), CommandId::Delete);
    menu->addSeparator();
    add(tr("Material"), CommandId::AssignMaterial);
    add(tr("Clear Material"), CommandId::RemoveMaterial);
    menu->popup(m_tree->viewport()->mapToGlobal(point));
}

} // namespace zelto
