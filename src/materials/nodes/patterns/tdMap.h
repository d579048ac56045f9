#pragma once

#include "imaging/color/ColorMap.h"
#include "materials/nodes/CTexData.h"

#include <optional>

namespace zelto {

/// What the entries of a map hold.
enum class MapContent { None, Color, Pigment, Normal, Texture, Density };

MapContent GetMapContent(NodeKind kind);

/// What becomes of an entry of a normal map that holds no normal, which POV-Ray would refuse.
enum class UntypedEntry { CommentedOut, Flat };

/// The base of the nodes that draw a value from a source (a pattern, a picture or a pigment) and look it up in a map.
///
/// A color map is a value of the node; the entries of all other maps are its children, sorted by their value.
class tdMap : public CTexData {
public:
    NodeKind GetKind() const final { return m_kind; }
    bool IsEqual(const CTexData& other) const override;
    void Read(Stream& stream) final;
    void Write(Stream& stream) const final;
    int ChildInsertIndex(const CTreeData& child, NodeKind parentKind) const override;
    ColorMap* GetColorMap() final { return m_colorMap ? &*m_colorMap : nullptr; }
    void GetParams(PluginParamRecord& record) const override;
    void SetParams(PluginParamRecord& record) override;

    virtual UntypedEntry GetUntypedEntryForm() const { return UntypedEntry::Flat; }
    /// Whether the entries are written with their values.
    virtual bool WritesEntryValues() const { return true; }

protected:
    explicit tdMap(NodeKind kind);

    /// The part of the record between the name and the color map.
    virtual void ReadSource(Stream& /*stream*/) {}
    virtual void WriteSource(Stream& /*stream*/) const {}

    MapContent GetContent() const { return GetMapContent(m_kind); }
    ChildRules GetChildRules(NodeKind parentKind) const override;

    /// Calls `writeContent` with the depth for it: for a texture map one more, inside a texture block unless the
    /// parent is a map entry.
    void WriteInFrame(CTextStream& out, int indent, const CTexData& parent,
                      const std::function<void(int)>& writeContent) const;
    /// The map's keyword and its block. That of a color map always has the name as its comment.
    void WriteMap(CTextStream& out, int indent, bool withName) const;
    /// Behind a source that is a block of its own: the map and, for a texture, its modifiers.
    void WriteMapAndModifiers(CTextStream& out, int indent) const;

private:
    void WriteEntries(CTextStream& out, int indent) const;

    NodeKind m_kind;
    std::optional<ColorMap> m_colorMap;
};

} // namespace zelto
