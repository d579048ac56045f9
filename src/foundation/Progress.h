#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace zelto {

/// The long operations that are running, as a stack. This class only counts; a derived one shows them.
class Progress {
public:
    struct Entry {
        int number = 0;
        int steps = 0; ///< Expected.
        int done = 0;
        std::string text;
        std::string windowTitle; ///< Empty: shown in the status bar, else in a window with a Cancel button.
        bool cancelled = false;

        int Thousandths() const;
    };

    virtual ~Progress() = default;

    /// Answers the entry's number.
    int Begin(int steps, std::string_view text, std::string_view windowTitle = {});
    /// Closes the newest entry, or the given one.
    void End();
    void End(int entry);

    /// Advances the newest entry. Like `KeepAlive`, false once the user has cancelled.
    bool Step();
    bool KeepAlive();
    void Set(int entry, int value);
    int Get(int entry) const;

    /// Cancels the operations that are running now; later ones start afresh.
    void Cancel();
    bool IsCancelled() const;

    /// The oldest first.
    const std::vector<Entry>& GetEntries() const { return m_entries; }

protected:
    /// An entry began or ended, or the thousandth of one changed.
    virtual void Show() {}
    /// Called at every step, so that a window can stay alive.
    virtual void Poll() {}

private:
    void SetDone(Entry& entry, int done);

    std::vector<Entry> m_entries;
    int m_lastNumber = 0;
};

/// An entry of `Progress` for as long as it lives.
class ProgressScope {
public:
    ProgressScope(Progress& progress, int steps, std::string_view text, std::string_view windowTitle = {})
        : m_progress(progress), m_entry(progress.Begin(steps, text, windowTitle))
    {
    }
    ~ProgressScope() { m_progress.End(m_entry); }
    ProgressScope(const ProgressScope&) = delete;
    ProgressScope& operator=(const ProgressScope&) = delete;

    bool Step() { return m_progress.Step(); }
    void Set(int value) { m_progress.Set(m_entry, value); }

private:
    Progress& m_progress;
    int m_entry;
};

} // namespace zelto
