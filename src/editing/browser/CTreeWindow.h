#pragma once

#include "controls/lists/NameSearch.h"
#include "editing/browser/SceneTreeModel.h"

#include <QTreeView>

#include <functional>

namespace zelto {

/// A tree of the scene's objects. It keeps no choice of its own: it shows as chosen what its owner answers, and tells
/// what the user does.
class CTreeWindow : public QTreeView {
    Q_OBJECT

public:
    using Chosen = std::function<const BaseObject*()>;

    CTreeWindow(EditSession& session, SceneTreeModel::Scope scope, Chosen chosen, QWidget* parent = nullptr);

    /// With `Scope::OneObject`: the top row, which is open and stays so.
    void SetRootObject(Object* object);
    void Expand(const Object& group);
    /// The owner's answer has changed. Sends no signal.
    void ShowChosen();

    void keyboardSearch(const QString& letters) override { m_search.Type(letters, *this); }
    /// The next letter begins another name.
    void EndSearch() { m_search.End(); }

signals:
    /// By the user's hand; null when no row is chosen any more.
    void objectChosen(zelto::Object* object);
    /// These follow `objectChosen`.
    void shiftClicked(zelto::Object* object);
    void steppedWithShift();
    void menuRequested(QPoint globalPoint);

protected:
    void selectionChanged(const QItemSelection& selected, const QItemSelection& deselected) override;
    void showEvent(QShowEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;

private:
    SceneTreeModel* m_model;
    Chosen m_chosen;
    bool m_following = false; ///< The chosen row is changing, but not by the user's hand.
    NameSearch m_search;
};

} // namespace zelto
