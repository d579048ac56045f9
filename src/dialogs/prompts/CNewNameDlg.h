#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

class CZeltoDoc;

/// Asks for the name of a new object.
class CNewNameDlg : public FormDialog {
    Q_OBJECT

public:
    /// OK is refused for a name that is empty or used in the document; the proposed one always passes.
    CNewNameDlg(const CZeltoDoc& document, const std::string& proposal, QWidget* parent = nullptr);

    std::string GetName() const;
};

} // namespace zelto
