#include "povray/export/MaterialInclude.h"

#include "extension/link/EngineContract.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"
#include "povray/export/Banners.h"
#include "povray/export/ExportRun.h"

#include <QRegularExpression>

#include <optional>
#include <set>

namespace zelto {

namespace {

constexpr std::string_view kTitle = "//  Material Include file.";
constexpr std::string_view kMarker = "$ZLT$: '";
constexpr std::string_view kProtectedMarker = "$ZLX$: '";
constexpr std::string_view kSectionTag = "[ZLT]";
constexpr int kMaxEmptyLines = 3;

/// A line of code that happens to hold the tag is none.
bool IsSectionComment(std::string_view line)
{
    return line.starts_with("//") && line.find(kSectionTag) != std::string_view::npos;
}

struct Marker {
    bool isProtected;
    /// As a comment shows it.
    std::string name;
};

/// A marker stands in a comment that has its line for itself.
std::optional<Marker> FindMarker(std::string_view line)
{
    const size_t markerAt = std::min(line.find(kMarker), line.find(kProtectedMarker));
    if (markerAt == std::string_view::npos || !Trim(line).starts_with("//"))
        return std::nullopt;
    // A name may hold quotes itself, so it ends at the last one.
    const std::string_view rest = line.substr(markerAt + kMarker.size());
    return Marker{line.substr(markerAt).starts_with(kProtectedMarker),
                  FromStoredText(rest.substr(0, rest.rfind('\'')))};
}

/// Knows whether the code that it has read so far leaves a brace, a comment or a string open.
class OpenEnds {
public:
    bool AreNone() const { return m_braces <= 0 && m_comments == 0 && !m_isInString; }

    void Read(std::string_view line)
    {
        for (size_t at = 0; at < line.size(); ++at) {
            const std::string_view rest = line.substr(at);
            if (m_isInString) {
                m_isInString = rest[0] != '"';
                at += rest[0] == '\\';
            } else if (rest.starts_with("/*") || (m_comments > 0 && rest.starts_with("*/"))) {
                m_comments += rest[0] == '/' ? 1 : -1;
                ++at;
            } else if (m_comments == 0) {
                if (rest.starts_with("//"))
                    return;
                m_isInString = rest[0] == '"';
                m_braces += (rest[0] == '{') - (rest[0] == '}');
            }
        }
    }

private:
    int m_braces = 0, m_comments = 0;
    bool m_isInString = false;
};

/// Reads an include file line by line.
class IncludeReader {
public:
    explicit IncludeReader(std::string_view text) : m_rest(text) {}

    std::string_view line; ///< Without its line end.
    std::optional<Marker> marker;

