#pragma once

#include "foundation/text/QtText.h"
#include "support/TestFiles.h"

#include <QDir>

#include <sys/types.h>

#include <vector>

namespace zelto::test {

/// The living processes that a process has started.
inline std::vector<pid_t> ChildrenOf(pid_t parent)
{
    std::vector<pid_t> children;
    for (const QString& id : QDir("/proc").entryList({"[1-9]*"}, QDir::Dirs)) {
        const QStringList fields =
            ToQString(ReadFile("/proc/" + id.toStdString() + "/stat")).section(") ", -1).split(' ');
        if (fields.value(0) != "Z" && fields.value(1).toInt() == parent)
            children.push_back(id.toInt());
    }
    return children;
}

} // namespace zelto::test
