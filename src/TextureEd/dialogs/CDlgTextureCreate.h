#pragma once

#include "TextureEd/dialogs/NodeNameDialog.h"
#include "materials/library/Thumbnails.h"

#include <memory>

namespace zelto {

class CTreeItem;
class MaterialList;

/// Asks for the name of a new material and for what it starts as: an empty texture of some kind, or a copy from the
/// library of templates. Without that library its list is not shown.
class CDlgTextureCreate : public NodeNameDialog {
    Q_OBJECT

public:
    CDlgTextureCreate(const CTextureModel& model, const CZeltoDoc& scene, std::string templateLibrary, QWidget* parent);
    ~CDlgTextureCreate() override;

    // After OK.
    std::shared_ptr<CTreeItem> MakeMaterial() const;
    /// None for a material that is no copy.
    ThumbnailPicture ReadThumbnail() const;

private:
    void AddTemplateList();
    const CTreeItem* GetTemplate() const;
    bool Validate() override;

    const CZeltoDoc& m_scene;
    std::string m_templateLibrary;
    std::unique_ptr<CTextureModel> m_templates;
    MaterialList* m_list = nullptr;
    int m_choice = 0;
    bool m_interior = false;
};

} // namespace zelto
