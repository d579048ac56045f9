#include "materials/nodes/structure/tdRoot.h"

#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

namespace zelto {

void tdRoot::ExportPOVFull(CTextStream& out, int indent, const CTexData&) const
{
    // POV-Ray has nothing that a folder could become.
    out.Printf("ExportPOVFull: {:1}CTexData not h{}cked", Indent(indent), '\xE4');
}

} // namespace zelto
