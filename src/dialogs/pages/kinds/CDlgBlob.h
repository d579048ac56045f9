#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

class Blob;

/// The page of a blob, which also turns it into a mesh and reads its components from a file.
class CDlgBlob : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgBlob(const PageContext& context);

private:
    void OnBound() override;
    /// An evaluated blob gets its new surface at once.
    void ChangeSurface(const std::function<void(Blob&)>& change);
    void ToggleEvaluation();
    void Import();
};

} // namespace zelto
