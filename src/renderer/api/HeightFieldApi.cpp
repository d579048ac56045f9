#include "renderer/api/Handles.h"
#include "renderer/fields/SphericalHeightFieldPrim.h"

using namespace vextral;

namespace {

template <class Field, class MakeSamples, class... Arguments>
VxHandle NewField(VxHandle scene, MakeSamples makeSamples, Arguments... arguments)
{
    return With<Scene>(
        scene, [&](Scene& s) { return ToHandle(s.AddPrim(std::make_unique<Field>(makeSamples(), arguments...))); });
}

template <class Change>
void EditSamples(VxHandle field, Change change)
{
    With<HeightFieldPrim>(field, [&](HeightFieldPrim& p) { p.EditSamples(change); });
}

/// Null or 0 for a handle of another kind.
template <class Read, class... Arguments>
auto ReadSamples(VxHandle field, Read read, Arguments... arguments)
{
    return With<HeightFieldPrim>(field, [&](HeightFieldPrim& p) { return (p.Samples().*read)(arguments...); });
}

} // namespace

VxHandle CreateHeightField(VxHandle scene, int width, int length)
{
    return NewField<HeightFieldPrim>(scene, [=] { return HeightSamples::Zeros(width, length); });
}

VxHandle CreateHeight8(VxHandle scene, int width, int length, unsigned char** rows)
{
    return NewField<HeightFieldPrim>(scene, [=] { return HeightSamples::Kept(width, length, rows); });
}

VxHandle CreateHeight16(VxHandle scene, int width, int length, unsigned short** rows)
{
    return NewField<HeightFieldPrim>(scene, [=] { return HeightSamples::Kept(width, length, rows); });
}

VxHandle CreateHeight(VxHandle scene, int width, int length, float** rows)
{
    return NewField<HeightFieldPrim>(scene, [=] { return HeightSamples::CopyOf(width, length, rows); });
}

VxHandle CreateSphericalHeightField(VxHandle scene, int width, int length, double base, double scale)
{
    return NewField<SphericalHeightFieldPrim>(
        scene, [=] { return HeightSamples::Zeros(width, length); }, base, scale);
}

VxHandle CreateSphericalHeight8(VxHandle scene, int width, int length, double base, double scale, unsigned char** rows)
{
    return NewField<SphericalHeightFieldPrim>(
        scene, [=] { return HeightSamples::Kept(width, length, rows); }, base, scale);
}

VxHandle CreateSphericalHeight16(VxHandle scene, int width, int length, double base, double scale,
                                 unsigned short** rows)
{
    return NewField<SphericalHeightFieldPrim>(
        scene, [=] { return HeightSamples::Kept(width, length, rows); }, base, scale);
}

VxHandle CreateSphericalHeight(VxHandle scene, int width, int length, double base, double scale, float** rows)
{
    return NewField<SphericalHeightFieldPrim>(
        scene, [=] { return HeightSamples::CopyOf(width, length, rows); }, base, scale);
}

void SmoothHeightField(VxHandle, VxHandle prim)
{
    Reshape<HeightFieldPrim>(prim, [](HeightFieldPrim& p) { p.Smooth(); });
}

void UnsmoothHeightField(VxHandle, VxHandle prim)
{
    Reshape<HeightFieldPrim>(prim, [](HeightFieldPrim& p) { p.Unsmooth(); });
}

void SetHeightBounds(VxHandle, VxHandle prim, float** min_rows, float** max_rows)
{
    Reshape<HeightFieldPrim>(prim, [&](HeightFieldPrim& p) { p.SetBlockBounds({min_rows, max_rows}); });
}

void SetSphericalHeightBounds(VxHandle, VxHandle prim, double lat0, double lat1, double lon0, double lon1)
{
    Reshape<SphericalHeightFieldPrim>(prim, [&](SphericalHeightFieldPrim& p) {
        p.SetLatitudeRange(lat0 * kRadiansPerDegree, lat1 * kRadiansPerDegree);
        p.SetLongitudeRange(lon0 * kRadiansPerDegree, lon1 * kRadiansPerDegree);
    });
}

void SetHeightFieldPoint(VxHandle, VxHandle prim, int column, int row, float value)
{
    EditSamples(prim, [&](HeightSamples& samples) { samples.SetPoint(column, row, value); });
}

void SetHeightFieldLine(VxHandle, VxHandle prim, int, int row, const float* samples)
{
    EditSamples(prim, [&](HeightSamples& all) { all.SetLine(row, samples); });
}

void SetHeightFieldData(VxHandle, VxHandle prim, int, int, float** rows)
{
    EditSamples(prim, [&](HeightSamples& samples) { samples.SetData(rows); });
}

void GetHeightFieldPoint(VxHandle, VxHandle prim, int column, int row, float* value)
{
    Give(value, ReadSamples(prim, &HeightSamples::GetPoint, column, row));
}

void* GetHeightFieldLine(VxHandle, VxHandle prim, int row, void** samples)
{
    return Give(samples, ReadSamples(prim, &HeightSamples::GetLine, row));
}

void* GetHeightFieldData(VxHandle, VxHandle prim, void** rows)
{
    return Give(rows, ReadSamples(prim, &HeightSamples::GetData));
}

int GetHeightFieldWidth(VxHandle, VxHandle prim, int* n)
{
    return Give(n, ReadSamples(prim, &HeightSamples::GetWidth));
}

int GetHeightFieldLength(VxHandle, VxHandle prim, int* n)
{
    return Give(n, ReadSamples(prim, &HeightSamples::GetLength));
}

int GetHeightFieldBitDepth(VxHandle, VxHandle prim, int* bits)
{
    return Give(bits, ReadSamples(prim, &HeightSamples::GetBitDepth));
}

void SetHeightFieldChunksize(VxHandle, VxHandle prim, int n)
{
    Reshape<HeightFieldPrim>(prim, [&](HeightFieldPrim& p) { p.SetChunkSize(n); });
}

void SetHeightFieldThresholds(VxHandle, VxHandle prim, double a, double b)
{
    Reshape<HeightFieldPrim>(prim, [&](HeightFieldPrim& p) {
        p.lod_min_size = float(a);
        p.lod_max_size = float(b);
    });
}

void SetHeightFieldThresholds2(VxHandle, VxHandle prim, double a, double b)
{
    With<HeightFieldPrim>(prim, [&](HeightFieldPrim& p) { p.thresholds2 = {float(a), float(b)}; });
}
