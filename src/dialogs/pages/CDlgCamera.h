#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

/// Where a camera stands and looks, its lens, and its stored views.
class CDlgCamera : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgCamera(const PageContext& context);

private:
    struct Point;

    void AddPointRows(const Point& point);
    void AddLensRows();
    void AddPresetRows();
    void StopFollowing(const Point& point);
    void UsePreset(int number);

    CNumericEdit* m_angle = nullptr;
    CNumericEdit* m_aspect = nullptr;
};

} // namespace zelto
