/*
 * Lists the material libraries as a tree of folders, optionally below a row for the scene. The map
 * m_documents ties rows to documents, with null for the scene; folder rows are not in it.
 * Selecting, reading the selection and marking changes all go through this map. The scene row,
 * where there is one, must stay the first at the top level, since NameSceneRow finds it by that
 * place.
 */
#include "TextureEd/library/LibraryTree.h"

#include "controls/Icons.h"
#include "controls/ToolTip.h"
#include "controls/lists/FittingColumn.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "materials/library/MaterialLibraries.h"

namespace zelto {

namespace {

constexpr int kLibraryIndentation = 12;

void ShowFolderState(QTreeWidgetItem* folder)
{
    folder->setIcon(0, Icon(folder->isExpanded() ? "file-open" : "folder"));
}

} // namespace

LibraryTree::LibraryTree(const LibraryFolder& root, const CTextureDoc* scene, QWidget* parent) : QTreeWidget(parent)
{
    setHeaderHidden(true);
    setRootIsDecorated(false);
    setIndentation(kLibraryIndentation);
    new FittingColumn(*this);
    connect(this, &QTreeWidget::itemExpanded, this, ShowFolderState);
    connect(this, &QTreeWidget::itemCollapsed, this, ShowFolderState);
    if (scene) {
        auto* row = new QTreeWidgetItem(this);
        row->setFlags(row->flags() | Qt::ItemNeverHasChildren);
        row->setIcon(0, Icon("material"));
        m_documents.insert(row, nullptr);
        NameSceneRow(*scene);
    }
    AddLibraryFolder(root, tr(" [ Texture Library ]"), *invisibleRootItem())->setExpanded(true);
    // Without a scene this is the top folder, which can't be selected, so no document is chosen at
    // first.
    setCurrentItem(topLevelItem(0));
}

QTreeWidgetItem* LibraryTree::AddLibraryFolder(const LibraryFolder& folder, const QString& label,
                                               QTreeWidgetItem& parent)
{
    auto* folderRow = new QTreeWidgetItem(&parent, {label});
    // Enabled but not selectable: a folder can be opened and closed, but never becomes the
    // selected document.
    folderRow->setFlags(Qt::ItemIsEnabled);
    ShowFolderState(folderRow);
    for (CTextureDoc* library : folder.libraries) {
        auto* row = new QTreeWidgetItem(folderRow, {ToQString(library->GetName())});
        row->setFlags(row->flags() | Qt::ItemNeverHasChildren);
        row->setIcon(0, Icon("material-library"));
        row->setToolTip(0, ToolTipOf(ToQString(library->GetPath())));
        m_documents.insert(row, library);
    }
    for (const LibraryFolder& inner : folder.folders)
        AddLibraryFolder(inner, ToQString(inner.name), *folderRow);
    return folderRow;
}

QItemSelectionModel::SelectionFlags LibraryTree::selectionCommand(const QModelIndex& index, const QEvent*) const
{
    // A click on a folder or on empty space leaves the selection alone instead of clearing it. A
    // click with Ctrl selects like a plain one, where Qt's default would deselect a row that is
    // already selected.
    return index.flags() & Qt::ItemIsSelectable ? QItemSelectionModel::ClearAndSelect : QItemSelectionModel::NoUpdate;
}

std::optional<CTextureDoc*> LibraryTree::GetSelectedDocument() const
{
    const QList<QTreeWidgetItem*> rows = selectedItems();
    // An empty result means no selection, while a result holding null means the scene row. Callers
    // have to tell the two apart.
    return rows.isEmpty() ? std::nullopt : std::optional(m_documents.value(rows.front()));
}

void LibraryTree::SelectDocument(const CTextureDoc* library)
{
    for (auto row = m_documents.cbegin(); row != m_documents.cend(); ++row)
        if (row.value() == library)
            selectionModel()->select(indexFromItem(row.key()), QItemSelectionModel::ClearAndSelect);
}

void LibraryTree::NameSceneRow(const CTextureDoc& scene)
{
    // A scene without a name gives " < Textures in the scene >".
    const QString label =
        tr(" < Textures in %1 >").arg(scene.GetName().empty() ? tr("the scene") : ToQString(scene.GetName()));
    topLevelItem(0)->setText(0, label);
    topLevelItem(0)->setToolTip(0, ToolTipOf(label));
}

void LibraryTree::MarkModified(const CTextureDoc& scene)
{
    for (int index = 0; index < topLevelItemCount(); ++index)
        MarkModifiedBelow(*topLevelItem(index), scene);
}

bool LibraryTree::MarkModifiedBelow(QTreeWidgetItem& row, const CTextureDoc& scene)
{
    bool modified = false;
    // A null entry is the scene's row, so the scene's own state counts. Folders have no entry and
    // start as unmodified.
    if (const auto document = m_documents.find(&row); document != m_documents.end())
        modified = *document ? (*document)->IsModified() : scene.IsModified();
    for (int index = 0; index < row.childCount(); ++index)
        modified |= MarkModifiedBelow(*row.child(index), scene);
    QFont marked = font();
    marked.setBold(modified);
    row.setFont(0, marked);
    return modified;
}

} // namespace zelto
