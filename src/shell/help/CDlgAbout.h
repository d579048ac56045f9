#pragma once

#include <QDialog>

#include <functional>

namespace zelto {

/// Tells what the program is and which build, and leads to the credits and the help.
class CDlgAbout : public QDialog {
    Q_OBJECT

public:
    CDlgAbout(std::function<void()> openHelp, QWidget* parent);
};

} // namespace zelto
