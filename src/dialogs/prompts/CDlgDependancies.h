#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

class CZeltoDoc;

/// Lists the files that a scene uses, and where they are found.
class CDlgDependancies : public FormDialog {
    Q_OBJECT

public:
    CDlgDependancies(const CZeltoDoc& scene, QWidget* parent);
};

} // namespace zelto
