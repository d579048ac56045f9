#include "TextureEd/dialogs/CDlgTSelectTexture.h"

#include "TextureEd/EditorSettings.h"
#include "TextureEd/viewers/MaterialList.h"
#include "materials/CTextureDoc.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QDialogButtonBox>
#include <QPushButton>

namespace zelto {

namespace {

constexpr QSize kLeastSize(480, 300);
/// Three thumbnails by two.
constexpr QSize kFirstSize(570, 460);
constexpr const char* kPlacement = "AssignPlacement";
constexpr const char* kShowThumbnails = "AssignThumbs";

} // namespace

CDlgTSelectTexture::CDlgTSelectTexture(const CTextureDoc& doc, Mode mode, const std::string& preselected,
                                       QWidget* parent)
    : QDialog(parent), m_doc(doc), m_list(new MaterialList), m_showThumbnails(new QCheckBox(tr("Show as Thumbnails")))
{
    setWindowTitle(mode == Mode::Assign ? tr("Assign Material") : tr("Select Texture"));
    m_list->setObjectName("materials");
    m_showThumbnails->setObjectName("thumbnails");
    m_showThumbnails->setChecked(ReadEditorSwitch(kShowThumbnails, false));
    FillList(preselected);

    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Cancel);
    QPushButton* assign =
        buttons->addButton(mode == Mode::Assign ? tr("&Assign") : tr("&Select"), QDialogButtonBox::AcceptRole);
    QPushButton* clear = buttons->addButton(tr("&Clear"), QDialogButtonBox::ActionRole);
    assign->setObjectName("assign");
    clear->setObjectName("clear");
    clear->setToolTip(tr("Take the material off the object"));

    auto* layout = new QGridLayout(this);
    layout->addWidget(m_list, 0, 0, 1, 2);
    layout->addWidget(m_showThumbnails, 1, 0);
    layout->addWidget(buttons, 1, 1);
    clear->setVisible(mode == Mode::Assign);
    assign->setDefault(true);
    setMinimumSize(kLeastSize);
    resize(kFirstSize);
    RestoreEditorPlacement(kPlacement, *this);

    const auto followSelection = [this, assign] { assign->setEnabled(!m_list->selectedItems().isEmpty()); };
    followSelection();
    connect(m_list, &QListWidget::itemSelectionChanged, this, followSelection);
    connect(m_list, &QListWidget::itemDoubleClicked, this, &QDialog::accept);
    connect(m_showThumbnails, &QCheckBox::toggled, this, [this] { FillList(GetName()); });
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connect(clear, &QPushButton::clicked, this, [this] {
        m_list->clearSelection();
        accept();
    });
}

void CDlgTSelectTexture::FillList(const std::string& selected)
{
    m_list->FillMaterialList(m_doc.GetModel(),
                             m_showThumbnails->isChecked() ? std::optional(ThumbnailFolder::Of(m_doc)) : std::nullopt);
    m_list->SelectMaterial(selected);
}

std::string CDlgTSelectTexture::GetName() const
{
    const std::vector<const CTreeItem*> selected = m_list->GetSelectedMaterials();
    return selected.empty() ? std::string() : GetItemNode(*selected.front()).GetName();
}

void CDlgTSelectTexture::done(int result)
{
    SaveEditorPlacement(kPlacement, *this);
    SaveEditorSwitch(kShowThumbnails, m_showThumbnails->isChecked());
    QDialog::done(result);
}

} // namespace zelto
