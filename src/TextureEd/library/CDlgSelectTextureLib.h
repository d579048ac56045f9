#pragma once

#include <QTreeWidget>

namespace zelto {

class CTextureDoc;
class MaterialEdits;
struct LibraryFolder;

/// The browser of the materials editor: the scene's materials, then the libraries in their folders. The selected row
/// and the shown document follow each other, and what has unsaved changes is bold.
class CDlgSelectTextureLib : public QTreeWidget {
    Q_OBJECT

public:
    explicit CDlgSelectTextureLib(MaterialEdits& edits, QWidget* parent = nullptr);

signals:
    /// By a click with Ctrl.
    void hideRequested();

private:
    void AddLibraryFolder(const LibraryFolder& folder, const QString& label, QTreeWidgetItem& parent);
    void ShowSelectedRow();
    void FollowDocuments();
    /// Answers whether the row, or one below it, is modified.
    bool MarkModified(QTreeWidgetItem& row);

    MaterialEdits& m_edits;
    /// Null stands for the scene.
    QHash<QTreeWidgetItem*, CTextureDoc*> m_documents;
};

} // namespace zelto
