#pragma once

#include "foundation/Colors.h"

#include <string>
#include <vector>

namespace zelto {

class CDIB;
class Stream;
class UserInterface;

/// An entry of a palette, as files hold it.
struct PaletteEntry {
    uint8_t red = 0;
    uint8_t green = 0;
    uint8_t blue = 0;
    uint8_t flags = 0;

    bool operator==(const PaletteEntry&) const = default;
};

/// A list of colors, from a bitmap's color table or a RIFF palette file. What fails leaves it as it was.
/// "controls/DeviceDIB.h" draws it.
class CDIBPalette {
public:
    /// False for a bitmap without a color table.
    bool Create(const CDIB& bitmap);

    int GetColorCount() const { return int(m_entries.size()); }
    const std::vector<PaletteEntry>& GetEntries() const { return m_entries; }
    /// Among the first 256 entries; of equally near ones the first.
    uint8_t GetNearestIndex(Color color) const;

    // ---- Called by no program so far.

    /// Would take over the display's palette. No display has one.
    bool MakeIdentity() { return false; }
    /// A failure is told to the user.
    bool LoadFile(const std::string& path, UserInterface& user);
    bool Read(Stream& stream);
    bool Write(Stream& stream) const;

private:
    std::vector<PaletteEntry> m_entries;
};

} // namespace zelto
