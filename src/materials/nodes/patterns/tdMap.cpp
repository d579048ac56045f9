/*
 * The common part of nodes that look up a value in a map: it stores, sorts, compares and writes
 * that map. The node's kind decides the content, and the content decides whether there is a color
 * map inside the node or a list of child entries. Derived nodes write their source first and then
 * call WriteMapAndModifiers or WriteMap, usually from within WriteInFrame. Reading and writing
 * records follows one fixed order, into which they hook only their source.
 */
#include "materials/nodes/patterns/tdMap.h"

#include "materials/MaterialUtilities.h"
#include "materials/nodes/patterns/tdMapEntry.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

#include <algorithm>

namespace zelto {

namespace {

using enum NodeKind;

/// By `MapContent`.
constexpr std::string_view kMapKeywords[] = {"",           "color_map",   "pigment_map",
                                             "normal_map", "texture_map", "density_map"};

} // namespace

MapContent GetMapContent(NodeKind kind)
{
    // Kinds that are no map in this sense, such as a plain image map, end in None and get neither
    // a color map nor a map keyword.
    switch (kind) {
    case ColormapNoisePattern:
    case ColormapImagePattern:
    case ColormapPigmentPattern: return MapContent::Color;
    case PigmentmapNoisePattern:
    case PigmentmapImagePattern:
    case PigmentmapPigmentPattern: return MapContent::Pigment;
    case NormalmapNoisePattern:
    case NormalmapImagePattern:
    case NormalmapPigmentPattern: return MapContent::Normal;
    case TexturemapNoisePattern:
    case TexturemapImagePattern:
    case TexturemapPigmentPattern: return MapContent::Texture;
    case DensitymapNoisePattern: return MapContent::Density;
    default: return MapContent::None;
    }
}

tdMap::tdMap(NodeKind kind) : m_kind(kind)
{
    // The color map exists exactly for the kinds with color content. The other methods test for
    // the map itself and rely on this.
    if (GetContent() == MapContent::Color)
        m_colorMap.emplace();
}

bool tdMap::IsEqual(const CTexData& other) const
{
    // The color map of the other node is used without a test, so the base must first have found
    // both nodes to be alike.
    return CTexData::IsEqual(other) &&
           (!m_colorMap || m_colorMap->IsEqual(*static_cast<const tdMap&>(other).m_colorMap));
}

void tdMap::Read(Stream& stream)
{
    // Base, source, color map: Write keeps the same order, and a change to one of them without the
    // other would misread every later value.
    CTexData::Read(stream);
    ReadSource(stream);
    if (m_colorMap)
        m_colorMap->Load(stream);
}

void tdMap::Write(Stream& stream) const
{
    CTexData::Write(stream);
    WriteSource(stream);
    if (m_colorMap)
        m_colorMap->Save(stream);
}

void tdMap::GetParams(PluginParamRecord& record) const
{
    CTexData::GetParams(record);
    if (m_colorMap)
        ColorMapToParams(*m_colorMap, record);
}

void tdMap::SetParams(PluginParamRecord& record)
{
    if (m_colorMap)
        ParamsToColorMap(*m_colorMap, record);
}

ChildRules tdMap::GetChildRules(NodeKind) const
{
    const ChildRules entries{{MapEntry, kMaxMapEntries}};
    // Color maps take no children, since their entries live in the node. Without map content only
    // the plain BitmapModifiers kind takes entries.
    switch (GetContent()) {
    case MapContent::None: return m_kind == BitmapModifiers ? entries : ChildRules();
    case MapContent::Color: return {};
    case MapContent::Texture: return WithTextureModifiers(entries);
    default: return entries;
    }
}

int tdMap::ChildInsertIndex(const CTreeData& child, NodeKind parentKind) const
{
    if (child.GetKind() == MapEntry) {
        const auto valueOf = [](const CTreeData& entry) { return static_cast<const tdMapEntry&>(entry).values.value; };
        const auto children = Children();
        // Looks for the first entry with a greater value, so an equal one goes behind its peers:
        // among 0, 0.5 and 1, a new 0.5 gets index 2. Other children are skipped in the search but
        // count for the index. If no entry is greater, the rule of the base decides.
        const auto next = std::ranges::find_if(children, [&](const TreeItemPtr& other) {
            return other->GetKind() == MapEntry && valueOf(other->GetData()) > valueOf(child);
        });
        if (next != children.end())
            return int(next - children.begin());
    }
    return CTexData::ChildInsertIndex(child, parentKind);
}

void tdMap::WriteInFrame(CTextStream& out, int indent, const CTexData& parent,
                         const std::function<void(int)>& writeContent) const
{
    const bool isTexture = GetContent() == MapContent::Texture;
    const bool asBlock = isTexture && parent.GetKind() != MapEntry;
    if (asBlock) {
        WriteBlockHead(out, indent, "texture");
        out.WriteLine();
    }
    // At depth 2 the content of a texture map gets 3, even below a map entry where no block is
    // opened; all other maps get 2.
    writeContent(isTexture ? indent + 1 : indent);
    if (asBlock)
        WriteBlockEnd(out, indent);
}

void tdMap::WriteMap(CTextStream& out, int indent, bool withName) const
{
    if (m_colorMap)
        return WriteColorMapText(out, indent, *this, *m_colorMap);

    // The content is the index into the keywords, so a new MapContent needs its keyword at the
    // same position.
    const std::string_view keyword = kMapKeywords[size_t(GetContent())];
    if (withName)
        WriteBlockHead(out, indent, keyword);
    else
        out.Printf("{0}{1}\n{0}{{", Indent(indent), keyword);
    WriteEntries(out, indent + 1);
    WriteBlockEnd(out, indent);
}

void tdMap::WriteEntries(CTextStream& out, int indent) const
{
    // Counts what is really written: entries beyond kMaxMapEntries are dropped, and zero shows
    // that the map would be empty.
    int written = 0;
    for (const TreeItemPtr& child : Children()) {
        if (child->GetKind() == MapEntry && written < kMaxMapEntries) {
            out.WriteLine();
            ExportChild(out, indent, *child);
            ++written;
        }
    }
    if (written > 0) {
        if (Children().back()->GetKind() != MapEntry)
            out.WriteLine();
    } else if (GetUntypedEntryForm() != UntypedEntry::CommentedOut) {
        // POV-Ray refuses an empty map.
        out.WriteLine();
        // A default entry fills the map, written with this node as its parent so that it takes the
        // form of this map's content. Nodes that comment out their untyped entries get none.
        tdMapEntry().ExportPOVFull(out, indent, *this);
    }
}

void tdMap::WriteMapAndModifiers(CTextStream& out, int indent) const
{
    // The source block before it ends without a line break, so the map has to begin its own line.
    out.WriteLine();
    WriteMap(out, indent, false);
    if (GetContent() == MapContent::Texture)
        ExportChildrenBelow(out, indent, {{MapEntry, Pigment}});
}

} // namespace zelto
