#pragma once

#include <QFile>

namespace zelto {

/// Takes the place of a file in one step, once it is whole. It waits under a hidden name that can only be ours, so
/// what a killed program has left is told from a user's own copies, and goes when the file is next replaced.
class ReplacingFile : public QFile {
public:
    /// A link is followed, and stays.
    explicit ReplacingFile(const QString& path);
    ~ReplacingFile() override;

    /// Fails for a folder and for a file that may not be written.
    bool Begin();
    /// The new file has the permissions of the old. Without this call, or if it fails, the old file stays.
    /// With `waitForDisk` a power cut leaves one of the two whole, but the caller stands still meanwhile.
    bool Replace(bool waitForDisk);

private:
    QString GetStagePrefix() const;
    void RemoveLeftovers() const;

    QString m_target;
    bool m_isStaged = false;
};

} // namespace zelto
