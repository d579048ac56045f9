#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

/// How the object takes part in photon mapping.
class CDlgObjectPhotons : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgObjectPhotons(const PageContext& context);
};

} // namespace zelto
