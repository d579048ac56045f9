#pragma once

#include <QtGlobal>

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string_view>

class QFile;

namespace zelto {

// povray notes each finished block in a ".pov-state" file. After a header of 512 bytes come records: "POVRAYMS", a
// version, a length, "RAWS" and that many bytes of body. A body is "OBJE", a count and that many attributes: key, type,
// length, data. All numbers are big-endian.

inline constexpr std::size_t kWord = 4;
inline constexpr std::size_t kStateHeaderSize = 512;
inline constexpr std::size_t kRecordHeaderSize = 20;

/// The number that begins there.
std::uint32_t WordAt(const char* bytes);

/// From the header of a record. Nothing if it is none.
std::optional<std::size_t> FindBodySize(std::string_view header);

/// Hands over, for each whole record, where its body begins and how long that is. Returns where the last one ends.
qint64 WalkRecords(QFile& state, const std::function<void(qint64 at, qint64 size)>& take);

/// Removes what stands behind the last whole record. povray does the same, but only after others have begun to read.
void CutTornRecords(QFile& state);

/// By their keys.
using StateAttributes = std::map<std::string_view, std::string_view>;
StateAttributes SplitAttributes(std::string_view body);

} // namespace zelto
