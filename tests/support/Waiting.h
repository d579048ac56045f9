#pragma once

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QEventLoop>
#include <QTimer>

#include <functional>

namespace zelto::test {

/// Runs the event loop until the condition holds; false after a limit that only a fault reaches.
[[nodiscard]] inline bool WaitUntil(const std::function<bool()>& holds)
{
    const QDeadlineTimer limit(std::chrono::seconds(120));
    while (!holds()) {
        if (limit.hasExpired())
            return false;
        QEventLoop loop;
        QTimer::singleShot(2, &loop, &QEventLoop::quit);
        loop.exec();
    }
    return true;
}

} // namespace zelto::test
