import static Vextral.VextralIF.*;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.function.DoubleSupplier;

/**
 * Times the same work from Java and from C, in turn. In the build folder:
 *
 * <pre>
 * java -Xms64m -Xmx64m -XX:+AlwaysPreTouch -Djava.library.path=lib:bench/renderer/java \
 *      -cp lib/Vextral2.jar:bench/renderer/java/vextral_from_java.jar FromJava
 * </pre>
 */
final class FromJava {
    static native long buildSphereField(long scene, int width);
    static native double timeTracerFromC(long scene, long view, int flags);
    static native double timeTriBagFromC(long scene, double[] vertices, int[] faces);

    static final class Idle {
        void newPixels(int x, int y, int width, int height, boolean done) {}

        int Eval(double[] record, float[] surface, int[] colorFlags) {
            return 0;
        }
    }

    static double seconds(Runnable work) {
        long start = System.nanoTime();
        work.run();
        return (System.nanoTime() - start) / 1e9;
    }

    static void compare(String what, double goal, DoubleSupplier fromJava, DoubleSupplier fromC) {
        double java = Double.MAX_VALUE, c = Double.MAX_VALUE;
        for (int round = 0; round < 7; ++round) {
            java = Math.min(java, fromJava.getAsDouble());
            c = Math.min(c, fromC.getAsDouble());
        }
        System.out.printf("%-32s Java %7.1f ms, C %7.1f ms: %.2f (goal %.2f)%n", what, 1e3 * java, 1e3 * c, java / c, goal);
    }

    static void compareTracer(String what, double goal, long scene, long view, int pixelCount) {
        int flags = RENDER_SHADOWS | RENDER_REFLECT | RENDER_REFRACT;
        int[] pixels = new int[pixelCount];
        compare(what, goal, () -> seconds(() -> Tracer(scene, view, 0, flags, new Idle(), pixels)),
                () -> timeTracerFromC(scene, view, flags));
        FreeScene(scene);
    }

    static void compareTriBag() {
        int columns = 1001, rows = 501;
        double[] vertices = new double[3 * columns * rows];
        int[] faces = new int[6 * (columns - 1) * (rows - 1)];
        for (int i = 0, next = 0; i < columns * rows; ++i) {
            vertices[3 * i] = i % columns;
            vertices[3 * i + 1] = i / columns;
            if (i % columns < columns - 1 && i / columns < rows - 1)
                for (int corner : new int[] {0, 1, columns, 1, columns + 1, columns})
                    faces[next++] = i + corner;
        }
        long scene = NewScene();
        compare("a mesh of a million triangles", 1.3, () -> {
            DeleteAllPrims(scene);
            return seconds(() -> CreateTriBag(scene, vertices.length / 3, vertices, null, faces.length / 3, faces));
        }, () -> {
            DeleteAllPrims(scene);
            return timeTriBagFromC(scene, vertices, faces);
        });
        FreeScene(scene);
    }

    static long residentKilobytesAfter(int rounds) throws IOException {
        int[] pixels = new int[64];
        for (int round = 0; round < rounds; ++round) {
            long scene = NewScene(), view = CreateView(scene);
            SetViewResolution(scene, view, 8, 8);
            SetPrimTexture(scene, CreateSphere(scene, 0, 0, 1, 1), CreateJavaTexture(scene, new Idle()));
            Tracer(scene, view, 0, 0, new Idle(), pixels);
            FreeScene(scene);
        }
        return 4 * Long.parseLong(Files.readString(Path.of("/proc/self/statm")).split(" ")[1]);
    }

    public static void main(String[] arguments) throws IOException {
        System.loadLibrary("FromC");
        long scene = NewScene();
        compareTracer("20,000 spheres", 1.05, scene, buildSphereField(scene, 1280), 1280 * 960);
        scene = NewScene();
        long view = CreateView(scene);
        SetViewResolution(scene, view, 2048, 2048);
        compareTracer("an empty scene", 1.5, scene, view, 2048 * 2048);
        compareTriBag();
        long first = residentKilobytesAfter(1000);
        System.out.printf("resident after 1,000 scenes %d KB, after 10,000 %d KB%n", first, residentKilobytesAfter(9000));
    }
}
