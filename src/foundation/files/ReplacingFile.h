#pragma once

#include <QSaveFile>

namespace zelto {

/// Takes the place of a file in one step, once it is whole. It waits under a hidden name that can only be ours, so
/// what a killed program has left is told from a user's own copies, and goes when the file is next replaced.
class ReplacingFile : public QSaveFile {
public:
    /// A link is followed, and stays.
    explicit ReplacingFile(const QString& path);

    /// Fails for a folder and for a file that may not be written.
    bool Begin();
    /// The new file has the permissions of the old. Without this call, or if it fails, the old file stays.
    bool Replace();

private:
    QString GetStagePrefix() const;
    void RemoveLeftovers() const;

    QString m_target;
};

} // namespace zelto
