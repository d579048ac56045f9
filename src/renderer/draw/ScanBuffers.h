#pragma once

#include "renderer/draw/ScreenPolygon.h"

#include <array>
#include <cstdint>
#include <vector>

namespace vextral {

struct ShapeTraits;

/// Vertices by number. They never move.
class VertexStore {
public:
    uint32_t Add(const ScreenVertex& vertex)
    {
        const uint32_t number = m_count++;
        if (number / kBlock == m_blocks.size())
            m_blocks.emplace_back().reserve(kBlock);
        std::vector<ScreenVertex>& block = m_blocks[number / kBlock];
        if (number % kBlock == 0)
            block.clear();
        block.push_back(vertex);
        return number;
    }

    const ScreenVertex& operator[](uint32_t number) const { return m_blocks[number / kBlock][number % kBlock]; }

    void Clear() { m_count = 0; }

private:
    static constexpr uint32_t kBlock = 4096;

    std::vector<std::vector<ScreenVertex>> m_blocks;
    uint32_t m_count = 0;
};

/// A segment of a polygon that waits for its rows.
struct FiledSegment {
    std::array<uint32_t, 4> corners; ///< the numbers of both edges' ends
    uint32_t first_vertex;           ///< of the polygon, which has the values of all under flat shading
    int end;                         ///< the row after its last
    const ShapeTraits* shape;
};

/// What the scan-line renderer keeps of a picture's polygons. There may be millions, and fresh memory is dear: so the
/// view holds on to it for the next picture.
struct ScanBuffers {
    /// The number of a vertex that polygons share.
    struct SharedPlace {
        const ShapeTraits* shape = nullptr;
        uint32_t number = 0;
    };

    void Reset(int height)
    {
        vertices.Clear();
        shared_places.clear();
        segment_buckets.resize(height);
        for (std::vector<FiledSegment>& bucket : segment_buckets)
            bucket.clear();
    }

    VertexStore vertices;
    std::vector<SharedPlace> shared_places;                 ///< by shared index
    std::vector<std::vector<FiledSegment>> segment_buckets; ///< by the row in which they start
};

} // namespace vextral
