#pragma once

#include <QScrollBar>

namespace zelto {

/// A slim vertical scroll bar without arrows, for panels that have no width to spare.
class CScrollDisplay : public QScrollBar {
    Q_OBJECT

public:
    explicit CScrollDisplay(QWidget* parent = nullptr);
};

} // namespace zelto
