/*
 * Collects a name and a starting point for a new material, and builds the item after OK. m_choice
 * ties the parts together: it is the index of the radio button, of the row in kTextures, or
 * kFromList for a template. Validate makes sure that the name is free and that a template is
 * selected where one is needed, and MakeMaterial and ReadThumbnail rely on that.
 */
#include "TextureEd/dialogs/CDlgTextureCreate.h"

#include "TextureEd/viewers/MaterialList.h"
#include "controls/Icons.h"
#include "foundation/UserInterface.h"
#include "materials/CTexFabrik.h"
#include "materials/CTextureModel.h"
#include "materials/library/LibraryFile.h"
#include "model/CZeltoDoc.h"

#include <QCheckBox>

namespace zelto {

namespace {

// The order of the rows is that of the radio buttons, as MakeMaterial finds the kind by m_choice.
constexpr std::pair<NodeKind, const char*> kTextures[] = {
    {NodeKind::StandardTexture, QT_TR_NOOP("&Standard Texture")},
    {NodeKind::TexturemapNoisePattern, QT_TR_NOOP("&Texture Map")},
    {NodeKind::Materialmap, QT_TR_NOOP("&Material Map")},
    {NodeKind::LayeredTexture, QT_TR_NOOP("&Layered Texture")},
    {NodeKind::BlockPatternTexture, QT_TR_NOOP("&Block Pattern Texture")},
    {NodeKind::DirectCode, QT_TR_NOOP("&Direct Code Texture")},
};
// With six textures, numbered 0 to 5, this is 6, the index of the choice that is appended after
// them.
constexpr int kFromList = std::size(kTextures);
constexpr int kFirstLayers = 2;
constexpr int kListHeight = 220;

} // namespace

// The library is loaded from the member, not from the argument, which has been moved from by then.
// So m_templateLibrary must stay declared before m_templates.
CDlgTextureCreate::CDlgTextureCreate(const CTextureModel& model, const CZeltoDoc& scene, std::string templateLibrary,
                                     QWidget* parent)
    : NodeNameDialog(tr("Create Material"), model.MakeUniqueName("Material"), model, scene, parent), m_scene(scene),
      m_templateLibrary(std::move(templateLibrary)), m_templates(LoadTextureLibrary(m_templateLibrary))
{
    SetPicture(Icon("material-new"));
    QStringList choices;
    for (const auto& [kind, text] : kTextures)
        choices << tr(text);
    // Without templates this choice is missing, so m_choice cannot reach kFromList while m_list is
    // null.
    if (m_templates)
        choices << tr("&Select from List >>");
    GetForm().Radio("kind", tr("Start as:"), 2, choices, m_choice);
    if (m_templates)
        AddTemplateList();
    // A copied template brings its own children, so the box counts only for the empty textures.
    GetForm().Check("interior", tr("Interior"), m_interior).EnabledWhen([this] { return m_choice != kFromList; });
}

// Defined here, where CTextureModel is a complete type, as m_templates needs that to delete it.
CDlgTextureCreate::~CDlgTextureCreate() = default;

void CDlgTextureCreate::AddTemplateList()
{
    m_list = new MaterialList;
    m_list->FillMaterialList(*m_templates, std::nullopt, false);
    m_list->setMinimumHeight(kListHeight);
    GetForm().Custom("templates", {}, m_list);
    // Using the list also switches the radio choice to it. Two signals are needed: a press on the
    // row that is already current changes no row, and moving by keyboard is no press.
    const auto chooseList = [this] { GetForm().Commit({}, [this] { m_choice = kFromList; }); };
    connect(m_list, &QListWidget::itemPressed, this, chooseList);
    connect(m_list, &QListWidget::currentRowChanged, this, chooseList);
    connect(m_list, &QListWidget::itemDoubleClicked, this, &QDialog::accept);
}

const CTreeItem* CDlgTextureCreate::GetTemplate() const
{
    // The choice is tested first, which keeps a null m_list from being used.
    return m_choice == kFromList && !m_list->selectedItems().isEmpty() ? m_list->GetSelectedMaterials().front()
                                                                       : nullptr;
}

bool CDlgTextureCreate::Validate()
{
    if (!CheckName(false))
        return false;
    if (m_choice != kFromList || GetTemplate())
        return true;
    m_scene.GetContext().user.Tell(tr(" Pleass select a texture in list").toStdString(), MessageIcon::Warning);
    return false;
}

TreeItemPtr CDlgTextureCreate::MakeMaterial() const
{
    if (const CTreeItem* source = GetTemplate()) {
        // A clone, so that renaming it leaves the template in the library's model as it was.
        const TreeItemPtr copy = source->Clone();
        GetItemNode(*copy).SetName(GetName());
        return copy;
    }
    // Needs a validated choice: kFromList without a selected template would index past the table.
    const TreeItemPtr texture = CTexFabrik::CreateItem(kTextures[m_choice].first);
    // A layered texture starts with two standard textures below it. For any other kind the
    // condition fails at once.
    for (int layer = 0; texture->GetKind() == NodeKind::LayeredTexture && layer < kFirstLayers; ++layer)
        texture->AddChild(CTexFabrik::CreateItem(NodeKind::StandardTexture));
    const TreeItemPtr material = CTexFabrik::CreateItem(NodeKind::Material, GetName());
    material->AddChild(texture);
    if (m_interior)
        material->AddChild(CTexFabrik::CreateItem(NodeKind::Interior));
    return material;
}

ThumbnailPicture CDlgTextureCreate::ReadThumbnail() const
{
    const CTreeItem* source = GetTemplate();
    // Looks under the template's own name, not the one that the user typed for the copy.
    return source ? ThumbnailFolder::OfLibrary(m_templateLibrary).Read(GetItemNode(*source).GetName()) : std::nullopt;
}

} // namespace zelto
