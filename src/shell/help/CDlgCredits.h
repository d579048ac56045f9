#pragma once

#include <QDialog>

namespace zelto {

/// A window without a title in which the credits roll. Escape or a click closes it.
class CDlgCredits : public QDialog {
    Q_OBJECT

public:
    explicit CDlgCredits(QWidget* parent);

protected:
    void mouseReleaseEvent(QMouseEvent*) override { reject(); }
};

} // namespace zelto
