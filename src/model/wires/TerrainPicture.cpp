/*
 * Shares terrain images between scenes, and the wires made from them between terrains.
 * TerrainPictures::Get finds or loads a picture within the scene's limit; GetWire then finds or
 * builds a mesh within the face budget. Both lists hold weak pointers, so pictures and wires live
 * only as long as someone outside uses them.
 */
#include "model/wires/TerrainPicture.h"

#include "model/wires/FaceBudget.h"
#include "model/wires/Terrain.h"

#include <algorithm>
#include <map>

namespace zelto {

TerrainPicture::TerrainPicture(HeightImage grid) : m_grid(std::move(grid)), m_peak(std::ranges::max(m_grid.heights)) {}

std::shared_ptr<WireMesh> TerrainPicture::FindWire(const Look& look) const
{
    const auto found = std::ranges::find(m_wires, look, &std::pair<Look, std::weak_ptr<WireMesh>>::first);
    return found == m_wires.end() ? nullptr : found->second.lock();
}

// Raises `look.step` until a wire already exists or the faces fit, and the caller gets that step
// back. For 101 x 101 heights and a grant of 3000, step 1 needs 10000 faces and step 2 needs 2500.
// The grant must be at least 1, the count at the coarsest step.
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

size_t TerrainPictures::CountFreeHeights() const
{
    // Can't wrap below zero, because Get adds a picture only if it fits, and none twice.
    size_t free = m_mostHeights;
    for (const auto& held : m_known->held) {
        if (const std::shared_ptr<TerrainPicture> picture = held.lock())
            free -= picture->GetGrid().heights.size();
    }
    return free;
}

std::shared_ptr<TerrainPicture> TerrainPictures::Get(const std::string& path, bool triesAgain)
{
    // They belong to no scene, since pasting and merging read into documents of their own.
    static std::map<FileStamp, std::weak_ptr<TerrainPicture>> pictures;

    const std::optional<FileStamp> file = FileStamp::Of(path);
    if (!file || (!triesAgain && m_known->refused.contains(*file)))
        return nullptr;
    std::erase_if(m_known->held, [](const auto& held) { return held.expired(); });
    const auto found = pictures.find(*file);
    std::shared_ptr<TerrainPicture> picture = found == pictures.end() ? nullptr : found->second.lock();
    if (picture && std::ranges::any_of(m_known->held, [&](const auto& held) { return held.lock() == picture; }))
        return picture;

    const size_t free = CountFreeHeights();
    if (!picture) {
        std::optional<HeightImage> grid = LoadHeightImage(path, free);
        if (grid && grid->width >= 2 && grid->height >= 2) {
            std::erase_if(pictures, [](const auto& entry) { return entry.second.expired(); });
            // The constructor is private, out of reach for `std::make_shared`.
            picture.reset(new TerrainPicture(std::move(*grid)));
            pictures[*file] = picture;
        }
    }
    // A picture found through another scene was loaded under that scene's limit, so it is measured
    // against this one too.
    if (!picture || picture->GetGrid().heights.size() > free) {
        m_known->refused.insert(*file);
        return nullptr;
    }
    m_known->refused.erase(*file);
    m_known->held.push_back(picture);
    return picture;
}

} // namespace zelto
