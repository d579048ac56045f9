import static Vextral.VextralIF.*;

import Vextral.VextralIF;
import java.lang.reflect.Array;
import java.lang.reflect.InvocationTargetException;
import java.lang.reflect.Method;
import java.util.Arrays;
import java.util.Map;
import java.util.TreeMap;

/** Every array of every native is held against what the library will touch. */
final class BadArraysTest {
    /** An argument that counts the items of an array. */
    record Count(int value) {}

    /** An array that may be null. */
    record Optional(Object array) {}

    static double[] d(int length) {
        return new double[length];
    }

    static Count n(int value) {
        return new Count(value);
    }

    static Optional orNull(Object array) {
        return new Optional(array);
    }

    /** Each native's arguments, with arrays that are just long enough. */
    static Map<String, Object[]> calls(Studio studio) {
        long s = studio.scene, v = studio.view, p = studio.ball;
        int pixels = Studio.SIDE * Studio.SIDE;
        Map<String, Object[]> calls = new TreeMap<>();
        class Table {
            void add(String names, Object... arguments) {
                for (String name : names.split(" "))
                    calls.put(name, arguments);
            }
        }
        Table t = new Table();
        t.add("GetBackgroundColor GetForegroundColor", s, d(3));
        t.add("GetRayEpsilon", s, d(1));
        t.add("GetViewLocation GetViewInterest GetViewUp", s, v, d(3));
        t.add("GetViewAngle GetViewScale GetSphereRadius", s, v, d(1));
        t.add("GetViewType GetConeEndcaps", s, v, new int[1]);
        t.add("GetViewResolution", s, v, new int[1], new int[1]);
        t.add("GetSuperQPowers", s, p, d(1), d(1));
        t.add("GetHeightFieldPoint", s, p, 0, 0, new float[1]);
        t.add("EvaluateNURBPoint", s, p, 0.5, 0.5, d(3), d(3));
        t.add("EvaluateTexture", s, studio.red, d(3), new float[3]);
        t.add("CreateBilinear", s, d(12));
        t.add("CreateTri", s, d(9), orNull(d(9)));
        t.add("CreateTransform2", s, d(16));
        t.add("CreatePolygon", s, n(4), d(12));
        t.add("CreateSweep CreateLathe", s, 1, n(4), d(12));
        t.add("AddContour", s, p, 1, n(4), d(12));
        t.add("AddTrimCurve", s, p, n(4), d(12));
        t.add("CreateSpline", s, 1, n(3), d(12));
        t.add("CreateNURBSpline", s, n(2), n(3), d(5), d(12));
        t.add("CreateNURBSpline2", s, n(2), n(3), d(5), d(9));
        t.add("CreateNURB", s, n(2), n(3), n(3), n(5), d(5), d(8), d(60));
        t.add("CreateNURB2", s, n(2), n(3), n(3), n(5), d(5), d(8), d(45));
        t.add("CreateLoopSurface", s, n(4), d(12), n(2), new int[6]);
        t.add("CreateSplineMesh", s, 1, n(4), d(12), n(2), new int[32]);
        t.add("CreateTriBag", s, n(4), d(12), orNull(d(12)), n(2), new int[6]);
        t.add("CreateTriBag2", s, n(4), d(12), orNull(d(12)), orNull(d(12)), n(2), new int[6]);
        t.add("CreateTriBag3", s, n(4), d(12), n(5), orNull(d(15)), n(6), orNull(d(18)), n(2), new int[6],
                orNull(new int[6]), orNull(new int[6]));
        t.add("ModifyTriBag", s, p, n(4), d(12), orNull(d(12)), orNull(d(12)), n(2), new int[6]);
        t.add("fnoise", d(3), 2.0, 0.5, 1, d(1));
        t.add("dnoise", d(3), d(3), 2.0, 0.5, 1);
        t.add("bias gain", 0.5, 0.5, d(1));
        t.add("ramp sawtooth", 0.5, d(1));
        t.add("Tracer AATracer Scanner Render HiddenLine", s, v, 0, 0, null, new int[pixels]);
        t.add("Outline", s, v, 0, 0, n(1), n(1), null, new int[pixels]);
        return calls;
    }

