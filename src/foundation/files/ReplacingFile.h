#pragma once

#include <QFile>

#include <string>
#include <string_view>

namespace zelto {

/// Takes the place of a file in one step, once it is whole. It waits under a hidden name that can only be ours, so
/// what a killed program has left is told from a user's own copies, and goes when the file is next replaced.
class ReplacingFile : public QFile {
public:
    /// What happens to a link that stands there. `Follow` is for files that the user has picked and for those of his
    /// home folder, which some people keep elsewhere. All others may be links that came with a scene from somebody
    /// else, and would lead what is written to a file of the user's.
    enum class Links { Replace, Follow };

    explicit ReplacingFile(const QString& path, Links links = Links::Replace);
    ~ReplacingFile() override;

    /// Fails for a folder and for a file that may not be written.
    bool Begin();
    /// The new file has the permissions of the old. Without this call, or if it or any write fails, the old file stays.
    /// With `waitForDisk` a power cut leaves one of the two whole, but the caller stands still meanwhile.
    bool Replace(bool waitForDisk = false);

protected:
    qint64 writeData(const char* data, qint64 size) override;

private:
    QString GetStagePrefix() const;

    QString m_target;
    bool m_hasOld = false;
    bool m_isStaged = false;
    bool m_hasFailed = false;
};

/// Removes what killed programs have left in a folder while they replaced files whose hidden name begins so.
void RemoveLeftovers(const QString& folder, const QString& prefix = ".");
/// Gives a file this content; when that fails, it stays as it was.
bool ReplaceFile(const std::string& path, std::string_view bytes,
                 ReplacingFile::Links links = ReplacingFile::Links::Replace);

} // namespace zelto
