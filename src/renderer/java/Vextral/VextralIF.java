package Vextral;

/**
 * Vextral2, a ray tracer and polygon renderer. Each method forwards to the C function of its name in vextral2.h.
 *
 * <ul>
 * <li>Scenes, views, shapes and all else are handles of type {@code long}. They are made in a scene and freed with it.
 *     A method that creates returns 0 when it fails, and a handle of 0 does nothing. Never use a deleted object's.
 * <li>Use a scene from one thread at a time. Listeners and evaluators are called on the thread that renders, and must
 *     not change the scene or the view. What they throw stops the render and reaches its caller.
 * <li>A getter writes its results from the start of the arrays that it is given.
 * <li>An array that is too short, or a negative count, gives an {@link IllegalArgumentException}; a null that is not
 *     allowed, a {@link NullPointerException}. Nothing has changed then.
 * <li>Angles are in degrees, colors from 0 to 1. With the default view, x runs to the right, y up and z into the
 *     picture.
 * </ul>
 */
public final class VextralIF {
    static {
        System.loadLibrary("Vextral2");
    }

    private VextralIF() {}

    // The flags of a render.
    /** Render fills the depth buffer and reports no pixels. */
    public static final int RENDER_DEPTH_ONLY = 0x1;
    /** Polygons are lit at each vertex; without it each has one color. */
    public static final int RENDER_SMOOTH = 0x2;
    /** A light behind a surface reaches it too. */
    public static final int RENDER_TWO_SIDED = 0x4;
    /** Polygons that face away are left out; in software only of transformed shapes. */
    public static final int RENDER_CULL = 0x8;
    /** A surface seen from behind is lit too. */
    public static final int RENDER_BACK_LIT = 0x10;
    /** With RENDER_SMOOTH each pixel of a polygon is shaded as the tracer does it. */
    public static final int RENDER_PHONG = 0x20;
    public static final int RENDER_SHADOWS = 0x40;
    public static final int RENDER_REFLECT = 0x80;
    /** Light and shadows pass through glass; without it transmission lowers the alpha. */
    public static final int RENDER_REFRACT = 0x100;
    public static final int RENDER_VOLUMES = 0x200;
    /** CSG solids are cut as polygons, once; without it pixel by pixel, if RENDER_SMOOTH. */
    public static final int RENDER_POLY_CSG = 0x400;

    public static final int VIEW_PERSPECTIVE = 0;
    public static final int VIEW_PARALLEL = 1;

    public static final int DEVICE_CALLBACKS = 0;
    public static final int DEVICE_OPENGL = 1;

    public static final int PIXEL_BACKGROUND = 1;
    public static final int PIXEL_HIT = 127;

    // What an image map is laid over: the surface's (u, v), or x and z in the object's space or in the world.
    public static final int MAPPING_UV = 0;
    public static final int MAPPING_LOCAL_XZ = 1;
    public static final int MAPPING_WORLD_XZ = 2;

    public static final int INTERPOLATION_NEAREST = 0;
    public static final int INTERPOLATION_BILINEAR = 1;

    // Which of a Surface's further colors are in use.
    public static final int SURFACE_AMBIENT_COLOR = 0x1;
    public static final int SURFACE_EMISSIVE_COLOR = 0x2;
    public static final int SURFACE_DIFFUSE_COLOR = 0x4;
    public static final int SURFACE_SPECULAR_COLOR = 0x8;
    public static final int SURFACE_REFLECTION_COLOR = 0x10;
    public static final int SURFACE_TRANSMISSION_COLOR = 0x20;

    // How tori and blobs tell the roots of their quartics apart: by one of two closed forms, or as at first by Sturm
    // sequences, which is the surest. Any other number is SOLVER_RESOLVENT.
    public static final int SOLVER_RESOLVENT = 0;
    public static final int SOLVER_DEPRESSED = 1;
    public static final int SOLVER_STURM = 2;

    // What lies between the points. Where two control points follow each other, the curve passes half-way between.
    public static final int CURVE_STRAIGHT = 1;
    /** All points but the first and the last are control points. */
    public static final int CURVE_QUADRATIC = 2;
    /** Those whose flag is not 0 are, as in a font's outlines. The first must lie on the curve. */
    public static final int CURVE_FLAGGED = 3;

    public static final int PATCH_BEZIER = 0;
    public static final int PATCH_B_SPLINE = 1;
    public static final int PATCH_CATMULL_ROM = 2;
    public static final int PATCH_HERMITE = 3;

    public static final int NURB_POLE_V_START = 1;
    public static final int NURB_POLE_U_END = 2;
    public static final int NURB_POLE_V_END = 4;
    public static final int NURB_POLE_U_START = 8;

    // NURB_QUADRISECTION cuts triangles into four, and may leave cracks between fine and coarse ones.
    public static final int NURB_BISECTION = 0;
    public static final int NURB_QUADRISECTION = 1;

