#pragma once

#include "dialogs/prompts/NameDialog.h"

namespace zelto {

/// Asks for another name of an object. It is accepted only with a name that is new and free; the caller renames.
class CDlgObjectChangeName : public NameDialog {
    Q_OBJECT

public:
    CDlgObjectChangeName(const CZeltoDoc& document, const std::string& oldName, QWidget* parent = nullptr);

    void done(int result) override;

protected:
    void RefuseTakenName() override;
};

} // namespace zelto
