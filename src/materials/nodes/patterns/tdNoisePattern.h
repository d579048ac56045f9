#pragma once

#include "materials/nodes/NodeValues.h"
#include "materials/nodes/patterns/tdMap.h"

namespace zelto {

/// One of POV-Ray's patterns, from agate to wood: with a map of colors, pigments, normals, textures or densities,
/// or by itself as a normal or a density.
class tdNoisePattern final : public tdMap {
public:
    /// Agate; without a map, bumps.
    explicit tdNoisePattern(NodeKind kind);

    PatternValues values;

    /// Whether POV-Ray takes that pattern for this kind.
    bool OffersPattern(PatternType type) const;
    /// Whether the text holds `bumpAmount`.
    bool UsesBumpDepth() const;

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdNoisePattern>(*this); }
    std::string GetDescription() const override;
    bool IsEqual(const CTexData& other) const override;
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    bool WritesCode() const override;
    void AddMappingWire(std::vector<WireShape>& shapes, int wireResolution) const override;
    void GetParams(PluginParamRecord& record) const override;
    void SetParams(PluginParamRecord& record) override;
    UntypedEntry GetUntypedEntryForm() const override;
    bool WritesEntryValues() const override { return !IsNormalAverage(); }
    Upright GetUpright() const override;

private:
    void ReadSource(Stream& stream) override;
    void WriteSource(Stream& stream) const override { WriteValues(stream, values); }
    ChildRules GetChildRules(NodeKind parentKind) const override;
    const std::string* GetFileName() const override;

    bool IsNormalAverage() const;
    bool HasEntryWithNormal() const;
    /// Whether the pattern's own parameters are complete enough to be named.
    bool IsKnownPattern() const;
    void WritePatternAndMap(CTextStream& out, int indent, bool nameOnMap) const;
};

} // namespace zelto
