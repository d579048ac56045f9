import static Vextral.VextralIF.*;

import java.io.BufferedReader;
import java.io.IOException;
import java.util.Arrays;
import java.util.function.Consumer;

/** The scene of SamePictures.c gives the same pixels from Java, through each of the six renderers. */
final class SamePicturesTest {
    static final class Mist {
        int Eval(double[] record, float[] values) {
            if (record[10] < 0) {
                values[0] = values[1] = values[2] = 0.25f;
                values[6] = 0.25f;
                values[9] = 0.125f;
                values[12] = 0.5f;
            }
            return 0;
        }
    }

    static void build(long scene) {
        SetDefaultTexture(scene, CreateShinyTexture(scene, 1, 0.5, 0.25));
        CreateTorus(scene, -1, 1, 0, 0, 1, 1, 0.5, 0.2);
        long box = CreateBox(scene, 0.5, 0.5, 0, 1.5, 1.5, 1);
        CreateCSG(scene, CSG_DIFFERENCE, box, CreateSphere(scene, 1, 1, 0, 0.4));
        TranslatePrim(scene, CreateLathe(scene, 1, 3, new double[] {0.5, -0.5, 0, 0.25, 0, 0, 0.5, 0.5, 0}), -1, -1, 0);
        CreateTriBag(scene, 3, new double[] {0.5, -1.5, 0, 1.5, -1.5, 0, 1, -0.5, 0.5}, null, 1, new int[] {0, 1, 2});
        AddGlobalVolume(scene, CreateJavaVolume(scene, new Mist()));
    }

    static int toByte(String value) {
        return (int) Math.max(0, Math.min(255, 256 * Double.parseDouble(value)));
    }

    static void plot(int[] pixels, int x, int y, int argb) {
        if (x >= 0 && x < Studio.SIDE && y >= 0 && y < Studio.SIDE)
            pixels[y * Studio.SIDE + x] = argb;
    }

    static void drawSegment(int[] pixels, int[] ends) {
        int dx = ends[2] - ends[0], dy = ends[3] - ends[1], steps = Math.max(1, Math.max(Math.abs(dx), Math.abs(dy)));
        for (int i = 0; i <= steps; ++i)
            plot(pixels, ends[0] + Integer.signum(dx) * ((2 * i * Math.abs(dx) + steps) / (2 * steps)),
                    ends[1] + Integer.signum(dy) * ((2 * i * Math.abs(dy) + steps) / (2 * steps)), 0xFFFFFFFF);
    }

    static int[] nextPicture(BufferedReader fromC) throws IOException {
        int[] pixels = new int[Studio.SIDE * Studio.SIDE];
        Arrays.fill(pixels, Studio.BLACK);
        for (String line; !(line = fromC.readLine()).equals("end");) {
            String[] words = line.split(" ");
            if (words.length == 4)
                drawSegment(pixels, Arrays.stream(words).mapToInt(Integer::parseInt).toArray());
            else
                plot(pixels, Integer.parseInt(words[0]), Integer.parseInt(words[1]),
                        Studio.BLACK | toByte(words[2]) << 16 | toByte(words[3]) << 8 | toByte(words[4]));
        }
        return pixels;
    }

    static void compare(BufferedReader fromC, String renderer, Consumer<int[]> render) throws IOException {
        int[] pixels = new int[Studio.SIDE * Studio.SIDE];
        render.accept(pixels);
        Studio.check(Arrays.stream(pixels).filter(pixel -> pixel != Studio.BLACK).count() > 100, renderer + " is empty");
        Studio.checkEqual(pixels, nextPicture(fromC), renderer);
    }

    public static void main(String[] arguments) throws IOException {
        try (Studio s = new Studio();
                BufferedReader fromC = new ProcessBuilder(System.getProperty("same.pictures")).start().inputReader()) {
            DeletePrim(s.scene, s.ball);
            build(s.scene);
            int flags = RENDER_SMOOTH | RENDER_VOLUMES, side = Studio.SIDE;
            // Java has no record to give a device, and draws into its array whichever is named.
            int openGl = 1, direct3d = 3;
            compare(fromC, "Tracer", pixels -> Tracer(s.scene, s.view, 0, flags, null, pixels));
            compare(fromC, "AATracer", pixels -> AATracer(s.scene, s.view, 0, flags, null, pixels));
            compare(fromC, "Scanner", pixels -> Scanner(s.scene, s.view, 0, flags, null, pixels));
            compare(fromC, "Render", pixels -> Render(s.scene, s.view, openGl, flags, null, pixels));
            compare(fromC, "HiddenLine", pixels -> HiddenLine(s.scene, s.view, 0, flags, null, pixels));
            compare(fromC, "Outline", pixels -> Outline(s.scene, s.view, direct3d, flags, side, side, null, pixels));
        }
    }
}
