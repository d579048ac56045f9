#pragma once

#include "imaging/HeightImage.h"
#include "model/wires/WireMesh.h"

#include <memory>
#include <string>
#include <vector>

namespace zelto {

class FaceBudget;

/// The picture of a terrain and the wires that were made of it. Terrains that show the same one share them, though each
/// was read from the scene's file for itself.
class TerrainPicture {
public:
    struct Look {
        int step = 1;
        double waterLevel = 0;
        bool isSmooth = false;

        bool operator==(const Look&) const = default;
    };

    /// Reads it again only when nobody holds it any more, or the file has changed. Null when it can't be read, or is
    /// smaller than 2 x 2. GUI thread only.
    static std::shared_ptr<TerrainPicture> Get(const std::string& path);

    const HeightImage& GetGrid() const { return m_grid; }
    uint16_t GetPeak() const { return m_peak; }
    /// With the smallest step, from the given one up, that the budget has room for, or that is shown already.
    std::shared_ptr<WireMesh> GetWire(Look& look, FaceBudget& budget);

private:
    explicit TerrainPicture(HeightImage grid);
    std::shared_ptr<WireMesh> FindWire(const Look& look) const;

    const HeightImage m_grid;
    const uint16_t m_peak;
    std::vector<std::pair<Look, std::weak_ptr<WireMesh>>> m_wires;
};

} // namespace zelto
