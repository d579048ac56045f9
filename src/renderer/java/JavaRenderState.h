#pragma once

#include "renderer/java/ArgbCanvas.h"
#include "renderer/java/NotificationThrottle.h"
#include "renderer/java/PinnedArray.h"
#include "renderer/vextral2.h"

namespace vextral::java {

/// One render into a Java int[]: the user data of its three callbacks. They stop the render once Java has thrown.
class JavaRenderState {
public:
    /// Makes the first `cleared` pixels black. The array must hold those and the view's; the listener may be null.
    JavaRenderState(JNIEnv* env, jobject listener, jintArray pixels, int width, int height, int64_t cleared);

    static int JavaAbortCallback(void* state);
    static int JavaPixelCallback(int x, int y, const PixelRecord* pixel, void* state);
    static int JavaSegmentCallback(int x0, int y0, int x1, int y1, const float* rgb, void* state);

private:
    void Notify();
    /// Brings pixels into the Java array, where we hold a copy of it.
    void Publish(int64_t first, int64_t count);

    JNIEnv* m_env;
    jobject m_listener;
    jintArray m_array;
    PinnedArray<jintArray> m_pixels;
    jmethodID m_newPixels;
    ArgbCanvas m_canvas;
    NotificationThrottle m_throttle;
    unsigned m_pixelCount = 0;
};

} // namespace vextral::java
