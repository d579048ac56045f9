#pragma once

#include "renderer/fields/HeightFieldPrim.h"
#include "renderer/math/TrigTables.h"

namespace vextral {

class BoxTree;

/// Evenly spaced angles: the longitudes of a field's columns, or the latitudes of its rows.
struct AngleSteps {
    AngleSteps(double from, double to, int count);

    double first;
    double step;
    std::vector<CirclePoint> points;
};

/// A planet: a sample is the radius `base + height * scale` at its longitude and latitude. The poles lie on the y axis;
/// longitude 0 is towards +x and grows towards +z. It has no inside.
class SphericalHeightFieldPrim final : public HeightFieldPrim {
public:
    SphericalHeightFieldPrim(HeightSamples samples, double baseRadius, double radiusScale);

    /// In radians, for the first and last row or column. Both clamp to the sphere.
    void SetLatitudeRange(double low, double high);
    void SetLongitudeRange(double low, double high);

    bool Intersect(const RaySearch& search, HitRecord& hit) const override;
    RtVector NormalAt(const HitRecord& hit) const override;
    /// The longitude and latitude of the point in the world, each from 0 to 1.
    RtVector UvAt(const HitRecord& hit) const override;
    bool Inside(const RtVector&) const override { return false; }
    /// The whole surface, whatever the view.
    bool Tesselate(PolygonTarget& target, int extent) const override;
    std::unique_ptr<Prim> Clone() const override { return std::make_unique<SphericalHeightFieldPrim>(*this); }

private:
    class Walk;

    BoundingBox Measure() override;
    RtVector SurfacePoint(GridPoint point) const override;
    /// Its length is twice the triangle's area.
    RtVector TriangleNormal(GridPoint a, GridPoint b, GridPoint c) const override;
    double DrawnV(int row) const override { return double(row) / (Samples().GetLength() - 1); }

    double RadiusOf(double height) const { return height * m_radiusScale + m_baseRadius; }
    HeightRange RadiiOfCell(GridPoint cell) const;
    /// Of the cells with a negative radius, by row * width + column.
    std::shared_ptr<const BoxTree> FindSunkenCells() const;
    static std::array<GridPoint, 3> CellTriangle(GridPoint cell, int half);

    double m_baseRadius;
    double m_radiusScale;
    AngleSteps m_latitudes;
    AngleSteps m_longitudes;
    HeightRange m_radii;
    std::shared_ptr<const BoxTree> m_sunkenCells; ///< null when there are none
};

} // namespace vextral
