#pragma once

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
    /// In the list's order.
    std::vector<const CTreeItem*> GetSelectedMaterials() const;
    void SelectMaterial(const std::string& name);

private:
    void LoadNextThumbnail();

    /// By row.
    std::vector<const CTreeItem*> m_materials;
    std::optional<ThumbnailFolder> m_thumbnails;
    QTimer m_loading;
    int m_nextRow = 0;
};

} // namespace zelto
