/*
 * Runs a program by fork and execve and lets other threads signal, slow down or poll it. Start
 * sets m_id, and Poll sets it back to 0 once waitpid has collected the end, after which Signal and
 * LowerPriority do nothing. A failure between fork and execve does not show in Start but as exit
 * code 126 from Poll.
 */
#include "enginehost/render/ChildProcess.h"

#include "enginehost/render/WriteLimits.h"

#include <QDir>

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

namespace zelto {
namespace {

constexpr int kCannotExecute = 126;

// The pointers lead into the strings, which must stay unchanged until execve.
std::vector<char*> PointersTo(const std::vector<std::string>& texts)
{
    std::vector<char*> pointers;
    for (const std::string& text : texts)
        pointers.push_back(const_cast<char*>(text.c_str()));
    return pointers;
}

} // namespace

ChildProcess::~ChildProcess()
{
    if (m_id > 0) {
        kill(m_id, SIGKILL);
        waitpid(m_id, nullptr, 0);
    }
}

bool ChildProcess::Start(const std::vector<std::string>& command, const Surroundings& surroundings)
{
    // Both lists are built before the fork: in the child, a lock of the allocator may be held by a
    // thread that does not exist there.
    std::vector<char*> arguments = PointersTo(command);
    arguments.push_back(nullptr);
    std::vector<char*> variables = PointersTo(surroundings.variables); // the first of a name counts
    for (char** variable = environ; *variable; ++variable)
        variables.push_back(*variable);
    variables.push_back(nullptr);

    const std::lock_guard lock(m_mutex);
    const pid_t parent = getpid();
    const pid_t child = fork();
    if (child == 0) {
        // A blocked signal stays blocked across execve, so without this the program would ignore a
        // SIGTERM that the parent blocks.
        sigset_t none;
        sigemptyset(&none);
        sigprocmask(SIG_SETMASK, &none, nullptr);
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        // If the parent ended before prctl took effect, no signal will come; the changed parent id
        // tells of that.
        const bool ready = getppid() == parent && chdir(surroundings.workingFolder.c_str()) == 0 &&
                           dup2(open("/dev/null", O_RDONLY | O_CLOEXEC), STDIN_FILENO) >= 0 &&
                           dup2(surroundings.output, STDOUT_FILENO) >= 0 &&
                           dup2(surroundings.output, STDERR_FILENO) >= 0 &&
                           (!surroundings.limits || surroundings.limits->Apply());
        if (ready)
            execve(arguments[0], arguments.data(), variables.data());
        _exit(kCannotExecute);
    }
    m_id = child;
    m_result.reset();
    return child > 0;
}

void ChildProcess::Signal(int signal)
{
    const std::lock_guard lock(m_mutex);
    if (m_id > 0)
        kill(m_id, signal);
}

void ChildProcess::LowerPriority(int steps)
{
    const std::lock_guard lock(m_mutex);
    if (m_id <= 0)
        return;
    // Each thread has its own priority, which new ones inherit.
    const int niceness = getpriority(PRIO_PROCESS, 0) + steps;
    for (const QString& thread : QDir(QString("/proc/%1/task").arg(m_id)).entryList(QDir::Dirs | QDir::NoDotAndDotDot))
        setpriority(PRIO_PROCESS, thread.toUInt(), niceness);
}

std::optional<int> ChildProcess::Poll()
{
    const std::lock_guard lock(m_mutex);
    if (int status = 0; m_id > 0 && waitpid(m_id, &status, WNOHANG) != 0) {
        m_id = 0;
        // Exit code 3 gives 3, an end by SIGKILL gives -9.
        m_result = WIFSIGNALED(status) ? -WTERMSIG(status) : WEXITSTATUS(status);
    }
    return m_result;
}

} // namespace zelto
