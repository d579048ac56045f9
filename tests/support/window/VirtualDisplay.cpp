/*
 * Starts Xvfb as a child process, learns its display number through a pipe and points the
 * environment at it. This has to happen before the QApplication is made, which reads these
 * variables.
 */
#include "support/window/VirtualDisplay.h"

#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <stdexcept>
#include <string>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace zelto::test {

VirtualDisplay::VirtualDisplay()
{
    int ends[2];
    if (pipe(ends) != 0 || (m_server = fork()) < 0)
        throw std::runtime_error("cannot start Xvfb");
    if (m_server == 0) {
        prctl(PR_SET_PDEATHSIG, SIGTERM);
        const int nowhere = open("/dev/null", O_WRONLY);
        dup2(nowhere, STDOUT_FILENO);
        dup2(nowhere, STDERR_FILENO);
        execlp("Xvfb", "Xvfb", "-displayfd", std::to_string(ends[1]).c_str(), "-screen", "0", "1920x1200x24", "-dpi",
               "96", "-nolisten", "tcp", "-noreset", nullptr);
        // Reached when execlp fails. It skips the exit handlers copied from the parent, which then
        // reads the end of the pipe.
        _exit(1);
    }

    // The server tells its number when it is ready.
    close(ends[1]);
    // With our writing end closed, a server that dies ends the loop too, and the name stays a bare
    // ":".
    std::string display = ":";
    for (char digit; read(ends[0], &digit, 1) == 1 && digit != '\n';)
        display += digit;
    close(ends[0]);
    if (display == ":")
        throw std::runtime_error("Xvfb did not start");

    setenv("DISPLAY", display.c_str(), 1);
    setenv("QT_QPA_PLATFORM", "xcb", 1);
    unsetenv("WAYLAND_DISPLAY");
}

VirtualDisplay::~VirtualDisplay()
{
    // Xvfb can miss a signal that comes just before it waits for clients.
    do
        kill(m_server, SIGTERM);
    while (waitpid(m_server, nullptr, WNOHANG) == 0 && usleep(20'000) == 0);
}

} // namespace zelto::test
