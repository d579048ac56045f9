#pragma once

#include <QTreeWidget>

#include <optional>

namespace zelto {

class CTextureDoc;
struct LibraryFolder;

/// Lists the scene's materials, then the libraries in their folders. A folder can't be selected.
class LibraryTree : public QTreeWidget {
    Q_OBJECT

public:
    /// The libraries outlive it. Without a scene it lists only them.
    LibraryTree(const LibraryFolder& root, const CTextureDoc* scene, QWidget* parent = nullptr);

    /// None when no row is selected; null stands for the scene.
    std::optional<CTextureDoc*> GetSelectedDocument() const;
    void SelectDocument(const CTextureDoc* library);
    void NameSceneRow(const CTextureDoc& scene);
    /// Makes what has unsaved changes bold, and the folders around it.
    void MarkModified(const CTextureDoc& scene);

protected:
    QItemSelectionModel::SelectionFlags selectionCommand(const QModelIndex& index, const QEvent* event) const override;

private:
    QTreeWidgetItem* AddLibraryFolder(const LibraryFolder& folder, const QString& label, QTreeWidgetItem& parent);
    /// Answers whether the row, or one below it, is modified.
    bool MarkModifiedBelow(QTreeWidgetItem& row, const CTextureDoc& scene);

    QHash<const QTreeWidgetItem*, CTextureDoc*> m_documents;
};

} // namespace zelto
