#pragma once

#include "dialogs/prompts/NameDialog.h"

namespace zelto {

/// Asks for the name of a new object.
class CNewNameDlg : public NameDialog {
    Q_OBJECT

public:
    /// OK is refused for a name that is empty or used in the document; the proposed one always passes.
    CNewNameDlg(const CZeltoDoc& document, const std::string& proposal, QWidget* parent = nullptr);

protected:
    void RefuseTakenName() override;
};

} // namespace zelto
