/*
 * Mirrors the scene as a tree of Node objects, to which the model's indexes point, while m_nodes
 * finds the node of an object. Outside a batch, Insert, Remove and Move change one place between
 * the begin and end calls that Qt requires. During a batch Postpone sets m_stale and the rows stay
 * where they are, until CatchUp builds them anew and carries the persistent indexes over. Clear
 * and Fill reset the whole model when a scene closes or is replaced.
 */
#include "editing/browser/SceneTreeModel.h"

#include "editing/EditSession.h"
#include "editing/ObjectKinds.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "model/objects/groups/Group.h"

#include <algorithm>

namespace zelto {

/// The rows as the views know them; the scene is already a step ahead when it tells of a change.
struct SceneTreeModel::Node {
    Object* object = nullptr;
    Node* parent = nullptr;
    // Equal to the position in the parent's children; IndexOfNode relies on it.
    int row = 0;
    std::vector<std::unique_ptr<Node>> children;

    int GetChildCount() const { return static_cast<int>(children.size()); }
    void NumberRows(int first = 0)
    {
        for (int i = first; i < GetChildCount(); ++i)
            children[i]->row = i;
    }
    void Put(std::unique_ptr<Node> child, int at)
    {
        child->parent = this;
        children.insert(children.begin() + at, std::move(child));
        NumberRows(at);
    }
    std::unique_ptr<Node> Take(int at)
    {
        std::unique_ptr<Node> child = std::move(children[at]);
        children.erase(children.begin() + at);
        NumberRows(at);
        return child;
    }
};

SceneTreeModel::SceneTreeModel(EditSession& session, Scope scope, QObject* parent)
    : QAbstractItemModel(parent), m_session(session), m_scope(scope), m_root(std::make_unique<Node>())
{
    Fill();
    connect(&session, &EditSession::sceneClosing, this, &SceneTreeModel::Clear);
    connect(&session, &EditSession::sceneReplaced, this, &SceneTreeModel::Fill);
    connect(&session, &EditSession::objectJoined, this, &SceneTreeModel::Insert);
    connect(&session, &EditSession::objectLeaving, this, &SceneTreeModel::Remove);
    connect(&session, &EditSession::objectMoved, this, &SceneTreeModel::Move);
    connect(&session, &EditSession::batchEnded, this, &SceneTreeModel::CatchUp);
    connect(&session, &EditSession::objectChanged, this, &SceneTreeModel::Refresh);
}

// Defined here because unique_ptr needs the complete Node to delete it.
SceneTreeModel::~SceneTreeModel() = default;

void SceneTreeModel::SetRootObject(Object* object)
{
    if (object == m_rootObject.Get())
        return;
    m_rootObject.Set(object);
    Fill();
}

QModelIndex SceneTreeModel::IndexOfNode(const Node& node) const
{
    return node.parent ? createIndex(node.row, 0, &node) : QModelIndex();
}

SceneTreeModel::Node& SceneTreeModel::NodeOf(const QModelIndex& index) const
{
    return index.isValid() ? *static_cast<Node*>(index.internalPointer()) : *m_root;
}

Object* SceneTreeModel::GetObject(const QModelIndex& index) const
{
    return NodeOf(index).object;
}

QModelIndex SceneTreeModel::IndexOf(const BaseObject* object) const
{
    const auto found = m_nodes.find(object);
    return found == m_nodes.end() ? QModelIndex() : IndexOfNode(*found->second);
}

QModelIndex SceneTreeModel::index(int row, int column, const QModelIndex& parent) const
{
    return hasIndex(row, column, parent) ? createIndex(row, column, NodeOf(parent).children[row].get()) : QModelIndex();
}

QModelIndex SceneTreeModel::parent(const QModelIndex& child) const
{
    return child.isValid() ? IndexOfNode(*NodeOf(child).parent) : QModelIndex();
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
    case Qt::DecorationRole: return m_session.GetKinds().IconOf(*object);
    default: return {};
    }
}

// Adds the object and all its members to m_nodes, depth first. The new node's own row is left to
// the caller, through Put or NumberRows.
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

// Leaves the nodes in place but empties them, so that indexes held by views stay usable and data
// answers nothing for them. Forgetting a node a second time erases nothing, since m_nodes has no
// null key.
void SceneTreeModel::Forget(Node& node)
{
    m_nodes.erase(std::exchange(node.object, nullptr));
    for (const auto& child : node.children)
        Forget(*child);
}

void SceneTreeModel::Clear()
{
    beginResetModel();
    m_rootObject.Set(nullptr);
    m_nodes.clear();
    m_root->children.clear();
    endResetModel();
}

void SceneTreeModel::Fill()
{
    beginResetModel();
    MakeRows();
    endResetModel();
}

