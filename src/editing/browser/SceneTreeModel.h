#pragma once

#include "controls/form/Change.h"
#include "model/ObjectLink.h"

#include <QAbstractItemModel>

#include <memory>
#include <unordered_map>

namespace zelto {

class BaseObject;
class EditSession;
class Object;

/// The open scene as a tree of names and icons: the cameras, then the objects with their members.
/// It follows every edit row by row, so views keep what is expanded and where they are scrolled. After a
/// batch it catches up in one step; until then the rows of objects that have left are empty.
class SceneTreeModel : public QAbstractItemModel {
    Q_OBJECT

public:
    enum class Scope { Scene, OneObject };

    explicit SceneTreeModel(EditSession& session, Scope scope = Scope::Scene, QObject* parent = nullptr);
    ~SceneTreeModel() override;

    /// With `Scope::OneObject`: the one top row. Null leaves the tree empty.
    void SetRootObject(Object* object);

    /// Null for an invalid index.
    Object* GetObject(const QModelIndex& index) const;
    /// Invalid for what has no row: null, bounds, texture links.
    QModelIndex IndexOf(const BaseObject* object) const;

    QModelIndex index(int row, int column, const QModelIndex& parent = {}) const override;
    QModelIndex parent(const QModelIndex& child) const override;
    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;

private:
    struct Node;

    Node& NodeOf(const QModelIndex& index) const;
    QModelIndex IndexOfNode(const Node& node) const;
    std::unique_ptr<Node> MakeNode(Object& object, Node& parent);
    void Forget(Node& node);
    void Clear();
    void Fill();
    void MakeRows();
    /// True during a batch, at whose end `CatchUp` follows.
    bool Postpone();
    void CatchUp();
    /// The node below which the object belongs now; null when it has no row in this tree.
    Node* FindParent(const Object& object) const;
    /// Where it belongs among the rows of that node.
    int FindRow(const Object& object) const;
    void Insert(Object* object);
    void Remove(Object* object);
    void Move(Object* object);
    void Refresh(BaseObject* object, Changes changes);

    EditSession& m_session;
    Scope m_scope;
    ObjectLink m_rootObject;
    std::unique_ptr<Node> m_root;
    std::unordered_map<const BaseObject*, Node*> m_nodes;
    bool m_stale = false;
};

} // namespace zelto
