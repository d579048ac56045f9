/*
 * Keeps the children of a texture in the order of kChildKinds and exports them in a texture block
 * or, inside a map entry, without one. The one list serves both the offer of new children and
 * their position, so reordering it also moves later insertions.
 */
#include "materials/nodes/tdStandardTexture.h"

#include "materials/text/CTextStream.h"
#include "materials/text/PovText.h"

#include <algorithm>

namespace zelto {

namespace {

using enum NodeKind;

/// One of each at most, in this order.
constexpr NodeKind kChildKinds[] = {Pigment, Normal, Finish, Trafo, Comment};

void WriteEmptyPigment(CTextStream& out, int indent)
{
    out.Printf("{0}pigment // no pigment defined\n{0}{{\n{0}}}", Indent(indent));
}

} // namespace

std::vector<NodeKind> tdStandardTexture::CollectChildKinds(NodeKind) const
{
    std::vector<NodeKind> kinds;
    for (const NodeKind kind : kChildKinds)
        AddChildKindIfAbsent(kind, kinds);
    return kinds;
}

int tdStandardTexture::ChildInsertIndex(const CTreeData& child, NodeKind) const
{
    const NodeKind* place = std::ranges::find(kChildKinds, child.GetKind());
    // Counts the children whose kinds come earlier in the list. With a pigment and a
    // transformation present, a finish counts only the pigment and gets index 1, between the two.
    return IndexOrAppend(place == std::end(kChildKinds) ? 0 : CountChildren({kChildKinds, place}));
}

void tdStandardTexture::ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const
{
    const bool asBlock = parent.GetKind() != MapEntry;
    const int inner = asBlock ? indent + 1 : indent;
    if (asBlock)
        WriteBlockHead(out, indent, "texture");
    // True if the current line already holds text that must be ended first. For a block,
    // WriteWithComment is not called at all.
    const bool lineStarted = asBlock || WriteWithComment(out, Indent(indent));

    if (!HasChild(Pigment)) {
        if (lineStarted)
            out.WriteLine();
        WriteEmptyPigment(out, inner);
    }
    if (lineStarted && !Children().empty())
        out.WriteLine(Indent(indent));
    ExportChildrenApart(out, indent, inner);
    if (asBlock)
        out.Printf("\n{}}}", Indent(indent));
}

void tdStandardTexture::ExportReference(CTextStream& out, int indent, const CTexData& parent) const
{
    WriteReference(out, indent, "texture", parent.GetKind() == MapEntry);
}

} // namespace zelto
