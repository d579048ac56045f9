/*
 * Asks Qt for POV-Ray's include folder among the shared data folders.
 */
#include "foundation/files/PovIncludeFolder.h"

#include "foundation/files/Paths.h"

#include <QStandardPaths>

namespace zelto {

std::string FindPovIncludeFolder()
{
    // Names are tried in this order, so a folder of 3.8 wins over one of 3.7.
    for (const char* version : {"povray-3.8/include", "povray-3.7/include", "povray/include"}) {
        const QString found =
            QStandardPaths::locate(QStandardPaths::GenericDataLocation, version, QStandardPaths::LocateDirectory);
        if (!found.isEmpty())
            return AddBackslash(found.toStdString());
    }
    return {};
}

} // namespace zelto
