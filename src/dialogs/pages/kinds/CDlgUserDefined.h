#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

/// The page of a user-defined object: how many of its edges are drawn, and what is wrong with its description file.
class CDlgUserDefined : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgUserDefined(const PageContext& context);
};

} // namespace zelto
