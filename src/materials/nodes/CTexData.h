#pragma once

#include "foundation/files/FileKind.h"
#include "materials/nodes/ChildRules.h"
#include "materials/nodes/patterns/Upright.h"
#include "materials/tree/CTreeItem.h"

#include <string>

namespace zelto {

class CTextStream;
struct ColorMap;
struct ExportContext;
struct PluginParamRecord;
struct WireShape;

/// An export walks a tree twice: first for the #declare statements of what is shared, then for the text itself.
enum class ExportPass { Declaring, Writing };

/// The base of all nodes of a material: a name, rules for children, and POV-Ray text.
///
/// A node's text never ends with a line break: its parent writes that.
class CTexData : public CTreeData {
public:
    /// The stored name, by which a node is found and declared.
    const std::string& GetName() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    /// What the editor calls it: the name, but for a map entry its value.
    virtual std::string GetLabel() const { return m_name; }
    /// What the editor shows beside the label.
    virtual std::string GetDescription() const;
    bool IsMaterial() const { return GetKind() == NodeKind::Material; }

    /// Same name and, within 1e-6, same values. `other` is of the same kind.
    virtual bool IsEqual(const CTexData& other) const { return m_name == other.m_name; }
    bool Equals(const CTreeData& other) const final;
    void Read(Stream& stream) override;
    void Write(Stream& stream) const override;

    /// The kinds that may still be added below this node, whose own parent is of `parentKind`.
    std::vector<NodeKind> CollectChildKinds(NodeKind parentKind) const;
    bool AcceptsChild(const CTexData& child, NodeKind parentKind) const;
    int ChildInsertIndex(const CTreeData& child, NodeKind parentKind) const override;

    /// Forgets the last export; in this one the node is declared, if at all, under `identifier`.
    void BeginExport(std::string identifier, const ExportContext& context);
    /// Writes this node as the pass asks: declared, in place or by its name. `ExportItemPOV` starts it.
    virtual void ExportPOV(CTextStream& out, int indent, const CTexData& parent, ExportPass pass);
    /// The node's whole text.
    virtual void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const = 0;
    /// What stands for the node once it is declared.
    virtual void ExportReference(CTextStream& out, int indent, const CTexData& parent) const;
    /// Writes a line's text and the name as its comment; false when there was nothing to write.
    bool WriteWithComment(CTextStream& out, std::string_view text) const;
    /// False while its text is empty or only a comment, so that it can't stand where POV-Ray insists on one.
    virtual bool WritesCode() const { return true; }

    /// Adds the picture or density file that the node names.
    void CollectFiles(ResourceTable& files) const;
    /// Adds the outline of the node's mapping, for the panes. Its circles have `wireResolution` sides.
    virtual void AddMappingWire(std::vector<WireShape>& /*shapes*/, int /*wireResolution*/) const {}
    /// How that outline is turned against the pattern that POV-Ray builds.
    virtual Upright GetUpright() const { return Upright::AsBuilt; }
    virtual UprightPlace GetUprightPlace() const { return UprightPlace::BeforeTransformations; }
    /// Null for a kind without one.
    virtual ColorMap* GetColorMap() { return nullptr; }
    virtual void GetParams(PluginParamRecord& record) const;
    /// Sets the record's error when it refuses a color map.
    virtual void SetParams(PluginParamRecord& /*record*/) {}

    // ---- Called by no program so far.

    std::string Dump() const;

protected:
    CTexData() = default;
    CTexData(const CTexData& other) : CTreeData(other), m_name(other.m_name) {}

    virtual ChildRules GetChildRules(NodeKind /*parentKind*/) const { return {}; }
    /// Empty while the node is in no item.
    std::span<const TreeItemPtr> Children() const;
    int CountChildren(KindList kinds) const { return GetItem() ? CountChildrenAmong(*GetItem(), kinds) : 0; }
    bool HasChild(NodeKind kind) const { return CountChildren({&kind, 1}) > 0; }
    /// Whether a child of one of these kinds `WritesCode`.
    bool HasWritingChild(KindList kinds) const;

    /// The file that the node uses as it stands, or null.
    virtual const std::string* GetFileName() const { return nullptr; }
    /// Its path for this export, in quotes.
    std::string GetQuotedFilePath() const;

    bool IsDeclared() const { return m_declared; }
    /// The node's #declare statement, with its text at `indent`.
    void WriteDeclare(CTextStream& out, int indent);
    /// The declaring pass over the children.
    void DeclareChildren(CTextStream& out, int indent) const;
    void ExportChild(CTextStream& out, int indent, const CTreeItem& child) const;
    /// The first child of that kind; false when there is none.
    bool ExportChildOfKind(CTextStream& out, int indent, NodeKind kind) const;
    /// Each child, and a line break behind it.
    void ExportChildLines(CTextStream& out, int indent) const;
    /// A line break and the child, for each child that is not of the kinds `except`.
    void ExportChildrenBelow(CTextStream& out, int indent, KindList except = {}) const;
    /// The children at `childIndent`; between two of them the blanks of `indent` and a line break.
    void ExportChildrenApart(CTextStream& out, int indent, int childIndent) const;
    /// The keyword with the name as its comment, and on the next line the opening brace.
    void WriteBlockHead(CTextStream& out, int indent, std::string_view keyword) const;
    /// A line break and the closing brace.
    static void WriteBlockEnd(CTextStream& out, int indent);
    /// "keyword { name }", or the name alone for a parent that takes no keyword.
    void WriteReference(CTextStream& out, int indent, std::string_view keyword, bool bare) const;

private:
    std::string m_name;
    std::string m_identifier;
    std::string m_filePath;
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
