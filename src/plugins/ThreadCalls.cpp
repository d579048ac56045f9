/*
 * Lets other threads run work on the GUI thread and wait for its result. Submit queues a call and
 * posts an event; Serve takes the call, runs it and wakes the waiting threads. The mutex guards
 * the queue and the calls' state, while the serving flag and the idle watch belong to the GUI
 * thread alone.
 */
#include "plugins/ThreadCalls.h"

#include "plugins/zelto_plugin.h"

#include <QAbstractEventDispatcher>

namespace zelto {

// Queued events run in the thread that made the receiver, so construct this on the GUI thread.
ThreadCalls::ThreadCalls(std::function<bool()> isBusy)
    : m_receiver(std::make_unique<QObject>()), m_isBusy(std::move(isBusy))
{
}

int ThreadCalls::Submit(std::function<int()> work, const Patience& patience)
{
    // Shared, because a caller that does not withdraw may leave before its work runs. Such work
    // must not refer to the caller's locals.
    const auto call = std::make_shared<Call>(Call{std::move(work)});
    const auto isAnswered = [&] { return call->result.has_value(); };

    std::unique_lock lock(m_mutex);
    if (!m_receiver)
        return ZELTO_ERROR_NOT_NOW;
    m_waiting.push_back(call);
    PostServe();
    if (!m_answered.wait_for(lock, patience.time, isAnswered) && patience.withdraws) {
        // Begun work may still use what the caller owns, so this wait has no time limit.
        if (call->begun)
            m_answered.wait(lock, isAnswered);
        else
            std::erase(m_waiting, call);
    }
    return call->result.value_or(patience.answer);
}

void ThreadCalls::Close()
{
    // The watch goes first, as its slot would post to the receiver destroyed below.
    m_idleWatch.reset();
    const std::scoped_lock lock(m_mutex);
    m_receiver.reset();
    for (const auto& call : std::exchange(m_waiting, {}))
        call->result = ZELTO_ERROR_NOT_NOW;
    m_answered.notify_all();
}

void ThreadCalls::PostServe()
{
    QMetaObject::invokeMethod(
        m_receiver.get(), [this] { Serve(); }, Qt::QueuedConnection);
}

/// One call for each turn of the event loop, so that a busy thread cannot starve the user.
void ThreadCalls::Serve()
{
    m_idleWatch.reset();
    if (m_serving || m_isBusy())
        return ServeWhenFree();
    const std::shared_ptr<Call> call = TakeNext();
    // A withdrawn call leaves its event behind, which then finds nothing.
    if (!call)
        return;

    // The work may run an event loop of its own, such as a dialog; the flag keeps a nested Serve
    // from starting a second call. The mutex is free meanwhile, so others can submit.
    m_serving = true;
    const int result = call->work();
    m_serving = false;

    const std::scoped_lock lock(m_mutex);
    call->result = result;
    m_answered.notify_all();
    if (!m_waiting.empty())
        PostServe();
}

/// Whatever ends a drag or a dialog passes through the event loop, so it is enough to look at the end of each turn.
void ThreadCalls::ServeWhenFree()
{
    m_idleWatch = std::make_unique<QObject>();
    const auto look = [this] {
        if (!m_serving && !m_isBusy())
            PostServe();
    };
    const QAbstractEventDispatcher* loop = QAbstractEventDispatcher::instance();
    QObject::connect(loop, &QAbstractEventDispatcher::aboutToBlock, m_idleWatch.get(), look);
    QObject::connect(loop, &QAbstractEventDispatcher::awake, m_idleWatch.get(), look);
}

std::shared_ptr<ThreadCalls::Call> ThreadCalls::TakeNext()
{
    const std::scoped_lock lock(m_mutex);
    if (m_waiting.empty())
        return nullptr;
    std::shared_ptr<Call> call = std::move(m_waiting.front());
    m_waiting.pop_front();
    // Set under the same lock as the removal, so a timed-out Submit finds the call either still
    // queued or begun.
    call->begun = true;
    return call;
}

} // namespace zelto