    // SPLINE_CUBIC has no jumps in its curvature. The kinds 2 and 6 give the same curve.
    public static final int SPLINE_CATMULL_ROM = 0;
    public static final int SPLINE_CLOSED_CATMULL_ROM = 1;
    public static final int SPLINE_POLYLINE = 3;
    public static final int SPLINE_CLOSED_POLYLINE = 4;
    public static final int SPLINE_CUBIC = 5;

    // A union keeps the faces that lie inside the other operand; a merge drops them.
    public static final int CSG_UNION = 1;
    public static final int CSG_INTERSECTION = 2;
    public static final int CSG_DIFFERENCE = 3;
    public static final int CSG_MERGE = 4;

    // ---- Scenes ----

    public static native long NewScene();
    public static native void FreeScene(long scene);
    /** Black at first. */
    public static native void SetAmbientLight(long scene, double r, double g, double b);
    public static native void SetBackgroundColor(long scene, double r, double g, double b);
    public static native void GetBackgroundColor(long scene, double[] rgb);
    /** The color of lines, white at first. */
    public static native void SetForegroundColor(long scene, double r, double g, double b);
    public static native void GetForegroundColor(long scene, double[] rgb);
    /**
     * With a total above 0, f = exp(-exponent * distance) of a color is left, and total * (1 - f) of the
     * background is added. The tracers do not use the start.
     */
    public static native void SetFogTotal(long scene, double total);
    public static native void SetFogExponent(long scene, double exponent);
    public static native void SetFogStart(long scene, double start);
    /** The nearest distance at which a ray may hit, 0.0001 at first. */
    public static native void SetRayEpsilon(long scene, double epsilon);
    public static native void GetRayEpsilon(long scene, double[] epsilon);
    /** The most surfaces that a ray and its reflections meet: 5 at first, and no more than 256 in effect. */
    public static native void SetMaxTracingDepth(long scene, int depth);
    /** A ray with no more than this share in its pixel is not traced; 0.001 at first. */
    public static native void SetMinTracingWeight(long scene, double weight);
    /** 0 to 5: AATracer quarters a pixel up to depth - 1 times; 2 at first. */
    public static native void SetAliasDepth(long scene, int depth);
    /** It does so where corners differ by more than this, summed over red, green and blue; 0.01 at first. */
    public static native void SetAliasThreshold(long scene, double threshold);

    // ---- Named values, for the caller's own use. Each name holds a stack; an absent name reads as 0. ----

    /** 0, and no change, when the name exists. */
    public static native int SetNameValue(long scene, String name, int value);
    public static native int PushNameValue(long scene, String name, int value);
    /** Returns the value removed. The name goes with its last value. */
    public static native long PopNameValue(long scene, String name);
    public static native long GetNameValue(long scene, String name);
    /** Nonzero when the name was there. */
    public static native int DeleteNameValue(long scene, String name);
    public static native int DeleteAllNameValues(long scene);

    // ---- Views ----

    /** Looks from (0, 0, -1) at the origin: 90 degrees, 256 x 256 pixels. */
    public static native long CreateView(long scene);
    /** The newest view. */
    public static native long GetActiveView(long scene);
    public static native void SetViewLocation(long scene, long view, double x, double y, double z);
    public static native void SetViewInterest(long scene, long view, double x, double y, double z);
    /** Each render replaces it by the picture's true up direction: set it again when the view moves on. */
    public static native void SetViewUp(long scene, long view, double x, double y, double z);
    /** The full vertical field, below 180. */
    public static native void SetViewAngle(long scene, long view, double degrees);
    /** Half the height of a parallel view, 10 at first. */
    public static native void SetViewScale(long scene, long view, double scale);
    /** VIEW_PERSPECTIVE; any other value is parallel. */
    public static native void SetViewType(long scene, long view, int type);
    /** Sides of 1 to 65,536 and at most 2^28 pixels give a picture. */
    public static native void SetViewResolution(long scene, long view, int width, int height);
    /** The picture's width over its height. It is 1 at first and does not follow the resolution. */
    public static native void SetViewAspect(long scene, long view, double aspect);
    /** The depth range of a device. Software uses neither. */
    public static native void SetViewHither(long scene, long view, double distance);
    public static native void SetViewYon(long scene, long view, double distance);
    /** Each render replaces it by the distance to the interest: the picture is sharp there. */
    public static native void SetViewFocalDistance(long scene, long view, double distance);
    /** Above 0: half the side of the lens, for depth of field. */
    public static native void SetViewAperture(long scene, long view, double aperture);
    /** A pixel takes count + 1 rays through the lens; 4 at first. */
    public static native void SetViewBlurSamples(long scene, long view, int count);
    /** How many surfaces Scanner lays over each other, 1 to 31; 5 at first. */
    public static native void SetViewScanlineDepth(long scene, long view, int depth);
    /**
     * A ray crosses a volume in at least {@code min} steps and ignores what lies beyond {@code max} of them; 3 and
     * 50 at first.
     */
    public static native void SetViewVolumeSteps(long scene, long view, int min, int max);
    /** The longest such step, 1 at first. */
    public static native void SetViewVolumeResolution(long scene, long view, double step);
    public static native void GetViewLocation(long scene, long view, double[] xyz);
    public static native void GetViewInterest(long scene, long view, double[] xyz);
    public static native void GetViewUp(long scene, long view, double[] xyz);
    /** Half the field, in radians. */
    public static native void GetViewAngle(long scene, long view, double[] half_radians);
    public static native void GetViewScale(long scene, long view, double[] scale);
    public static native int GetViewType(long scene, long view, int[] type);
    public static native void GetViewResolution(long scene, long view, int[] width, int[] height);

