#pragma once

#include <sys/types.h>

#include <mutex>
#include <optional>
#include <string>
#include <vector>

namespace zelto {

class WriteLimits;

/// A program that runs no longer than the thread that started it. Unlike a `QProcess` it can be
/// signalled from another thread, and never waits for its output to be read.
class ChildProcess {
public:
    ChildProcess() = default;
    ChildProcess(const ChildProcess&) = delete;
    ChildProcess& operator=(const ChildProcess&) = delete;
    ~ChildProcess();

    struct Surroundings {
        std::string workingFolder;
        int output = -1;                      ///< For all that the program prints. It gets no input.
        const WriteLimits* limits = nullptr;  ///< None when null.
        std::vector<std::string> variables{}; ///< "NAME=value", besides those of this process.
    };

    /// `command` begins with the program's path.
    bool Start(const std::vector<std::string>& command, const Surroundings& surroundings);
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
