/*
 * Collects helpers for the nodes and their export: gathering items from folders, writing color
 * maps and comments, finding file names and types, and tidying text and paths. They keep no state
 * of their own and can be called in any order.
 */
#include "materials/MaterialUtilities.h"

#include "foundation/files/Paths.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"
#include "imaging/color/ColorMap.h"
#include "materials/KindTable.h"
#include "materials/nodes/Keywords.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

#include <QDir>
#include <QRegularExpression>

namespace zelto {

namespace {

// The place in this list is the number of the image type, so the order must not change: png gives
// 5.
constexpr std::string_view kImageExtensions[] = {"gif", "tga", "iff", "ppm", "pgm", "png", "sys", "jpg"};

// Only the name that is sought is put in lower case, so the entries of the list must be in lower
// case already. Answers -1 when there is none.
int IndexNoCase(KeywordList names, std::string_view name)
{
    const auto found = std::ranges::find(names, ToLower(name));
    return found == names.end() ? -1 : int(found - names.begin());
}

} // namespace

std::vector<const CTreeItem*> CollectItemsInFolders(const CTreeItem& item, NodeKind kind)
{
    std::vector<const CTreeItem*> items;
    if (item.GetKind() == kind)
        items.push_back(&item);
    // Only items of kind Root are entered, at any depth. What lies inside a material or another
    // node is not found.
    if (item.GetKind() == NodeKind::Root)
        for (const TreeItemPtr& child : item.GetChildren())
            std::ranges::copy(CollectItemsInFolders(*child, kind), std::back_inserter(items));
    return items;
}

std::vector<const CTreeItem*> CollectMaterials(const CTreeItem& item)
{
    return CollectItemsInFolders(item, NodeKind::Material);
}

std::string ColorMapEntryText(const ColorMapEntry& entry, int positionWidth)
{
    return fmt::format("[ {:{}}  rgbft <{}, {}, {}, {}, {}> ]", NumberText(entry.GetPosition()), positionWidth,
                       NumberText(entry.GetRed()), NumberText(entry.GetGreen()), NumberText(entry.GetBlue()),
                       NumberText(entry.GetFilter()), NumberText(entry.GetTransmit()));
}

void WriteColorMapText(CTextStream& out, int indent, const CTexData& node, const ColorMap& map)
{
    // POV-Ray refuses an empty map, and one that is too long.
    const ColorMapEntry black({}, 0);
    // The span only points to its entries, so the substitute must be a local variable that
    // outlives the loop below.
    const auto entries = map.entries.empty() ? std::span(&black, 1)
                                             : std::span(map.entries).first(std::min(map.GetCount(), kMaxMapEntries));
    node.WriteWithComment(out, Indent(indent) + "color_map");
    out.Printf("\n{}{{\n", Indent(indent));
    for (const ColorMapEntry& entry : entries)
        out.WriteLine(Indent(indent + 1) + ColorMapEntryText(entry));
    out.Printf("{}}}", Indent(indent));
}

void WriteAsComment(CTextStream& out, int indent, std::string_view reason,
                    const std::function<void(CTextStream&)>& write)
{
    // The text is collected first, because BlockCommentText needs it whole. Its CRs are dropped to
    // leave plain LF, as in the format string below.
    CTextStream inner;
    inner.OpenMemoryWrite();
    write(inner);
    std::string text = BlockCommentText(inner.GetBuffer());
    std::erase(text, '\r');
    out.Printf("{0}/*{1}\n{2}\n{0}*/", Indent(indent), reason, text);
}

// Empty for a kind that names no file. Without a resolver the name comes back unchanged.
std::string ResolveNodeFileName(const FileResolver& resolve, NodeKind kind, const std::string& name)
{
    const KindRow* row = FindKindRow(kind);
    if (!row || row->fileKind == 0)
        return {};
    return resolve ? resolve(row->fileKind, name) : name;
}

int ImageTypeFromFileName(std::string_view name)
{
    const int type = IndexNoCase(kImageExtensions, GetExtension(name));
    // Any extension that is not in the list counts as Sys.
    return type >= 0 ? type : int(ImageType::Sys);
}

int PatternTypeFromName(std::string_view name)
{
    return IndexNoCase(kPatternNames, name);
}

int GetWireResolution(const GlobalState& state)
{
    return state.WireframeDivs[WireDivs::Sphere];
}

std::vector<std::string> SplitText(std::string_view text, std::string_view separator)
{
    const std::string trimmed(Trim(text));
    std::vector<std::string> parts;
    // Parts are not trimmed, and empty ones are kept: "a,b,," split at "," gives "a", "b" and two
    // empty parts. A blank text gives no parts, and an empty separator gives the whole text as
    // one.
    for (size_t start = 0, end = 0; !trimmed.empty() && end != std::string::npos; start = end + separator.size()) {
        end = separator.empty() ? std::string::npos : trimmed.find(separator, start);
        parts.push_back(trimmed.substr(start, end - start));
    }
    return parts;
}

std::string NormalizeLineEnds(std::string_view text)
{
    // CR LF is matched as a pair, so it becomes one line end and not two.
    static const QRegularExpression lineEnd("\r\n?|\n");
    return ToQString(Trim(text)).replace(lineEnd, "\r\n").toStdString();
}

std::string ChangeFileExtension(std::string_view path, std::string_view extension)
{
    // Takes the extension with or without its dot.
    return SetExtension(path, extension.substr(extension.starts_with('.') ? 1 : 0));
}

bool CreateFolderPath(const std::string& path)
{
    // Qt separates folders with "/", so backslashes are converted. mkpath also creates missing
    // parents, and succeeds when the folder exists.
    return QDir().mkpath(ToQString(path).trimmed().replace('\\', '/'));
}

} // namespace zelto
