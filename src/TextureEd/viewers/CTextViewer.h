#pragma once

#include "materials/ExportContext.h"
#include "materials/tree/CTreeViewer.h"

#include <QPlainTextEdit>

namespace zelto {

class CTreeItem;

/// Shows the POV-Ray text of the material that holds the current item of a `CTextureModel`.
class CTextViewer : public QPlainTextEdit, public CTreeViewer {
    Q_OBJECT

public:
    explicit CTextViewer(FileResolver resolveFile, QWidget* parent = nullptr);

    /// Null empties it.
    void ShowItem(const CTreeItem* item);

    void OnCurrentChanged(const CTreePosition&) override { OnRefresh(); }
    void OnCurrentCleared() override { ShowItem(nullptr); }
    void OnItemInserted(const CTreePosition&) override { OnRefresh(); }
    void OnItemRemoved(const CTreePosition&) override { OnRefresh(); }
    void OnDataReplaced(const CTreePosition&) override { OnRefresh(); }
    void OnItemReplaced(const CTreePosition&) override { OnRefresh(); }
    void OnModelCleared() override { ShowItem(nullptr); }
    void OnRefresh() override;

private:
    FileResolver m_resolveFile;
    QString m_shownText;
};

} // namespace zelto
