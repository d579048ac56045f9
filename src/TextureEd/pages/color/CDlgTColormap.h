#pragma once

#include "TextureEd/pages/color/ColorPage.h"

#include <optional>

namespace zelto {

class CCtrlColormap;
class ColorMapEntry;

/// The page of a node's color map: the ramp, what can be done with its entries, and the current entry's color.
/// A halo's map is only shown.
class CDlgTColormap final : public ColorPage {
public:
    explicit CDlgTColormap(const PageHost& host);

private:
    void AddRamp();
    void AddButtons();
    void AddPosition();

    void OnWorkingCopyChanged() override;
    CColorModel GetColor() const override;
    void SetColor(const CColorModel& color) override;
    ColorRanges GetRanges() const override;
    void SetRanges(const ColorRanges& ranges) override;

    ColorMap& GetMap() const { return *GetWorkingCopy().GetColorMap(); }
    /// Whether the map may be changed, and has at least that many entries.
    bool CanEdit(int entries) const;
    /// Halfway between the current entry and its neighbour; nothing when there is no room.
    std::optional<ColorMapEntry> ProposeEntry() const;

    void AddEntry();
    void DeleteEntry();
    void Mirror();
    void SpaceEvenly();
    void CopyColor(int source, int target);

    CCtrlColormap* m_ramp;
};

} // namespace zelto
