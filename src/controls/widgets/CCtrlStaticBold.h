#pragma once

#include <QLabel>

namespace zelto {

/// A heading in bold italics.
class CCtrlStaticBold : public QLabel {
    Q_OBJECT

public:
    /// The font is `sizeDelta` pixels higher than the dialog's.
    CCtrlStaticBold(const QString& text, int sizeDelta, QWidget* parent = nullptr);
};

} // namespace zelto
