#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

/// The page of a blob, which also turns it into a mesh and reads its components from a file.
class CDlgBlob : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgBlob(const PageContext& context);

private:
    void SetResolution(int cells);
    void ToggleEvaluation();
    void Import();
};

} // namespace zelto
