#include "renderer/api/Handles.h"

using namespace vextral;

namespace {

template <class... Arguments>
VxHandle AddImageMap(VxHandle scene, int width, int height, Arguments... arguments)
{
    if (width < 1 || height < 1)
        return nullptr;
    return With<Scene>(scene, [&](Scene& s) {
        return ToHandle(s.image_maps.Add(std::make_unique<ImageMap>(width, height, arguments...)));
    });
}

ImageMap::Mapping ToMapping(int mapping)
{
    switch (mapping) {
    case MAPPING_LOCAL_XZ: return ImageMap::Mapping::LocalXz;
    case MAPPING_WORLD_XZ: return ImageMap::Mapping::WorldXz;
    default: return ImageMap::Mapping::SurfaceUv;
    }
}

} // namespace

VxHandle CreateInternalImageMap(VxHandle scene, int width, int height)
{
    return AddImageMap(scene, width, height);
}

VxHandle CreateImageMap(VxHandle scene, int width, int height, void* pixels)
{
    return pixels ? AddImageMap(scene, width, height, 4, pixels) : nullptr;
}

VxHandle CreateImageMap2(VxHandle scene, int width, int height, int bytes_per_pixel, void* pixels, double u0, double u1,
                         double v0, double v1, float priority, int mapping, int interpolation)
{
    if (!pixels || (bytes_per_pixel != 3 && bytes_per_pixel != 4))
        return nullptr;
    const VxHandle map = AddImageMap(scene, width, height, bytes_per_pixel, pixels);
    With<ImageMap>(map, [&](ImageMap& m) {
        m.placement = {u0, u1, v0, v1, priority, ToMapping(mapping), interpolation == INTERPOLATION_BILINEAR};
    });
    return map;
}

void SetImageMapInterpolation(VxHandle, VxHandle map, int interpolation)
{
    With<ImageMap>(map, [&](ImageMap& m) { m.placement.bilinear = interpolation == INTERPOLATION_BILINEAR; });
}

void SetImageMapExtents(VxHandle, VxHandle map, double u0, double u1, double v0, double v1)
{
    With<ImageMap>(map, [&](ImageMap& m) {
        m.placement.u_min = u0;
        m.placement.u_max = u1;
        m.placement.v_min = v0;
        m.placement.v_max = v1;
    });
}

void SetImageMapPixel(VxHandle, VxHandle map, int column, int row, int r, int g, int b, int a)
{
    With<ImageMap>(map, [&](ImageMap& m) {
        m.SetPixel(column, row, {uint8_t(r), uint8_t(g), uint8_t(b), uint8_t(a)});
    });
}

void* GetImageMapBits(VxHandle, VxHandle map)
{
    return With<ImageMap>(map, [](ImageMap& m) { return m.Pixels(); });
}

void DeleteImageMap(VxHandle scene, VxHandle map)
{
    With<Scene>(scene, [&](Scene& s) { s.image_maps.Delete(map); });
}
