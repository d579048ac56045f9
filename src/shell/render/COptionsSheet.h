#pragma once

#include <QDialog>

class QDialogButtonBox;

namespace zelto {

class COptPOVRayPage;
class Preferences;

/// The dialog "Rendering Options".
class COptionsSheet : public QDialog {
    Q_OBJECT

public:
    /// `cameraAspect` is the active camera's width by its height; 0 without one.
    COptionsSheet(Preferences& preferences, double cameraAspect, QWidget* parent);

    void accept() override;

signals:
    /// OK or Apply has stored the options, changed or not.
    void applied();

private:
    void Apply();

    Preferences& m_preferences;
    COptPOVRayPage* m_page;
    QDialogButtonBox* m_buttons;
};

} // namespace zelto
