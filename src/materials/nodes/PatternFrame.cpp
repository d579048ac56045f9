/*
 * Writes a keyword block around a node's children, or the children alone where the parent takes
 * them bare. Full text and reference both ask `IsBareIn`, so they agree on the form.
 */
#include "materials/nodes/PatternFrame.h"

#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

void PatternFrame::ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const
{
    if (IsBareIn(parent.GetKind()))
        return ExportChildLines(out, indent);

    const bool typed = WritesCode();
    // The comment opened here ends after the closing brace, so both tests must use the same
    // `typed`.
    if (!typed)
        out.Printf("{}/* no {} type given.\n", Indent(indent), m_keyword);
    out.Printf("{0}{1}\n{0}{{\n", Indent(indent), m_keyword);
    ExportChildLines(out, indent + 1);
    out.Printf("{}}}", Indent(indent));
    if (!typed)
        out.Printf("\n{}*/", Indent(indent));
}

void PatternFrame::ExportReference(CTextStream& out, int indent, const CTexData& parent) const
{
    WriteReference(out, indent, m_keyword, IsBareIn(parent.GetKind()));
}

} // namespace zelto