    // ---- Shapes. A new one gets the default texture and the global transform. ----

    public static native long CreateSphere(long scene, double x, double y, double z, double radius);
    public static native void SetSphereRadius(long scene, long sphere, double radius);
    public static native void GetSphereRadius(long scene, long sphere, double[] radius);
    /** The lower corner first; otherwise the box is empty. */
    public static native long CreateBox(long scene, double x0, double y0, double z0, double x1, double y1, double z1);
    /** Lit on the side that the normal points to. With an inner radius it is a ring. */
    public static native long CreateDisc(long scene, double x, double y, double z, double nx, double ny, double nz,
            double inner, double outer);
    public static native void SetDiscRadii(long scene, long disc, double inner, double outer);
    /**
     * From the base with radius {@code br} to the apex with radius {@code ar}. Empty when they coincide, or both
     * radii are 0.
     */
    public static native long CreateCone(long scene, double bx, double by, double bz, double br, double ax, double ay,
            double az, double ar);
    /** A cone with equal radii: the cone's setters take it too. */
    public static native long CreateCylinder(long scene, double bx, double by, double bz, double ax, double ay,
            double az, double r);
    public static native void SetConeRadii(long scene, long prim, double base, double apex);
    /** 1, as at first, closes both ends; 0 leaves them open. */
    public static native void SetConeEndcaps(long scene, long prim, int flags);
    public static native int GetConeEndcaps(long scene, long prim, int[] flags);
    /** A centre and an axis; {@code major} reaches to the middle of the tube, whose radius is {@code minor}. */
    public static native long CreateTorus(long scene, double x, double y, double z, double ax, double ay, double az,
            double major, double minor);
    public static native void SetTorusRadii(long scene, long prim, double major, double minor);
    /** Which of the three solvers finds its hits, 0 to 2. */
    public static native void SetTorusSolver(long scene, long prim, int solver);
    /**
     * A superquadric in the cube from -1 to 1. The first exponent shapes it along z, the second about z: near 0 it
     * is square, at 1 round, at 2 pointed and beyond that pinched. Empty unless both are above 0.
     */
    public static native long CreateSuperQ(long scene, double first, double second);
    public static native void SetSuperQPowers(long scene, long prim, double first, double second);
    public static native void GetSuperQPowers(long scene, long prim, double[] first, double[] second);
    /** u runs from P0 to P1 and from P2 to P3, v from P0 to P2. The normal at P0 is (P2 - P0) x (P1 - P0). */
    public static native long CreateBilinear(long scene, double[] corners12);
    /**
     * At least three points in a plane, around an outline that does not cross itself. The normal is (P1 - P0) x (P2
     * - P0), or takes the first later point that is off their line.
     */
    public static native long CreatePolygon(long scene, int n, double[] points3);
    /** With null for the normals, all three are (P1 - P0) x (P2 - P0). */
    public static native long CreateTri(long scene, double[] vertices9, double[] normals9);

    // ---- Blobs and CSG ----

    public static native long CreateBlob(long scene);
    /**
     * At the distance d the field is strength * (1 - (d / radius)^2)^2, and 0 beyond the radius. A negative
     * strength makes a dent. Returns the blob.
     */
    public static native long AddBlobSphereComponent(long scene, long blob, double x, double y, double z, double radius,
            double strength);
    /** The same around a line. It counts as three components, with its round ends; returns their new number. */
    public static native int AddBlobCylinderComponent(long scene, long blob, double ax, double ay, double az, double bx,
            double by, double bz, double radius, double strength);
    /** 1 at first. */
    public static native void SetBlobThreshold(long scene, long prim, double t);
    public static native void SetBlobSolver(long scene, long prim, int solver);
    /**
     * Takes both operands over. {@code operation} is one of the CSG constants. Image maps and polygon steps are the
     * operands' own: on the node they do nothing.
     */
    public static native long CreateCSG(long scene, int operation, long first, long second);
    /** A node with one member. */
    public static native long CreateCSGPrim(long scene, long operand);

    // ---- Extruded and turned outlines. Points are x, y and a flag. ----

