#pragma once

#include "controls/prompts/NoticeDialog.h"

namespace zelto {

/// Asks which CSG objects are to be evaluated.
class CDlgCSGEvaluation : public NoticeDialog {
    Q_OBJECT

public:
    CDlgCSGEvaluation(bool groupIsSelected, QWidget* parent);

    /// Differences and intersections, but no unions and merges.
    bool IsOnlyCuts() const { return m_onlyCuts; }
    bool IsOnlySelected() const { return m_onlySelected; }

private:
    bool m_onlyCuts = true;
    bool m_onlySelected;
};

} // namespace zelto
