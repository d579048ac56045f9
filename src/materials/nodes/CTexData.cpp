/*
 * Gives the nodes of a material tree their common behaviour: the stored name, the rules for
 * children and the export as POV-Ray text. An export begins with `BeginExport` on a node, which
 * sets its identifier and clears `m_declared`. `ExportPOV` then runs in two passes: Declaring
 * writes shared nodes once as `#declare`, Writing puts out the rest and refers to what was
 * declared. The other export methods are helpers for blocks, name comments and line breaks between
 * children.
 */
#include "materials/nodes/CTexData.h"

#include "foundation/files/Stream.h"
#include "foundation/text/Text.h"
#include "materials/ExportContext.h"
#include "materials/KindTable.h"
#include "materials/MaterialUtilities.h"
#include "materials/nodes/PluginParamRecord.h"
#include "materials/nodes/structure/tdRoot.h"
#include "materials/text/CTextStream.h"
#include "materials/text/ValueText.h"

#include <algorithm>

namespace zelto {

std::string CTexData::GetDescription() const
{
    return std::string(FindKindRow(GetKind())->description);
}

bool CTexData::Equals(const CTreeData& other) const
{
    // The cast is unchecked, so `other` must be a `CTexData`.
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
    // Kinds from `DirectCode` on are numbered one higher, so the record never holds the plain
    // number of `DirectCode`.
    record.kind = int(GetKind()) + (GetKind() >= NodeKind::DirectCode ? 1 : 0);
}

std::string CTexData::Dump() const
{
    return fmt::format("\nCTexData Start\n{}   {} \n\nCTexData End\n", m_name, GetKindName(GetKind()));
}

std::span<const TreeItemPtr> CTexData::Children() const
{
    // A node that belongs to no item has no children.
    return GetItem() ? GetItem()->GetChildren() : std::span<const TreeItemPtr>();
}

bool CTexData::HasWritingChild(KindList kinds) const
{
    return std::ranges::any_of(Children(), [&](const TreeItemPtr& child) {
        return IsAmong(child->GetKind(), kinds) && GetItemNode(*child).WritesCode();
    });
}

std::vector<NodeKind> CTexData::CollectChildKinds(NodeKind parentKind) const
{
    std::vector<NodeKind> kinds;
    for (const ChildSlot& slot : GetChildRules(parentKind))
        if (CountChildren(slot.kinds) < slot.limit)
            kinds.insert(kinds.end(), slot.kinds.begin(), slot.kinds.end());
    return kinds;
}

// Relies on children lying in the order of the slots. If slots with limits 1, 5 and 1 hold 1, 2
// and 1 children, a new one for the second goes to 1 + 2 = 3, before the last child.
int CTexData::ChildInsertIndex(const CTreeData& child, NodeKind parentKind) const
{
    const auto place = [this](int index) { return index < std::ssize(Children()) ? index : kAppend; };
    const ChildRules rules = GetChildRules(parentKind);
    int index = 0;
    for (const ChildSlot& slot : rules) {
        const bool isItsSlot = IsAmong(child.GetKind(), slot.kinds);
        // A single place is given by its start, so a child already there is the one at that index.
        if (isItsSlot && slot.limit == 1)
            return place(index);
        index += CountChildren(slot.kinds);
        if (isItsSlot)
            return &slot == &rules.back() ? kAppend : place(index);
    }
    // A kind that fits no slot goes to the front, but to the end if there are no rules.
    return rules.empty() ? kAppend : place(0);
}

bool CTexData::AcceptsChild(const CTexData& child, NodeKind parentKind) const
{
    return std::ranges::count(CollectChildKinds(parentKind), child.GetKind()) > 0;
}

void CTexData::CollectFiles(ResourceTable& files) const
{
    const int fileKind = FindKindRow(GetKind())->fileKind;
    if (const std::string name = GetFileName() ? Trim(*GetFileName()) : ""; fileKind != 0 && !name.empty())
        files.emplace(name, fileKind);
}

std::string CTexData::GetQuotedFilePath() const
{
    return PovFileName(m_filePath);
}

// Must run before each export; a leftover `m_declared` would give references to names that the new
// text never declares.
void CTexData::BeginExport(std::string identifier, const ExportContext& context)
{
    m_identifier = std::move(identifier);
    m_declared = false;
    if (const std::string* file = GetFileName())
        m_filePath = ResolveNodeFileName(context.resolveFile, GetKind(), *file);
}

void CTexData::ExportPOV(CTextStream& out, int indent, const CTexData& parent, ExportPass pass)
{
    const bool atTop = parent.GetKind() == NodeKind::Root;
    if (m_declared) {
        // Outside a block a name alone is no statement.
        if (pass == ExportPass::Writing && !atTop)
            ExportReference(out, indent, parent);
    } else if (pass == ExportPass::Declaring) {
        // Children first, since POV-Ray must know a name before it is used.
        DeclareChildren(out, indent);
        // Only a node with several parents is worth a name. The later visits from its other
        // parents find `m_declared` set and write nothing in this pass.
        if (GetItem() && GetItem()->GetParentCount() > 1 && FindKindRow(GetKind())->declarable && WritesCode())
            WriteDeclare(out, 1);
    } else if (atTop && (WritesCode() || !FindKindRow(GetKind())->declarable)) {
        // A declarable node without code is not sent here, as nothing would follow the equals
        // sign.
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
    // Here a reference is the full text once more; `WriteReference` writes just the name.
    ExportPOVFull(out, indent, parent);
}

void CTexData::WriteReference(CTextStream& out, int indent, std::string_view keyword, bool bare) const
{
    // For the identifier Oak and the keyword texture this gives "Oak" when bare, else "texture {
    // Oak }".
    if (bare)
        out.Printf("{}{}", Indent(indent), m_identifier);
    else
        out.Printf("{}{} {{ {} }}", Indent(indent), keyword, m_identifier);
}

// Answers whether anything was written. A comment runs to the end of its line, so after a named
// node the caller has to begin a new one.
bool CTexData::WriteWithComment(CTextStream& out, std::string_view text) const
{
    const bool hasText = !Trim(text).empty();
    if (m_name.empty()) {
        if (hasText)
            out.WriteString(text);
        return hasText;
    }
    out.Printf("{}{}// {}", text, hasText ? "  " : "", CommentText(m_name));
    return true;
}

void CTexData::WriteBlockHead(CTextStream& out, int indent, std::string_view keyword) const
{
    WriteWithComment(out, Indent(indent).append(keyword));
    // The brace needs its own line, or the name comment before it would swallow it.
    out.Printf("\n{}{{", Indent(indent));
}

void CTexData::WriteBlockEnd(CTextStream& out, int indent)
{
    out.Printf("\n{}}}", Indent(indent));
}

void CTexData::ExportChild(CTextStream& out, int indent, const CTreeItem& child) const
{
    GetItemNode(child).ExportPOV(out, indent, *this, ExportPass::Writing);
}

bool CTexData::ExportChildOfKind(CTextStream& out, int indent, NodeKind kind) const
{
    const int index = GetItem() ? GetItem()->IndexOfChildKind(kind) : -1;
    if (index >= 0)
        ExportChild(out, indent, GetItem()->GetChild(index));
    // True when there is such a child, even if it wrote nothing.
    return index >= 0;
}

void CTexData::ExportChildrenBelow(CTextStream& out, int indent, KindList except) const
{
    for (const TreeItemPtr& child : Children()) {
        if (!IsAmong(child->GetKind(), except)) {
            // The break comes before each child here, while `ExportChildLines` puts it behind.
            out.WriteLine();
            ExportChild(out, indent, *child);
        }
    }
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
        // Compares places in the list, so only the first child goes without a break before it.
        if (&child != &Children().front())
            out.WriteLine(Indent(indent));
        ExportChild(out, childIndent, *child);
    }
}

} // namespace zelto
