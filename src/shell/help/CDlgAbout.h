#pragma once

#include <QDialog>

namespace zelto {

/// Tells what the program is and which build, and leads to the credits and the help.
class CDlgAbout : public QDialog {
    Q_OBJECT

public:
    CDlgAbout(const QString& helpPage, QWidget* parent);
};

} // namespace zelto
