/*
 * Checks that a render comes out the same on any number of threads, down to the bytes handed to
 * the callbacks, and that callbacks run on the calling thread. Render sets the thread count,
 * traces once and packs callback bytes, depths and counters into an Outcome, which the tests
 * compare as a whole, with a run on one thread as the reference for two and eight. Further tests
 * cover stops, exceptions, user textures and a forked child. The last two drive OrderedPipeline
 * directly, without a scene.
 */
#include "renderer/Studio.h"

#include "renderer/SphereField.h"
#include "renderer/support/OrderedPipeline.h"

#include <sys/wait.h>
#include <thread>

namespace vextral::test {
namespace {

class ParallelTest : public Studio {
protected:
    /// All that a caller can learn from a render.
    struct Outcome {
        std::string calls;
        std::vector<float> depths;
        Statistics counters;

        bool operator==(const Outcome&) const = default;
    };

    /// Stops at the given call of either callback; 0 for never.
    Outcome Render(TracerFunction tracer, int threads, int stopAt = 0)
    {
        UseThreads(threads);
        Outcome outcome;
        int calls = 0;
        const auto caller = std::this_thread::get_id();
        const auto note = [&](const void* bytes, size_t size) {
            EXPECT_EQ(std::this_thread::get_id(), caller);
            outcome.calls.append(static_cast<const char*>(bytes), size);
            // The first call already counts as 1, so a stopAt of 0 matches none.
            return ++calls == stopAt;
        };
        const auto onPixel = [&](int x, int y, const PixelRecord& pixel) {
            outcome.calls += std::to_string(x) + "," + std::to_string(y);
            return note(&pixel, sizeof pixel);
        };
        // The "?" records where the abort calls fall among the pixels, so that their order is
        // compared too.
        TraceWith(tracer, kAllRays, onPixel, [&] { return note("?", 1); });
        // No callback may run after the one that asked to stop.
        if (stopAt) {
            EXPECT_EQ(calls, stopAt);
        }
        int width, height;
        GetViewResolution(scene, view, &width, &height);
        outcome.depths.assign(GetZBuffer(scene, view)[0], GetZBuffer(scene, view)[0] + width * height);
        outcome.counters = Counters();
        return outcome;
    }

