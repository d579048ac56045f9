#include "renderer/java/JavaCall.h"
#include "renderer/java/JavaRenderState.h"

using namespace vextral::java;

namespace {

constexpr AbortCallback kAbort = JavaRenderState::JavaAbortCallback;
constexpr PixelCallback kPixel = JavaRenderState::JavaPixelCallback;
constexpr SegmentCallback kSegment = JavaRenderState::JavaSegmentCallback;

/// What a rendering native was given.
struct Request {
    jlong scene, view;
    jint flags;
    jobject listener;
    jintArray pixels;
    std::optional<int64_t> cleared = std::nullopt; ///< how many pixels turn black first; else the view's
};

/// Calls one of the C renderers. A device would take our state for its own record, so none is asked for.
template <class Result, class Callback>
Result Deliver(JNIEnv* env, const Request& request, AbortCallback abort, Callback callback,
               Result (*render)(VxHandle, VxHandle, int, int, AbortCallback, Callback, void*))
{
    NotNull{"pixels", request.pixels}.Hold(env);
    const VxHandle scene = ToC(request.scene), view = ToC(request.view);
    int width = 0, height = 0;
    GetViewResolution(scene, view, &width, &height);
    if (!scene || width <= 0 || height <= 0)
        return Result();
    JavaRenderState state(env, request.listener, request.pixels, width, height,
                          request.cleared.value_or(int64_t(width) * height));
    return render(scene, view, DEVICE_CALLBACKS, request.flags, abort, callback, &state);
}

} // namespace

NATIVE(void, Tracer, jlong scene, jlong view, jint, jint flags, jobject listener, jintArray pixels)
{
    Run(env, __func__, [&] { Deliver(env, {scene, view, flags, listener, pixels}, kAbort, kPixel, Tracer); });
}

NATIVE(void, AATracer, jlong scene, jlong view, jint, jint flags, jobject listener, jintArray pixels)
{
    Run(env, __func__, [&] { Deliver(env, {scene, view, flags, listener, pixels}, kAbort, kPixel, AATracer); });
}

NATIVE(void, Scanner, jlong scene, jlong view, jint, jint flags, jobject listener, jintArray pixels)
{
    Run(env, __func__, [&] { Deliver(env, {scene, view, flags, listener, pixels}, kAbort, kPixel, Scanner); });
}

NATIVE(jint, Render, jlong scene, jlong view, jint, jint flags, jobject listener, jintArray pixels)
{
    return Run(env, __func__, [&] {
        return Deliver(env, {scene, view, flags, listener, pixels}, nullptr, kPixel, Render);
    });
}

NATIVE(jint, HiddenLine, jlong scene, jlong view, jint, jint flags, jobject listener, jintArray pixels)
{
    return Run(env, __func__, [&] {
        return Deliver(env, {scene, view, flags, listener, pixels}, kAbort, kPixel, HiddenLine);
    });
}

NATIVE(jint, Outline, jlong scene, jlong view, jint, jint flags, jint width, jint height, jobject listener,
       jintArray pixels)
{
    return Run(env, __func__, [&] {
        const int64_t rowLength = Count{"width", width}.Hold(env), rows = Count{"height", height}.Hold(env);
        return Deliver(env, {scene, view, flags, listener, pixels, rowLength * rows}, kAbort, kSegment, Outline);
    });
}
