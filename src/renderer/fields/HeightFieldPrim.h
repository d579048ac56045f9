#pragma once

#include "renderer/fields/HeightLevels.h"
#include "renderer/prims/Prim.h"
#include "renderer/prims/SharedEdits.h"

#include <array>
#include <optional>

namespace vextral {

/// A terrain: the sample of a column and a row is the point (column, height, row). Each cell is two triangles, split
/// from (column + 1, row) to (column, row + 1). All that lies below is inside.
///
/// A hit's detail holds the half of the cell, 0 or 1, as its index, and the cell's column and row as u and v.
class HeightFieldPrim : public Prim {
public:
    explicit HeightFieldPrim(HeightSamples samples);
    /// Shares the samples, and starts with the default settings: not smoothed.
    HeightFieldPrim(const HeightFieldPrim& other);

    const HeightSamples& Samples() const { return *m_samples; }
    /// Calls `change(HeightSamples&)`. The clones see the result too.
    template <class Change>
    void EditSamples(Change change)
    {
        m_samples.Edit(change);
    }

    /// Sizes below 2 are ignored. A new one makes the field forget the caller's grids.
    void SetChunkSize(int cells);
    /// With a null grid the field works them out itself again.
    void SetBlockBounds(const BlockGrids& grids);

    /// Computes normals for the samples as they are now.
    void Smooth();
    void Unsmooth() { m_normals = std::vector<RtVectorF>(); }

    bool IsPrepared(Purpose) const override { return m_boundsValid; }
    void Prepare(Purpose) override { UpdateBounds(); }
    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override;
    RtVector UvAt(const HitRecord& hit) const override;
    bool Inside(const RtVector& point) const override;
    /// A picture gets no blocks that are out of view, and two triangles for one that is flat or small.
    bool Tesselate(PolygonTarget& target, int extent) const override;
    void UpdateBounds() override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<HeightFieldPrim>(*this); }

    void SharedDataChanged();

    /// In pixels. A block is small when one side is below the first and both are below the second.
    float lod_min_size = 2;
    float lod_max_size = 8;
    std::array<float, 2> thresholds2{16, 32}; ///< only stored

protected:
    struct GridPoint {
        int column, row;
    };

    /// For a subclass, whose constructor must end with MeasureForNow.
    struct Unmeasured {};
    HeightFieldPrim(HeightSamples samples, Unmeasured);
    /// Gives a new field its box. The first use measures again: the caller may still be filling the rows.
    void MeasureForNow();

    /// Looks at the samples, which are not empty, and returns the box in object space.
    virtual BoundingBox Measure();
    virtual RtVector SurfacePoint(GridPoint point) const;
    /// What a triangle adds to the normals of its corners.
    virtual RtVector TriangleNormal(GridPoint a, GridPoint b, GridPoint c) const;

    bool IsSmooth() const { return !m_normals.empty(); }
    RtVector VertexNormal(GridPoint point) const;

    virtual double DrawnV(int row) const { return 1 - double(row) / (Samples().GetLength() - 1); }
    /// Draws the whole field: all cells, or evenly as many as the target takes.
    bool EmitWhole(PolygonTarget& target) const;

    bool m_boundsValid = false;

private:
    class BlockPainter;

    /// The corner of a polygon at a grid point that lies at `place`.
    SurfaceVertex FillSurfaceVertex(GridPoint point, const RtVector& place, const ViewProjection& projection) const;
    /// Draws cell by cell, or `step` x `step` cells as one; `placeOf(GridPoint)` tells where the corners lie in object
    /// space.
    template <class PlaceOf>
    bool EmitCells(PolygonTarget& target, const GridArea& cells, bool clip, PlaceOf placeOf, int step = 1) const;
    /// The corners come row by row. True when the target asked to stop.
    bool EmitCellTriangles(PolygonTarget& target, const std::array<SurfaceVertex, 4>& corners, bool clip) const;

    SharedEdits<HeightSamples, HeightFieldPrim> m_samples;
    std::vector<RtVectorF> m_normals;
    int m_chunk = 16;
    BlockGrids m_givenGrids;
    std::optional<HeightLevels> m_levels; ///< only while the bounds are valid
    BoundingBox m_localBox = BoundingBox::Nowhere();
};

} // namespace vextral
