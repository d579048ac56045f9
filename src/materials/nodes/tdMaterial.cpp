/*
 * Groups a texture with an optional interior and transformation and exports them as a POV-Ray
 * material, or as the children alone when mesh2 is set. That flag also limits which children are
 * offered, and it travels with the node through streams and plugin records.
 */
#include "materials/nodes/tdMaterial.h"

#include "materials/nodes/PluginParamRecord.h"
#include "materials/nodes/RecordFields.h"
#include "materials/text/CTextStream.h"
#include "materials/text/PovText.h"

namespace zelto {

namespace {

using enum NodeKind;

// Older streams have no mesh2 flag, and reading them leaves the member as it is.
constexpr int kMesh2Version = 62;
constexpr NodeKind kTextureKinds[] = {StandardTexture,          TexturemapNoisePattern, Materialmap,
                                      LayeredTexture,           BlockPatternTexture,    DirectCode,
                                      TexturemapPigmentPattern, TexturemapImagePattern};

} // namespace

std::vector<NodeKind> tdMaterial::CollectChildKinds(NodeKind) const
{
    std::vector<NodeKind> kinds;
    // One texture of whichever kind is enough to withdraw the whole list.
    if (CountChildren(kTextureKinds) == 0)
        kinds.assign(std::begin(kTextureKinds), std::end(kTextureKinds));
    if (!mesh2 && !HasChild(DirectCode)) {
        AddChildKindIfAbsent(Interior, kinds);
        AddChildKindIfAbsent(Trafo, kinds);
    }
    return kinds;
}

int tdMaterial::ChildInsertIndex(const CTreeData& child, NodeKind) const
{
    if (child.GetKind() == Trafo)
        return kAppend;
    // An interior goes to index 1, right behind the texture, but to 0 if there is no texture or if
    // direct code is present. Textures get 0 too.
    const bool behindTexture = child.GetKind() == Interior && CountChildren(kTextureKinds) > 0 && !HasChild(DirectCode);
    return IndexOrAppend(behindTexture ? 1 : 0);
}

void tdMaterial::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    if (mesh2)
        return ExportChildrenApart(out, indent, indent + 1);
    WriteBlockHead(out, indent, "material");
    // The head's line is ended here only if children follow. The closing brace brings its own line
    // break, so an empty material would otherwise get a blank line.
    if (!Children().empty())
        out.WriteLine(Indent(indent));
    ExportChildrenApart(out, indent, indent + 1);
    out.Printf("\n{}}}", Indent(indent));
}

bool tdMaterial::IsEqual(const CTexData& other) const
{
    return CTexData::IsEqual(other) && mesh2 == static_cast<const tdMaterial&>(other).mesh2;
}

void tdMaterial::Read(Stream& stream)
{
    CTexData::Read(stream);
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

void tdMaterial::SetParams(const PluginParamRecord& record)
{
    mesh2 = record.mesh2;
}

} // namespace zelto
