/*
 * Mirrors the open scene for Qt's item views in a tree of nodes of its own. Session signals drive
 * it: closing and replacing reset everything, joining and leaving insert or remove one row with
 * all below it, and a changed name or icon refreshes one. A valid index carries a pointer to its
 * node, and a map leads from a scene object back to that node. The root stands for the invalid
 * index and has no object. Row numbers and map have to be kept in step with the child lists,
 * inside Qt's begin and end calls.
 */
#include "editing/SceneTreeModel.h"

#include "controls/ObjectIcons.h"
#include "editing/EditSession.h"
#include "foundation/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/objects/CSG.h"
#include "model/objects/Camera.h"

#include <algorithm>

namespace zelto {

/// The rows as the views know them; the scene is already a step ahead when it tells of a change.
struct SceneTreeModel::Node {
    Object* object = nullptr;
    Node* parent = nullptr;
    int row = 0;
    std::vector<std::unique_ptr<Node>> children;

    int GetChildCount() const { return static_cast<int>(children.size()); }
    // Rows before `first` are untouched by an insertion or removal there, so only the rest are
    // numbered again.
    void NumberRows(int first = 0)
    {
        for (int i = first; i < GetChildCount(); ++i)
            children[i]->row = i;
    }
};

SceneTreeModel::SceneTreeModel(EditSession& session, QObject* parent)
    : QAbstractItemModel(parent), m_session(session), m_root(std::make_unique<Node>())
{
    Fill();
    connect(&session, &EditSession::sceneClosing, this, &SceneTreeModel::Clear);
    connect(&session, &EditSession::sceneReplaced, this, &SceneTreeModel::Fill);
    connect(&session, &EditSession::objectJoined, this, &SceneTreeModel::Insert);
    connect(&session, &EditSession::objectLeaving, this, &SceneTreeModel::Remove);
    connect(&session, &EditSession::objectChanged, this, &SceneTreeModel::Refresh);
}

SceneTreeModel::~SceneTreeModel() = default;

SceneTreeModel::Node& SceneTreeModel::NodeOf(const QModelIndex& index) const
{
    return index.isValid() ? *static_cast<Node*>(index.internalPointer()) : *m_root;
}

Object* SceneTreeModel::GetObject(const QModelIndex& index) const
{
    return NodeOf(index).object;
}

// Null has no entry in the map and so gives the invalid index, which `NodeOf` takes as the root.
// `parent` and `Insert` rely on this for the top level.
QModelIndex SceneTreeModel::IndexOf(const BaseObject* object) const
{
    const auto found = m_nodes.find(object);
    return found == m_nodes.end() ? QModelIndex() : createIndex(found->second->row, 0, found->second);
}

QModelIndex SceneTreeModel::index(int row, int column, const QModelIndex& parent) const
{
    return hasIndex(row, column, parent) ? createIndex(row, column, NodeOf(parent).children[row].get()) : QModelIndex();
}

QModelIndex SceneTreeModel::parent(const QModelIndex& child) const
{
    return child.isValid() ? IndexOf(NodeOf(child).parent->object) : QModelIndex();
}

int SceneTreeModel::rowCount(const QModelIndex& parent) const
{
    return NodeOf(parent).GetChildCount();
}

int SceneTreeModel::columnCount(const QModelIndex&) const
{
    return 1;
}

QVariant SceneTreeModel::data(const QModelIndex& index, int role) const
{
    const Object* object = GetObject(index);
    if (!object)
        return {};
    switch (role) {
    case Qt::DisplayRole: return ToQString(object->GetName());
    case Qt::ToolTipRole: return ToQString(object->GetTypeName());
    case Qt::DecorationRole:
        if (const auto* csg = dynamic_cast<const CSG*>(object))
            return ObjectIcons::ForCsg(static_cast<int>(csg->GetOperation()));
        return ObjectIcons::ForType(static_cast<int>(object->GetType()));
    default: return {};
    }
}

// Builds the whole subtree and enters it in the map. The new node itself has no proper row yet:
// the caller numbers it after placing it.
std::unique_ptr<SceneTreeModel::Node> SceneTreeModel::MakeNode(Object& object, Node& parent)
{
    auto node = std::make_unique<Node>();
    node->object = &object;
    node->parent = &parent;
    m_nodes[&object] = node.get();
    if (const Group* group = object.AsGroup()) {
        for (const auto& child : group->GetChildList())
            node->children.push_back(MakeNode(*child, *node));
        node->NumberRows();
    }
    return node;
}

// Must run ahead of the erase that destroys the node with its subtree; entries left in the map
// would point to freed nodes.
void SceneTreeModel::Forget(const Node& node)
{
    m_nodes.erase(node.object);
    for (const auto& child : node.children)
        Forget(*child);
}

void SceneTreeModel::Clear()
{
    beginResetModel();
    m_nodes.clear();
    m_root->children.clear();
    endResetModel();
}

// Appends without clearing, so the root has to be empty, as it is in the constructor and after
// `Clear`.
void SceneTreeModel::Fill()
{
    beginResetModel();
    const CZeltoDoc& document = m_session.GetDocument();
    for (const auto& camera : document.GetCameraList())
        m_root->children.push_back(MakeNode(*camera, *m_root));
    for (const auto& object : document.GetObjectList())
        m_root->children.push_back(MakeNode(*object, *m_root));
    m_root->NumberRows();
    endResetModel();
}

// Cameras come first, so the row of a top-level object is its index in the object list plus the
// number of camera rows. With 2 cameras and 5 objects shown, an object appended at index 5 is
// found at once and gets row 7; one put at index 0 needs the search and gets row 2.
int SceneTreeModel::FindRow(const Object& object, const Node& parent) const
{
    const CZeltoDoc& document = m_session.GetDocument();
    if (object.GetParent() || object.GetType() == ObjectType::Camera)
        return document.IndexOf(object);

    const auto isCamera = [](const auto& node) { return node->object->GetType() == ObjectType::Camera; };
    const int cameras = static_cast<int>(std::ranges::find_if_not(parent.children, isCamera) - parent.children.begin());
    // Merging appends thousands, and searching the scene for each would take seconds.
    const int shown = parent.GetChildCount() - cameras;
    const bool isNext = shown < document.CountTopLevelObjects() && document.GetObjectList()[shown].get() == &object;
    return cameras + (isNext ? shown : document.IndexOf(object));
}

void SceneTreeModel::Insert(Object* object)
{
    if (object->GetType() == ObjectType::BoundingBox)
        return;
    const QModelIndex parentIndex = IndexOf(object->GetParent());
    Node& parent = NodeOf(parentIndex);
    // The scene's index can lie beyond the rows shown so far, so it is held to places where the
    // vector can take an insertion.
    const int row = std::clamp(FindRow(*object, parent), 0, parent.GetChildCount());

    beginInsertRows(parentIndex, row, row);
    parent.children.insert(parent.children.begin() + row, MakeNode(*object, parent));
    parent.NumberRows(row);
    endInsertRows();
}

void SceneTreeModel::Remove(Object* object)
{
    const QModelIndex index = IndexOf(object);
    if (!index.isValid())
        return;
    Node& parent = *NodeOf(index).parent;
    beginRemoveRows(index.parent(), index.row(), index.row());
    // `index` has its own copy of the row number, so `index.row()` still holds after the node is
    // gone.
    Forget(NodeOf(index));
    parent.children.erase(parent.children.begin() + index.row());
    parent.NumberRows(index.row());
    endRemoveRows();
}

void SceneTreeModel::Refresh(BaseObject* object, Changes changes)
{
    const QModelIndex index = IndexOf(object);
    if (index.isValid() && (changes & (Change::Renamed | Change::Tree)))
        emit dataChanged(index, index);
}

} // namespace zelto
