#pragma once

#include <QProcess>

#include <stdexcept>
#include <string>

namespace zelto::test {

/// Runs the installed povray in the folder, on one thread and without a display. Throws its last words when it fails.
inline void RunPovray(const std::string& folder, const QStringList& options)
{
    constexpr int kPatienceMs = 200'000;
    QProcess povray;
    povray.setWorkingDirectory(QString::fromStdString(folder));
    povray.start("povray", options + QStringList{"-D", "+WT1"});
    if (!povray.waitForFinished(kPatienceMs) || povray.exitStatus() != QProcess::NormalExit || povray.exitCode() != 0)
        throw std::runtime_error("povray failed: " + povray.readAllStandardError().right(1500).toStdString());
}

} // namespace zelto::test
