#pragma once

#include "foundation/Progress.h"

#include <QElapsedTimer>
#include <QPointer>
#include <QWidget>

namespace zelto {

class ProgressWindow;
class StatusProgress;

/// Shows running work in the status bar, or in a window. Work that is over in a moment opens no window.
class DesktopProgress : public Progress {
public:
    DesktopProgress();
    ~DesktopProgress() override;

    void SetMainWindow(QWidget* window);
    void SetStatusProgress(StatusProgress* display);

protected:
    void Show() override;
    void Poll() override;

private:
    /// The oldest entry that wants a window; null for none.
    const Entry* GetWindowEntry() const;
    void FillWindow(const Entry& entry);

    QPointer<QWidget> m_mainWindow;
    QPointer<StatusProgress> m_status;
    QPointer<ProgressWindow> m_window;
    QElapsedTimer m_sincePoll; ///< Runs while an entry wants a window.
};

} // namespace zelto
