#pragma once

#include "controls/form/FormDialog.h"

class QProgressBar;

namespace zelto {

class CMeshSubController;
enum class WeldTarget;

/// Asks for the radius of a weld, while the panes show what it would join. The caller ends the preview.
class CDlgWeldDistance final : public FormDialog {
    Q_OBJECT

public:
    CDlgWeldDistance(CMeshSubController& mode, WeldTarget target, QWidget* parent);

private:
    int CountPoints() const;
    void Preview(double radius);
    /// As a `WeldProgress`.
    void SetProgress(int step);

    CMeshSubController& m_mode;
    WeldTarget m_target;
    QProgressBar* m_progress;
    int m_centres = 0;
};

} // namespace zelto
