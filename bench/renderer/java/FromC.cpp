// The C side of the pairs that FromJava.java times.

#include "Timing.h"
#include "renderer/SphereField.h"
#include "renderer/java/ArgbCanvas.h"

#include <jni.h>

using namespace vextral;

// Three native functions that the Java benchmark calls: one fills a scene, the other two run a
// single engine call and return the seconds it took. Scene and view arrive as 64-bit numbers and
// are cast back to VxHandle. Buffers are sized and Java arrays copied before the clock starts, so
// the figure holds the engine's work and not the crossing from Java.
extern "C" JNIEXPORT jlong Java_FromJava_buildSphereField(JNIEnv*, jclass, jlong scene, jint width)
{
    return jlong(bench::SphereField().Build(VxHandle(scene), width));
}

extern "C" JNIEXPORT jdouble Java_FromJava_timeTracerFromC(JNIEnv*, jclass, jlong scene, jlong view, jint flags)
{
    struct Picture {
        int width = 0, height = 0;
        std::vector<uint32_t> argb;
    } picture;
    GetViewResolution(VxHandle(scene), VxHandle(view), &picture.width, &picture.height);
    picture.argb.resize(size_t(picture.width) * picture.height);
    // user is the address of picture. Rows follow one another: at a width of 640, pixel (3, 2)
    // lands at 2 * 640 + 3 = 1283.
    const PixelCallback store = [](int x, int y, const PixelRecord* pixel, void* user) {
        auto& target = *static_cast<Picture*>(user);
        target.argb[size_t(y) * target.width + x] = java::ToArgb(pixel->rgba);
        return 0;
    };
    return timing::Seconds([&] { Tracer(VxHandle(scene), VxHandle(view), 0, flags, nullptr, store, &picture); });
}

extern "C" JNIEXPORT jdouble Java_FromJava_timeTriBagFromC(JNIEnv* env, jclass, jlong scene, jdoubleArray vertexArray,
                                                           jintArray faceArray)
{
    std::vector<double> vertices(env->GetArrayLength(vertexArray));
    std::vector<int> faces(env->GetArrayLength(faceArray));
    env->GetDoubleArrayRegion(vertexArray, 0, jsize(vertices.size()), vertices.data());
    env->GetIntArrayRegion(faceArray, 0, jsize(faces.size()), faces.data());
    // Both arrays are flat with three numbers per entry, so 12 doubles make 4 vertices.
    const int nv = int(vertices.size() / 3), nf = int(faces.size() / 3);
    return timing::Seconds([&] { CreateTriBag(VxHandle(scene), nv, vertices.data(), nullptr, nf, faces.data(), 1); });
}