    static Object plain(Object argument) {
        return argument instanceof Count c ? c.value : argument instanceof Optional o ? o.array : argument;
    }

    /** Calls the native with one argument replaced, and returns what it throws. */
    static Throwable thrown(Method method, Object[] arguments, int index, Object replacement) {
        Object[] values = Arrays.stream(arguments).map(BadArraysTest::plain).toArray();
        values[index] = replacement;
        try {
            method.invoke(null, values);
            return null;
        } catch (InvocationTargetException e) {
            return e.getCause();
        } catch (IllegalAccessException e) {
            throw new AssertionError(e);
        }
    }

    static void refuses(Class<?> type, Method method, Object[] arguments, int index, Object replacement) {
        Throwable thrown = thrown(method, arguments, index, replacement);
        Studio.check(type.isInstance(thrown) && thrown.getMessage().startsWith(method.getName() + ": "),
                method.getName() + ", argument " + index + " = " + replacement + ": " + thrown);
    }

    static void tryBadArguments(Method method, Object[] arguments) {
        for (int i = 0; i < arguments.length; ++i) {
            Object value = plain(arguments[i]);
            if (arguments[i] instanceof Count) {
                refuses(IllegalArgumentException.class, method, arguments, i, -1);
                // The second wraps round to a small number when it is multiplied in 32 bits.
                for (int huge : new int[] {Integer.MAX_VALUE, 0x55555556})
                    refuses(IllegalArgumentException.class, method, arguments, i, huge);
            } else if (value != null && value.getClass().isArray()) {
                Object shorter = Array.newInstance(value.getClass().componentType(), Array.getLength(value) - 1);
                refuses(IllegalArgumentException.class, method, arguments, i, shorter);
                if (!(arguments[i] instanceof Optional))
                    refuses(NullPointerException.class, method, arguments, i, null);
            }
        }
    }

    static void tryGoodArguments(Method method, Object[] arguments) {
        Studio.checkEqual(thrown(method, arguments, 0, plain(arguments[0])), null, method.getName());
        for (int i = 0; i < arguments.length; ++i)
            if (arguments[i] instanceof Optional)
                Studio.checkEqual(thrown(method, arguments, i, null), null, method.getName() + " without " + i);
    }

    static Method[] nativesWithArrays() {
        return Arrays.stream(VextralIF.class.getDeclaredMethods())
                .filter(method -> !method.isAnnotationPresent(Deprecated.class))
                .filter(method -> Arrays.stream(method.getParameterTypes()).anyMatch(Class::isArray))
                .toArray(Method[]::new);
    }

    static void badArgumentsThrowAndChangeNothing(Studio s) {
        int[] before = s.trace();
        Map<String, Object[]> calls = calls(s);
        for (Method method : nativesWithArrays()) {
            Studio.check(calls.containsKey(method.getName()), method.getName() + " is not in the table");
            tryBadArguments(method, calls.get(method.getName()));
        }
        Studio.checkEqual(s.trace(), before, "the picture");
        Studio.checkEqual(Studio.thrownBy(IllegalArgumentException.class, () -> CreatePolygon(s.scene, 4, d(11)), "")
                .getMessage(), "CreatePolygon: points3 has 11 elements, but needs 4 x 3", "the message");
    }

    static void arraysThatAreJustLongEnoughAreTaken(Studio s) {
        Map<String, Object[]> calls = calls(s);
        for (Method method : nativesWithArrays())
            tryGoodArguments(method, calls.get(method.getName()));
    }

    public static void main(String[] arguments) {
        Studio.eachInItsOwn(BadArraysTest::badArgumentsThrowAndChangeNothing,
                BadArraysTest::arraysThatAreJustLongEnoughAreTaken);
    }
}
