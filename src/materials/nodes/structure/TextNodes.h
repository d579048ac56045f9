#pragma once

#include "materials/nodes/CTexData.h"

namespace zelto {

/// The base of the nodes that hold a text in place of values.
class TextNode : public CTexData {
public:
    /// What a record holds of the text.
    static constexpr size_t kMaxStoredBytes = 65535;

    std::string text;

    bool IsEqual(const CTexData& other) const override;
    void Read(Stream& stream) override;
    void Write(Stream& stream) const override;
    void ExportPOVFull(CTextStream&, int, const CTexData&) const override {}
    bool WritesCode() const override { return false; }
    void GetParams(PluginParamRecord& record) const override;
    void SetParams(PluginParamRecord& record) override;

protected:
    /// Each line behind `prefix`, with a line break before the first and behind the last.
    void WriteLines(CTextStream& out, const std::string& prefix) const;
};

/// A remark, written as line comments.
class tdComment final : public TextNode {
public:
    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdComment>(*this); }
    NodeKind GetKind() const override { return NodeKind::Comment; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
};

/// POV-Ray text by the user's hand, in the place of a texture.
class tdDirectCode final : public TextNode {
public:
    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdDirectCode>(*this); }
    NodeKind GetKind() const override { return NodeKind::DirectCode; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    bool WritesCode() const override;
};

/// Comes with files and goes back into them; its text is a short one, and plugins don't see it.
class tdThumbnail final : public TextNode {
public:
    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdThumbnail>(*this); }
    NodeKind GetKind() const override { return NodeKind::Thumbnail; }
    void Read(Stream& stream) override;
    void Write(Stream& stream) const override;
    void GetParams(PluginParamRecord& record) const override { CTexData::GetParams(record); }
    void SetParams(PluginParamRecord&) override {}
};

/// A definition for Vextral, which POV-Ray never sees.
class tdVextralDef final : public TextNode {
public:
    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdVextralDef>(*this); }
    NodeKind GetKind() const override { return NodeKind::VextralDef; }
};

} // namespace zelto
