#pragma once

#include "controls/lists/NameSearch.h"
#include "materials/library/Thumbnails.h"

#include <QListWidget>
#include <QTimer>

#include <optional>

namespace zelto {

class CTreeItem;

/// Lists the materials of a model with their icons or their thumbnails. These are read one for each turn of the event
/// loop, so that a long list can be used at once.
class MaterialList : public QListWidget {
    Q_OBJECT

public:
    explicit MaterialList(QWidget* parent = nullptr);

    /// Without a folder it shows icons. Fill it again when the model loses a material.
    void FillMaterialList(const CTextureModel& model, std::optional<ThumbnailFolder> thumbnails, bool sorted = true);
    /// These two in the list's order.
    const std::vector<const CTreeItem*>& GetMaterials() const { return m_materials; }
    std::vector<const CTreeItem*> GetSelectedMaterials() const;
    void SelectMaterial(const std::string& name);
    /// Those that it does not list are passed over, and need not exist any more.
    void SelectMaterials(const std::vector<const CTreeItem*>& materials);

    /// The material's row comes into view, and shows "Render..." until `EndRender` reads its thumbnail again.
    void ShowRenderOf(const CTreeItem* material);
    void EndRender();

    void keyboardSearch(const QString& letters) override { m_search.Type(letters, *this); }

private:
    void LoadThumbnail(int row);
    void LoadNextThumbnail();

    /// By row.
    std::vector<const CTreeItem*> m_materials;
    std::optional<ThumbnailFolder> m_thumbnails;
    QTimer m_loading;
    int m_nextRow = 0;
    std::optional<int> m_renderedRow;
    NameSearch m_search;
};

} // namespace zelto
