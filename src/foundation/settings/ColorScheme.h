#pragma once

#include "foundation/Colors.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace zelto {

/// The colors of the display, by section ("Viewports", "Wireframe", "Browser", ...) and entry.
class ColorScheme {
public:
    /// The built-in colors.
    ColorScheme();

    /// The built-in colors with those that the color file gives; nothing when it lacks the scheme.
    static std::optional<ColorScheme> Load(std::string_view colorFile, std::string_view name);

    /// `kNoColor` for an unknown entry. It searches: ask once a frame, not once an object.
    Color Get(std::string_view section, std::string_view entry) const;

    bool operator==(const ColorScheme&) const = default;

private:
    std::vector<Color> m_colors;
};

struct NamedColor {
    std::string name;
    Color color = 0;

    bool operator==(const NamedColor&) const = default;
};

/// The colors that the color picker offers.
struct ColorTable {
    std::vector<NamedColor> colors; ///< Empty: the picker's built-in ones.
    int columns = 8;

    /// Empty when the color file lacks the palette.
    static ColorTable Load(std::string_view colorFile, std::string_view name);

    bool operator==(const ColorTable&) const = default;
};

/// The names in title case; nothing when the file can't be opened.
std::optional<std::vector<std::string>> ListSchemesOf(std::string_view colorFile);
std::optional<std::vector<std::string>> ListPalettesOf(std::string_view colorFile);

} // namespace zelto
