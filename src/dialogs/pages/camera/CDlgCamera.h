#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

class Object;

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
    void ChooseFollowed(const Point& point);
    /// Null for nothing.
    void Follow(const Point& point, Object* object);
    void UsePreset(int number);

    CNumericEdit* m_angle = nullptr;
    CNumericEdit* m_aspect = nullptr;
};

} // namespace zelto
