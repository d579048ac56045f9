/*
 * Writes a material as a block around its children or, with `mesh2` set, as its bare texture. The
 * flag also narrows the child rules, counts in comparisons and travels through files and plugin
 * records.
 */
#include "materials/nodes/structure/tdMaterial.h"

#include "materials/nodes/PluginParamRecord.h"
#include "materials/nodes/RecordFields.h"
#include "materials/nodes/structure/tdStandardTexture.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

namespace {

using enum NodeKind;

constexpr int kMesh2Version = 62;

} // namespace

ChildRules tdMaterial::GetChildRules(NodeKind) const
{
    // Neither a bare texture nor direct code goes with an interior or a transformation, so both
    // limits drop to 0.
    const int limit = mesh2 || HasChild(DirectCode) ? 0 : 1;
    return {{kinds::kTextures}, {Interior, limit}, {Trafo, limit}};
}

void tdMaterial::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    // Without the block the texture is all there is, so an empty one has to fill in.
    if (mesh2 && !HasWritingChild(kinds::kTextures))
        return WriteEmptyTexture(out, indent + 1);
    if (mesh2)
        return ExportChildrenApart(out, indent, indent + 1);
    WriteBlockHead(out, indent, "material");
    if (!Children().empty())
        out.WriteLine(Indent(indent));
    ExportChildrenApart(out, indent, indent + 1);
    WriteBlockEnd(out, indent);
}

bool tdMaterial::IsEqual(const CTexData& other) const
{
    return CTexData::IsEqual(other) && mesh2 == static_cast<const tdMaterial&>(other).mesh2;
}

void tdMaterial::Read(Stream& stream)
{
    CTexData::Read(stream);
    // Streams before version 62 don't hold the flag, and `mesh2` keeps its value. Write stores it
    // without such a test.
    if (stream.GetVersion() >= kMesh2Version)
        ReadFields(stream, mesh2);
}

void tdMaterial::Write(Stream& stream) const
{
    CTexData::Write(stream);
    WriteFields(stream, mesh2);
}

void tdMaterial::GetParams(PluginParamRecord& record) const
{
    CTexData::GetParams(record);
    record.mesh2 = mesh2;
}

void tdMaterial::SetParams(PluginParamRecord& record)
{
    mesh2 = record.mesh2;
}

} // namespace zelto
