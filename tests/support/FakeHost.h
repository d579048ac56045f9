#pragma once

#include "support/TestFiles.h"
#include "support/Waiting.h"

#include <QProcess>

#include <signal.h>
#include <sys/wait.h>

#include <stdexcept>

namespace zelto::test {

/// Drives the program of tests/extension/fake_host, which has ZeltoCtrl loaded in POV-Ray's role.
class FakeHost {
public:
    explicit FakeHost(const QString& mode = "101")
    {
        m_process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        m_process.start(QString::fromStdString(BuildFile("tests/fake_host")), {mode});
        m_ready = Answer() == "ready";
    }
    ~FakeHost()
    {
        if (m_process.state() != QProcess::NotRunning)
            kill(pid_t(m_process.processId()), SIGCONT);
        Quit();
    }

    bool IsReady() const { return m_ready; }

    /// Our event loop runs until the host has done it.
    std::string Do(const std::string& command)
    {
        Begin(command);
        return Answer();
    }
    void Begin(const std::string& command) { m_process.write((command + '\n').c_str()); }
    bool HasAnswered() const { return m_process.canReadLine(); }
    std::string Answer()
    {
        if (!WaitUntil([this] { return HasAnswered() || m_process.state() == QProcess::NotRunning; }) || !HasAnswered())
            throw std::runtime_error("the fake host does not answer");
        return m_process.readLine().chopped(1).toStdString();
    }

    /// True when it ended in order.
    bool Quit()
    {
        m_process.closeWriteChannel();
        return m_process.waitForFinished(60000) && m_process.exitStatus() == QProcess::NormalExit;
    }
    void Kill()
    {
        m_process.kill();
        m_process.waitForFinished(60000);
    }
    /// Returns once all its threads stand still.
    void Freeze()
    {
        kill(pid_t(m_process.processId()), SIGSTOP);
        siginfo_t ignored;
        waitid(P_PID, id_t(m_process.processId()), &ignored, WSTOPPED);
    }
    void Thaw() { kill(pid_t(m_process.processId()), SIGCONT); }

private:
    QProcess m_process;
    bool m_ready = false;
};

} // namespace zelto::test
