/*
 * Runs a form inside a dialog: each opening reloads the rows, makes them fit the screen and
 * preselects a leading number, and OK closes only after the typing was taken in and `Validate`
 * agreed.
 */
#include "controls/form/FormDialog.h"

#include "controls/Keyboard.h"
#include "controls/form/ScreenRoom.h"
#include "controls/number/CFloatEdit.h"
#include "controls/widgets/DialogButtons.h"

#include <QAbstractSpinBox>
#include <QGridLayout>
#include <QLabel>

namespace zelto {

namespace {

constexpr int kPictureSize = 48;
constexpr int kDialogSpacing = 14;

/// When the dialog starts in a number field, what is typed replaces the number; it would go in front of it.
void SelectFirstNumber(QDialog& dialog)
{
    // No widget may have the focus yet; then the walk along the Tab chain finds the first one that
    // Tab could reach, and ends without a result when it is back at the dialog.
    QWidget* first = dialog.focusWidget();
    for (QWidget* next = dialog.nextInFocusChain(); !first && next != &dialog; next = next->nextInFocusChain()) {
        if (next->focusPolicy() & Qt::TabFocus && next->isEnabled() && next->isVisibleTo(&dialog))
            first = next;
    }
    if (qobject_cast<QAbstractSpinBox*>(first) || qobject_cast<CFloatEdit*>(first))
        LineEditOf(first)->selectAll();
}

} // namespace

FormDialog::FormDialog(const QString& title, QWidget* parent, QDialogButtonBox::StandardButtons buttons)
    : QDialog(parent), m_picture(new QLabel), m_form(new Form), m_buttons(new DialogButtons(buttons))
{
    setWindowTitle(title);
    auto* layout = new QGridLayout(this);
    layout->setSpacing(kDialogSpacing);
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
    // Only a change from hidden to shown counts, so calling this on an open dialog doesn't reload
    // the rows over what the user has entered.
    const bool opens = visible && !isVisible();
    if (opens) {
        m_form->Reload();
        ScrollIfTooHigh(*m_form);
        // Joining anew puts the buttons behind the rows in the order of the Tab key.
        m_buttons->setParent(nullptr);
        static_cast<QGridLayout*>(layout())->addWidget(m_buttons, 1, 1);
    }
    QDialog::setVisible(visible);
    if (opens)
        SelectFirstNumber(*this);
}

void FormDialog::accept()
{
    // The typing comes first, so that `Validate` sees the final values; if it is refused,
    // `Validate` isn't called.
    if (TakeTyping(*this) && Validate())
        QDialog::accept();
}

} // namespace zelto
