#pragma once

#include "TextureEd/pages/ValuePage.h"
#include "materials/nodes/patterns/tdNoisePattern.h"

namespace zelto {

/// Chooses a pattern, and shows the parameters of that one.
class CDlgTNoisePattern final : public ValuePage<tdNoisePattern> {
public:
    explicit CDlgTNoisePattern(const PageHost& host);

private:
    std::vector<ChoiceEntry> GetOfferedPatterns() const;
    void ChoosePattern(PatternType type);

    void AddSmallGroups();
    void AddGradient();
    void AddFractal();
    void AddCrackle();
    void AddFacets();
    void AddSlope();
    void AddDensityFile();
};

} // namespace zelto
