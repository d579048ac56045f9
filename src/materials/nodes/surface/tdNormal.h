/*
 * Hands PatternFrame what is particular to a normal: its keyword, its pattern types, its child
 * rules and further parents in which it stands bare.
 */
#pragma once

#include "materials/nodes/PatternFrame.h"

namespace zelto {

/// The frame around the pattern that roughens a surface.
class tdNormal final : public PatternFrame {
public:
    tdNormal() : PatternFrame("normal", kinds::kNormalTypes) {}

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdNormal>(*this); }
    NodeKind GetKind() const override { return NodeKind::Normal; }

private:
    ChildRules GetChildRules(NodeKind) const override { return NormalRules(); }
    // Only widens the base's answer: parents that PatternFrame accepts stay accepted, and two
    // normal map patterns join them.
    bool IsBareIn(NodeKind parentKind) const override
    {
        return PatternFrame::IsBareIn(parentKind) || parentKind == NodeKind::NormalmapPigmentPattern ||
               parentKind == NodeKind::NormalmapImagePattern;
    }
};

} // namespace zelto
