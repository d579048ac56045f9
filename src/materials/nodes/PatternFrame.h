#pragma once

#include "materials/nodes/CTexData.h"

namespace zelto {

/// The base of a normal and a density: a block around one pattern and its modifiers. Without the pattern POV-Ray
/// would refuse the block, so then it stands in a comment.
class PatternFrame : public CTexData {
public:
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    void ExportReference(CTextStream& out, int indent, const CTexData& parent) const override;
    bool WritesCode() const override { return HasWritingChild(m_types); }

protected:
    PatternFrame(std::string_view keyword, KindList types) : m_keyword(keyword), m_types(types) {}

    /// Inside such a parent POV-Ray wants the content without keyword and braces.
    virtual bool IsBareIn(NodeKind parentKind) const { return parentKind == NodeKind::MapEntry; }

private:
    std::string_view m_keyword;
    KindList m_types;
};

} // namespace zelto
