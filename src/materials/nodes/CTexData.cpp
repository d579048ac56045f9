#include "materials/nodes/CTexData.h"

#include "foundation/Text.h"
#include "foundation/files/Stream.h"
#include "materials/nodes/PluginParamRecord.h"
#include "materials/nodes/tdRoot.h"
#include "materials/text/CTextStream.h"
#include "materials/text/PovText.h"

#include <algorithm>

namespace zelto {

bool CTexData::Equals(const CTreeData& other) const
{
    return IsEqual(static_cast<const CTexData&>(other));
}

void CTexData::Read(Stream& stream)
{
    stream.ReadCString(m_name);
}

void CTexData::Write(Stream& stream) const
{
    stream.WriteCString(m_name);
}

void CTexData::GetParams(PluginParamRecord& record) const
{
    record.kind = int(GetKind()) + (GetKind() >= NodeKind::DirectCode ? 1 : 0);
}

std::string CTexData::Dump() const
{
    return fmt::format("\nCTexData Start\n{}   {} \n\nCTexData End\n", m_name, GetKindName(GetKind()));
}

std::span<const TreeItemPtr> CTexData::Children() const
{
    return GetItem() ? GetItem()->GetChildren() : std::span<const TreeItemPtr>();
}

int CTexData::CountChildren(std::span<const NodeKind> kinds) const
{
    return int(std::ranges::count_if(
        Children(), [&](const TreeItemPtr& child) { return std::ranges::count(kinds, child->GetKind()) > 0; }));
}

std::vector<NodeKind> CTexData::CollectChildKinds(NodeKind) const
{
    return {};
}

void CTexData::AddChildKindIfAbsent(NodeKind kind, std::vector<NodeKind>& kinds) const
{
    if (!HasChild(kind))
        kinds.push_back(kind);
}

bool CTexData::AcceptsChild(const CTexData& child, NodeKind parentKind) const
{
    return std::ranges::count(CollectChildKinds(parentKind), child.GetKind()) > 0;
}

void CTexData::BeginExport(std::string identifier)
{
    m_identifier = std::move(identifier);
    m_declared = false;
}

void CTexData::ExportPOV(CTextStream& out, int indent, const CTexData& parent, ExportPass pass)
{
    const bool atTop = parent.GetKind() == NodeKind::Root;
    if (m_declared) {
        // Outside a block a name alone is no statement.
        if (pass == ExportPass::Writing && !atTop)
            ExportReference(out, indent, parent);
    } else if (pass == ExportPass::Declaring) {
        DeclareChildren(out, indent);
        if (GetItem() && GetItem()->GetParentCount() > 1 && IsDeclarableKind(GetKind()))
            WriteDeclare(out, 1);
    } else if (atTop) {
        WriteDeclare(out, 1);
    } else {
        ExportPOVFull(out, indent, parent);
    }
}

void CTexData::DeclareChildren(CTextStream& out, int indent) const
{
    for (const TreeItemPtr& child : Children())
        GetItemNode(*child).ExportPOV(out, indent, *this, ExportPass::Declaring);
}

void CTexData::WriteDeclare(CTextStream& out, int indent)
{
    out.Printf("\n\n#declare {} = \n", m_identifier);
    m_declared = true;
    // A declaration needs keyword and braces, also where the node's own parent would leave them out.
    ExportPOVFull(out, indent, tdRoot());
}

void CTexData::ExportReference(CTextStream& out, int indent, const CTexData& parent) const
{
    ExportPOVFull(out, indent, parent);
}

void CTexData::WriteReference(CTextStream& out, int indent, std::string_view keyword, bool bare) const
{
    if (bare)
        out.Printf("{}{}", Indent(indent), m_identifier);
    else
        out.Printf("{}{} {{ {} }}", Indent(indent), keyword, m_identifier);
}

bool CTexData::WriteWithComment(CTextStream& out, std::string_view text) const
{
    const bool hasText = !Trim(text).empty();
    if (m_name.empty()) {
        if (hasText)
            out.WriteString(text);
        return hasText;
    }
    // A line break would let the rest of the name out of the comment.
    std::string comment = m_name;
    std::ranges::replace_if(
        comment, [](unsigned char c) { return c < ' '; }, ' ');
    out.Printf("{}{}// {}", text, hasText ? "  " : "", comment);
    return true;
}

void CTexData::WriteBlockHead(CTextStream& out, int indent, std::string_view keyword) const
{
    WriteWithComment(out, Indent(indent).append(keyword));
    out.Printf("\n{}{{", Indent(indent));
}

void CTexData::ExportChild(CTextStream& out, int indent, const CTreeItem& child) const
{
    GetItemNode(child).ExportPOV(out, indent, *this, ExportPass::Writing);
}

void CTexData::ExportChildLines(CTextStream& out, int indent) const
{
    for (const TreeItemPtr& child : Children()) {
        ExportChild(out, indent, *child);
        out.WriteLine();
    }
}

void CTexData::ExportChildrenApart(CTextStream& out, int indent, int childIndent) const
{
    for (const TreeItemPtr& child : Children()) {
        if (&child != &Children().front())
            out.WriteLine(Indent(indent));
        ExportChild(out, childIndent, *child);
    }
}

} // namespace zelto
