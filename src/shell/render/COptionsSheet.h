#pragma once

#include "controls/form/Sheet.h"

namespace zelto {

class COptPOVRayPage;
class Preferences;

/// The dialog "Rendering Options".
class COptionsSheet : public Sheet {
    Q_OBJECT

public:
    /// `cameraAspect` is the active camera's width by its height; 0 without one.
    COptionsSheet(Preferences& preferences, double cameraAspect, QWidget* parent);

protected:
    void Commit() override;

private:
    Preferences& m_preferences;
    COptPOVRayPage* m_page = nullptr;
};

} // namespace zelto
