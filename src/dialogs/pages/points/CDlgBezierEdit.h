#pragma once

#include "dialogs/pages/points/PointEditDialog.h"

namespace zelto {

class CBezierSubController;

/// The dialog of the patch edit mode.
class CDlgBezierEdit final : public PointEditDialog {
    Q_OBJECT

public:
    CDlgBezierEdit(const PageContext& context, CBezierSubController& mode);

private:
    void AddSelection();
    void AddCoordinates();
    void AddDisplay();

    CBezierSubController& m_mode;
};

} // namespace zelto
