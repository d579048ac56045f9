#pragma once

// The dialogs of the sweep edit mode, one for each kind of sweep.

#include "dialogs/pages/points/PointEditDialog.h"

namespace zelto {

class CSweepSubController;

class CDlgSweepEdit : public PointEditDialog {
    Q_OBJECT

protected:
    CDlgSweepEdit(const QString& title, const PageContext& context, CSweepSubController& mode);

    /// All rows; `addShapeRows` adds those of the kind. A profile that is open cannot be mirrored in x.
    void AddRows(bool closed, const std::function<void()>& addShapeRows);
    void AddHeights();

    /// Enter in a field goes on to the next control.
    void keyPressEvent(QKeyEvent* event) override;

private:
    void AddSplineType();
    void AddPoints();
    void AddDisplay();
    bool CanTypeCoordinate(int axis) const;

    CSweepSubController& m_mode;
};

class CDlgTransSweepEdit final : public CDlgSweepEdit {
public:
    CDlgTransSweepEdit(const PageContext& context, CSweepSubController& mode);
};

class CDlgTaperSweepEdit final : public CDlgSweepEdit {
public:
    CDlgTaperSweepEdit(const PageContext& context, CSweepSubController& mode);
};

class CDlgRotSweepEdit final : public CDlgSweepEdit {
public:
    CDlgRotSweepEdit(const PageContext& context, CSweepSubController& mode);
};

} // namespace zelto
