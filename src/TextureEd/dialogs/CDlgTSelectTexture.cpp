/*
 * Lists the materials and returns the name of the chosen one. Pick runs the dialog and reads the
 * selection after it has closed: a selected row gives its text, no selection an empty name. Clear
 * is therefore an ordinary acceptance with the selection emptied, while OnAssign refuses to accept
 * without a selection, which keeps the two apart. Placement and thumbnail switch are stored on
 * closing.
 */
#include "TextureEd/dialogs/CDlgTSelectTexture.h"

#include "TextureEd/EditorSettings.h"
#include "TextureEd/viewers/MaterialList.h"
#include "controls/HelpTopic.h"
#include "controls/widgets/DialogButtons.h"
#include "foundation/UserInterface.h"
#include "materials/CTextureDoc.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QPushButton>

namespace zelto {

namespace {

constexpr QSize kLeastSize(480, 300);
/// Three thumbnails by two.
constexpr QSize kFirstSize(570, 460);
constexpr const char* kPickPlacement = "AssignPlacement";
constexpr const char* kShowThumbnails = "AssignThumbs";

} // namespace

CDlgTSelectTexture::CDlgTSelectTexture(const CTextureDoc& doc, Mode mode, const std::string& preselected,
                                       UserInterface& user, QWidget* parent)
    : QDialog(parent), m_doc(doc), m_user(user), m_list(new MaterialList),
      m_showThumbnails(new QCheckBox(tr("Show as Thumbnails")))
{
    setWindowTitle(mode == Mode::Assign ? tr("Assign Material") : tr("Select Texture"));
    SetHelpTopic(*this, HelpTopic::MaterialEditor);
    m_list->setObjectName("materials");
    m_showThumbnails->setObjectName("thumbnails");
    // Set before the toggled signal is connected, so the list is filled once, by the call below,
    // which reads this box.
    m_showThumbnails->setChecked(kEditorSettings.ReadSwitch(kShowThumbnails, false));
    FillList(preselected);

    auto* buttons = new DialogButtons(QDialogButtonBox::Cancel);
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
    // Select mode has no object to take a material off, so an empty name is not offered there.
    clear->setVisible(mode == Mode::Assign);
    assign->setDefault(true);
    setMinimumSize(kLeastSize);
    resize(kFirstSize);
    // Comes after resize, so that a stored placement wins over the first size.
    kEditorSettings.RestorePlacement(kPickPlacement, *this);

    connect(m_list, &QListWidget::itemDoubleClicked, this, &CDlgTSelectTexture::OnAssign);
    // GetName is evaluated before the list is refilled, so the selection carries over to the new
    // rows.
    connect(m_showThumbnails, &QCheckBox::toggled, this, [this] { FillList(GetName()); });
    connect(buttons, &QDialogButtonBox::accepted, this, &CDlgTSelectTexture::OnAssign);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connect(clear, &QPushButton::clicked, this, [this] {
        // The selection must be empty before accept, because Pick reads it afterwards and passes
        // on the empty name.
        m_list->clearSelection();
        accept();
    });
}

void CDlgTSelectTexture::FillList(const std::string& selected)
{
    // Without a folder the list is filled with no pictures to look for.
    m_list->FillMaterialList(m_doc.GetModel(),
                             m_showThumbnails->isChecked() ? std::optional(ThumbnailFolder::Of(m_doc)) : std::nullopt);
    m_list->SelectMaterial(selected);
}

std::string CDlgTSelectTexture::GetName() const
{
    // The row's text, since a plugin may have removed its material meanwhile.
    const QList<QListWidgetItem*> selected = m_list->selectedItems();
    return selected.isEmpty() ? std::string() : selected.front()->text().toStdString();
}

void CDlgTSelectTexture::OnAssign()
{
    // A double click comes here too, as does the default button.
    if (m_list->selectedItems().isEmpty())
        m_user.Tell(tr("Please select a texture.").toStdString(), MessageIcon::Warning);
    else
        accept();
}

std::optional<std::string> CDlgTSelectTexture::Pick()
{
    return exec() == Accepted ? std::optional(GetName()) : std::nullopt;
}

void CDlgTSelectTexture::done(int result)
{
    // Stored for Cancel as well as for acceptance, and before the base class closes the window.
    kEditorSettings.SavePlacement(kPickPlacement, *this);
    kEditorSettings.SaveSwitch(kShowThumbnails, m_showThumbnails->isChecked());
    QDialog::done(result);
}

} // namespace zelto
