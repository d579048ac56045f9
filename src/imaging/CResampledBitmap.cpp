/*
 * Fills a bitmap by looking up, for each of its pixels, the matching point of a source bitmap. The
 * scale, rotate and translate calls build up one matrix, which stays in force until
 * `ResetTransform`. `Resample` sends three corners of the plane through it, turns them into a
 * start and two steps in fixed point, and lets `Sample` walk the source with additions. Pixels are
 * read and written through small functions, so the walk is the same for every source depth.
 */
#include "imaging/CResampledBitmap.h"

#include "imaging/PixelPacking.h"

#include <algorithm>
#include <cmath>

namespace zelto {

namespace {

constexpr int kMaxPrecisionBits = 30;

struct FixedPoint {
    int64_t u;
    int64_t v;
};

/// The walk over the source, in fixed point.
struct Walk {
    // The source's width and height are both 1 in these units, so one step is a fraction of the
    // picture and not a number of pixels.
    FixedPoint origin;
    FixedPoint columnStep;
    FixedPoint rowStep;
    int bits;
    bool antialias;
};

/// `read` (column, row) gives a source pixel, `write` (x, y, color) stores one.
template <typename Read, typename Write>
void Sample(const Walk& walk, const CIndexedBitmap& source, int width, int height, Read read, Write write)
{
    const int64_t sourceWidth = source.Width();
    const int64_t sourceHeight = source.Height();
    const int64_t half = int64_t(1) << (walk.bits - 1);

    for (int y = 0; y < height; ++y) {
        int64_t u = walk.origin.u + y * walk.rowStep.u;
        int64_t v = walk.origin.v + y * walk.rowStep.v;
        for (int x = 0; x < width; ++x, u += walk.columnStep.u, v += walk.columnStep.v) {
            PixelRgb sum;
            int count = 0;
            const auto add = [&](int64_t column, int64_t row) {
                // Points outside the source are not counted, so at an edge the average is taken
                // over the remaining ones. With none left the pixel is not written.
                if (column < 0 || column >= sourceWidth || row < 0 || row >= sourceHeight)
                    return;
                const PixelRgb color = read(int(column), int(row));
                sum = {sum.red + color.red, sum.green + color.green, sum.blue + color.blue};
                ++count;
            };

            // With 19 bits, 4 columns from a source of 8 have a step of 131072, and x = 1 gives
            // 131072 * 8 >> 19 = 2. The shift rounds down, so a point just left of the source
            // gives -1 and not 0.
            const int64_t column = u * sourceWidth >> walk.bits;
            const int64_t row = v * sourceHeight >> walk.bits;
            add(column, row);
            if (walk.antialias) {
                // Half a step further, rounded to the nearest column: in the same example 3, so
                // that columns 2 and 3 are averaged.
                const int64_t nextColumn = ((u + walk.columnStep.u / 2) * sourceWidth + half) >> walk.bits;
                const int64_t nextRow = ((v + walk.columnStep.v / 2) * sourceHeight + half) >> walk.bits;
                add(nextColumn, row);
                add(nextColumn, nextRow);
                add(column, nextRow);
            }
            if (count > 1)
                sum = {sum.red / count, sum.green / count, sum.blue / count};
            if (count > 0)
                write(x, y, sum);
        }
    }
}

} // namespace

CResampledBitmap::CResampledBitmap(int width, int height, int bitsPerPixel, const CIndexedBitmap* source)
    : CPixelBitmap(width, height, bitsPerPixel), m_pSource(source)
{
}

void CResampledBitmap::ResetTransform()
{
    MatIdentity(m_Transform);
}

// The z factor of 0 does no harm: the points in `Resample` have z = 0, and only x and y are read
// from the result.
void CResampledBitmap::ScaleBy(double sx, double sy)
{
    MatScale(m_Transform, sx, sy, 0);
}

void CResampledBitmap::RotateBy(double degrees)
{
    MatRotateZ(m_Transform, degrees);
}

void CResampledBitmap::TranslateBy(double x, double y)
{
    MatTranslate(m_Transform, Vector3(x, y, 0));
}

// The plane of a bitmap of 200 x 100 is 0.5 high; the factor 2 makes it 1, the height of the
// source. An empty bitmap is skipped because it would divide by 0.
void CResampledBitmap::StretchToFit()
{
    if (IsValid())
        ScaleBy(1, double(Width()) / Height());
}

void CResampledBitmap::Resample(bool antialias, bool clearFirst, int precisionBits)
{
    // Comes before the tests, so the picture is cleared even when there is no source.
    if (clearFirst)
        Clear();
    if (!IsValid() || !m_pSource || !m_pSource->IsValid())
        return;
    const CIndexedBitmap& source = *m_pSource;

    Vector3 origin(0, 0, 0);
    Vector3 axisX(1, 0, 0);
    Vector3 axisY(0, double(Height()) / Width(), 0);
    // At least one bit is needed, as `Sample` shifts by one less to get its half.
    const int bits = std::clamp(precisionBits, 1, kMaxPrecisionBits);
    const double one = std::ldexp(1.0, bits);
    // Further out than this, the products would not fit 64 bits.
    const double reach = std::ldexp(1.0, 60) / one / std::max(source.Width(), source.Height());
    for (Vector3* corner : {&origin, &axisX, &axisY}) {
        TransformPoint(*corner, m_Transform);
        // Written as a negation so that a coordinate that is not a number is refused too.
        if (!(std::abs(corner->x) < reach && std::abs(corner->y) < reach))
            return;
    }
    const auto toFixed = [&](const Vector3& v) { return FixedPoint{int64_t(v.x * one), int64_t(v.y * one)}; };
    // The corners lie a whole width and height from the origin, so dividing their distance by the
    // number of pixels gives the step for one.
    const Walk walk{toFixed(origin), toFixed((axisX - origin) / Width()), toFixed((axisY - origin) / Height()), bits,
                    antialias};

    const auto write = [&](int x, int y, const PixelRgb& color) {
        CPixelBitmap::SetPixelRGB(x, y, m_bSwapRedBlue ? color.blue : color.red, color.green,
                                  m_bSwapRedBlue ? color.red : color.blue);
    };
    // Reads sources of 24 and 32 bits directly, which spares a virtual call for each sample.
    const auto readBytes = [&](int x, int y) {
        const uint8_t* pixel = source.PixelAddress(x, y);
        return PixelRgb{pixel[2], pixel[1], pixel[0]};
    };
    const auto readAnyDepth = [&](int x, int y) {
        PixelRgb color;
        source.GetPixelRGB(x, y, color.red, color.green, color.blue);
        return color;
    };
    if (source.GetBytesPerPixel() >= 3)
        Sample(walk, source, Width(), Height(), readBytes, write);
    else
        Sample(walk, source, Width(), Height(), readAnyDepth, write);
}

} // namespace zelto
