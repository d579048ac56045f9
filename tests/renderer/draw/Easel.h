#pragma once

#include "renderer/Studio.h"

#include <map>

namespace vextral::test {

constexpr int kGouraud = RENDER_SMOOTH, kPhong = RENDER_SMOOTH | RENDER_PHONG;

/// What a caller's picture holds in the end: the last report of each pixel, by column and row.
using Canvas = std::map<std::pair<int, int>, Pixel>;

inline Canvas CanvasOf(const std::vector<Pixel>& reports)
{
    Canvas canvas;
    for (const Pixel& pixel : reports)
        canvas.insert_or_assign({pixel.x, pixel.y}, pixel);
    return canvas;
}

inline void ZBuffer(VxHandle scene, VxHandle view, int device, int flags, AbortCallback abort, PixelCallback pixel,
                    void* user)
{
    Render(scene, view, device, flags, abort, pixel, user);
}

struct Polygon {
    std::vector<RtVector> points, normals;
    VxHandle prim;
};

inline int CollectPolygon(int n, const double* data, VxHandle prim, void* user)
{
    Polygon& polygon = static_cast<std::vector<Polygon>*>(user)->emplace_back();
    polygon.prim = prim;
    for (int i = 0; i < n; ++i) {
        const double *point = data + 3 * i, *normal = data + 3 * (2 * n + i);
        polygon.points.push_back({point[0], point[1], point[2]});
        polygon.normals.push_back({normal[0], normal[1], normal[2]});
    }
    return 0;
}

inline double SignedVolume(const std::vector<Polygon>& polygons)
{
    double volume = 0;
    for (const Polygon& polygon : polygons)
        for (size_t i = 2; i < polygon.points.size(); ++i)
            volume += polygon.points[0].Dot(polygon.points[i - 1].Cross(polygon.points[i])) / 6;
    return volume;
}

/// A parallel view of 100 x 100 from (0, 0, -5), in which a unit is 12.5 pixels.
class Easel : public Studio {
protected:
    Easel()
    {
        LookAtOrigin({0, 0, -5}, 30, 100);
        SetViewType(scene, view, VIEW_PARALLEL);
        SetViewScale(scene, view, 4);
    }

    void UsePerspective() { SetViewType(scene, view, VIEW_PERSPECTIVE); }
    VxHandle Cube(double half) { return CreateBox(scene, -half, -half, -half, half, half, half); }
    Canvas Painted(int flags, TracerFunction renderer = ZBuffer) { return CanvasOf(Picture(flags, renderer)); }

    Canvas VisibleEdges()
    {
        std::vector<Pixel> pixels;
        EXPECT_EQ(HiddenLine(scene, view, 0, 0, nullptr, CollectPixel, &pixels), 1);
        return CanvasOf(pixels);
    }

    std::vector<Polygon> PolygonsOf(VxHandle prim)
    {
        std::vector<Polygon> polygons;
        TesselatePrim(scene, view, prim, nullptr, CollectPolygon, &polygons);
        return polygons;
    }
};

} // namespace vextral::test
