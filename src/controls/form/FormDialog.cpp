#include "controls/form/FormDialog.h"

#include "controls/Keyboard.h"

#include <QGridLayout>
#include <QLabel>

namespace zelto {

namespace {

constexpr int kPictureSize = 48;
constexpr int kSpacing = 14;

} // namespace

FormDialog::FormDialog(const QString& title, QWidget* parent, QDialogButtonBox::StandardButtons buttons)
    : QDialog(parent), m_picture(new QLabel), m_form(new Form), m_buttons(new QDialogButtonBox(buttons))
{
    setWindowTitle(title);
    auto* layout = new QGridLayout(this);
    layout->setSpacing(kSpacing);
    layout->addWidget(m_picture, 0, 0, Qt::AlignTop);
    layout->addWidget(m_form, 0, 1);
    layout->addWidget(m_buttons, 1, 1);
    layout->setColumnStretch(1, 1);
    m_picture->hide();
    connect(m_buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(m_buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
}

void FormDialog::SetPicture(const QIcon& picture)
{
    m_picture->setPixmap(picture.pixmap(QSize(kPictureSize, kPictureSize), devicePixelRatio()));
    m_picture->show();
}

void FormDialog::setVisible(bool visible)
{
    m_form->SetActive(visible);
    if (visible && !isVisible()) {
        m_form->Reload();
        // Joining anew puts the buttons behind the rows in the order of the Tab key.
        m_buttons->setParent(nullptr);
        static_cast<QGridLayout*>(layout())->addWidget(m_buttons, 1, 1);
    }
    QDialog::setVisible(visible);
}

void FormDialog::accept()
{
    CommitTyping();
    if (Validate())
        QDialog::accept();
}

} // namespace zelto
