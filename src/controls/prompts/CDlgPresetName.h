#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

/// Asks for the name of a radiosity preset.
class CDlgPresetName : public FormDialog {
    Q_OBJECT

public:
    explicit CDlgPresetName(QWidget* parent);

    /// As it was typed.
    std::string GetName() const;

private:
    QLineEdit* m_field;
};

} // namespace zelto
