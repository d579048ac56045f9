#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

/// Asks by how many percent all lights are to become brighter.
class CDlgAdjustLighting : public FormDialog {
    Q_OBJECT

public:
    explicit CDlgAdjustLighting(QWidget* parent);

    /// From -50 to 100.
    double GetPercentage() const { return m_percentage; }

private:
    double m_percentage = 0;
};

} // namespace zelto
