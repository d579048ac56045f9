#pragma once

#include "extension/link/FileDescriptor.h"

#include <QDir>
#include <QTemporaryDir>

#include <functional>

namespace zelto {

/// The private folder of one render, with a path that povray can read. Making one also removes
/// those that a killed program left behind.
class WorkFolder {
public:
    /// Saves what is worth it from such a folder. False when there is no way to at present, so that it must stay.
    using Save = std::function<bool(const QDir&)>;

    explicit WorkFolder(const Save& saveAbandoned = {});
    ~WorkFolder();

    /// Where these folders are made.
    static QDir GetRoot();
    /// Why they take no more, or no file of that size, as a paragraph; empty while they do.
    static QString ExplainFullDisk(qint64 size = 0);

    bool IsValid() const { return m_folder.isValid(); }
    QString PathOf(const QString& name) const { return m_folder.filePath(name); }
    /// Keeps only these files, and for good, since no later clean-up removes them. Answers the first one's path.
    QString LeaveBehind(const QStringList& names);

private:
    FileDescriptor m_lock; // first: held until the folder is gone
    QTemporaryDir m_folder;
};

/// povray opens only files whose names are ASCII, and its options know no way to quote a few more.
bool IsPlainFileName(const QString& path);

} // namespace zelto
