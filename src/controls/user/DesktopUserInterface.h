#pragma once

#include "foundation/UserInterface.h"

#include <QPointer>
#include <QWidget>

namespace zelto {

class DesktopProgress;
class StatusProgress;

/// Asks and tells the user through message boxes, dialogs and progress displays.
class DesktopUserInterface : public UserInterface {
public:
    DesktopUserInterface();
    ~DesktopUserInterface() override;

    /// The window above which questions appear; until there is one they stand alone.
    void SetMainWindow(QWidget* window);
    /// Where progress without a window of its own is shown.
    void SetStatusProgress(StatusProgress* display);

private:
    QPointer<QWidget> m_window;
};

} // namespace zelto
