#include "enginehost/render/SceneDigest.h"

#include <QDateTime>
#include <QFileInfo>

#include <functional>

namespace zelto {

void SceneDigest::AddText(std::string_view text)
{
    constexpr std::uint64_t kOddFactor = 0x9E3779B97F4A7C15;

    // `std::hash` is the same in every run, and much faster than what is safe against forgers.
    std::uint64_t sum = 0;
    for (std::size_t at = 0, end; at < text.size(); at = end + 1) {
        end = std::min(text.find('\n', at), text.size());
        const std::string_view line = text.substr(at, end - at);
        if (!line.starts_with("//") && line.find_first_not_of(" \t\r") != std::string_view::npos)
            sum = sum * kOddFactor + std::hash<std::string_view>()(line);
    }
    AddNumber(sum);
}

void SceneDigest::AddFile(const QFileInfo& file)
{
    if (!file.isFile())
        return;
    AddNumber(std::uint64_t(file.size()));
    AddNumber(std::uint64_t(file.lastModified().toMSecsSinceEpoch()));
}

void SceneDigest::AddNumber(std::uint64_t number)
{
    m_hash.addData(QByteArrayView(reinterpret_cast<const char*>(&number), sizeof number));
}

} // namespace zelto
