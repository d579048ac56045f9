#include "foundation/files/SystemFonts.h"

#include "foundation/Text.h"
#include "foundation/files/Paths.h"

#include <QDirIterator>
#include <QStandardPaths>
#include <fontconfig/fontconfig.h>
#include <memory>

namespace zelto {

namespace {

struct FontName {
    std::string_view inFileName;
    std::string_view forFontconfig;
};

constexpr FontName kFamilies[] = {{"arial", "Arial"}, {"times", "Times New Roman"}, {"cour", "Courier New"}};
constexpr FontName kStyles[] = {{"", ""}, {"bd", ":bold"}, {"i", ":italic"}, {"bi", ":bold:italic"}};

std::string MatchFont(const std::string& description)
{
    using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;
    const Pattern wanted(FcNameParse(reinterpret_cast<const FcChar8*>(description.c_str())), FcPatternDestroy);
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());

    FcResult result;
    const Pattern font(FcFontMatch(nullptr, wanted.get(), &result), FcPatternDestroy);
    FcChar8* file = nullptr;
    if (!font || FcPatternGetString(font.get(), FC_FILE, 0, &file) != FcResultMatch)
        return {};
    return reinterpret_cast<const char*>(file);
}

} // namespace

std::vector<std::string> SystemFontFolders()
{
    std::vector<std::string> folders;
    for (const QString& root : QStandardPaths::standardLocations(QStandardPaths::FontsLocation)) {
        if (QFileInfo(root).isDir())
            folders.push_back(root.toStdString());
        for (QDirIterator below(root, QDir::Dirs | QDir::NoDotAndDotDot, QDirIterator::Subdirectories);
             below.hasNext();)
            folders.push_back(below.next().toStdString());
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

} // namespace zelto
