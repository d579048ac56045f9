/*
 * Keeps a list of running tasks, the newest last, and asks for a redraw through `Show` when the
 * list or a visible share changes. `Step` advances the newest task, while `Set`, `Get` and `End`
 * can reach any by its number; an unknown number changes nothing.
 */
#include "foundation/Progress.h"

#include <algorithm>
#include <cstdint>

namespace zelto {

int Progress::Entry::Thousandths() const
{
    // Multiplied in 64 bits, since 3000000 steps times 1000 would overflow an `int`.
    return steps > 0 ? static_cast<int>(std::clamp<int64_t>(int64_t{done} * 1000 / steps, 0, 1000)) : 0;
}

int Progress::Begin(int steps, std::string_view text, std::string_view windowTitle)
{
    const int number = ++m_lastNumber;
    m_entries.push_back({number, steps, 0, std::string(text), std::string(windowTitle)});
    Show();
    return number;
}

void Progress::End()
{
    if (!m_entries.empty())
        End(m_entries.back().number);
}

void Progress::End(int entry)
{
    if (std::erase_if(m_entries, [entry](const Entry& candidate) { return candidate.number == entry; }) > 0)
        Show();
}

bool Progress::Step()
{
    if (!m_entries.empty())
        SetDone(m_entries.back(), m_entries.back().done + 1);
    return KeepAlive();
}

bool Progress::KeepAlive()
{
    // Polling comes first, so a cancel made during it already counts in the answer.
    Poll();
    return !IsCancelled();
}

void Progress::Set(int entry, int value)
{
    if (const auto found = std::ranges::find(m_entries, entry, &Entry::number); found != m_entries.end())
        SetDone(*found, value);
}

int Progress::Get(int entry) const
{
    const auto found = std::ranges::find(m_entries, entry, &Entry::number);
    return found != m_entries.end() ? found->done : 0;
}

void Progress::Cancel()
{
    // Marks only the tasks now in the list; the cancelled state lasts until the last marked one
    // has ended.
    for (Entry& entry : m_entries)
        entry.cancelled = true;
}

bool Progress::IsCancelled() const
{
    return std::ranges::any_of(m_entries, &Entry::cancelled);
}

void Progress::SetDone(Entry& entry, int done)
{
    const int shown = entry.Thousandths();
    entry.done = done;
    // With 10000 steps, only every tenth one redraws.
    if (entry.Thousandths() != shown)
        Show();
}

} // namespace zelto
