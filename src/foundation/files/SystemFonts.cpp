/*
 * Finds font files of the system by file name, and lists the installed TrueType ones. A lookup
 * goes through the font folders in order and takes the first hit; without one, names from three
 * known families are turned into a fontconfig pattern, whose best match stands in. The list comes
 * from fontconfig alone and is cut down to one file for each family and style.
 */
#include "foundation/files/SystemFonts.h"

#include "foundation/files/Paths.h"
#include "foundation/text/Text.h"

#include <QDirIterator>
#include <QStandardPaths>
#include <algorithm>
#include <fontconfig/fontconfig.h>
#include <memory>
#include <tuple>

namespace zelto {

namespace {

// A file name is matched as a family part followed by a style part: "arialbi" is "arial" and "bi",
// which gives the pattern "Arial:bold:italic".
struct FontName {
    std::string_view inFileName;
    std::string_view forFontconfig;
};

constexpr FontName kFamilies[] = {{"arial", "Arial"}, {"times", "Times New Roman"}, {"cour", "Courier New"}};
constexpr FontName kStyles[] = {{"", ""}, {"bd", ":bold"}, {"i", ":italic"}, {"bi", ":bold:italic"}};

using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;

Pattern ParsePattern(const std::string& description)
{
    return {FcNameParse(reinterpret_cast<const FcChar8*>(description.c_str())), FcPatternDestroy};
}

// The text found belongs to the pattern, so it is copied before the pattern can go. A missing
// property or an index past the last value gives an empty string, which ends the loop in
// `EnglishTextOf`.
std::string TextOf(const FcPattern& font, const char* property, int index = 0)
{
    FcChar8* text = nullptr;
    const bool found = FcPatternGetString(&font, property, index, &text) == FcResultMatch;
    return found ? reinterpret_cast<const char*>(text) : "";
}

/// A font may name itself in several languages.
std::string EnglishTextOf(const FcPattern& font, const char* property, const char* languages)
{
    // Names and languages are parallel lists: the language at an index belongs to the name at that
    // index. Without an English one the first name is taken.
    for (int index = 0; !TextOf(font, languages, index).empty(); ++index) {
        if (TextOf(font, languages, index) == "en")
            return TextOf(font, property, index);
    }
    return TextOf(font, property);
}

std::string MatchFont(const std::string& description)
{
    const Pattern wanted = ParsePattern(description);
    // Both substitutions must come before `FcFontMatch`, which needs the configuration's rules and
    // the defaults in the pattern. It answers the nearest font, so another family may come back
    // when the wanted one is not installed.
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());

    FcResult result;
    const Pattern font(FcFontMatch(nullptr, wanted.get(), &result), FcPatternDestroy);
    return font ? TextOf(*font, FC_FILE) : "";
}

/// With their sub-folders.
std::vector<std::string> SystemFontFolders()
{
    std::vector<std::string> folders;
    for (const QString& root : QStandardPaths::standardLocations(QStandardPaths::FontsLocation)) {
        const auto first = std::ssize(folders);
        if (QFileInfo(root).isDir())
            folders.push_back(root.toStdString());
        for (QDirIterator below(root, QDir::Dirs | QDir::NoDotAndDotDot, QDirIterator::Subdirectories);
             below.hasNext();)
            folders.push_back(below.next().toStdString());
        // `QDirIterator` promises no order, so the folders are sorted. Starting at `first` sorts
        // within one root and leaves the roots in the order the system gave.
        std::sort(folders.begin() + first, folders.end());
    }
    return folders;
}

std::string FindSubstituteFont(std::string_view fileName)
{
    const std::string stem = ToLower(FileNameOf(fileName, false));
    for (const FontName& family : kFamilies) {
        for (const FontName& style : kStyles) {
            if (stem == std::string(family.inFileName).append(style.inFileName))
                return MatchFont(std::string(family.forFontconfig).append(style.forFontconfig) +
                                 ":fontformat=TrueType");
        }
    }
    return {};
}

} // namespace

std::string FindSystemFont(std::string_view fileName)
{
    for (const std::string& folder : SystemFontFolders()) {
        if (std::string path = FindFileNoCase(folder, fileName); !path.empty())
            return path;
    }
    return FindSubstituteFont(fileName);
}

std::vector<InstalledFont> ListInstalledFonts()
{
    const std::unique_ptr<FcObjectSet, decltype(&FcObjectSetDestroy)> properties(
        FcObjectSetBuild(FC_FAMILY, FC_FAMILYLANG, FC_STYLE, FC_STYLELANG, FC_FILE, nullptr), FcObjectSetDestroy);
    const std::unique_ptr<FcFontSet, decltype(&FcFontSetDestroy)> found(
        FcFontList(nullptr, ParsePattern(":fontformat=TrueType:outline=true:index=0").get(), properties.get()),
        FcFontSetDestroy);

    std::vector<InstalledFont> fonts;
    for (int i = 0; found && i < found->nfont; ++i) {
        const FcPattern& font = *found->fonts[i];
        if (std::string path = TextOf(font, FC_FILE); EqualNoCase(GetExtension(path), "ttf"))
            fonts.push_back({EnglishTextOf(font, FC_FAMILY, FC_FAMILYLANG), EnglishTextOf(font, FC_STYLE, FC_STYLELANG),
                             std::move(path)});
    }
    // Of two copies the one stays that `FindSystemFont` comes to first.
    const auto name = [](const InstalledFont& font) { return std::tie(font.family, font.style); };
    // `unique` drops only neighbours, so the sort has to bring equal names together; the path as
    // last key decides which copy leads.
    std::ranges::sort(fonts, {},
                      [](const InstalledFont& font) { return std::tie(font.family, font.style, font.path); });
    fonts.erase(std::ranges::unique(fonts, {}, name).begin(), fonts.end());
    return fonts;
}

} // namespace zelto
