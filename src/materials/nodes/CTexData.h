#pragma once

#include "foundation/files/FileKind.h"
#include "materials/tree/CTreeItem.h"

#include <span>
#include <string>

namespace zelto {

class CTextStream;
struct PluginParamRecord;
struct WireShape;

/// An export walks a tree twice: first for the #declare statements of what is shared, then for the text itself.
enum class ExportPass { Declaring, Writing };

/// The base of all nodes of a material: a name, rules for children, and POV-Ray text.
///
/// A node's text never ends with a line break: its parent writes that.
class CTexData : public CTreeData {
public:
    const std::string& GetName() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    /// What the editor shows beside the name.
    virtual std::string GetDescription() const = 0;
    bool IsMaterial() const { return GetKind() == NodeKind::Material; }

    /// Same name and, within 1e-6, same values. `other` is of the same kind.
    virtual bool IsEqual(const CTexData& other) const { return m_name == other.m_name; }
    bool Equals(const CTreeData& other) const final;
    void Read(Stream& stream) override;
    void Write(Stream& stream) const override;

    /// The kinds that may still be added below this node, whose own parent is of `parentKind`.
    virtual std::vector<NodeKind> CollectChildKinds(NodeKind parentKind) const;
    bool AcceptsChild(const CTexData& child, NodeKind parentKind) const;

    /// Writes this node as the pass asks: declared, in place or by its name. `ExportItemPOV` starts it.
    virtual void ExportPOV(CTextStream& out, int indent, const CTexData& parent, ExportPass pass);
    /// The node's whole text.
    virtual void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const = 0;
    /// What stands for the node once it is declared.
    virtual void ExportReference(CTextStream& out, int indent, const CTexData& parent) const;
    /// Writes a line's text and the name as its comment; false when there was nothing to write.
    bool WriteWithComment(CTextStream& out, std::string_view text) const;

    /// Forgets the last export; in this one the node is declared, if at all, under `identifier`.
    void BeginExport(std::string identifier);

    /// The pictures and density files that the node names.
    virtual void CollectFiles(ResourceTable& /*files*/) const {}
    /// The outline of the node's mapping, for the panes.
    virtual void AddMappingWire(std::vector<WireShape>& /*shapes*/) const {}
    virtual void GetParams(PluginParamRecord& record) const;
    virtual void SetParams(const PluginParamRecord& /*record*/) {}
    std::string Dump() const;

protected:
    CTexData() = default;
    CTexData(const CTexData& other) : CTreeData(other), m_name(other.m_name) {}

    /// Empty while the node is in no item.
    std::span<const TreeItemPtr> Children() const;
    int CountChildren(std::span<const NodeKind> kinds) const;
    bool HasChild(NodeKind kind) const { return CountChildren({&kind, 1}) > 0; }
    void AddChildKindIfAbsent(NodeKind kind, std::vector<NodeKind>& kinds) const;
    /// `index`, or `kAppend` when no child stands there.
    int IndexOrAppend(int index) const { return index < int(Children().size()) ? index : kAppend; }

    bool IsDeclared() const { return m_declared; }
    /// The node's #declare statement, with its text at `indent`.
    void WriteDeclare(CTextStream& out, int indent);
    /// The declaring pass over the children.
    void DeclareChildren(CTextStream& out, int indent) const;
    void ExportChild(CTextStream& out, int indent, const CTreeItem& child) const;
    /// Each child, and a line break behind it.
    void ExportChildLines(CTextStream& out, int indent) const;
    /// The children at `childIndent`; between two of them the blanks of `indent` and a line break.
    void ExportChildrenApart(CTextStream& out, int indent, int childIndent) const;
    /// The keyword with the name as its comment, and on the next line the opening brace.
    void WriteBlockHead(CTextStream& out, int indent, std::string_view keyword) const;
    /// "keyword { name }", or the name alone for a parent that takes no keyword.
    void WriteReference(CTextStream& out, int indent, std::string_view keyword, bool bare) const;

private:
    std::string m_name;
    std::string m_identifier;
    bool m_declared = false;
};

/// Every item of a material holds a `CTexData`.
inline CTexData& GetItemNode(const CTreeItem& item)
{
    return static_cast<CTexData&>(item.GetData());
}

inline CTexData& GetChildTexData(const CTreeItem& item, int index)
{
    return GetItemNode(item.GetChild(index));
}

} // namespace zelto
