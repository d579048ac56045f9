#include "materials/nodes/patterns/Upright.h"

#include "materials/nodes/patterns/tdBlockPattern.h"
#include "materials/nodes/patterns/tdMap.h"
#include "materials/text/CTextStream.h"

namespace zelto {

namespace {

bool HoldsPattern(const CTreeItem& item)
{
    bool holds = false;
    item.Accept([&](const CTreeItem& part) {
        holds = holds || dynamic_cast<const tdMap*>(&part.GetData()) ||
                dynamic_cast<const tdBlockPattern*>(&part.GetData());
    });
    return holds;
}

} // namespace

TextLines UprightLines(Upright how)
{
    TextLines lines;
    if (how == Upright::TurnedPicture)
        lines.Add("scale  <-1,1,1>");
    if (how != Upright::AsBuilt)
        lines.Add(how == Upright::Turned ? "rotate -90*x" : "rotate 90*x");
    return lines;
}

TextLines TurnBackLines(Upright how, const CTreeItem& element)
{
    TextLines lines;
    if (how == Upright::AsBuilt || !HoldsPattern(element))
        return lines;
    lines.Add(how == Upright::Turned ? "rotate 90*x" : "rotate -90*x");
    if (how == Upright::TurnedPicture)
        lines.Add("scale  <-1,1,1>");
    return lines;
}

void ExportTurnedBack(CTextStream& out, int indent, const CTexData& parent, const CTreeItem& element, Upright how)
{
    const TextLines lines = TurnBackLines(how, element);
    if (lines.IsEmpty())
        return GetItemNode(element).ExportPOV(out, indent, parent, ExportPass::Writing);

    CTextStream inner;
    inner.OpenMemoryWrite();
    GetItemNode(element).ExportPOV(inner, indent, parent, ExportPass::Writing);
    std::string text(inner.GetBuffer());
    std::erase(text, '\r');
    text.erase(text.find_last_not_of(" \n", text.rfind('}') - 1) + 1);
    out.WriteString(text);
    lines.Write(out, indent + 1, true);
    out.Printf("\n{}}}", Indent(indent));
}

} // namespace zelto
