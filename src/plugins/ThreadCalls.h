#pragma once

#include <QObject>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>

namespace zelto {

/// Carries calls from other threads to the GUI thread, one after the other. Nothing polls.
class ThreadCalls {
public:
    /// What becomes of a call whose time is up.
    struct Patience {
        std::chrono::milliseconds time;
        /// It is withdrawn if it has not begun, and else waited for. Otherwise it is carried out without its caller.
        bool withdraws;
        int answer;
    };

    /// Calls wait while `isBusy` says so.
    explicit ThreadCalls(std::function<bool()> isBusy);

    /// For any thread but the GUI thread.
    int Submit(std::function<int()> work, const Patience& patience);
    /// Answers "not now" to the calls that wait and to all later ones. For the GUI thread, before the last owner goes.
    void Close();

private:
    struct Call {
        std::function<int()> work;
        bool begun = false;
        std::optional<int> result{};
    };

    void PostServe();
    void Serve();
    void ServeWhenFree();
    std::shared_ptr<Call> TakeNext();

    std::mutex m_mutex; // for the next three, and the calls
    std::condition_variable m_answered;
    std::deque<std::shared_ptr<Call>> m_waiting;
    std::unique_ptr<QObject> m_receiver; // null once closed

    std::function<bool()> m_isBusy;
    std::unique_ptr<QObject> m_idleWatch;
    bool m_serving = false;
};

} // namespace zelto
