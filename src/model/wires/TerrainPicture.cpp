#include "model/wires/TerrainPicture.h"

#include "foundation/files/FileStamp.h"
#include "model/wires/FaceBudget.h"
#include "model/wires/Terrain.h"

#include <algorithm>
#include <map>

namespace zelto {

TerrainPicture::TerrainPicture(HeightImage grid) : m_grid(std::move(grid)), m_peak(std::ranges::max(m_grid.heights)) {}

std::shared_ptr<TerrainPicture> TerrainPicture::Get(const std::string& path)
{
    // It belongs to no scene, since pasting and merging read into documents of their own.
    static std::map<FileStamp, std::weak_ptr<TerrainPicture>> pictures;

    const std::optional<FileStamp> file = FileStamp::Of(path);
    if (!file)
        return nullptr;
    if (const auto found = pictures.find(*file); found != pictures.end()) {
        if (std::shared_ptr<TerrainPicture> picture = found->second.lock())
            return picture;
    }
    std::optional<HeightImage> grid = LoadHeightImage(path);
    if (!grid || grid->width < 2 || grid->height < 2)
        return nullptr;
    std::erase_if(pictures, [](const auto& entry) { return entry.second.expired(); });
    const std::shared_ptr<TerrainPicture> picture(new TerrainPicture(std::move(*grid)));
    pictures[*file] = picture;
    return picture;
}

std::shared_ptr<WireMesh> TerrainPicture::FindWire(const Look& look) const
{
    const auto found = std::ranges::find(m_wires, look, &std::pair<Look, std::weak_ptr<WireMesh>>::first);
    return found == m_wires.end() ? nullptr : found->second.lock();
}

std::shared_ptr<WireMesh> TerrainPicture::GetWire(Look& look, FaceBudget& budget)
{
    std::erase_if(m_wires, [](const auto& entry) { return entry.second.expired(); });
    std::shared_ptr<WireMesh> wire = FindWire(look);
    const int64_t granted = wire ? 0 : budget.Grant(Terrain::CountFaces(m_grid, look.step), 0);
    while (!wire && Terrain::CountFaces(m_grid, look.step) > granted) {
        ++look.step;
        wire = FindWire(look);
    }
    if (!wire) {
        wire = budget.Share(Terrain(m_grid, look.step, look.waterLevel).MakeMesh(look.isSmooth));
        m_wires.emplace_back(look, wire);
    }
    return wire;
}

} // namespace zelto
