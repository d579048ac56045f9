#include "TextureEd/dialogs/CDlgTSelectTexture.h"

#include "TextureEd/viewers/ItemLooks.h"
#include "foundation/QtText.h"
#include "materials/CTextureModel.h"

#include <QDialogButtonBox>
#include <QListWidget>
#include <QPushButton>
#include <QVBoxLayout>

namespace zelto {

namespace {

constexpr QSize kIconSize(32, 32);
constexpr QSize kFirstSize(380, 340);

} // namespace

CDlgTSelectTexture::CDlgTSelectTexture(const CTextureModel& model, Mode mode, const std::string& preselected, QWidget* parent)
    : QDialog(parent), m_list(new QListWidget)
{
    setWindowTitle(mode == Mode::Assign ? tr("Assign Material") : tr("Select Texture"));
    m_list->setObjectName("materials");
    m_list->setIconSize(kIconSize);
    for (const CTreeItem* material : model.CollectItemsOfKind(NodeKind::Material)) {
        const std::string& name = GetItemNode(*material).GetName();
        auto* row = new QListWidgetItem(GetItemIcon(*material), ToQString(name), m_list);
        if (name == preselected)
            m_list->setCurrentItem(row);
    }

    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Cancel);
    QPushButton* assign = buttons->addButton(mode == Mode::Assign ? tr("&Assign") : tr("&Select"), QDialogButtonBox::AcceptRole);
    QPushButton* clear = buttons->addButton(tr("&Clear"), QDialogButtonBox::ResetRole);
    assign->setObjectName("assign");
    clear->setObjectName("clear");
    clear->setToolTip(tr("Take the material off the object"));

    auto* layout = new QVBoxLayout(this);
    layout->addWidget(m_list);
    layout->addWidget(buttons);
    clear->setVisible(mode == Mode::Assign);
    assign->setDefault(true);
    resize(kFirstSize);

    const auto followSelection = [this, assign] { assign->setEnabled(!m_list->selectedItems().isEmpty()); };
    followSelection();
    connect(m_list, &QListWidget::itemSelectionChanged, this, followSelection);
    connect(m_list, &QListWidget::itemDoubleClicked, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connect(clear, &QPushButton::clicked, this, [this] {
        m_list->clearSelection();
        accept();
    });
}

std::string CDlgTSelectTexture::GetName() const
{
    return m_list->selectedItems().isEmpty() ? std::string() : m_list->selectedItems().front()->text().toStdString();
}

} // namespace zelto
