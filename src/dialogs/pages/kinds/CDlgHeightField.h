#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

/// The page of a height field and its image.
class CDlgHeightField : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgHeightField(const PageContext& context);

private:
    void Browse();
    void ToggleImage();
    void AdjustScale();
};

} // namespace zelto