    /** A sweep without outlines yet. */
    public static native long CreateGlyph(long scene);
    /** An outline drawn out along z. It runs either way round, and repeats its first point; else a wall is missing. */
    public static native long CreateSweep(long scene, int kind, int n, double[] points3);
    /** An outline within another makes a hole; where outlines cross, the solid has all. Returns the sweep. */
    public static native long AddContour(long scene, long sweep, int kind, int n, double[] points3);
    /** The heights of the two caps, 0 and 1 at first. */
    public static native void SetGlyphExtrusion(long scene, long prim, double bottom, double top);
    /** Scales the outlines by their height, which gives a tip at the origin. Returns the sweep. */
    public static native long SetGlyphConeFlag(long scene, long prim, int on);
    /** @deprecated Does nothing. Delete the shape and create it again. */
    @Deprecated
    public static native void ModifySweepVertices(long scene, long sweep, int kind, int n, double[] points3);
    /**
     * A profile turned about the z axis: x is the radius, y the height. It faces outwards where it runs upwards.
     * For a solid, it starts and ends on the axis, or is closed.
     */
    public static native long CreateLathe(long scene, int kind, int n, double[] points3);
    /** @deprecated Does nothing. Delete the shape and create it again. */
    @Deprecated
    public static native void ModifyLatheVertices(long scene, long lathe, int kind, int n, double[] points3);

    // ---- Meshes. Vertices, normals and uv have three doubles each, a face three indices. All arrays are copied.

    /** {@code normals} may be null. */
    public static native long CreateTriBag(long scene, int nv, double[] vertices, double[] normals, int nf,
            int[] faces);
    /** {@code normals} and {@code uvs} may be null. */
    public static native long CreateTriBag2(long scene, int nv, double[] vertices, double[] normals, double[] uvs,
            int nf, int[] faces);
    /**
     * Normals and uv have faces of their own, which are always copied. Where those are null, and for a uv face that
     * begins with -1, the vertex faces serve.
     */
    public static native long CreateTriBag3(long scene, int nv, double[] vertices, int nn, double[] normals, int nt,
            double[] uvs, int nf, int[] vertex_faces, int[] normal_faces, int[] uv_faces);
    /**
     * Copies new data and returns the bag. With another number of faces nothing changes. Null normals remove the
     * old ones; null uv keep the old ones if they still fit, and a bag that has no uv gets none.
     */
    public static native long ModifyTriBag(long scene, long bag, int nv, double[] vertices, double[] normals,
            double[] uvs, int nf, int[] faces);
    /**
     * Welds equal vertices and averages their normals, except across creases sharper than the angle. Returns the
     * bag.
     */
    public static native long SmoothTriBag(long scene, long prim, double degrees);
    /** The mesh after one step of Loop subdivision. The arrays are copied; no face may name a vertex twice. */
    public static native long CreateLoopSurface(long scene, int nv, double[] vertices, int nf, int[] faces3);
    /**
     * Bicubic patches of one PATCH_ type, each 4 rows of 4 indices into the vertices; all is copied. The first
     * render cuts each into the steps of SetPrimUV, 4 x 4 by default; later steps wait for new vertices.
     */
    public static native long CreateSplineMesh(long scene, int type, int nv, double[] vertices, int np,
            int[] patches16);
    /** @deprecated Does nothing. Delete the shape and create it again. */
    @Deprecated
    public static native void ModifySplineMeshVertices(long scene, long mesh, double[] vertices);

    // ---- Height fields ----

