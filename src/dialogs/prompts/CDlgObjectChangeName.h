#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

class CZeltoDoc;

/// Asks for another name of an object. It is accepted only with a name that is new and free; the caller renames.
class CDlgObjectChangeName : public FormDialog {
    Q_OBJECT

public:
    CDlgObjectChangeName(const CZeltoDoc& document, const std::string& oldName, QWidget* parent = nullptr);

    std::string GetName() const;
};

} // namespace zelto
