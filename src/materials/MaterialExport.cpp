/*
 * Turns an item and what is below it into POV-Ray text. First every node gets its identifier
 * through BeginExport, then the item is exported in two passes, declarations before the text that
 * uses them. The identifiers must be complete before the first pass, since nodes may refer to each
 * other by them.
 */
#include "materials/MaterialExport.h"

#include "foundation/text/PovKeywords.h"
#include "foundation/text/Text.h"
#include "materials/nodes/structure/tdRoot.h"
#include "materials/text/CTextStream.h"

#include <algorithm>
#include <set>

namespace zelto {

namespace {

std::string MakePlainIdentifier(const std::string& name)
{
    const std::string identifier = MakePOVIdentifier(name);
    return IsPOVKeyword(identifier) ? identifier + "_" : identifier;
}

/// Gives every node the identifier under which it would be declared. An unnamed node gets one and stays unnamed.
void AssignAutoNames(const CTreeItem& top, const ExportContext& context)
{
    // A shared item can be met more than once. Without this set its second visit would find its
    // own identifier taken and replace it with an automatic one.
    std::set<const CTreeItem*> seen;
    std::set<std::string> taken;
    int counter = 0;
    top.Accept([&](const CTreeItem& item) {
        // A map entry is never declared, unless it is all that is exported.
        CTexData& node = GetItemNode(item);
        if (item.GetKind() == NodeKind::MapEntry && &item != &top)
            return node.BeginExport({}, context);
        if (!seen.insert(&item).second)
            return;
        std::string identifier;
        if (!node.GetName().empty())
            identifier = context.makeIdentifier ? context.makeIdentifier(node) : MakePlainIdentifier(node.GetName());
        // Two nodes of one name must not answer for each other.
        while (identifier.empty() || !taken.insert(identifier).second)
            identifier = fmt::format("_auto_name_no_{}_", ++counter);
        node.BeginExport(std::move(identifier), context);
    });
}

} // namespace

void ExportItemPOV(CTextStream& out, const CTreeItem& item, const ExportContext& context)
{
    AssignAutoNames(item, context);
    // POV-Ray knows an identifier only after its #declare, so the order of the passes matters.
    for (const ExportPass pass : {ExportPass::Declaring, ExportPass::Writing})
        GetItemNode(item).ExportPOV(out, 0, tdRoot(), pass);
    out.WriteLine();
}

std::string ExportItemPOVToString(const CTreeItem& item, const ExportContext& context)
{
    CTextStream out;
    out.OpenMemoryWrite();
    ExportItemPOV(out, item, context);
    return std::string(out.GetBuffer());
}

std::string ExportTextureOfMaterial(const CTreeItem& material, const std::string& identifier,
                                    const ExportContext& context)
{
    CTextStream out;
    out.OpenMemoryWrite();
    // The texture is the first child that is neither interior nor transformation.
    const auto texture = std::ranges::find_if(material.GetChildren(), [](const TreeItemPtr& child) {
        return child->GetKind() != NodeKind::Interior && child->GetKind() != NodeKind::Trafo;
    });
    if (texture == material.GetChildren().end() || !GetItemNode(**texture).WritesCode()) {
        out.Printf("#declare {} = texture {{ }}\n", identifier);
    } else {
        // A copy is renamed, so the material in the model keeps its names.
        const TreeItemPtr copy = (*texture)->Clone();
        GetItemNode(*copy).SetName(identifier);
        // Other named nodes are left to the context, whose makeIdentifier must be set here:
        // calling an empty function object throws.
        const auto makeIdentifier = [&](const CTexData& node) {
            return node.GetItem() == copy.get() ? identifier : context.makeIdentifier(node);
        };
        ExportItemPOV(out, *copy, {makeIdentifier, context.resolveFile});
    }
    if (const int trafo = material.IndexOfChildKind(NodeKind::Trafo); trafo >= 0) {
        // Declares the identifier anew from its former value, as in `#declare T = texture { T
        // scale 2 }`. It must therefore follow the first declaration, which is written even when
        // there is no texture.
        out.Printf("#declare {0} = texture {{\n  {0}\n", identifier);
        GetChildTexData(material, trafo).ExportPOVFull(out, 1, GetItemNode(material));
        out.Printf("\n}}\n");
    }
    return std::string(out.GetBuffer());
}

} // namespace zelto