    /** All samples are 0 at first. */
    public static native long CreateHeightField(long scene, int width, int length);
    /** The samples are heights above a sphere of radius 1. */
    public static native long CreateSphericalHeightField(long scene, int width, int length);
    /** A height beyond the range of 8 or 16 bits wraps round. */
    public static native void SetHeightFieldPoint(long scene, long prim, int column, int row, float value);
    public static native void GetHeightFieldPoint(long scene, long prim, int column, int row, float[] value);
    /** Computes normals for the samples as they are now: call it again after an edit. */
    public static native void SmoothHeightField(long scene, long prim);
    public static native void UnsmoothHeightField(long scene, long prim);
    /**
     * The latitudes (-90 to 90) of the first and last row, and the longitudes (0 to 360) of the first and last
     * column.
     */
    public static native void SetSphericalHeightBounds(long scene, long prim, double lat0, double lat1, double lon0,
            double lon1);
    /** A flat field is searched and drawn in blocks of n x n cells: 16 by default, at least 2. */
    public static native void SetHeightFieldChunksize(long scene, long prim, int n);
    /**
     * A block is drawn as two triangles when it is less than {@code a} pixels thick and less than {@code b} long: 2
     * and 8 by default.
     */
    public static native void SetHeightFieldThresholds(long scene, long prim, double a, double b);
    /** Has no effect. */
    public static native void SetHeightFieldThresholds2(long scene, long prim, double a, double b);
    /** @deprecated Returns 0. Use {@link #CreateHeightField} and {@link #SetHeightFieldPoint}. */
    @Deprecated
    public static native long CreateHeight(long scene, int width, int length, float[][] rows);
    /** @deprecated Returns 0. Use {@link #CreateHeightField} and {@link #SetHeightFieldPoint}. */
    @Deprecated
    public static native long CreateHeight8(long scene, int width, int length, byte[][] rows);
    /** @deprecated Returns 0. Use {@link #CreateHeightField} and {@link #SetHeightFieldPoint}. */
    @Deprecated
    public static native long CreateHeight16(long scene, int width, int length, short[][] rows);
    /** @deprecated Returns 0. Use {@link #CreateSphericalHeightField} and {@link #SetHeightFieldPoint}. */
    @Deprecated
    public static native long CreateSphericalHeight(long scene, int width, int length, double base, double scale,
            float[][] rows);
    /** @deprecated Returns 0. Use {@link #CreateSphericalHeightField} and {@link #SetHeightFieldPoint}. */
    @Deprecated
    public static native long CreateSphericalHeight8(long scene, int width, int length, double base, double scale,
            byte[][] rows);
    /** @deprecated Returns 0. Use {@link #CreateSphericalHeightField} and {@link #SetHeightFieldPoint}. */
    @Deprecated
    public static native long CreateSphericalHeight16(long scene, int width, int length, double base, double scale,
            short[][] rows);
    /** @deprecated Does nothing. Use {@link #SetHeightFieldPoint}. */
    @Deprecated
    public static native void SetHeightFieldLine(long scene, long prim, int unused, int row, float[] samples);
    /** @deprecated Does nothing. Use {@link #GetHeightFieldPoint}. */
    @Deprecated
    public static native long GetHeightFieldLine(long scene, long prim, int row, float[][] samples);
    /** @deprecated Does nothing. Use {@link #SetHeightFieldPoint}. */
    @Deprecated
    public static native void SetHeightFieldData(long scene, long prim, int unused1, int unused2, float[][] rows);
    /** @deprecated Does nothing. Use {@link #GetHeightFieldPoint}. */
    @Deprecated
    public static native long GetHeightFieldData(long scene, long prim, float[][] rows);
    /** @deprecated Does nothing. Leave it out: the bounds follow the samples. */
    @Deprecated
    public static native void SetHeightBounds(long scene, long prim, float[][] min_rows, float[][] max_rows);

    // ---- NURBS surfaces. A direction has order + count knots. ----

    /**
     * {@code u_count} rows of {@code v_count} points x, y, z, weight; the weight is not multiplied in. An order is
     * the degree + 1, from 2 to its count. There are order + count knots that never fall.
     */
    public static native long CreateNURB(long scene, int u_order, int u_count, int v_order, int v_count,
            double[] u_knots, double[] v_knots, double[] points4);
    /** Control points are x, y, z. */
    public static native long CreateNURB2(long scene, int u_order, int u_count, int v_order, int v_count,
            double[] u_knots, double[] v_knots, double[] points3);
    /** @deprecated Does nothing. Delete the shape and create it again. */
    @Deprecated
    public static native void ModifyNURB2Vertices(long scene, long surface, double[] points3);
    /**
     * An outline of points u, v, 0. What lies inside an odd number of outlines stays, so a hole needs an outer one
     * too. Open curves and splines whose ends meet are joined.
     */
    public static native void AddTrimCurve(long scene, long surface, int n, double[] points3);
    public static native void AddNURBTrimCurve(long scene, long surface, long spline);
    /** In the surface's own space. The normal is dS/dv x dS/du, of any length. */
    public static native void EvaluateNURBPoint(long scene, long prim, double u, double v, double[] point3,
            double[] normal3);
    /** Adds NURB_POLE_ bits for edges that shrink to a point, which then get a sound normal. */
    public static native void SetNURBHint(long scene, long prim, int bits);
    /**
     * A triangle of a trimmed surface is split while the normals along its edges or within differ by more than this:
     * 20 by default.
     */
    public static native void SetNURBTesselationAngle(long scene, long prim, double degrees);
    /** An edge whose squared length in the world is below {@code d} counts as flat: 0 by default. */
    public static native void SetNURBMinTesselationDist(long scene, long prim, double d);
    /** Nothing is split once there are more than {@code n} triangles: 1024 by default. */
    public static native void SetNURBTesselationTris(long scene, long prim, int n);
    public static native void SetNURBTesselationStrategy(long scene, long prim, int n);
    /** Builds the mesh anew, and returns 0. */
    public static native int TesselateNURB(long scene, long prim);
    /** Builds it on the grid, whatever the trims are. */
    public static native void TesselateNURBUniform(long scene, long prim);

    // ---- Splines, to trim surfaces with ----

