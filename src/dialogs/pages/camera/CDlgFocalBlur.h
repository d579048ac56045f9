#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

/// The focal blur of a camera, with a slider that blends four levels of quality.
class CDlgFocalBlur : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgFocalBlur(const PageContext& context);

private:
    void AddQualityRows();
    void SetQuality(int position);
};

} // namespace zelto
