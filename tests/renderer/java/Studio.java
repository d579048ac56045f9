import static Vextral.VextralIF.*;

import java.util.Objects;
import java.util.function.Consumer;

/** A matte red ball, lit from the eye, and what the tests share. */
final class Studio implements AutoCloseable {
    static final int SIDE = 64;
    static final int BLACK = 0xFF000000;

    final long scene = NewScene();
    final long view = CreateView(scene);
    final long ball = CreateSphere(scene, 0, 0, 0, 1);
    final long red = CreateMatteTexture(scene, 1, 0, 0);

    Studio() {
        SetViewLocation(scene, view, 0, 0, -4);
        SetViewAngle(scene, view, 60);
        SetViewResolution(scene, view, SIDE, SIDE);
        SetLightLocation(scene, CreateLight(scene), 0, 0, -4);
        SetPrimTexture(scene, ball, red);
    }

    @Override
    public void close() {
        FreeScene(scene);
    }

    @SafeVarargs
    static void eachInItsOwn(Consumer<Studio>... tests) {
        for (Consumer<Studio> test : tests)
            try (Studio studio = new Studio()) {
                test.accept(studio);
            }
    }

    int[] trace() {
        return trace(0, null);
    }

    int[] trace(int flags, Object listener) {
        int[] pixels = new int[SIDE * SIDE];
        Tracer(scene, view, 0, flags, listener, pixels);
        return pixels;
    }

    static int middle(int[] pixels) {
        return pixels[SIDE / 2 * SIDE + SIDE / 2];
    }

    static void check(boolean holds, String what) {
        if (!holds)
            throw new AssertionError(what);
    }

    static void checkEqual(Object actual, Object expected, String what) {
        check(Objects.deepEquals(actual, expected), what + ": " + actual + " instead of " + expected);
    }

    static <T extends Throwable> T thrownBy(Class<T> type, Runnable action, String what) {
        try {
            action.run();
        } catch (Throwable thrown) {
            check(type.isInstance(thrown), what + " threw " + thrown);
            return type.cast(thrown);
        }
        throw new AssertionError(what + " threw nothing");
    }

    /** Waits longer than the 200 ms between two notifications. */
    static void pause() {
        try {
            Thread.sleep(210);
        } catch (InterruptedException e) {
            throw new AssertionError(e);
        }
    }
}