    /** A curve of a SPLINE_ kind through the points, whose fourth number is not read. Its domain is 0 to 1. */
    public static native long CreateSpline(long scene, int kind, int n, double[] points4);
    /** A B-spline with order + n knots, which span its domain, and points x, y, z, weight. */
    public static native long CreateNURBSpline(long scene, int order, int n, double[] knots, double[] points4);
    public static native long CreateNURBSpline2(long scene, int order, int n, double[] knots, double[] points3);
    /** The stretch of the curve that trims. */
    public static native void SetSplineDomain(long scene, long spline, double start, double end);
    /** @deprecated Does nothing. Keep what you gave to {@link #SetSplineDomain}. */
    @Deprecated
    public static native void GetSplineDomain(long scene, long spline, double[] start, double[] end);
    /** Never widens the domain. */
    public static native void LimitSplineDomain(long scene, long spline, double low, double high);
    /**
     * {@code other} is the same edge on a neighbouring surface, with the same domain or the negated one. Set it
     * both ways, and tell each spline its surface with SetSplineNURB: the two meshes then meet without a crack.
     */
    public static native void SetSplineMate(long scene, long spline, long other);
    public static native void SetSplineNURB(long scene, long spline, long surface);
    /**
     * A spline keeps the places at which it was first sampled, and mates also their points in the world, until
     * this.
     */
    public static native void UntesselateAllSplines(long scene);
    /**
     * These take splines off the scene's list; surfaces go on using them until FreeScene. 1 when it was on the
     * list.
     */
    public static native int DeleteSpline(long scene, long spline);
    public static native void DeleteAllSplines(long scene);

    // ---- Any shape or light ----

    /** The copy shares the texture and is placed like a new object. */
    public static native long CreateClone(long scene, long prim);
    public static native void DeletePrim(long scene, long prim);
    /** Deletes the lights too. */
    public static native void DeleteAllPrims(long scene);
    /** These four act after what was done before. They move the texture along, also for other shapes that share it. */
    public static native void TranslatePrim(long scene, long prim, double x, double y, double z);
    public static native void RotatePrim(long scene, long prim, double x, double y, double z);
    public static native void ScalePrim(long scene, long prim, double x, double y, double z);
    public static native void TransformPrim(long scene, long prim, long transform);
    /** Removes the texture's transform too. */
    public static native void RemovePrimTransform(long scene, long prim);
    /**
     * Gives {@code to} the transform of {@code from}; in CSG trees, which must have the same shape, member by
     * member.
     */
    public static native void AlignTransforms(long scene, long from, long to);
    public static native void UpdatePrim(long scene, long prim);
    /** Without a texture a shape is not lit: it shows its image or its plain color. */
    public static native void SetPrimTexture(long scene, long prim, long texture);
    public static native long GetPrimTexture(long scene, long prim);
    /** Does nothing on a CSG node. */
    public static native void SetPrimColor(long scene, long prim, double r, double g, double b);
    /** The steps of the polygon grid. */
    public static native void SetPrimUV(long scene, long prim, int u, int v);
    /**
     * Image maps take the place of the texture's color; outside all of them it is white. Set replaces them all,
     * also by null. The one added last is what Get returns, and its mapping holds for all.
     */
    public static native void SetPrimImage(long scene, long prim, long map);
    public static native void AddPrimImage(long scene, long prim, long map);
    /** Exchanges inside and outside. */
    public static native void InvertPrim(long scene, long prim);
    public static native void ShowPrim(long scene, long prim);
    public static native void HidePrim(long scene, long prim);

    // ---- Lights. A new one is white, lies at the origin and gets the global transform. ----

    public static native long CreateLight(long scene);
    public static native long CreateDirectionalLight(long scene);
    public static native long CreateSpotLight(long scene);
    /** A square that reaches from its location one unit along x and z; scale and turn it like a shape. */
    public static native long CreateAreaLight(long scene);
    public static native void SetLightLocation(long scene, long light, double x, double y, double z);
    /** The direction towards the light; +y at first. */
    public static native void SetDirectionalLight(long scene, long light, double x, double y, double z);
    /**
     * Aims at the target. The light falls with the cosine to the power of {@code exponent}, and fades out between
     * the two angles, which count from the axis.
     */
    public static native void SetSpotLightCoeffs(long scene, long light, double tx, double ty, double tz,
            double exponent, double inner, double outer);
    /**
     * Samples the corners of u x v cells, and quarters a cell up to {@code depth} times where they differ. Each
     * sample strays by up to {@code jitter} cells, which turns the bands of a soft shadow into grain.
     */
    public static native void SetAreaLight(long scene, long light, int u, int v, int depth, double jitter);
    public static native void SetLightColor(long scene, long light, double r, double g, double b);
    /** At distance d the light is divided by quadratic * d * d + linear * d + constant; 0, 0, 1 at first. */
    public static native void SetLightCoeffs(long scene, long light, double quadratic, double linear, double constant);
    public static native void ShowLight(long scene, long light);
    public static native void HideLight(long scene, long light);
    public static native void SetLightShadowing(long scene, long light, int on);
    /** Whether volumes scatter this light; on at first. */
    public static native void SetLightVolumetric(long scene, long light, int on);
    /** Whether volumes dim it along shadow rays; off at first. */
    public static native void SetLightAttenuated(long scene, long light, int on);
    public static native void ScaleAllLights(long scene, double r, double g, double b);

