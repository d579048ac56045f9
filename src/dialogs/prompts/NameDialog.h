#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

class CZeltoDoc;

/// Asks for the name of an object, and stays open until the name is one that the document can give.
class NameDialog : public FormDialog {
    Q_OBJECT

public:
    /// Without the blanks around it.
    std::string GetName() const;

protected:
    /// `name` is filled in, and passes as it is.
    NameDialog(const QString& title, const QString& caption, const CZeltoDoc& document, std::string name,
               QWidget* parent);

    /// Tells the user that another object has the name.
    virtual void RefuseTakenName() = 0;

    bool IsUnchanged() const;
    bool Validate() override;

    const CZeltoDoc& m_document;

private:
    bool CheckName();

    std::string m_original;
    QLineEdit* m_field;
};

} // namespace zelto
