#include "povray/export/MaterialInclude.h"

#include "foundation/Text.h"
#include "povray/export/Banners.h"
#include "povray/export/ExportRun.h"

#include <set>

namespace zelto {

namespace {

constexpr std::string_view kMarker = "$ZLT$: '";
constexpr std::string_view kProtectedMarker = "$ZLX$: '";
constexpr std::string_view kSectionTag = "[ZLT]";
constexpr int kMaxEmptyLines = 3;

/// Without its line end.
std::string_view TakeLine(std::string_view& text)
{
    std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    if (line.ends_with('\r'))
        line.remove_suffix(1);
    return line;
}

/// A line of code that happens to hold the tag is none.
bool IsSectionComment(std::string_view line)
{
    return line.starts_with("//") && line.find(kSectionTag) != std::string_view::npos;
}

/// A name may hold quotes itself, so it ends at the last one.
std::string NameBehindMarker(std::string_view rest)
{
    return FromStoredText(rest.substr(0, rest.rfind('\'')));
}

/// Copies what stays of the old file, and gives the names of its protected materials as their marker lines show them.
std::set<std::string> CarryOver(PovText& out, std::string_view oldText)
{
    std::set<std::string> protectedNames;
    bool pastHeader = false;
    bool copying = true;
    int emptyLines = 0;
    while (!oldText.empty()) {
        const std::string_view line = TakeLine(oldText);
        emptyLines = line.empty() ? emptyLines + 1 : 0;

        const size_t markerAt = std::min(line.find(kMarker), line.find(kProtectedMarker));
        if (markerAt != std::string_view::npos) {
            if (!std::exchange(pastHeader, true))
                out.Plain("// Materials from previous exports {}\n\n", kSectionTag);
            copying = line.substr(markerAt).starts_with(kProtectedMarker);
            if (copying)
                protectedNames.insert(NameBehindMarker(line.substr(markerAt + kProtectedMarker.size())));
        } else if (emptyLines > kMaxEmptyLines || IsSectionComment(line)) {
            continue;
        }
        if (copying)
            out.Plain("{}\n", line);
    }
    return protectedNames;
}

void WriteMaterials(PovText& out, ExportRun& run, const std::set<std::string>& except)
{
    for (const std::string& name : run.GetMaterialNames()) {
        if (const std::string shown = CommentText(name); !except.contains(shown))
            out.Plain("\n\n//  {}{}'\n{}", kMarker, shown, run.MaterialText(name));
    }
}

} // namespace

std::string WriteMaterialInclude(ExportRun& run)
{
    PovText out;
    out.Plain("//  Material Include file.\n//\n{}", kGeneratedBy);
    out.Plain("//  NOTE: Do *NOT* remove the comment lines containing '$ZLT$'.\n"
              "//        To make Zelto not re-export the material, change\n"
              "//        the '$ZLT$' to '$ZLX$'.\n//\n\n\n");
    if (!run.GetMaterialNames().empty())
        out.Plain("{}", kMaterialsBanner);
    WriteMaterials(out, run, {});
    return out.GetText();
}

std::string UpdateMaterialInclude(ExportRun& run, std::string_view oldText)
{
    PovText out;
    const std::set<std::string> protectedNames = CarryOver(out, oldText);
    out.Plain("// Materials exported in this run {}\n\n", kSectionTag);
    WriteMaterials(out, run, protectedNames);
    return out.GetText();
}

} // namespace zelto
