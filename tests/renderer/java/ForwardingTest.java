import static Vextral.VextralIF.*;

import Vextral.VextralIF;
import java.lang.reflect.Method;
import java.lang.reflect.Modifier;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Arrays;
import java.util.Set;
import java.util.TreeSet;
import java.util.regex.Matcher;
import java.util.regex.Pattern;

/** Numbers, handles, names and results find their way to the library and back. */
final class ForwardingTest {
    static void theLibraryExportsTheNativesOfTheClass() throws Exception {
        Set<String> declared = new TreeSet<>();
        for (Method method : VextralIF.class.getDeclaredMethods())
            if (Modifier.isNative(method.getModifiers()))
                Studio.check(declared.add("Java_Vextral_VextralIF_" + method.getName()), method + " is overloaded");

        String library = System.getProperty("java.library.path") + "/libVextral2.so";
        Set<String> exported = new TreeSet<>();
        new ProcessBuilder("nm", "-D", "--defined-only", "-j", library).start().inputReader().lines()
                .filter(name -> name.startsWith("Java_")).forEach(exported::add);
        Studio.checkEqual(exported, declared, "exports");
    }

    static void theClassHasTheConstantsOfTheHeader() throws Exception {
        String header = Files.readString(Path.of(System.getProperty("header")));
        Matcher constant = Pattern.compile("([A-Z]+_[A-Z_]+) = (\\w+)").matcher(header);
        while (constant.find())
            Studio.checkEqual(VextralIF.class.getField(constant.group(1)).get(null), Integer.decode(constant.group(2)),
                    constant.group(1));
    }

    static void theBallIsTraced(Studio s) {
        int[] pixels = s.trace();
        Studio.checkEqual(Arrays.stream(pixels).filter(pixel -> pixel != Studio.BLACK).count(), 641L, "lit pixels");
        int row = 32 * Studio.SIDE;
        Studio.checkEqual(new int[] {pixels[row + 32], pixels[row + 40], pixels[row + 46]},
                new int[] {0xFFFF0000, 0xFFD60000, 0xFF470000}, "the middle row");
    }

    static void namesKeepTheirValues(Studio s) {
        SetNameValue(s.scene, "Größe", -1);
        PushNameValue(s.scene, "Größe", 7);
        Studio.checkEqual(PopNameValue(s.scene, "Größe"), 7L, "popped");
        Studio.checkEqual(GetNameValue(s.scene, "Größe"), -1L, "left");
        Studio.checkEqual(GetNameValue(s.scene, "absent"), 0L, "absent");
        Studio.thrownBy(NullPointerException.class, () -> GetNameValue(s.scene, null), "a null name");
    }

    static void gettersFillTheirArrays(Studio s) {
        int[] width = new int[1], height = new int[1];
        GetViewResolution(s.scene, CreateView(s.scene), width, height);
        Studio.check(width[0] == 256 && height[0] == 256, "a new view's resolution");

        double[] xyz = {9, 9, 9, 9};
        GetViewLocation(s.scene, s.view, xyz);
        Studio.checkEqual(xyz, new double[] {0, 0, -4, 9}, "location");

        double[] point = {1, 2, 3};
        float[] color = new float[4];
        EvaluateTexture(s.scene, s.red, point, color);
        Studio.checkEqual(Arrays.copyOf(color, 3), new float[] {1, 0, 0}, "color");
        Studio.checkEqual(point, new double[] {1, 2, 3}, "point");
        float[] roomy = new float[40];
        Arrays.fill(roomy, 5);
        EvaluateTexture(s.scene, s.red, new double[25], roomy);
        Studio.check(roomy[37] == 1 && roomy[38] == 5, "the index of refraction is the last that is written");
    }

    static void aMeshHasItsOwnCopyOfTheArrays(Studio s) {
        DeletePrim(s.scene, s.ball);
        double[] vertices = {-1, -1, 0, 1, -1, 0, 0, 1, 0};
        int[] faces = {0, 1, 2};
        Studio.check(CreateTriBag3(s.scene, 3, vertices, 0, null, 0, null, 1, faces, null, null) != 0, "created");
        Arrays.fill(vertices, 0);
        Arrays.fill(faces, 99);
        Studio.checkEqual(Studio.middle(s.trace()), 0xFFFFFFFF, "the triangle");
    }

    @SuppressWarnings("deprecation")
    static void whatHasNoEffect(Studio s) {
        int[] before = s.trace();
        Studio.checkEqual(CreateHeight(s.scene, 2, 2, new float[2][2]), 0L, "CreateHeight");
        Studio.checkEqual(CreateSphere(0, 0, 0, 0, 1), 0L, "a sphere without a scene");
        Studio.checkEqual(CreateJavaVolume(0, new Object()), 0L, "a volume without a scene");
        TranslatePrim(s.scene, 0, 1, 1, 1);
        Studio.checkEqual(s.trace(), before, "the picture");

        int[] pixels = {1, 2, 3};
        Tracer(s.scene, 0, 0, 0, null, pixels);
        Tracer(0, s.view, 0, 0, null, pixels);
        SetViewResolution(s.scene, s.view, -1, -1);
        Outline(s.scene, s.view, 0, 0, 1, 1, null, pixels);
        Studio.checkEqual(pixels, new int[] {1, 2, 3}, "the array of a render that has no pixels");
    }

    public static void main(String[] arguments) throws Exception {
        theLibraryExportsTheNativesOfTheClass();
        theClassHasTheConstantsOfTheHeader();
        Studio.eachInItsOwn(ForwardingTest::theBallIsTraced, ForwardingTest::namesKeepTheirValues,
                ForwardingTest::gettersFillTheirArrays, ForwardingTest::aMeshHasItsOwnCopyOfTheArrays,
                ForwardingTest::whatHasNoEffect);
    }
}
