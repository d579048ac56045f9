#pragma once

#include <QProcess>

#include <stdexcept>
#include <string>

namespace zelto::test {

/// Runs the installed povray in the folder, on one thread and without a display. Throws its last words when it fails.
inline void RunPovray(const std::string& folder, const QStringList& options)
{
    constexpr int kPatienceMs = 200'000;
    constexpr int kTries = 5;
    for (int tried = 1;; ++tried) {
        QProcess povray;
        povray.setWorkingDirectory(QString::fromStdString(folder));
        povray.start("povray", options + QStringList{"-D", "+WT1"});
        if (povray.waitForFinished(kPatienceMs) && povray.exitStatus() == QProcess::NormalExit &&
            povray.exitCode() == 0)
            return;
        // On a busy machine povray now and then gives up on its own threads, whatever the scene.
        const QByteArray messages = povray.readAllStandardError();
        if (tried == kTries || !messages.contains("Timed out waiting for worker thread startup"))
            throw std::runtime_error("povray failed: " + messages.right(1500).toStdString());
    }
}

} // namespace zelto::test
