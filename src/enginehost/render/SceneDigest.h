#pragma once

#include <QByteArray>
#include <QCryptographicHash>

#include <string_view>

class QFileInfo;

namespace zelto {

/// Tells whether two renders are of the same scene with the same options, without delaying the start of a large one.
class SceneDigest {
public:
    /// Passes over blank lines and those that begin with "//": the date of the export stands in one, and the second
    /// export of a scene has more of them than the first.
    void AddText(std::string_view text);
    /// Adds the size and time of a file, if there is one.
    void AddFile(const QFileInfo& file);

    QByteArray GetResult() const { return m_hash.result(); }

private:
    void AddNumber(std::uint64_t number);

    QCryptographicHash m_hash{QCryptographicHash::Sha256};
};

} // namespace zelto