    /// Every shape, every light and all that draws random numbers, in 24 x 40 pixels.
    void BuildStillLife()
    {
        Floor(CreateCheckerTexture(scene, Chalk(), CreateShinyTexture(scene, 0, 0, 1)));
        Wearing(Glass(0.8, 1.5), CreateSphere(scene, -1, 1, 0, 1));
        VxHandle mirror = CreateShinyTexture(scene, 1, 1, 0);
        SetTextureReflection(scene, mirror, 0.5);
        VxHandle box = Wearing(mirror, CreateBox(scene, 0.5, 0, 0, 2, 2, 1));
        SetPrimImage(scene, box, CreateInternalImageMap(scene, 2, 2));
        RotatePrim(scene, box, 0, 20, 0);
        LightAt(4, 6, -4);
        CreateDirectionalLight(scene);
        SetSpotLightCoeffs(scene, LightAt(0, 6, 0, CreateSpotLight), 0, 0, 0, 2, 15, 30);
        SetAreaLight(scene, LightAt(-3, 5, -1, CreateAreaLight), 1, 2, 1, 0.5);
        LookAtOrigin({0.3, 3, -6}, 50, 1);
        SetViewResolution(scene, view, 24, 40);
        SetViewAperture(scene, view, 0.1);
        SetViewBlurSamples(scene, view, 1);
    }
};

TEST_F(ParallelTest, SphereFieldIsTheSameOnAnyNumberOfThreads)
{
    view = bench::SphereField().Build(scene, 320);
    const Outcome alone = Render(Tracer, 1);
    EXPECT_NEAR(alone.counters.shadow, 3.81e6 / 16, 2500) << "as many as POV-Ray sends";
    for (const int threads : {2, 8})
        EXPECT_TRUE(Render(Tracer, threads) == alone) << threads << " threads";
}

TEST_F(ParallelTest, LensAndJitterAreTheSameOnAnyNumberOfThreadsAlsoAfterAStop)
{
    BuildStillLife();
    for (const TracerFunction tracer : {Tracer, AATracer}) {
        for (const int stopAt : {0, 5, 25, 60, 700}) { // the 25th call is the first of the abort callback
            const Outcome alone = Render(tracer, 1, stopAt);
            for (const int threads : {2, 8})
                EXPECT_TRUE(Render(tracer, threads, stopAt) == alone) << threads << " threads, stop at " << stopAt;
        }
    }
}

TEST_F(ParallelTest, AfterAStopDepthsAndCountersTellOfWhatWasDelivered)
{
    Wall(0, nullptr);
    SetViewResolution(scene, view, 32, 32);
    const Outcome stopped = Render(Tracer, 4, 5);
    // Four threads may have traced more pixels than were handed over by then, but counters and
    // depths must tell of the five delivered ones only.
    EXPECT_EQ(stopped.counters.eye, 5);
    EXPECT_EQ(std::ranges::count(stopped.depths, kMiss), 32 * 32 - 5);
    EXPECT_EQ(std::ranges::count(Render(Tracer, 4).depths, kMiss), 0);
}

TEST_F(ParallelTest, UserTexturesRunOnTheCallingThreadBetweenThePixels)
{
    struct Log {
        std::thread::id caller = std::this_thread::get_id();
        int evaluations = 0;
    } log;
    const TextureCallback evaluate = [](TextureRecord*, Surface*, void* user) {
        auto& seen = *static_cast<Log*>(user);
        EXPECT_EQ(std::this_thread::get_id(), seen.caller);
        return ++seen.evaluations;
    };
    Wall(0, CreateTextureReference(scene, CreateUserTexture(scene, evaluate, nullptr, &log)));
    SetViewResolution(scene, view, 32, 32);
    UseThreads(8);
    // Pixel (3, 2) wants exactly 2 * 32 + 3 + 1 = 68 evaluations so far: one for each pixel, in
    // row order and none ahead. A mismatch ends the trace.
    TraceWith(Tracer, 0, [&](int x, int y, const PixelRecord&) { return log.evaluations != y * 32 + x + 1; });
    EXPECT_EQ(log.evaluations, 32 * 32);
}

TEST_F(ParallelTest, AForkedChildCanRender)
{
    Wall(0, nullptr);
    SetViewResolution(scene, view, 32, 32);
    const Outcome before = Render(AATracer, 4);
    const pid_t child = fork();
    // After fork the child has only the calling thread, so its render cannot count on workers from
    // the parent's run. _exit leaves without the exit handlers and static destructors that the
    // child has inherited.
    if (child == 0)
        _exit(Render(AATracer, 4) == before ? 0 : 1);
    // Stays -1 if waitpid fails, so that this is not taken for success.
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
}

TEST_F(ParallelTest, ExceptionOfACallbackReachesTheCallerAndEndsTheThreads)
{
    SetViewResolution(scene, view, 32, 200);
    UseThreads(4);
    for (const TracerFunction tracer : {Tracer, AATracer})
        EXPECT_THROW(TraceWith(tracer, 0, [](int, int, const PixelRecord&) -> bool { throw 7; }), int);
    // The scene must still render in full after both exceptions.
    EXPECT_EQ(Picture().size(), 32u * 200);
}

TEST(OrderedPipeline, SlowConsumerDoesNotLetTheReadAheadGrow)
{
    constexpr int kTasks = 60, kWindow = 8;
    std::atomic<int> started = 0, consumed = 0;
    const auto produce = [&](int task) {
        // With 3 tasks consumed, task 10 may start but task 11 may not.
        EXPECT_LT(task, consumed + kWindow);
        ++started;
        started.notify_all();
    };
    // At task 0 this holds on until 8 tasks have started, and from task 52 on until all 60 have.
    // The consumed count rises only after the wait, so the window stands still meanwhile. A start
    // between the load and the wait is not lost, as wait returns at once when the value has
    // changed.
    OrderedPipeline(kTasks, kWindow, [] {}).Run(4, produce, [&](int task) {
        // Dawdles until the others have done all they may.
        for (int seen; (seen = started) < std::min(task + kWindow, kTasks);)
            started.wait(seen);
        EXPECT_EQ(task, consumed++);
        return true;
    });
    EXPECT_EQ(consumed, kTasks);
}

TEST(OrderedPipeline, FailedTaskIsNeverConsumed)
{
    const auto produce = [](int task) {
        if (task == 20)
            throw std::bad_alloc();
    };
    int last = -1;
    // Tasks after 20 may have been produced by then, but must not be handed over. last stays -1 if
    // nothing was consumed.
    EXPECT_THROW(OrderedPipeline(100, 8, [] {}).Run(4, produce, [&](int task) { return last = task, true; }),
                 std::bad_alloc);
    EXPECT_LT(last, 20);
}

} // namespace
} // namespace vextral::test
