/*
 * Writes a bump_size statement without a line break, so the line stays open for the caller.
 */
#include "materials/nodes/surface/tdNormalBumpSize.h"

#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

void tdNormalBumpSize::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    out.Printf("{}bump_size {}", Indent(indent), NumberText(values.bumpSize));
}

} // namespace zelto