    bool Next()
    {
        if (m_rest.empty())
            return false;
        line = m_rest.substr(0, m_rest.find('\n'));
        m_rest.remove_prefix(std::min(line.size() + 1, m_rest.size()));
        if (line.ends_with('\r'))
            line.remove_suffix(1);

        // Within a declaration an indented one is text of the user's that a former export did not break up.
        marker = line.starts_with("//") || m_openEnds.AreNone() ? FindMarker(line) : std::nullopt;
        if (marker)
            m_openEnds = {};
        else
            m_openEnds.Read(line);
        return true;
    }

private:
    std::string_view m_rest;
    OpenEnds m_openEnds;
};

/// What the user has written into a material must not pass for a marker.
std::string WithoutMarkers(std::string text)
{
    for (const std::string_view marker : {kMarker, kProtectedMarker}) {
        for (size_t at = text.find(marker); at != std::string::npos; at = text.find(marker, at))
            text.insert(at + marker.size() - 1, " ");
    }
    return text;
}

/// The material's own declaration follows those of its parts, and the user may have added others or renamed it.
std::string FindDeclaredIdentifier(const std::string& name, std::string_view entry)
{
    static const QRegularExpression declaration(R"(^[ \t]*#\s*declare\s+(\w+)\s*=\s*(\w*))",
                                                QRegularExpression::MultilineOption);
    const QRegularExpression fromName("^" + ToQString(PovIdentifiers::StemOf(name)) + R"((_\d+)?$)");
    QString named, lastMaterial;
    for (const QRegularExpressionMatch& match :
         declaration.globalMatch(QString::fromLatin1(entry.data(), std::ssize(entry)))) {
        if (fromName.match(match.captured(1)).hasMatch())
            named = match.captured(1);
        if (match.captured(2) == "material")
            lastMaterial = match.captured(1);
    }
    return (named.isEmpty() ? lastMaterial : named).toStdString();
}

/// Copies what stays of the old file, and gives the names of its protected materials as their marker lines show them.
std::set<std::string> CarryOver(PovText& out, std::string_view oldText)
{
    std::set<std::string> protectedNames;
    bool pastHeader = false;
    bool copying = true;
    int emptyLines = 0;
    for (IncludeReader reader(oldText); reader.Next();) {
        emptyLines = reader.line.empty() ? emptyLines + 1 : 0;

        if (reader.marker) {
            if (!std::exchange(pastHeader, true))
                out.Plain("// Materials from previous exports {}\n\n", kSectionTag);
            copying = reader.marker->isProtected;
            if (copying)
                protectedNames.insert(reader.marker->name);
        } else if (emptyLines > kMaxEmptyLines || IsSectionComment(reader.line)) {
            continue;
        }
        if (copying)
            out.Plain("{}\n", reader.line);
    }
    return protectedNames;
}

/// Only a file that is `rewritten` announces the end of a material that the listener left out.
void WriteMaterials(PovText& out, ExportRun& run, const std::set<std::string>& except, bool rewritten)
{
    if (rewritten || !run.materials.GetNames().empty())
        Announce(run.listener, ExportPhase::BeforeMaterials, out);
    for (const std::string& name : run.materials.GetNames()) {
        const std::string shown = CommentText(name);
        if (except.contains(shown))
            continue;
        const CTreeItem* item = run.materials.GetItem(name);
        const bool wanted = Announce(run.listener, ExportPhase::BeforeMaterial, out, item);
        if (wanted)
            out.Plain("\n\n//  {}{}'\n{}", kMarker, shown, WithoutMarkers(run.materials.Text(name)));
        if (wanted || rewritten)
            Announce(run.listener, ExportPhase::AfterMaterial, out, item);
    }
    run.Announce(ExportPhase::AfterMaterials); // into the scene file
}

} // namespace

bool IsMaterialInclude(std::string_view text)
{
    return text.find(kTitle) != std::string_view::npos; // the user may have put something above it
}

std::map<std::string, ProtectedMaterial> FindProtectedMaterials(std::string_view oldText)
{
    std::map<std::string, std::string> entries;
    std::string* entry = nullptr;
    for (IncludeReader reader(oldText); reader.Next();) {
        if (reader.marker)
            entry = reader.marker->isProtected ? &entries[reader.marker->name] : nullptr;
        else if (entry)
            entry->append(reader.line).push_back('\n');
    }

    std::map<std::string, ProtectedMaterial> materials;
    for (const auto& [name, text] : entries)
        if (std::string identifier = FindDeclaredIdentifier(name, text); !identifier.empty())
            materials[name] = {std::move(identifier), text};
    return materials;
}

std::string WriteMaterialInclude(ExportRun& run)
{
    PovText out;
    out.Plain("{}\n//\n{}", kTitle, kGeneratedBy);
    out.Plain("//  NOTE: Do *NOT* remove the comment lines containing '$ZLT$'.\n"
              "//        To make Zelto not re-export the material, change\n"
              "//        the '$ZLT$' to '$ZLX$'.\n//\n\n\n");
    if (!run.materials.GetNames().empty())
        out.Plain("//\n{}\n//\n\n", engine::kMaterialsHeading);
    WriteMaterials(out, run, {}, false);
    return out.GetText();
}

std::string UpdateMaterialInclude(ExportRun& run, std::string_view oldText)
{
    PovText out;
    const std::set<std::string> protectedNames = CarryOver(out, oldText);
    out.Plain("// Materials exported in this run {}\n\n", kSectionTag);
    WriteMaterials(out, run, protectedNames, true);
    return out.GetText();
}

} // namespace zelto
