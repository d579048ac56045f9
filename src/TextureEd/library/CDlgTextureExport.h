#pragma once

#include <QDialog>

class QPushButton;

namespace zelto {

class MaterialEdits;
class MaterialList;

/// Writes chosen materials of the shown document into library files, until it is closed.
class CDlgTextureExport : public QDialog {
    Q_OBJECT

public:
    CDlgTextureExport(MaterialEdits& edits, QWidget* parent);

private:
    void FillList();
    void OnExport();

    MaterialEdits& m_edits;
    MaterialList* m_list;
    QPushButton* m_sort = nullptr;
    bool m_sorted = false;
};

} // namespace zelto