    // ---- Textures ----

    /** Emissive 0.1, diffuse 0.9. */
    public static native long CreateMatteTexture(long scene, double r, double g, double b);
    /** Emissive 0.1, diffuse 0.6, specular 0.6. */
    public static native long CreateShinyTexture(long scene, double r, double g, double b);
    /** Unit squares in x and z; the one from the origin to (1, 1) has the second texture. */
    public static native long CreateCheckerTexture(long scene, long first, long second);
    /**
     * A texture that {@code evaluator} works out for each point, in its method {@code int Eval(double[] record,
     * float[] surface, int[] color_flags)}. Without that method it stays a plain white. A scene that holds one is
     * traced on the calling thread alone.
     */
    public static native long CreateJavaTexture(long scene, Object evaluator);
    /** The same texture with a further transform of its own. */
    public static native long CreateTextureReference(long scene, long texture);
    public static native void DeleteAllTextures(long scene);
    /** For the shapes created from now on. Returns the texture. */
    public static native long SetDefaultTexture(long scene, long texture);
    public static native void TranslateTexture(long scene, long texture, double x, double y, double z);
    public static native void RotateTexture(long scene, long texture, double x, double y, double z);
    public static native void ScaleTexture(long scene, long texture, double x, double y, double z);
    /** Each of these writes one field of the texture's Surface; through a reference, of its target's. */
    public static native void SetTextureAmbient(long scene, long texture, double value);
    public static native void SetTextureAmbientColor(long scene, long texture, double r, double g, double b);
    public static native void SetTextureEmissive(long scene, long texture, double value);
    public static native void SetTextureEmissiveColor(long scene, long texture, double r, double g, double b);
    public static native void SetTextureDiffuse(long scene, long texture, double value);
    public static native void SetTextureDiffuseColor(long scene, long texture, double r, double g, double b);
    public static native void SetTextureSpecular(long scene, long texture, double value);
    public static native void SetTextureSpecularColor(long scene, long texture, double r, double g, double b);
    public static native void SetTexturePhongCoeff(long scene, long texture, double value);
    public static native void SetTextureBlinnSpecular(long scene, long texture, double value);
    public static native void SetTextureBlinnCoeff(long scene, long texture, double value);
    public static native void SetTextureReflection(long scene, long texture, double value);
    public static native void SetTextureReflectionColor(long scene, long texture, double r, double g, double b);
    public static native void SetTextureTransmission(long scene, long texture, double value);
    public static native void SetTextureTransmissionColor(long scene, long texture, double r, double g, double b);
    public static native void SetTextureIOR(long scene, long texture, double value);
    /**
     * {@code point} holds the first 3 to 20 values of a record, and gets them back. {@code color} gets as many of
     * the surface's 38 floats as fit, at least 3.
     */
    public static native void EvaluateTexture(long scene, long texture, double[] point, float[] color);

    // ---- Image maps. From Java, take CreateInternalImageMap and fill it with SetImageMapPixel. ----

    /** With cleared RGBA pixels of its own. */
    public static native long CreateInternalImageMap(long scene, int width, int height);
    /**
     * Over RGBA pixels at the native address {@code pixels}, as {@link #GetImageMapBits} gives one. They must
     * outlive the map.
     */
    public static native long CreateImageMap(long scene, int width, int height, long pixels);
    /** The same for 3 or 4 bytes a pixel. Where the maps of a shape overlap, the highest priority wins. */
    public static native long CreateImageMap2(long scene, int width, int height, int bytes_per_pixel, long pixels,
            double u0, double u1, double v0, double v1, float priority, int mapping, int interpolation);
    public static native void SetImageMapInterpolation(long scene, long map, int interpolation);
    /** The rectangle that the map covers; 0 to 1 both ways at first. */
    public static native void SetImageMapExtents(long scene, long map, double u0, double u1, double v0, double v1);
    /** Row 0 is the top; the values are bytes. */
    public static native void SetImageMapPixel(long scene, long map, int column, int row, int r, int g, int b, int a);
    public static native long GetImageMapBits(long scene, long map);
    public static native void DeleteImageMap(long scene, long map);

    // ---- Volumes. They show with RENDER_VOLUMES, which then traces on the calling thread alone. ----

    /**
     * A medium that {@code evaluator} works out for each point, in its method {@code int Eval(double[] record,
     * float[] values)}: four floats each for the density and for what is given off, scattered and absorbed. All
     * start as 0.
     */
    public static native long CreateJavaVolume(long scene, Object evaluator);
    /** Fills the space outside all objects. */
    public static native void AddGlobalVolume(long scene, long volume);
    /** Fills the objects that wear the texture. Rays get in with RENDER_REFRACT, a transmission and an index of 1. */
    public static native void AddTextureVolume(long scene, long texture, long volume);
    /** The longest step through this volume. */
    public static native void SetVolumeStepResolution(long scene, long volume, double step);
    /** Whether it glows, scatters light and dims; all on at first. */
    public static native void SetVolumeAmbientFlag(long scene, long volume, int on);
    public static native void SetVolumeDiffuseFlag(long scene, long volume, int on);
    public static native void SetVolumeOpacityFlag(long scene, long volume, int on);
    public static native void DeleteAllVolumes(long scene);