void SceneTreeModel::MakeRows()
{
    m_stale = false;
    m_nodes.clear();
    m_root->children.clear();
    const CZeltoDoc& document = m_session.GetDocument();
    const auto add = [this](Object& object) { m_root->children.push_back(MakeNode(object, *m_root)); };
    if (m_scope == Scope::Scene) {
        for (const auto& camera : document.GetCameraList())
            add(*camera);
        for (const auto& object : document.GetObjectList())
            add(*object);
    } else if (m_rootObject && document.IsInScene(*m_rootObject.Get())) {
        add(*m_rootObject.Get());
    }
    m_root->NumberRows();
}

bool SceneTreeModel::Postpone()
{
    // Once set, it holds until MakeRows, so no single edit is applied to rows that already lag
    // behind.
    m_stale = m_stale || m_session.IsBatching();
    return m_stale;
}

void SceneTreeModel::CatchUp()
{
    if (!m_stale)
        return;
    emit layoutAboutToBeChanged();
    // Views keep their expanded and selected rows as persistent indexes, so each is moved to the
    // new row of its object. A row emptied by Forget gives null, and its index becomes invalid.
    const QModelIndexList before = persistentIndexList();
    std::vector<const Object*> objects;
    for (const QModelIndex& index : before)
        objects.push_back(GetObject(index));

    // Views still ask about the old rows while they are told of the new ones.
    const auto oldRows = std::move(m_root->children);
    MakeRows();
    QModelIndexList after;
    for (const Object* object : objects)
        after << IndexOf(object);
    changePersistentIndexList(before, after);
    emit layoutChanged();
}

SceneTreeModel::Node* SceneTreeModel::FindParent(const Object& object) const
{
    if (!object.GetParent())
        return m_scope == Scope::Scene ? m_root.get() : nullptr;
    const auto found = m_nodes.find(object.GetParentGroup());
    return found == m_nodes.end() ? nullptr : found->second;
}

int SceneTreeModel::FindRow(const Object& object) const
{
    const CZeltoDoc& document = m_session.GetDocument();
    if (object.GetParent() || object.GetType() == ObjectType::Camera)
        return document.IndexOf(object);
    const auto isCamera = [](const auto& node) { return node->object->GetType() == ObjectType::Camera; };
    const auto& rows = m_root->children;
    // Top-level objects follow the cameras: with two camera rows, the object at index 1 belongs in
    // row 3.
    return static_cast<int>(std::ranges::find_if_not(rows, isCamera) - rows.begin()) + document.IndexOf(object);
}

void SceneTreeModel::Insert(Object* object)
{
    Node* parent = FindParent(*object);
    // The parent is looked up first, so an object that has no place here does not mark the rows
    // stale. A member of a group whose own insertion was postponed finds no parent either, but
    // m_stale is set by then.
    if (!parent || Postpone())
        return;
    const int row = std::clamp(FindRow(*object), 0, parent->GetChildCount());
    beginInsertRows(IndexOfNode(*parent), row, row);
    parent->Put(MakeNode(*object, *parent), row);
    endInsertRows();
}

void SceneTreeModel::Remove(Object* object)
{
    // Once a group around the root object leaves, no row can remain.
    if (m_rootObject && m_rootObject->IsWithin(*object))
        return Clear();
    const QModelIndex index = IndexOf(object);
    if (!index.isValid())
        return;
    Node& node = NodeOf(index);
    // The object is about to go, so its pointer is dropped at once, though its row waits for
    // CatchUp.
    if (Postpone())
        return Forget(node);
    beginRemoveRows(index.parent(), index.row(), index.row());
    Forget(node);
    // Holds the nodes until endRemoveRows has told the views.
    const auto removed = node.parent->Take(node.row);
    endRemoveRows();
}

void SceneTreeModel::Move(Object* object)
{
    const QModelIndex index = IndexOf(object);
    if ((m_rootObject && m_rootObject->IsWithin(*object)) || Postpone())
        return;
    Node* to = FindParent(*object);
    // A move into the shown tree is an insertion, one out of it a removal. With neither end shown,
    // Remove finds no row and does nothing.
    if (!index.isValid() || !to)
        return to ? Insert(object) : Remove(object);

    Node& node = NodeOf(index);
    const int row = FindRow(*object);
    // Moving row 1 to row 3 under the same parent needs gap 4, while from 3 to 1 the gap is 1.
    const int gap = to == node.parent && row > node.row ? row + 1 : row; // counted before the row is taken out
    // Qt refuses a move that changes nothing, such as row 2 to gap 2, or one into the row's own
    // members.
    if (!beginMoveRows(index.parent(), node.row, node.row, IndexOfNode(*to), gap))
        return;
    // Take runs before Put, so row counts the places without the moved node.
    to->Put(node.parent->Take(node.row), row);
    endMoveRows();
}

void SceneTreeModel::Refresh(BaseObject* object, Changes changes)
{
    const QModelIndex index = IndexOf(object);
    if (index.isValid() && (changes & (Change::Renamed | Change::Tree)) && !m_stale)
        emit dataChanged(index, index);
}

} // namespace zelto
