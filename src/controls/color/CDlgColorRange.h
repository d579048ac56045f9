#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

/// The limits within which a page offers a color's components.
struct ColorRanges {
    double rgbMinimum = 0;
    double rgbMaximum = 1;
    double filterTransmitMinimum = 0;
    double filterTransmitMaximum = 1;
};

/// Edits those limits. A minimum may lie above its maximum.
class CDlgColorRange : public FormDialog {
    Q_OBJECT

public:
    explicit CDlgColorRange(const ColorRanges& ranges, QWidget* parent = nullptr);

    /// A limit that was changed by less than 1e-6 is the old one.
    const ColorRanges& GetRanges() const { return m_ranges; }

private:
    void AddRow(const QString& key, const QString& caption, double ColorRanges::*minimum, double ColorRanges::*maximum);

    ColorRanges m_ranges;
};

} // namespace zelto
