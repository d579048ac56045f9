#pragma once

#include <QDialog>

namespace zelto {

/// Tells what the program is and which build.
class CDlgAbout : public QDialog {
    Q_OBJECT

public:
    explicit CDlgAbout(QWidget* parent);
};

} // namespace zelto
