#pragma once

#include "controls/form/Form.h"

#include <QDialog>
#include <QDialogButtonBox>

namespace zelto {

/// A modal dialog made of a `Form` above the standard buttons. Its rows edit a copy of the values, which the caller
/// reads after OK. The form is loaded when the dialog is shown.
class FormDialog : public QDialog {
    Q_OBJECT

public:
    explicit FormDialog(const QString& title, QWidget* parent = nullptr,
                        QDialogButtonBox::StandardButtons buttons = QDialogButtonBox::Ok | QDialogButtonBox::Cancel);

    Form& GetForm() { return *m_form; }
    QDialogButtonBox& GetButtons() { return *m_buttons; }
    /// Shows a picture left of the rows.
    void SetPicture(const QIcon& picture);

    void setVisible(bool visible) override;
    void accept() override;

protected:
    /// Asked at OK, after the last entry was taken in; false keeps the dialog open.
    virtual bool Validate() { return true; }

private:
    QLabel* m_picture;
    Form* m_form;
    QDialogButtonBox* m_buttons;
};

} // namespace zelto
