#include "renderer/java/JavaRenderState.h"

#include "renderer/java/JavaEvaluator.h"

namespace vextral::java {

namespace {

/// Asking Java whether it has thrown costs more than storing a pixel.
constexpr unsigned kPixelsBetweenQuestions = 256;

std::atomic<uint64_t> g_polls;

std::chrono::milliseconds Now()
{
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now().time_since_epoch());
}

} // namespace

JavaRenderState::JavaRenderState(JNIEnv* env, jobject listener, jintArray pixels, int width, int height,
                                 int64_t cleared)
    : m_env(env), m_listener(listener), m_array(pixels),
      m_pixels(env, Out("pixels", pixels, std::max(cleared, int64_t(width) * height))),
      m_newPixels(listener ? FindMethod(env, listener, "newPixels", "(IIIIZ)V") : nullptr),
      m_canvas(reinterpret_cast<uint32_t*>(m_pixels.Data()), width, height), m_throttle(Now, g_polls)
{
    std::fill_n(m_pixels.Data(), cleared, jint(kOpaqueBlack));
    if (m_newPixels)
        Publish(0, cleared);
}

int JavaRenderState::JavaAbortCallback(void* state)
{
    auto& self = *static_cast<JavaRenderState*>(state);
    if (self.m_throttle.Poll() && self.m_newPixels && !self.m_env->ExceptionCheck())
        self.Notify();
    return self.m_env->ExceptionCheck();
}

int JavaRenderState::JavaPixelCallback(int x, int y, const PixelRecord* pixel, void* state)
{
    auto& self = *static_cast<JavaRenderState*>(state);
    self.m_canvas.SetPixel(x, y, ToArgb(pixel->rgba));
    return ++self.m_pixelCount % kPixelsBetweenQuestions == 0 && self.m_env->ExceptionCheck();
}

int JavaRenderState::JavaSegmentCallback(int x0, int y0, int x1, int y1, const float* rgb, void* state)
{
    static_cast<JavaRenderState*>(state)->m_canvas.DrawSegment(x0, y0, x1, y1, ToArgb(rgb));
    return JavaAbortCallback(state);
}

void JavaRenderState::Notify()
{
    const std::optional<PixelRectangle> dirty = m_canvas.TakeDirtyRectangle();
    if (!dirty)
        return;
    const int64_t rowLength = m_canvas.Width();
    Publish(dirty->y0 * rowLength, (dirty->y1 - dirty->y0) * rowLength);
    m_env->CallVoidMethod(m_listener, m_newPixels, dirty->x0, dirty->y0, dirty->x1 - dirty->x0, dirty->y1 - dirty->y0,
                          JNI_FALSE);
}

void JavaRenderState::Publish(int64_t first, int64_t count)
{
    if (m_pixels.IsCopy())
        m_env->SetIntArrayRegion(m_array, jsize(first), jsize(count), m_pixels.Data() + first);
}

} // namespace vextral::java
