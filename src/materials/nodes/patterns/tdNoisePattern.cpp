/*
 * Holds the values of one POV-Ray pattern and writes them, with a map where the node's kind has
 * one. ExportPOVFull opens the frame and WritePatternAndMap fills it. The kind and `values.type`
 * together decide which patterns are offered, which children fit, whether a bump depth is written
 * and which parts end up inside a comment. A change of the type can therefore change the child
 * rules and the form of the entries too.
 */
#include "materials/nodes/patterns/tdNoisePattern.h"

#include "materials/MaterialUtilities.h"
#include "materials/nodes/Keywords.h"
#include "materials/nodes/MappingOutlines.h"
#include "materials/nodes/patterns/PatternText.h"
#include "materials/nodes/patterns/tdMapEntry.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

#include <algorithm>

namespace zelto {

namespace {

using enum NodeKind;

/// Of the patterns of a plain normal.
bool TakesSlopemap(PatternType type)
{
    using enum PatternType;
    // The range rests on the order of PatternType: a pattern inserted between Agate and Wood is
    // accepted here without being named.
    return (type >= Agate && type <= Wood) || type == Quilted || type == Cells || type == Slope;
}

/// What plugins of the first versions know.
void CopyFirstParameters(const PatternValues& from, PatternValues& to)
{
    // Serves both directions. A field that is not listed, such as `fractalKind`, keeps what `to`
    // held before.
    to.type = from.type;
    to.agateTurb = from.agateTurb;
    to.gradient = from.gradient;
    to.iterations = from.iterations;
    to.control0 = from.control0;
    to.control1 = from.control1;
    to.arms = from.arms;
    to.bumpAmount = from.bumpAmount;
    to.df3File = from.df3File;
    to.df3Interpolate = from.df3Interpolate;
}

void CopyParameters(const PatternValues& from, PatternValues& to, int recordVersion)
{
    if (recordVersion >= PluginParamRecord::kExtendedVersion)
        to = from;
    else
        CopyFirstParameters(from, to);
}

} // namespace

tdNoisePattern::tdNoisePattern(NodeKind kind) : tdMap(kind)
{
    if (GetContent() == MapContent::None)
        values.type = PatternType::Bumps;
}

bool tdNoisePattern::OffersPattern(PatternType type) const
{
    // An average mixes the entries of a map, so it needs one, and POV-Ray doesn't take a color map
    // for it.
    if (type == PatternType::Average)
        return GetContent() != MapContent::None && GetContent() != MapContent::Color;
    return type != PatternType::Facets || GetKind() == NormalNoisePattern;
}

bool tdNoisePattern::UsesBumpDepth() const
{
    // An average of normals is ruled out separately, whatever TakesBumpDepth says about its type.
    return IsAmong(GetKind(), kinds::kNormalTypes) && TakesBumpDepth(values.type) && !IsNormalAverage();
}

bool tdNoisePattern::IsNormalAverage() const
{
    return GetKind() == NormalmapNoisePattern && values.type == PatternType::Average;
}

bool tdNoisePattern::HasEntryWithNormal() const
{
    return std::ranges::any_of(Children(), [](const TreeItemPtr& child) {
        // The test of the kind has to come first, as the cast is valid only for a map entry.
        return child->GetKind() == MapEntry && static_cast<const tdMapEntry&>(child->GetData()).HasNormalType();
    });
}

bool tdNoisePattern::IsKnownPattern() const
{
    // An empty keyword means unknown. A fractal is named by its `fractalKind`, so it can be
    // unknown although its type is a known one.
    return !(values.type == PatternType::Fractal ? KeywordOf(kFractalNames, values.fractalKind)
                                                 : KeywordOf(kPatternNames, values.type))
                .empty();
}

bool tdNoisePattern::WritesCode() const
{
    // A texture exports its children outside the comment that swallows an unknown pattern, so it
    // counts as writing code even then.
    return IsKnownPattern() || GetContent() == MapContent::Texture;
}

UntypedEntry tdNoisePattern::GetUntypedEntryForm() const
{
    // An average needs its map, so that can't vanish into a comment.
    const bool mayVanish = !IsNormalAverage() || HasEntryWithNormal();
    // If one of three entries in an average has a normal type, the other two are commented out. If
    // none has, all three stay, and those without a Normal child become `bumps 0`.
    return GetKind() == NormalmapNoisePattern && mayVanish ? UntypedEntry::CommentedOut : UntypedEntry::Flat;
}

Upright tdNoisePattern::GetUpright() const
{
    return values.type == PatternType::Radial ? Upright::Turned : Upright::AsBuilt;
}

std::string tdNoisePattern::GetDescription() const
{
    return tdMap::GetDescription().append(KeywordOf(kPatternNames, values.type));
}

bool tdNoisePattern::IsEqual(const CTexData& other) const
{
    // The cast needs `other` to be a tdNoisePattern too, so the base comparison has to stay in
    // front of it.
    return tdMap::IsEqual(other) && AreEqual(values, static_cast<const tdNoisePattern&>(other).values);
}

void tdNoisePattern::ReadSource(Stream& stream)
{
    // So it stays in a record from before there were density files.
    values.df3File.clear();
    ReadValues(stream, values);
    // Reduces the gradient to axes that are on or off: (0, 0.5, -2) becomes (0, 1, 1), so the sign
    // is lost as well.
    for (double* part : {&values.gradient.x, &values.gradient.y, &values.gradient.z})
        *part = *part != 0 ? 1 : 0;
}

ChildRules tdNoisePattern::GetChildRules(NodeKind parentKind) const
{
    ChildRules rules = tdMap::GetChildRules(parentKind);
    // An average of normals has a limit of 0 for slope maps, so switching the type to Average
    // closes that slot.
    if (GetKind() == NormalmapNoisePattern)
        rules.emplace_back(Slopemap, IsNormalAverage() ? 0 : 1);
    else if (GetKind() == NormalNoisePattern && TakesSlopemap(values.type))
        rules.emplace_back(Slopemap);
    return rules;
}

const std::string* tdNoisePattern::GetFileName() const
{
    // Null means that the pattern uses no file, even if a name is still stored from an earlier
    // type.
    return values.type == PatternType::DensityFile ? &values.df3File : nullptr;
}

void tdNoisePattern::ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const
{
    const bool isTexture = GetContent() == MapContent::Texture;
    WriteInFrame(out, indent, parent, [&](int inner) {
        // Takes the stream as an argument, so that the same code can write directly or be called
        // by WriteAsComment.
        const auto writePattern = [&](CTextStream& text) {
            WritePatternAndMap(text, inner, !isTexture || parent.GetKind() == MapEntry);
        };
        // POV-Ray refuses a map without a pattern.
        if (IsKnownPattern())
            writePattern(out);
        else
            WriteAsComment(out, inner, " unknown pattern.", writePattern);
        // The other kinds are finished here. Normals and densities without a map had their
        // children exported by WritePatternAndMap, and going on would write them twice.
        if (!isTexture)
            return;
        // The test for an empty list is needed because 0 entries out of 0 children would pass the
        // comparison too.
        if (!Children().empty() && CountChildren({{MapEntry}}) == std::ssize(Children()))
            out.WriteLine();
        ExportChildrenBelow(out, inner, {{MapEntry}});
    });
}

void tdNoisePattern::WritePatternAndMap(CTextStream& out, int indent, bool nameOnMap) const
{
    // One typed entry is enough to keep the map, and then only the untyped entries vanish. With
    // none, the map would be left empty, so all of it goes into a comment. The entries open
    // comments of their own inside, which works because POV-Ray allows nested ones.
    const bool commentedOut = GetUntypedEntryForm() == UntypedEntry::CommentedOut && !HasEntryWithNormal();

    WritePatternText(out, indent, values, UsesBumpDepth(), GetFileName() ? GetQuotedFilePath() : "");
    if (GetContent() != MapContent::None) {
        out.WriteLine();
        if (commentedOut)
            out.Printf("\n{}/* no entries with a valid normal defined.\n", Indent(indent));
        WriteMap(out, indent, nameOnMap);
    }
    if (GetContent() == MapContent::None || GetContent() == MapContent::Normal)
        ExportChildrenBelow(out, indent, {{MapEntry}});
    // Stands before the end of the comment, so that a map that vanishes takes its turning along.
    UprightLines(GetUpright()).Write(out, indent, true);
    if (commentedOut)
        out.Printf("\n{}*/", Indent(indent));
}

void tdNoisePattern::AddMappingWire(std::vector<WireShape>& shapes, int) const
{
    // Patterns without an outline add no shape.
    if (auto outline = MakeOutline(values))
        shapes.push_back(std::move(*outline));
}

void tdNoisePattern::GetParams(PluginParamRecord& record) const
{
    tdMap::GetParams(record);
    // `record.version` has to be valid by now, as it decides how much is copied.
    CopyParameters(values, record.pattern, record.version);
}

void tdNoisePattern::SetParams(PluginParamRecord& record)
{
    // From an older record only the first parameters arrive; the rest of the node's values stay as
    // they were, since the plugin never saw them.
    CopyParameters(record.pattern, values, record.version);
    tdMap::SetParams(record);
}

} // namespace zelto
