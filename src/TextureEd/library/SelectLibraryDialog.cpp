#include "TextureEd/library/SelectLibraryDialog.h"

#include "TextureEd/library/LibraryTree.h"
#include "controls/widgets/DialogButtons.h"
#include "materials/CTextureDoc.h"

#include <QBoxLayout>
#include <QPushButton>

namespace zelto {

SelectLibraryDialog::SelectLibraryDialog(const std::string& rootFolder, const CTextureDoc* scene, UserInterface& user,
                                         QWidget* parent, const QString& caption, const QString& selectText)
    : QDialog(parent), m_libraries(rootFolder, user), m_tree(new LibraryTree(m_libraries.GetRoot(), scene))
{
    constexpr QSize kFirstSize(340, 400);
    setWindowTitle(caption.isEmpty() ? tr("Select texture library") : caption);
    m_tree->setObjectName("libraries");
    auto* buttons = new DialogButtons(QDialogButtonBox::Cancel);
    QPushButton* select =
        buttons->addButton(selectText.isEmpty() ? tr("&Select") : selectText, QDialogButtonBox::AcceptRole);
    select->setObjectName("select");

    auto* layout = new QVBoxLayout(this);
    layout->addWidget(m_tree);
    layout->addWidget(buttons);
    select->setDefault(true);
    resize(kFirstSize);

    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connect(m_tree, &QTreeWidget::itemDoubleClicked, this, [this](const QTreeWidgetItem* row) {
        if (row->isSelected()) // a folder only opens or closes
            accept();
    });
}

std::string SelectLibraryDialog::GetPath() const
{
    const CTextureDoc* library = m_tree->GetSelectedDocument().value_or(nullptr);
    return library ? library->GetPath() : std::string();
}

void SelectLibraryDialog::accept()
{
    if (m_tree->GetSelectedDocument())
        QDialog::accept();
}

} // namespace zelto
