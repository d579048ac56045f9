#pragma once

#include "controls/form/Change.h"

#include <QAbstractItemModel>

#include <memory>
#include <unordered_map>

namespace zelto {

class BaseObject;
class EditSession;
class Object;

/// The open scene as a tree of names and icons: the cameras, then the objects with their members.
/// It follows every edit row by row, so views keep what is expanded and where they are scrolled.
class SceneTreeModel : public QAbstractItemModel {
    Q_OBJECT

public:
    explicit SceneTreeModel(EditSession& session, QObject* parent = nullptr);
    ~SceneTreeModel() override;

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
    std::unique_ptr<Node> MakeNode(Object& object, Node& parent);
    void Forget(const Node& node);
    void Clear();
    void Fill();
    /// Where an object that has just joined the scene belongs among the rows of its parent.
    int FindRow(const Object& object, const Node& parent) const;
    void Insert(Object* object);
    void Remove(Object* object);
    void Refresh(BaseObject* object, Changes changes);

    EditSession& m_session;
    std::unique_ptr<Node> m_root;
    std::unordered_map<const BaseObject*, Node*> m_nodes;
};

} // namespace zelto
