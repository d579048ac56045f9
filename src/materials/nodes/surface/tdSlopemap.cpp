/*
 * Writes a slope map to POV-Ray code and exchanges it with plugin records. Export and both record
 * directions pass through UsableEntries, so all three work with the same capped list whose z is
 * cleared.
 */
#include "materials/nodes/surface/tdSlopemap.h"

#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

#include <algorithm>

namespace zelto {

namespace {

/// As many as POV-Ray and plugins take, with height and slope alone.
std::vector<SlopemapEntry> UsableEntries(const SlopemapValues& values)
{
    std::vector<SlopemapEntry> entries = values.entries;
    // The minimum keeps resize from padding a short list with default entries.
    entries.resize(std::min<size_t>(entries.size(), kMaxMapEntries));
    for (SlopemapEntry& entry : entries)
        entry.point.z = 0;
    return entries;
}

} // namespace

void tdSlopemap::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    if (!WritesCode())
        return;
    out.Printf("{0}slope_map\n{0}{{", Indent(indent));
    // Each entry begins with its own line break, so the line of the last one is still open when
    // WriteBlockEnd runs.
    for (const auto& [value, point] : UsableEntries(values))
        out.Printf("\n{}[ {}  <{} , {}> ]", Indent(indent + 1), NumberText(value), NumberText(point.x),
                   NumberText(point.y));
    WriteBlockEnd(out, indent);
}

void tdSlopemap::GetParams(PluginParamRecord& record) const
{
    CTexData::GetParams(record);
    record.slopemap.entries = UsableEntries(values);
}

void tdSlopemap::SetParams(PluginParamRecord& record)
{
    values.entries = UsableEntries(record.slopemap);
}

} // namespace zelto
