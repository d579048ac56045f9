#pragma once

#include "materials/nodes/PatternFrame.h"

namespace zelto {

/// The frame around the pattern that tells where a media is thick and where thin.
class tdDensity final : public PatternFrame {
public:
    tdDensity() : PatternFrame("density", kinds::kDensityTypes) {}

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdDensity>(*this); }
    NodeKind GetKind() const override { return NodeKind::Density; }

private:
    ChildRules GetChildRules(NodeKind) const override { return DensityRules(); }
};

} // namespace zelto
