#pragma once

#include <sys/types.h>

#include <mutex>
#include <optional>
#include <string>
#include <vector>

namespace zelto {

/// A program that runs no longer than the thread that started it. Unlike a `QProcess` it can be
/// signalled from another thread, and never waits for its output to be read.
class ChildProcess {
public:
    ChildProcess() = default;
    ChildProcess(const ChildProcess&) = delete;
    ChildProcess& operator=(const ChildProcess&) = delete;
    ~ChildProcess();

    /// `command` begins with the program's path. It gets no input; all its output goes to `output`.
    bool Start(const std::vector<std::string>& command, const std::string& workingFolder, int output);
    /// Does nothing when the program is not running.
    void Signal(int signal);
    /// Makes all threads of the program so much nicer than the calling one, as far as the system allows.
    void LowerPriority(int steps);
    /// The exit code, or the negated signal that ended the program; nothing while it runs.
    std::optional<int> Poll();

private:
    std::mutex m_mutex; // keeps a signal from reaching another process that got the same id
    pid_t m_id = 0;
    std::optional<int> m_result;
};

} // namespace zelto
