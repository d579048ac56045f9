#pragma once

#include "foundation/Maths.h"
#include "imaging/CPixelBitmap.h"

namespace zelto {

/// A bitmap that fills itself from another through a plane transform.
///
/// The transform takes this bitmap's plane (width 1, height `Height` / `Width`) to the source's (1 x 1), so
/// scaling a whole picture to another size is `StretchToFit` and then `Resample`.
class CResampledBitmap : public CPixelBitmap {
public:
    static constexpr int kPrecisionBits = 19;

    /// The source stays the caller's and must be there at every `Resample`.
    CResampledBitmap(int width, int height, int bitsPerPixel, const CIndexedBitmap* source);

    /// A point passes through such steps in the order of the calls.
    void ScaleBy(double sx, double sy);
    void StretchToFit();

    /// Pixels that fall outside the source stay as they are, or get the drawing color with `clearFirst`.
    void Resample(bool antialias, bool clearFirst, int precisionBits = kPrecisionBits);

    // ---- Called by no program so far.

    void SetSource(const CIndexedBitmap* source) { m_pSource = source; }
    void SetSwapRedBlue(bool swap) { m_bSwapRedBlue = swap; }
    void ResetTransform();
    void RotateBy(double degrees);
    void TranslateBy(double x, double y);

private:
    const CIndexedBitmap* m_pSource;
    Matrix4 m_Transform;
    bool m_bSwapRedBlue = false;
};

} // namespace zelto
