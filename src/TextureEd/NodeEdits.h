#pragma once

#include "materials/tree/CTreeItem.h"

#include <QCoreApplication>

namespace zelto {

class CTask;
class CTextureModel;
class CTreePosition;
class MaterialEdits;

/// What the user does to the shape of the shown tree, at its current item. Each call is one step of Undo.
class NodeEdits {
    Q_DECLARE_TR_FUNCTIONS(NodeEdits)

public:
    explicit NodeEdits(MaterialEdits& edits) : m_edits(edits) {}

    /// Below the current item, in the place that this has for it.
    void AppendNewItem(TreeItemPtr item, bool select) const;
    /// Below the current item, else beside it; else the user is told why not.
    void PasteBelowSelection(TreeItemPtr item) const;
    /// A texture is wrapped in a material; of anything else the user is told.
    void PasteAsTopLevel(TreeItemPtr item) const;
    /// Gives the current map entry that value, and its place by it.
    void MoveMapEntry(double value) const;
    /// What uses a material or a media follows it to its new name.
    void ChangeProperties(const std::string& name, bool mesh2) const;
    /// The task of that, for the material or media at any position. It is not run.
    std::unique_ptr<CTask> MakeRenameTask(const CTreePosition& position, std::unique_ptr<CTreeData> node) const;

private:
    CTextureModel& GetModel() const;
    void Paste(TreeItemPtr item, const CTreePosition& position) const;
    /// With the parent's switch for such an item turned on.
    void Insert(TreeItemPtr item, const CTreePosition& place, const char* title, bool select) const;

    MaterialEdits& m_edits;
};

/// The kind of the item above; `NodeKind::None` for the root.
NodeKind GetParentKind(const CTextureModel& model, const CTreePosition& position);

} // namespace zelto
