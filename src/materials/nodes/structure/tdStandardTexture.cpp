/*
 * Writes a texture as a block, or only its contents under a map entry, whose brackets enclose them
 * already. Where no pigment is given, an empty one is written.
 */
#include "materials/nodes/structure/tdStandardTexture.h"

#include "materials/nodes/structure/tdRoot.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

namespace {

using enum NodeKind;

void WriteEmptyPigment(CTextStream& out, int indent)
{
    // The remark runs to the end of its line, so the brace has to open on the next.
    out.Printf("{0}pigment // no pigment defined\n{0}{{\n{0}}}", Indent(indent));
}

} // namespace

ChildRules tdStandardTexture::GetChildRules(NodeKind) const
{
    return {Pigment, Normal, Finish, Trafo, Comment};
}

void tdStandardTexture::ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const
{
    const bool asBlock = parent.GetKind() != MapEntry;
    const int inner = asBlock ? indent + 1 : indent;
    if (asBlock)
        WriteBlockHead(out, indent, "texture");
    // Tells whether a line is open and needs a break: always after a block head, otherwise only if
    // WriteWithComment reports true.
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
        WriteBlockEnd(out, indent);
}

void tdStandardTexture::ExportReference(CTextStream& out, int indent, const CTexData& parent) const
{
    WriteReference(out, indent, "texture", parent.GetKind() == MapEntry);
}

void WriteEmptyTexture(CTextStream& out, int indent)
{
    // The tdRoot serves as a parent that is no map entry, which makes the texture write its own
    // block.
    tdStandardTexture().ExportPOVFull(out, indent, tdRoot());
}

} // namespace zelto
