#pragma once

#include "renderer/vextral2.h"

namespace vextral {

/// Where a render's results go. Any function may be null.
struct RenderCallbacks {
    AbortCallback abort = nullptr;
    PixelCallback pixel = nullptr;
    void* user_data = nullptr;
    SegmentCallback segment = nullptr;

    bool WantsToStop() const { return abort && abort(user_data); }

    /// True to stop. Without a pixel callback, the abort callback is asked.
    bool ReportPixel(int x, int y, const PixelRecord& record) const
    {
        return pixel ? pixel(x, y, &record, user_data) != 0 : WantsToStop();
    }
};

} // namespace vextral
