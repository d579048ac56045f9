#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

/// The name, kind and parent of the selected object.
class CDlgObjectDescription : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgObjectDescription(const PageContext& context);
};

} // namespace zelto
