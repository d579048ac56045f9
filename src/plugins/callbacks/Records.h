#pragma once

// Reading and filling the C records of plugins.

#include "foundation/Maths.h"
#include "foundation/text/Text.h"
#include "plugins/PluginInterface.h"

#include <cstddef>
#include <cstring>

namespace zelto {

/// False for a record of a later major version than 1. A later minor version is lowered to the newest.
[[nodiscard]] inline bool CheckVersion(int32_t& version, int newest)
{
    if (version / 100 > 1)
        return false;
    version = std::min(version, newest);
    return true;
}

/// Whether the plugin's record is as large as ours. One that does not tell its size is taken at its word.
template <class Record>
bool HasRoom(const Record& record)
{
    return record.size == 0 || record.size >= static_cast<int32_t>(sizeof record);
}

/// The `size` of some others is a measure on the screen.
template <class Record>
consteval bool BeginsWithItsSize()
{
    if constexpr (requires(Record record) { record.size; })
        return offsetof(Record, size) == 0;
    else
        return false;
}

/// The result code for a record that may be null, too small or too new.
template <class Record>
int CheckRecord(Record* record, int newest)
{
    if (!record)
        return ZELTO_ERROR_NULL;
    if constexpr (BeginsWithItsSize<Record>()) {
        if (!HasRoom(*record))
            return ZELTO_ERROR_SIZE;
    }
    return CheckVersion(record->version, newest) ? ZELTO_OK : ZELTO_ERROR_VERSION;
}

/// Cut between two characters, and terminated.
inline void CopyText(char* buffer, size_t size, std::string_view text)
{
    const std::string cut = CutToBytes(text, size - 1);
    std::memcpy(buffer, cut.c_str(), cut.size() + 1);
}

template <size_t Size>
void CopyText(char (&field)[Size], std::string_view text)
{
    CopyText(field, Size, text);
}

inline Vector3 ToVector(const double* point)
{
    return {point[0], point[1], point[2]};
}

inline void CopyVector(double* point, const Vector3& vector)
{
    for (int axis = 0; axis < 3; ++axis)
        point[axis] = vector[axis];
}

/// Of an object or a layer: 0x00RRGGBB, or none.
inline uint32_t ToOwnColor(uint32_t color)
{
    return color == ZELTO_NO_COLOR ? color : color & 0xFFFFFF;
}

} // namespace zelto
