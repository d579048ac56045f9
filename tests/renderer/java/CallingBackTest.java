import static Vextral.VextralIF.*;

import java.lang.ref.WeakReference;
import java.util.ArrayList;
import java.util.Arrays;
import java.util.List;
import java.util.concurrent.FutureTask;
import java.util.function.IntConsumer;

/** Textures, volumes and listeners that are written in Java. */
final class CallingBackTest {
    /** Green, and tells each call with its number. */
    static final class Green {
        final IntConsumer onCall;
        int calls;

        Green(IntConsumer onCall) {
            this.onCall = onCall;
        }

        int Eval(double[] record, float[] surface, int[] colorFlags) {
            onCall.accept(++calls);
            surface[0] = surface[2] = 0;
            record[15] = 7;
            return 0;
        }

        int Eval(double[] record, float[] values) {
            onCall.accept(++calls);
            return 0;
        }
    }

    /** The default surface has 0.8 of diffuse light. */
    static final int LIT_GREEN = 0xFF00CC00;

    static void onNewThread(Runnable action) {
        FutureTask<Void> task = new FutureTask<>(action, null);
        new Thread(task).start();
        try {
            task.get();
        } catch (Exception e) {
            throw new AssertionError(e);
        }
    }

    static void wear(Studio s, Object evaluator) {
        SetPrimTexture(s.scene, s.ball, CreateJavaTexture(s.scene, evaluator));
    }

    /** The ball is slow to trace, so that a listener is called several times. */
    static void slowDown(Studio s) {
        wear(s, new Green(call -> {
            if (call % 150 == 1)
                Studio.pause();
        }));
    }

    static void aTextureIsMadeRenderedAndFreedOnThreeThreads() {
        Studio s = new Studio();
        List<WeakReference<Object>> handedOver = new ArrayList<>();
        onNewThread(() -> {
            Object texture = new Green(call -> {}), volume = new Green(call -> {});
            wear(s, texture);
            AddGlobalVolume(s.scene, CreateJavaVolume(s.scene, volume));
            handedOver.addAll(List.of(new WeakReference<>(texture), new WeakReference<>(volume)));
        });
        System.gc();
        onNewThread(() -> {
            Object listener = new Object();
            handedOver.add(new WeakReference<>(listener));
            Studio.checkEqual(Studio.middle(s.trace(RENDER_VOLUMES, listener)), LIT_GREEN, "the ball");
        });
        onNewThread(s::close);
        System.gc();
        Studio.check(handedOver.stream().allMatch(reference -> reference.get() == null), "an object is still held");
    }

    static void aTextureChangesItsRecord(Studio s) {
        double[] record = new double[20];
        EvaluateTexture(s.scene, CreateJavaTexture(s.scene, new Green(call -> {})), record, new float[3]);
        Studio.checkEqual(record[15], 7.0, "the local point");
    }

    static void objectsWithoutTheirMethodAreNotCalled(Studio s) {
        wear(s, new Object());
        AddGlobalVolume(s.scene, CreateJavaVolume(s.scene, new Object()));
        Studio.checkEqual(Studio.middle(s.trace(RENDER_VOLUMES, new Object())), 0xFFCCCCCC, "the ball");
        Studio.thrownBy(NullPointerException.class, () -> CreateJavaTexture(s.scene, null), "no evaluator");
    }

    static void whatEvalThrowsReachesTheCaller(Studio s, boolean asVolume) {
        RuntimeException failure = new IllegalStateException();
        Green evaluator = new Green(call -> {
            if (call == 10)
                throw failure;
        });
        if (asVolume)
            AddGlobalVolume(s.scene, CreateJavaVolume(s.scene, evaluator));
        else
            wear(s, evaluator);
        SetBackgroundColor(s.scene, 0, 0, 1);
        int[] pixels = new int[Studio.SIDE * Studio.SIDE];
        Runnable trace = () -> Tracer(s.scene, s.view, 0, RENDER_VOLUMES, null, pixels);
        Studio.checkEqual(Studio.thrownBy(RuntimeException.class, trace, "Tracer"), failure, "the exception");
        Studio.checkEqual(evaluator.calls, 10, "calls");
        Studio.checkEqual(pixels[pixels.length - 1], Studio.BLACK, "the last pixel of a stopped render");
        trace.run();
        Studio.checkEqual(pixels[pixels.length - 1], 0xFF0000FF, "the last pixel of the next render");
    }

    static void aListenerFindsItsRectangleFinished(Studio s) {
        slowDown(s);
        Thread caller = Thread.currentThread();
        int[] pixels = new int[Studio.SIDE * Studio.SIDE];
        record Notice(int from, int to, int[] pixels) {}
        List<Notice> notices = new ArrayList<>();
        Tracer(s.scene, s.view, 0, 0, new Object() {
            void newPixels(int x, int y, int width, int height, boolean done) {
                Studio.check(Thread.currentThread() == caller && x == 0 && width == Studio.SIDE && !done, "the call");
                notices.add(new Notice(y * width, (y + height) * width, pixels.clone()));
            }
        }, pixels);

        Studio.check(notices.size() >= 2, notices.size() + " notifications");
        int next = 0;
        for (Notice notice : notices) {
            Studio.checkEqual(notice.from, next, "where the rectangle begins");
            Studio.check(Arrays.equals(notice.pixels, 0, notice.to, pixels, 0, notice.to), "old pixels");
            Studio.checkEqual(notice.pixels[pixels.length - 1], Studio.BLACK, "what is not yet traced");
            next = notice.to;
        }
    }

    static void whatAListenerThrowsReachesTheCaller(Studio s) {
        slowDown(s);
        int[] calls = {0};
        Object listener = new Object() {
            void newPixels(int x, int y, int width, int height, boolean done) {
                ++calls[0];
                throw new IllegalStateException();
            }
        };
        Studio.thrownBy(IllegalStateException.class, () -> s.trace(0, listener), "Tracer");
        Studio.checkEqual(calls[0], 1, "calls");
    }

    static void theDeepestRaysFitTheStackOfAJavaThread(Studio s) {
        DeletePrim(s.scene, s.ball);
        long mirror = CreateJavaTexture(s.scene, new Object() {
            int Eval(double[] record, float[] surface, int[] colorFlags) {
                if (record[18] == 255)
                    throw new IllegalStateException();
                return 0;
            }
        });
        SetTextureReflection(s.scene, mirror, 1);
        long room = CreateCSG(s.scene, CSG_INTERSECTION, CreateSuperQ(s.scene, 0.5, 0.5), CreateSphere(s.scene, 0, 0, 0, 1.2));
        SetPrimTexture(s.scene, room, mirror);
        SetViewLocation(s.scene, s.view, 0.1, 0.2, -0.3);
        SetMaxTracingDepth(s.scene, 256);
        onNewThread(() -> Studio.thrownBy(IllegalStateException.class, () -> s.trace(RENDER_REFLECT, null), "Tracer"));
    }

    public static void main(String[] arguments) {
        aTextureIsMadeRenderedAndFreedOnThreeThreads();
        Studio.eachInItsOwn(CallingBackTest::aTextureChangesItsRecord,
                CallingBackTest::objectsWithoutTheirMethodAreNotCalled,
                s -> whatEvalThrowsReachesTheCaller(s, false), s -> whatEvalThrowsReachesTheCaller(s, true),
                CallingBackTest::aListenerFindsItsRectangleFinished,
                CallingBackTest::whatAListenerThrowsReachesTheCaller,
                CallingBackTest::theDeepestRaysFitTheStackOfAJavaThread);
    }
}
