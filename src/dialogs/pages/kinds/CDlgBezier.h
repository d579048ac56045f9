#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

/// How finely POV-Ray divides a patch.
class CDlgBezier final : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgBezier(const PageContext& context);
};

} // namespace zelto
