#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

/// Asks whether a changed scene is to be saved. `exec` answers `Rejected` when the operation must not go on.
class CNewSceneDlg : public FormDialog {
    Q_OBJECT

public:
    /// `scenePath` is empty for an untitled scene.
    CNewSceneDlg(const QString& caption, const std::string& scenePath, QWidget* parent = nullptr);

    /// After `Accepted`: save, or discard the changes.
    bool WantsSave() const { return m_save; }

private:
    bool m_save = false;
};

} // namespace zelto
