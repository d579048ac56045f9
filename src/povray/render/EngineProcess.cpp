#include "povray/render/EngineProcess.h"

#include "extension/ZeltoCtrl.h"
#include "extension/link/EngineContract.h"
#include "foundation/text/QtText.h"

#include <QFileInfo>
#include <QProcess>

namespace zelto {

EngineProcess::EngineProcess() : m_process(new QProcess(this))
{
    m_process->setProcessChannelMode(QProcess::ForwardedErrorChannel);
    connect(m_process, &QProcess::finished, this, [this](int exitCode, QProcess::ExitStatus status) {
        emit ended(status == QProcess::NormalExit ? exitCode : ZLT_EXIT_FAILED,
                   m_process->readAllStandardOutput().trimmed().toStdString());
    });
}

EngineProcess::~EngineProcess()
{
    constexpr int kLimitMs = 5000;

    m_process->disconnect(this);
    m_process->closeWriteChannel();
    if (IsRunning() && !m_process->waitForFinished(kLimitMs)) {
        m_process->kill();
        m_process->waitForFinished(kLimitMs);
    }
}

bool EngineProcess::Start(const std::string& program, const std::string& workingFolder, const QStringList& arguments)
{
    if (IsRunning() && !m_process->waitForFinished(0))
        return true;
    // A missing folder is for the export to report.
    m_process->setWorkingDirectory(QFileInfo(ToQString(workingFolder)).isDir() ? ToQString(workingFolder) : QString());
    m_process->start(QFileInfo(ToQString(program)).absoluteFilePath(), QStringList{engine::kAttendOption} + arguments);
    return m_process->waitForStarted();
}

bool EngineProcess::IsRunning() const
{
    return m_process->state() != QProcess::NotRunning;
}

} // namespace zelto
