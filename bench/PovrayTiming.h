#pragma once

#include "Timing.h"

#include <QProcess>

#include <cstdio>

namespace timing {

/// What `povray` takes by itself, started in that folder: the yardstick for renders through the link.
inline double PovrayAloneSeconds(const QString& folder, const QStringList& arguments)
{
    QProcess povray;
    povray.setWorkingDirectory(folder);
    povray.setStandardErrorFile(QProcess::nullDevice());
    return Seconds([&] {
        povray.start("povray", arguments);
        if (!povray.waitForFinished(-1) || povray.exitCode() != 0)
            std::fputs("povray alone has failed\n", stderr);
    });
}

} // namespace timing
