#pragma once

#include "foundation/files/FileStamp.h"
#include "imaging/HeightImage.h"
#include "model/wires/WireMesh.h"

#include <memory>
#include <set>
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

    const HeightImage& GetGrid() const { return m_grid; }
    uint16_t GetPeak() const { return m_peak; }
    /// With the smallest step, from the given one up, that the budget has room for, or that is shown already.
    std::shared_ptr<WireMesh> GetWire(Look& look, FaceBudget& budget);

private:
    friend class TerrainPictures;
    explicit TerrainPicture(HeightImage grid);
    std::shared_ptr<WireMesh> FindWire(const Look& look) const;

    const HeightImage m_grid;
    const uint16_t m_peak;
    std::vector<std::pair<Look, std::weak_ptr<WireMesh>>> m_wires;
};

/// Those that the terrains of a scene show, or would show after Undo. Their heights share a limit. Copies count
/// together.
class TerrainPictures {
public:
    explicit TerrainPictures(size_t mostHeights = kMostHeights) : m_mostHeights(mostHeights) {}

    /// Reads it again only when no scene holds it any more, or the file has changed. Null when it can't be read, is
    /// smaller than 2 x 2, or finds no room: there may be some later. To find that out can take seconds, so without
    /// `triesAgain` one that was refused is not read. GUI thread only.
    std::shared_ptr<TerrainPicture> Get(const std::string& path, bool triesAgain = true);

private:
    size_t CountFreeHeights() const;

    struct Known {
        std::vector<std::weak_ptr<TerrainPicture>> held;
        std::set<FileStamp> refused;
    };

    size_t m_mostHeights;
    std::shared_ptr<Known> m_known = std::make_shared<Known>();
};

} // namespace zelto
