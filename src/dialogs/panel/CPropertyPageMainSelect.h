#pragma once

#include <QWidget>

class QTreeView;

namespace zelto {

class CommandTarget;
class EditSession;
class SceneTreeModel;

/// The Select tab of the tool panel: the tree of the scene, which shows and changes the selection.
class CPropertyPageMainSelect : public QWidget {
    Q_OBJECT

public:
    CPropertyPageMainSelect(EditSession& session, CommandTarget& commands, QWidget* parent = nullptr);

protected:
    void showEvent(QShowEvent* event) override;

private:
    void ShowSelection();
    void Select(const QModelIndex& index);
    void ShowMenu(QPoint point);

    EditSession& m_session;
    CommandTarget& m_commands;
    SceneTreeModel* m_model;
    QTreeView* m_tree;
    bool m_following = false; ///< The tree's selection is changing, but not by the user's hand.
};

} // namespace zelto
