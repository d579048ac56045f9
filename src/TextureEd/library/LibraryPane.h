#pragma once

#include "materials/undo/LibraryTasks.h"

#include <QWidget>

class QAction;
class QLabel;

namespace zelto {

class MaterialList;

/// One half of the library manager: a row of buttons above the materials of a library, or those of the scene.
/// A library is its own copy of the file. It is empty at first.
class LibraryPane : public QWidget {
    Q_OBJECT

public:
    enum class Side { Left, Right };

    explicit LibraryPane(Side side);
    ~LibraryPane() override;

    /// "left" or "right"
    const char* GetSideName() const { return m_side == Side::Left ? "left" : "right"; }
    /// Of what stands above the list.
    int GetHeaderHeight() const;

    void ShowScene(CTextureDoc& scene);
    void ShowLibrary(std::unique_ptr<CTextureDoc> library, const QString& label);
    /// Null while it is empty.
    CTextureDoc* GetDoc() const { return m_doc; }
    bool IsLibrary() const { return m_library != nullptr; }
    bool IsScene() const { return m_doc && !m_library; }
    /// Empty unless it shows a library.
    std::string GetLibraryPath() const;
    /// An empty path stands for the scene.
    bool Shows(const std::string& path) const;
    PaneMaterials GetMaterials() const;

    MaterialList& GetList() const { return *m_list; }
    /// The places of the selected materials at the top level, in the list's order.
    std::vector<int> CollectSelectedListMaterials() const;
    /// Fills the list again. What is left of the selection stays, and so does the part in view.
    void Refresh();
    void ShowThumbnails();

    void SetSaved();

signals:
    void newRequested();
    void openRequested();
    void saveRequested();
    void deleteRequested();
    void renderRequested(bool all);
    void renameRequested();
    void copyRequested();

private:
    QWidget* MakeButtons();
    void Show(CTextureDoc* doc, const QString& label);

    Side m_side;
    std::unique_ptr<CTextureDoc> m_library;
    CTextureDoc* m_doc = nullptr;
    QLabel* m_label;
    MaterialList* m_list;
    QAction* m_showsThumbnails = nullptr;
    QList<QAction*> m_needLibrary;
    QList<QAction*> m_needMaterials;
};

} // namespace zelto