    // ---- Tools for textures and volumes. They need no scene and are safe from any thread. ----

    /** Turbulence, about 0 to 1. Each octave multiplies the point by {@code scale} and its share by {@code weight}. */
    public static native void fnoise(double[] p3, double scale, double weight, int octaves, double[] out);
    /** A unit vector made of three noise sums. */
    public static native void dnoise(double[] p3, double[] out3, double scale, double weight, int octaves);
    /** Bends t, from 0 to 1, so that 0.5 becomes b. */
    public static native void bias(double b, double t, double[] out);
    /** Bends the halves of 0 to 1 apart or together; g = 0.5 changes nothing. */
    public static native void gain(double g, double t, double[] out);
    /** Rises from 0 to 1 between two integers. */
    public static native void ramp(double t, double[] out);
    /** 0 at the integers, 1 half-way between them. */
    public static native void sawtooth(double t, double[] out);
    /** @deprecated Does nothing. Shade the heights in Java, or render a {@link #CreateHeightField}. */
    @Deprecated
    public static native long emboss(int width, int height, byte[][] src, int depth, double lx, double ly, double lz,
            byte[][] dst);
    /** @deprecated Does nothing. Shade the heights in Java, or render a {@link #CreateHeightField}. */
    @Deprecated
    public static native long emboss16(int width, int height, short[][] src, int depth, double lx, double ly, double lz,
            byte[][] dst);

    // ---- Transforms ----

    public static native long CreateTransform(long scene);
    public static native long CreateTransform1(long scene, double m00, double m01, double m02, double m03, double m10,
            double m11, double m12, double m13, double m20, double m21, double m22, double m23, double m30, double m31,
            double m32, double m33);
    public static native long CreateTransform2(long scene, double[] m16);
    public static native void DeleteTransform(long scene, long transform);
    public static native void CopyTransform(long scene, long to, long from);
    /** {@code first} becomes first followed by second. */
    public static native void ComposeTransforms(long scene, long first, long second);
    /** These three act before what the transform already does. Rotations go about x, then y, then z. */
    public static native void TranslateTransform(long scene, long transform, double x, double y, double z);
    public static native void RotateTransform(long scene, long transform, double x, double y, double z);
    public static native void ScaleTransform(long scene, long transform, double x, double y, double z);
    public static native void InvertTransform(long scene, long transform);
    /**
     * The global transform is the top of a stack that starts empty; new shapes, lights and volumes get it. Push
     * adds a copy of the top, or the identity, and returns the number of entries.
     */
    public static native int PushTransform(long scene);
    public static native void PopTransform(long scene);
    /** The top, until it is popped; null on an empty stack, where the Global functions do nothing. */
    public static native long CurrentTransform(long scene);
    public static native void GlobalIdentity(long scene);
    /** These five act before what the top already does. */
    public static native void GlobalTranslate(long scene, double x, double y, double z);
    public static native void GlobalRotate(long scene, double x, double y, double z);
    public static native void GlobalScale(long scene, double x, double y, double z);
    public static native void GlobalShear(long scene, double xy, double xz, double yx, double yz, double zx, double zy);
    /** {@code transform} itself becomes equal to the new top. */
    public static native void GlobalTransform(long scene, long transform);

    // ---- Rendering. pixels gets the picture as 0xFFRRGGBB, top row first; listener may be null. ----

    /**
     * One ray through the top left corner of each pixel. About five times a second the listener's method
     * {@code void newPixels(int x, int y, int width, int height, boolean done)} is told what has changed.
     */
    public static native void Tracer(long scene, long view, int device, int flags, Object listener, int[] pixels);
    /** The same, anti-aliased. */
    public static native void AATracer(long scene, long view, int device, int flags, Object listener, int[] pixels);
    /**
     * Polygons with a Z-buffer, on black. {@code device} is not read, and the listener is never called. 1 when the
     * view describes a picture.
     */
    public static native int Render(long scene, long view, int device, int flags, Object listener, int[] pixels);
    /** Polygons by scan lines, with see-through layers, on black. */
    public static native void Scanner(long scene, long view, int device, int flags, Object listener, int[] pixels);
    /**
     * The edges of the polygons that can be seen, on black: black edges don't show. The members of a CSG solid show
     * whole.
     */
    public static native int HiddenLine(long scene, long view, int device, int flags, Object listener, int[] pixels);
    /**
     * All edges of the polygons, on black. It clears {@code width} x {@code height} pixels and draws at the view's
     * resolution.
     */
    public static native int Outline(long scene, long view, int device, int flags, int width, int height,
            Object listener, int[] pixels);
}
