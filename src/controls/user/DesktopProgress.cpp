#include "controls/user/DesktopProgress.h"

#include "controls/user/ProgressWindow.h"
#include "controls/user/StatusProgress.h"
#include "foundation/text/QtText.h"

#include <QApplication>

#include <algorithm>

namespace zelto {

namespace {

// Milliseconds
constexpr int kWindowDelay = 400;
constexpr int kPollInterval = 30;

} // namespace

DesktopProgress::DesktopProgress() = default;

DesktopProgress::~DesktopProgress()
{
    delete m_window;
}

void DesktopProgress::SetMainWindow(QWidget* window)
{
    m_mainWindow = window;
}

void DesktopProgress::SetStatusProgress(StatusProgress* display)
{
    m_status = display;
}

const Progress::Entry* DesktopProgress::GetWindowEntry() const
{
    const auto entry = std::ranges::find_if(GetEntries(), [](const Entry& each) { return !each.windowTitle.empty(); });
    return entry == GetEntries().end() ? nullptr : &*entry;
}

void DesktopProgress::FillWindow(const Entry& entry)
{
    m_window->SetText(ToQString(entry.text));
    m_window->SetProgress(entry.done, entry.steps);
}

void DesktopProgress::Show()
{
    if (const Entry* entry = GetWindowEntry(); !entry) {
        delete m_window;
        m_sincePoll.invalidate();
    } else if (m_window) {
        if (!entry->cancelled)
            FillWindow(*entry);
    } else if (!m_sincePoll.isValid()) {
        m_sincePoll.start();
    }

    if (!m_status)
        return;
    if (GetEntries().empty() || !GetEntries().back().windowTitle.empty())
        m_status->ShowIdle();
    else
        m_status->ShowProgress(ToQString(GetEntries().back().text), GetEntries().back().Thousandths());
}

void DesktopProgress::Poll()
{
    const Entry* entry = GetWindowEntry();
    if (!entry || entry->cancelled || !m_sincePoll.hasExpired(m_window ? kPollInterval : kWindowDelay))
        return;
    if (!m_window) {
        QWidget* modal = QApplication::activeModalWidget();
        m_window = new ProgressWindow(ToQString(entry->windowTitle), modal ? modal : m_mainWindow.get());
        QObject::connect(m_window, &QDialog::rejected, [this] { Cancel(); });
        FillWindow(*entry);
        m_window->show();
    }
    // The window is modal: no command can start from here.
    QApplication::processEvents();
    m_sincePoll.start();
}

} // namespace zelto
