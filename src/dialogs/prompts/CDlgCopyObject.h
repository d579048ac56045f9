#pragma once

#include "controls/form/FormDialog.h"
#include "editing/structure/DuplicateOptions.h"

namespace zelto {

class Object;

/// Asks how an object is to be duplicated. It starts with the values of the last time, also when that was cancelled.
class CDlgCopyObject : public FormDialog {
    Q_OBJECT

public:
    CDlgCopyObject(const Object& object, const GlobalState& state, QWidget* parent = nullptr);

    const DuplicateOptions& GetOptions() const { return m_options; }

    void done(int result) override;

private:
    void AddStepRows(const QString& key, const QString& title, DuplicateOptions::Step& step);
    void AddOrbitRows();
    void SetOrbitAngle(int axis, double degrees);
    void ResetToDefaults();
    void KeepToWhatIsAllowed();

    DuplicateOptions m_options;
    bool m_hasParent;
    bool m_referable;
    bool m_copiesTyped = false; ///< Then the orbit no longer works their number out.
};

} // namespace zelto
