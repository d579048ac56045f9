import static Vextral.VextralIF.*;

import java.awt.image.BufferedImage;
import java.awt.image.DataBufferInt;
import java.awt.image.RenderedImage;
import java.io.File;
import java.io.IOException;
import javax.imageio.ImageIO;

/**
 * Traces a small still life, with one texture written in Java, and saves it as a PNG picture.
 *
 * <pre>
 * javac -cp LIB/Vextral2.jar -d . Example.java
 * java -cp LIB/Vextral2.jar:. -Djava.library.path=LIB Example [picture.png [width]]
 * </pre>
 */
public final class Example {
    /** White veins in red stone. */
    static final class Marble {
        private final double[] turbulence = new double[1];

        /** The record begins with the point, the surface with its color. */
        int Eval(double[] record, float[] surface, int[] colorFlags) {
            fnoise(record, 2, 0.5, 5, turbulence);
            double wave = Math.abs(Math.sin(2.5 * (record[0] + record[1]) + 12 * turbulence[0]));
            float vein = (float) Math.pow(1 - wave, 5);
            surface[0] = 0.7f + 0.25f * vein;
            surface[1] = 0.03f + 0.87f * vein;
            surface[2] = 0.02f + 0.83f * vein;
            return 0;
        }
    }

    /** A window would repaint the rectangle here. */
    static final class Progress {
        void newPixels(int x, int y, int width, int height, boolean done) {
            System.out.println("rows " + y + " to " + (y + height - 1));
        }
    }

    private final long scene = NewScene();

    private long plastic(long texture) {
        SetTextureAmbient(scene, texture, 0);
        SetTextureEmissive(scene, texture, 0.1);
        SetTextureDiffuse(scene, texture, 0.8);
        SetTextureSpecular(scene, texture, 0.6);
        SetTexturePhongCoeff(scene, texture, 60);
        SetTextureReflection(scene, texture, 0.02);
        return texture;
    }

    /** Takes nearly all its color from what it mirrors or lets through. */
    private long polished(double reflection, double transmission) {
        long texture = CreateShinyTexture(scene, 1, 1, 1);
        SetTextureEmissive(scene, texture, 0);
        SetTextureDiffuse(scene, texture, 0.02);
        SetTexturePhongCoeff(scene, texture, 300);
        SetTextureReflection(scene, texture, reflection);
        SetTextureTransmission(scene, texture, transmission);
        SetTextureIOR(scene, texture, 1.5);
        return texture;
    }

    private void addShapes() {
        long lightTile = CreateMatteTexture(scene, 0.75, 0.72, 0.66);
        long darkTile = CreateMatteTexture(scene, 0.09, 0.1, 0.13);
        SetDefaultTexture(scene, CreateCheckerTexture(scene, lightTile, darkTile));
        CreateDisc(scene, 0, 0, 0, 0, 1, 0, 0, 500);

        long gold = polished(0.85, 0);
        SetTextureReflectionColor(scene, gold, 1, 0.62, 0.22);
        SetPrimTexture(scene, CreateSphere(scene, 0.1, 1.25, 1.6, 1.25), gold);
        long marble = plastic(CreateJavaTexture(scene, new Marble()));
        SetPrimTexture(scene, CreateSphere(scene, -2.3, 0.85, 0.2, 0.85), marble);
        SetPrimTexture(scene, CreateSphere(scene, 0.6, 0.7, -1.5, 0.7), polished(0.08, 0.88));

        long box = CreateBox(scene, -0.65, 0, -0.65, 0.65, 1.3, 0.65);
        SetPrimTexture(scene, box, plastic(CreateShinyTexture(scene, 0.04, 0.2, 0.7)));
        RotatePrim(scene, box, 0, 55, 0);
        TranslatePrim(scene, box, 2.6, 0, 0.4);
    }

    private void addLights() {
        long lamp = CreateAreaLight(scene);
        ScalePrim(scene, lamp, 2, 1, 2);
        TranslatePrim(scene, lamp, -7, 9, -6);
        SetAreaLight(scene, lamp, 3, 3, 2, 0.6);
        SetLightColor(scene, lamp, 1, 0.93, 0.82);

        long sky = CreateDirectionalLight(scene);
        SetDirectionalLight(scene, sky, 2, 2, -1);
        SetLightColor(scene, sky, 0.14, 0.17, 0.24);
        SetLightShadowing(scene, sky, 0);
    }

    /** The tracer's colors are linear; a screen wants them gamma-encoded. */
    private static int forScreen(int argb) {
        int result = 0xFF000000;
        for (int shift = 0; shift < 24; shift += 8)
            result |= (int) Math.round(255 * Math.pow((argb >> shift & 255) / 255.0, 1 / 2.2)) << shift;
        return result;
    }

    private RenderedImage render(int width, int height) {
        SetBackgroundColor(scene, 0.56, 0.66, 0.82);
        SetFogTotal(scene, 1);
        SetFogExponent(scene, 0.004);
        SetMaxTracingDepth(scene, 8);
        addShapes();
        addLights();

        long view = CreateView(scene);
        SetViewLocation(scene, view, 0, 2.6, -8);
        SetViewInterest(scene, view, 0, 0.8, 0);
        SetViewAngle(scene, view, 32);
        SetViewResolution(scene, view, width, height);
        SetViewAspect(scene, view, (double) width / height);

        BufferedImage image = new BufferedImage(width, height, BufferedImage.TYPE_INT_ARGB);
        int[] pixels = ((DataBufferInt) image.getRaster().getDataBuffer()).getData();
        AATracer(scene, view, 0, RENDER_SHADOWS | RENDER_REFLECT | RENDER_REFRACT, new Progress(), pixels);
        for (int i = 0; i < pixels.length; ++i)
            pixels[i] = forScreen(pixels[i]);
        return image;
    }

    public static void main(String[] arguments) throws IOException {
        File file = new File(arguments.length > 0 ? arguments[0] : "example.png");
        int width = arguments.length > 1 ? Integer.parseInt(arguments[1]) : 960;
        Example example = new Example();
        try {
            ImageIO.write(example.render(width, width * 9 / 16), "png", file);
        } finally {
            FreeScene(example.scene);
        }
        System.out.println("wrote " + file);
    }
}
