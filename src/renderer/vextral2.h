/* Vextral2: a ray tracer for C programs. Link with -lVextral2.
 *
 * - Everything is made in a scene and freed with it. The scene comes first in a call, the thing acted on second.
 * - Use a scene from one thread at a time. The library traces on all cores, but every callback runs on the calling
 *   thread, inside the call that renders. A callback must not change the scene or the view.
 * - There are no error codes. A function that creates returns null; a setter ignores a bad value, a null handle and a
 *   handle of the wrong kind; a getter then gives 0. A handle is dead once its object is deleted.
 * - Angles are in degrees, colors from 0 to 1. Points are row vectors: a matrix has its translation in the last row.
 *   With the default view, x runs to the right, y up and z into the picture.
 */
#ifndef VEXTRAL2_H
#define VEXTRAL2_H

#ifdef __cplusplus
extern "C" {
#endif

#if defined(__GNUC__)
#pragma GCC visibility push(default)
#endif

/** A scene, view, shape, light, texture, image map, volume or transform. */
typedef void* VxHandle;

/** The flags of a render. */
enum {
    RENDER_DEPTH_ONLY = 0x1, /**< Render fills the depth buffer and reports no pixels */
    RENDER_SMOOTH = 0x2,     /**< polygons are lit at each vertex; without it each has one color */
    RENDER_TWO_SIDED = 0x4,  /**< a light behind a surface reaches it too */
    RENDER_CULL = 0x8,       /**< polygons that face away are left out; in software only of transformed shapes */
    RENDER_BACK_LIT = 0x10,  /**< a surface seen from behind is lit too */
    RENDER_PHONG = 0x20,     /**< with RENDER_SMOOTH each pixel of a polygon is shaded as the tracer does it */
    RENDER_SHADOWS = 0x40,
    RENDER_REFLECT = 0x80,
    RENDER_REFRACT = 0x100, /**< light and shadows pass through glass; without it transmission lowers the alpha */
    RENDER_VOLUMES = 0x200,
    RENDER_POLY_CSG = 0x400 /**< CSG solids are cut as polygons, once; without it pixel by pixel, if RENDER_SMOOTH */
};

enum { VIEW_PERSPECTIVE = 0, VIEW_PARALLEL = 1 };
/** vextral2_devices.h has a third device, and the record that both need. */
enum { DEVICE_CALLBACKS = 0, DEVICE_OPENGL = 1 };
enum { PIXEL_BACKGROUND = 1, PIXEL_HIT = 127 };

/** What an image map is laid over: the surface's (u, v), or x and z in the object's space or in the world. */
enum { MAPPING_UV = 0, MAPPING_LOCAL_XZ = 1, MAPPING_WORLD_XZ = 2 };
enum { INTERPOLATION_NEAREST = 0, INTERPOLATION_BILINEAR = 1 };

/** Which of a Surface's further colors are in use. */
enum {
    SURFACE_AMBIENT_COLOR = 0x1,
    SURFACE_EMISSIVE_COLOR = 0x2,
    SURFACE_DIFFUSE_COLOR = 0x4,
    SURFACE_SPECULAR_COLOR = 0x8,
    SURFACE_REFLECTION_COLOR = 0x10,
    SURFACE_TRANSMISSION_COLOR = 0x20
};

/** One pixel. Where nothing was hit, the distance is 1,000,000 and the fields of the hit are 0. What lies that far away
 *  never shows. The uv of a drawn pixel is that of the polygons: on many shapes, as spheres and tori, an image map is
 *  looked up elsewhere. Without RENDER_SMOOTH, `local`, `normal` and `uv` are those of the polygon's first corner. */
typedef struct {
    float rgba[4]; /**< linear, and not clamped to 1 */
    float distance;
    float local[3];  /**< the hit in the object's space */
    float normal[3]; /**< in the world, of unit length */
    float uv[2];
    float spare;
    int kind;      /**< PIXEL_HIT or PIXEL_BACKGROUND */
    VxHandle prim; /**< of a CSG solid, the operand */
    VxHandle texture;
} PixelRecord;

/** How a surface answers to light. Ambient, emissive and diffuse light take `color`, highlights, reflections and
 *  transmitted rays white, unless `color_flags` names their own color. */
typedef struct {
    float color[4];
    float ambient_color[4], ambient;
    float emissive_color[4], emissive;
    float diffuse_color[4], diffuse;
    float specular_color[4], specular, phong, blinn_specular, blinn;
    float reflection_color[4], reflection;
    float transmission_color[4], transmission, ior;
    int color_flags;
} Surface;

/** The point that a texture or volume function is asked about. */
typedef struct {
    double texture_point[3]; /**< the world point in the texture's space */
    double normal[3];
    double uv[3];
    double world_point[3];
    double ray[3]; /**< the direction of the arriving ray */
    double local_point[3];
    double depth;  /**< 0 for an eye ray, one more for each reflection or refraction */
    double weight; /**< the ray's share in its pixel */
} TextureRecord;

/** Asked after each traced row. The polygon renderers ask after each polygon, and for each pixel when there is no
 *  pixel callback. Nonzero stops the render. */
typedef int (*AbortCallback)(void* user);
/** Row 0 is the top. The record lives as long as the call. Nonzero stops the render. */
typedef int (*PixelCallback)(int x, int y, const PixelRecord* pixel, void* user);
/** Writes the surface at a point, which keeps its values from call to call. It may also change the record's normal,
 *  uv, world point and ray. The result is not used. */
typedef int (*TextureCallback)(TextureRecord* record, Surface* surface, void* user);
/** Writes the density at a point, and the colors that the medium gives off, scatters and absorbs for each unit of
 *  length and density. All start as 0. The result is not used. */
typedef int (*VolumeCallback)(TextureRecord* record, float density[4], float ambient[4], float scatter[4],
                              float absorb[4], void* user);
/** Called once, when the texture or volume is deleted. */
typedef void (*ReleaseCallback)(void* user);
/** One edge, in pixels. Nonzero stops the render. */
typedef int (*SegmentCallback)(int x0, int y0, int x1, int y1, const float* rgb, void* user);
/** `data` holds n points, n texture points, n normals and n times (u, v, 0); n is 3 or 4. The result is not used. */
typedef int (*TesselationCallback)(int n, const double* data, VxHandle prim, void* user);

/* ---- Scenes ---- */

VxHandle NewScene(void);
void FreeScene(VxHandle scene);
/** Writes four zeros. */
void MemoryStatus(VxHandle scene, int* a, int* b, int* c, int* d);

/** Black at first. */
void SetAmbientLight(VxHandle scene, double r, double g, double b);
void SetBackgroundColor(VxHandle scene, double r, double g, double b);
void GetBackgroundColor(VxHandle scene, double* r, double* g, double* b);
/** The color of lines, white at first. */
void SetForegroundColor(VxHandle scene, double r, double g, double b);
void GetForegroundColor(VxHandle scene, double* r, double* g, double* b);
/** With a total above 0, f = exp(-exponent * distance) of a color is left, and total * (1 - f) of the background
 *  is added. The tracers do not use the start. */
void SetFogTotal(VxHandle scene, double total);
void SetFogExponent(VxHandle scene, double exponent);
void SetFogStart(VxHandle scene, double start);
/** The nearest distance at which a ray may hit, 0.0001 at first. */
void SetRayEpsilon(VxHandle scene, double epsilon);
void GetRayEpsilon(VxHandle scene, double* epsilon);
/** The most surfaces that a ray and its reflections meet: 5 at first, and no more than 256 in effect. */
void SetMaxTracingDepth(VxHandle scene, int depth);
/** A ray with no more than this share in its pixel is not traced; 0.001 at first. */
void SetMinTracingWeight(VxHandle scene, double weight);
/** 0 to 5: AATracer quarters a pixel up to depth - 1 times; 2 at first. */
void SetAliasDepth(VxHandle scene, int depth);
/** It does so where corners differ by more than this, summed over red, green and blue; 0.01 at first. */
void SetAliasThreshold(VxHandle scene, double threshold);

/* ---- Named values, for the caller's own use. Each name holds a stack; an absent name reads as 0. ---- */

/** 0, and no change, when the name exists. */
int SetNameValue(VxHandle scene, const char* name, int value);
int PushNameValue(VxHandle scene, const char* name, int value);
/** Returns the value removed. The name goes with its last value. */
int PopNameValue(VxHandle scene, const char* name);
int GetNameValue(VxHandle scene, const char* name);
/** Nonzero when the name was there. */
int DeleteNameValue(VxHandle scene, const char* name);
int DeleteAllNameValues(VxHandle scene);

/* ---- Views ---- */

/** Looks from (0, 0, -1) at the origin: 90 degrees, 256 x 256 pixels. */
VxHandle CreateView(VxHandle scene);
/** The newest view. */
VxHandle GetActiveView(VxHandle scene);
void DeleteAllViews(VxHandle scene);
void SetViewLocation(VxHandle scene, VxHandle view, double x, double y, double z);
void SetViewInterest(VxHandle scene, VxHandle view, double x, double y, double z);
/** Each render replaces it by the picture's true up direction: set it again when the view moves on. */
void SetViewUp(VxHandle scene, VxHandle view, double x, double y, double z);
/** The full vertical field, below 180. */
void SetViewAngle(VxHandle scene, VxHandle view, double degrees);
/** Half the height of a parallel view, 10 at first. */
void SetViewScale(VxHandle scene, VxHandle view, double scale);
/** VIEW_PERSPECTIVE; any other value is parallel. */
void SetViewType(VxHandle scene, VxHandle view, int type);
/** Sides of 1 to 65,536 and at most 2^28 pixels give a picture. */
void SetViewResolution(VxHandle scene, VxHandle view, int width, int height);
/** The picture's width over its height. It is 1 at first and does not follow the resolution. */
void SetViewAspect(VxHandle scene, VxHandle view, double aspect);
/** The depth range of a device. Software uses neither. OpenGL ends a parallel view 1000 units from the eye, unless a
 *  shape lies farther. */
void SetViewHither(VxHandle scene, VxHandle view, double distance);
void SetViewYon(VxHandle scene, VxHandle view, double distance);
/** Each render replaces it by the distance to the interest: the picture is sharp there. */
void SetViewFocalDistance(VxHandle scene, VxHandle view, double distance);
/** Above 0: half the side of the lens, for depth of field. */
void SetViewAperture(VxHandle scene, VxHandle view, double aperture);
/** A pixel takes count + 1 rays through the lens; 4 at first. */
void SetViewBlurSamples(VxHandle scene, VxHandle view, int count);
/** How many surfaces Scanner lays over each other, 1 to 31; 5 at first. */
void SetViewScanlineDepth(VxHandle scene, VxHandle view, int depth);
/** A ray crosses a volume in at least `min` steps and ignores what lies beyond `max` of them; 3 and 50 at first. */
void SetViewVolumeSteps(VxHandle scene, VxHandle view, int min, int max);
/** The longest such step, 1 at first. */
void SetViewVolumeResolution(VxHandle scene, VxHandle view, double step);
void GetViewLocation(VxHandle scene, VxHandle view, double* x, double* y, double* z);
void GetViewInterest(VxHandle scene, VxHandle view, double* x, double* y, double* z);
void GetViewUp(VxHandle scene, VxHandle view, double* x, double* y, double* z);
/** Half the field, in radians. */
void GetViewAngle(VxHandle scene, VxHandle view, double* half_radians);
void GetViewScale(VxHandle scene, VxHandle view, double* scale);
int GetViewType(VxHandle scene, VxHandle view, int* type);
void GetViewResolution(VxHandle scene, VxHandle view, int* width, int* height);

/* ---- Shapes. A new one gets the default texture and the global transform. ---- */

VxHandle CreateSphere(VxHandle scene, double x, double y, double z, double radius);
void SetSphereRadius(VxHandle scene, VxHandle sphere, double radius);
void GetSphereRadius(VxHandle scene, VxHandle sphere, double* radius);
/** The lower corner first; otherwise the box is empty. */
VxHandle CreateBox(VxHandle scene, double x0, double y0, double z0, double x1, double y1, double z1);
/** Lit on the side that the normal points to. With an inner radius it is a ring. */
VxHandle CreateDisc(VxHandle scene, double x, double y, double z, double nx, double ny, double nz, double inner,
                    double outer);
void SetDiscRadii(VxHandle scene, VxHandle disc, double inner, double outer);
/** From the base with radius `br` to the apex with radius `ar`. Empty when they coincide, or both radii are 0. */
VxHandle CreateCone(VxHandle scene, double bx, double by, double bz, double br, double ax, double ay, double az,
                    double ar);
/** A cone with equal radii: the cone's setters take it too. */
VxHandle CreateCylinder(VxHandle scene, double bx, double by, double bz, double ax, double ay, double az, double r);
/** 1, as at first, closes both ends; 0 leaves them open. */
void SetConeEndcaps(VxHandle scene, VxHandle prim, int flags);
int GetConeEndcaps(VxHandle scene, VxHandle prim, int* flags);
void SetConeRadii(VxHandle scene, VxHandle prim, double base, double apex);

/** How tori and blobs tell the roots of their quartics apart: by one of two closed forms, or as at first by Sturm
 *  sequences, which is the surest. Any other number is SOLVER_RESOLVENT. */
enum { SOLVER_RESOLVENT = 0, SOLVER_DEPRESSED = 1, SOLVER_STURM = 2 };

/** A centre and an axis; `major` reaches to the middle of the tube, whose radius is `minor`. */
VxHandle CreateTorus(VxHandle scene, double x, double y, double z, double ax, double ay, double az, double major,
                     double minor);
void SetTorusRadii(VxHandle scene, VxHandle prim, double major, double minor);
void SetTorusSolver(VxHandle scene, VxHandle prim, int solver);
/** A superquadric in the cube from -1 to 1. The first exponent shapes it along z, the second about z: near 0 it is
 *  square, at 1 round, at 2 pointed and beyond that pinched. Empty unless both are above 0. */
VxHandle CreateSuperQ(VxHandle scene, double first, double second);
void SetSuperQPowers(VxHandle scene, VxHandle prim, double first, double second);
void GetSuperQPowers(VxHandle scene, VxHandle prim, double* first, double* second);

/* ---- Sheets. Points are triples of doubles, and are copied. A sheet has no inside, and is lit on one side. ---- */

/** u runs from P0 to P1 and from P2 to P3, v from P0 to P2. The normal at P0 is (P2 - P0) x (P1 - P0). */
VxHandle CreateBilinear(VxHandle scene, const double* corners12);
/** At least three points in a plane, around an outline that does not cross itself. The normal is (P1 - P0) x (P2 - P0),
 *  or takes the first later point that is off their line. */
VxHandle CreatePolygon(VxHandle scene, int n, const double* points3);
/** With null for the normals, all three are (P1 - P0) x (P2 - P0). */
VxHandle CreateTri(VxHandle scene, const double* vertices9, const double* normals9);

/* ---- Sweeps and lathes. Their points are triples (x, y, flag), and are copied. ---- */

/** What lies between the points. Where two control points follow each other, the curve passes half-way between. */
enum {
    CURVE_STRAIGHT = 1,
    CURVE_QUADRATIC = 2, /**< all points but the first and the last are control points */
    CURVE_FLAGGED = 3    /**< those whose flag is not 0 are, as in a font's outlines; the first must lie on the curve */
};

/** An outline drawn out along z. It runs either way round, and repeats its first point; else a wall is missing. */
VxHandle CreateSweep(VxHandle scene, int kind, int n, const double* points3);
/** A sweep without outlines yet. */
VxHandle CreateGlyph(VxHandle scene);
/** An outline within another makes a hole; where outlines cross, the solid has all. Returns the sweep. */
VxHandle AddContour(VxHandle scene, VxHandle sweep, int kind, int n, const double* points3);
/** Replaces all outlines by this one. */
void ModifySweepVertices(VxHandle scene, VxHandle sweep, int kind, int n, const double* points3);
/** The heights of the two caps, 0 and 1 at first, in any order. */
void SetGlyphExtrusion(VxHandle scene, VxHandle prim, double bottom, double top);
/** Scales the outlines by their height, which gives a tip at the origin. Returns the sweep. */
VxHandle SetGlyphConeFlag(VxHandle scene, VxHandle prim, int on);
/** A profile turned about the z axis: x is the radius, y the height. It faces outwards where it runs upwards. For a
 *  solid, it starts and ends on the axis, or is closed. */
VxHandle CreateLathe(VxHandle scene, int kind, int n, const double* points3);
void ModifyLatheVertices(VxHandle scene, VxHandle lathe, int kind, int n, const double* points3);

/* ---- Blobs: the solid where the sum of the components' fields exceeds a threshold ---- */

VxHandle CreateBlob(VxHandle scene);
/** At the distance d the field is strength * (1 - (d / radius)^2)^2, and 0 beyond the radius. A negative strength makes
 *  a dent. Returns the blob. */
VxHandle AddBlobSphereComponent(VxHandle scene, VxHandle blob, double x, double y, double z, double radius,
                                double strength);
/** The same around a line. It counts as three components, with its round ends; returns their new number. */
int AddBlobCylinderComponent(VxHandle scene, VxHandle blob, double ax, double ay, double az, double bx, double by,
                             double bz, double radius, double strength);
/** 1 at first. */
void SetBlobThreshold(VxHandle scene, VxHandle prim, double t);
void SetBlobSolver(VxHandle scene, VxHandle prim, int solver);

/* ---- Meshes ----
 *
 * Vertices, normals and uv are three numbers each; a face is three indices. Normals and uv may be null. An index
 * outside its array gives null. With `copy` 0 the bag takes the arrays over when the call succeeds: they must come from
 * malloc. Normals are not turned towards the eye: without any, a face a, b, c is lit on the side of (b - a) x (c - a),
 * though TesselatePrim gives it the opposite normal. A closed mesh is a solid. Clones share their data until one is
 * changed.
 */

VxHandle CreateTriBag(VxHandle scene, int nv, double* vertices, double* normals, int nf, int* faces, int copy);
/** The floats are copied; the faces are always taken over. */
VxHandle CreateTriBagF(VxHandle scene, int nv, const float* vertices, const float* normals, int nf, int* faces);
VxHandle CreateTriBag2(VxHandle scene, int nv, double* vertices, double* normals, double* uvs, int nf, int* faces,
                       int copy);
/** The floats are copied; `copy` is about the faces. */
VxHandle CreateTriBag2F(VxHandle scene, int nv, const float* vertices, const float* normals, const float* uvs, int nf,
                        int* faces, int copy);
/** Normals and uv have faces of their own, which are always copied. Where those are null, and for a uv face that begins
 *  with -1, the vertex faces serve. */
VxHandle CreateTriBag3(VxHandle scene, int nv, double* vertices, int nn, double* normals, int nt, double* uvs, int nf,
                       int* vertex_faces, int* normal_faces, int* uv_faces, int copy);
/** Copies new data and returns the bag. With another number of faces nothing changes. Null normals remove the old ones;
 *  null uv keep the old ones if they still fit, and a bag that has no uv gets none. */
VxHandle ModifyTriBag(VxHandle scene, VxHandle bag, int nv, double* vertices, double* normals, double* uvs, int nf,
                      int* faces);
/** Welds equal vertices and averages their normals, except across creases sharper than the angle. Returns the bag. */
VxHandle SmoothTriBag(VxHandle scene, VxHandle prim, double degrees);
/** The mesh after one step of Loop subdivision. The arrays are copied; no face may name a vertex twice. */
VxHandle CreateLoopSurface(VxHandle scene, int nv, const double* vertices, int nf, const int* faces3);

enum { PATCH_BEZIER = 0, PATCH_B_SPLINE = 1, PATCH_CATMULL_ROM = 2, PATCH_HERMITE = 3 };
/** Bicubic patches of one PATCH_ type, each 4 rows of 4 indices into the vertices; all is copied. The first render cuts
 *  each into the steps of SetPrimUV, 4 x 4 by default; later steps wait for new vertices. */
VxHandle CreateSplineMesh(VxHandle scene, int type, int nv, const double* vertices, int np, const int* patches16);
/** As many vertices as before. */
void ModifySplineMeshVertices(VxHandle scene, VxHandle mesh, const double* vertices);

/* ---- Height fields ----
 *
 * `length` rows of `width` samples; with a side below 2 or a null row the field is empty. The sample in a column and
 * a row is the point (column, height, row), and all below the surface is inside. A byte b means the height b / 256, a
 * 16-bit sample s means (s - 32768) / 256. A clone shares the samples and their edits, but is not smoothed.
 */

/** Of floats, all 0. */
VxHandle CreateHeightField(VxHandle scene, int width, int length);
/** These two use the rows and their array in place: both stay the caller's, and must outlive the field and its clones.
 */
VxHandle CreateHeight8(VxHandle scene, int width, int length, unsigned char** rows);
VxHandle CreateHeight16(VxHandle scene, int width, int length, unsigned short** rows);
/** Copies the rows. */
VxHandle CreateHeight(VxHandle scene, int width, int length, float** rows);
/** The same four around a ball, which has no inside: the radius is base + height * scale. The rows run from the pole
 *  at -y to that at +y, the columns once round from +x towards +z. All functions of this section serve these too. */
VxHandle CreateSphericalHeightField(VxHandle scene, int width, int length, double base, double scale);
VxHandle CreateSphericalHeight8(VxHandle scene, int width, int length, double base, double scale, unsigned char** rows);
VxHandle CreateSphericalHeight16(VxHandle scene, int width, int length, double base, double scale,
                                 unsigned short** rows);
VxHandle CreateSphericalHeight(VxHandle scene, int width, int length, double base, double scale, float** rows);
/** The latitudes (-90 to 90) of the first and last row, and the longitudes (0 to 360) of the first and last column. */
void SetSphericalHeightBounds(VxHandle scene, VxHandle prim, double lat0, double lat1, double lon0, double lon1);
/** Computes normals for the samples as they are now: call it again after an edit. */
void SmoothHeightField(VxHandle scene, VxHandle prim);
void UnsmoothHeightField(VxHandle scene, VxHandle prim);
/** A height beyond the range of 8 or 16 bits wraps round. */
void SetHeightFieldPoint(VxHandle scene, VxHandle prim, int column, int row, float value);
void GetHeightFieldPoint(VxHandle scene, VxHandle prim, int column, int row, float* value);
/** These two copy into a field of floats. Any other field only takes note that its samples may have changed. */
void SetHeightFieldLine(VxHandle scene, VxHandle prim, int unused, int row, const float* samples);
void SetHeightFieldData(VxHandle scene, VxHandle prim, int unused1, int unused2, float** rows);
/** A row, and the array of all rows, in the field's encoding. The field does not notice writes through them. */
void* GetHeightFieldLine(VxHandle scene, VxHandle prim, int row, void** samples);
void* GetHeightFieldData(VxHandle scene, VxHandle prim, void** rows);
int GetHeightFieldWidth(VxHandle scene, VxHandle prim, int* n);
int GetHeightFieldLength(VxHandle scene, VxHandle prim, int* n);
/** 8, 16, or 32 for floats. */
int GetHeightFieldBitDepth(VxHandle scene, VxHandle prim, int* bits);
/** A flat field is searched and drawn in blocks of n x n cells: 16 by default, at least 2. */
void SetHeightFieldChunksize(VxHandle scene, VxHandle prim, int n);
/** The least and greatest height of each block, if the caller knows them. The grids stay the caller's and are used in
 *  place, until the block size changes or null is given. */
void SetHeightBounds(VxHandle scene, VxHandle prim, float** min_rows, float** max_rows);
/** A block is drawn as two triangles when it is less than `a` pixels thick and less than `b` long: 2 and 8 by default.
 */
void SetHeightFieldThresholds(VxHandle scene, VxHandle prim, double a, double b);
/** Has no effect. */
void SetHeightFieldThresholds2(VxHandle scene, VxHandle prim, double a, double b);

/* ---- NURBS surfaces ----
 *
 * The first render turns a surface into a mesh: without trims on the grid of SetPrimUV, which starts as the counts of
 * control points; with trims as finely as its curvature asks. Trims, steps and settings that come later show only
 * after TesselateNURB. A surface has no inside. A clone shares the control points and their edits, and has the trim
 * splines but not the curves of AddTrimCurve.
 */

/** `u_count` rows of `v_count` points x, y, z, weight; the weight is not multiplied in. An order is the degree + 1,
 * from 2 to its count. There are order + count knots that never fall; null means 0, 1, 2 ... with clamped ends. */
VxHandle CreateNURB(VxHandle scene, int u_order, int u_count, int v_order, int v_count, const double* u_knots,
                    const double* v_knots, const double* points4);
VxHandle CreateNURB2(VxHandle scene, int u_order, int u_count, int v_order, int v_count, const double* u_knots,
                     const double* v_knots, const double* points3);
/** As many points as before; all weights become 1. */
void ModifyNURB2Vertices(VxHandle scene, VxHandle surface, const double* points3);
/** In the surface's own space. The normal is dS/dv x dS/du, of any length. */
void EvaluateNURBPoint(VxHandle scene, VxHandle prim, double u, double v, double* point3, double* normal3);
/** An outline of points u, v, 0. What lies inside an odd number of outlines stays, so a hole needs an outer one too.
 *  Open curves and splines whose ends meet are joined: an outline that begins where another does repeats its first
 *  point. */
void AddTrimCurve(VxHandle scene, VxHandle surface, int n, const double* points3);
void AddNURBTrimCurve(VxHandle scene, VxHandle surface, VxHandle spline);

enum { NURB_POLE_V_START = 1, NURB_POLE_U_END = 2, NURB_POLE_V_END = 4, NURB_POLE_U_START = 8 };
/** Adds NURB_POLE_ bits for edges that shrink to a point, which then get a sound normal. */
void SetNURBHint(VxHandle scene, VxHandle prim, int bits);
/** A triangle of a trimmed surface is split while the normals along its edges or within differ by more than this: 20 by
 *  default. */
void SetNURBTesselationAngle(VxHandle scene, VxHandle prim, double degrees);
/** An edge whose squared length in the world is below `d` counts as flat: 0 by default. */
void SetNURBMinTesselationDist(VxHandle scene, VxHandle prim, double d);
/** Nothing is split once there are more than `n` triangles: 1024 by default. */
void SetNURBTesselationTris(VxHandle scene, VxHandle prim, int n);
/** NURB_QUADRISECTION cuts triangles into four, and may leave cracks between fine and coarse ones. */
enum { NURB_BISECTION = 0, NURB_QUADRISECTION = 1 };
void SetNURBTesselationStrategy(VxHandle scene, VxHandle prim, int n);
/** Builds the mesh anew, and returns 0. */
int TesselateNURB(VxHandle scene, VxHandle prim);
/** Builds it on the grid, whatever the trims are. */
void TesselateNURBUniform(VxHandle scene, VxHandle prim);

/* ---- Splines, for trimming: x is a surface's u, and y its v. All arrays are copied. ---- */

/** SPLINE_CUBIC has no jumps in its curvature. The kinds 2 and 6 give the same curve. */
enum {
    SPLINE_CATMULL_ROM = 0,
    SPLINE_CLOSED_CATMULL_ROM = 1,
    SPLINE_POLYLINE = 3,
    SPLINE_CLOSED_POLYLINE = 4,
    SPLINE_CUBIC = 5
};
/** A curve of a SPLINE_ kind through the points, whose fourth number is not read. Its domain is 0 to 1. */
VxHandle CreateSpline(VxHandle scene, int kind, int n, const double* points4);
/** A B-spline with order + n knots, which span its domain, and points x, y, z, weight. */
VxHandle CreateNURBSpline(VxHandle scene, int order, int n, const double* knots, const double* points4);
VxHandle CreateNURBSpline2(VxHandle scene, int order, int n, const double* knots, const double* points3);
/** The stretch of the curve that trims. */
void SetSplineDomain(VxHandle scene, VxHandle spline, double start, double end);
void GetSplineDomain(VxHandle scene, VxHandle spline, double* start, double* end);
/** Never widens the domain. */
void LimitSplineDomain(VxHandle scene, VxHandle spline, double low, double high);
/** `other` is the same edge on a neighbouring surface, with the same domain or the negated one. Set it both ways, and
 *  tell each spline its surface with SetSplineNURB: the two meshes then meet without a crack. */
void SetSplineMate(VxHandle scene, VxHandle spline, VxHandle other);
void SetSplineNURB(VxHandle scene, VxHandle spline, VxHandle surface);
/** A spline keeps the places at which it was first sampled, and mates also their points in the world, until this. */
void UntesselateAllSplines(VxHandle scene);
/** These take splines off the scene's list; surfaces go on using them until FreeScene. 1 when it was on the list. */
int DeleteSpline(VxHandle scene, VxHandle spline);
void DeleteAllSplines(VxHandle scene);

/* ---- CSG: solids made of other solids ----
 *
 * A node takes its operands out of the scene: they are cloned, hidden and deleted with it, and those without a texture
 * show the node's. Image maps, polygon steps and shadow settings are the operands' own: on a node they do nothing. A
 * hidden operand still cuts; a deleted one counts as empty. A light moves with its node and outlives it.
 *
 * A node's transforms reach its operands once, at the next set-up. Later moves show only after RemovePrimTransform on
 * the node, and a clone that is made after a set-up lacks them. The textures of the node and its operands go along,
 * each once. Each set-up overwrites InvertPrim on an operand.
 */

/** A union keeps the faces that lie inside the other operand; a merge drops them. */
enum { CSG_UNION = 1, CSG_INTERSECTION = 2, CSG_DIFFERENCE = 3, CSG_MERGE = 4 };

/** The operands are two different shapes, lights or nodes of this scene that belong to no node yet. */
VxHandle CreateCSG(VxHandle scene, int operation, VxHandle first, VxHandle second);
/** A node with one member. */
VxHandle CreateCSGPrim(VxHandle scene, VxHandle operand);

/* ---- Any shape or light ---- */

/** The copy shares the texture and is placed like a new object. */
VxHandle CreateClone(VxHandle scene, VxHandle prim);
void DeletePrim(VxHandle scene, VxHandle prim);
/** Deletes the lights too. */
void DeleteAllPrims(VxHandle scene);
/** These four act after what was done before. They move the texture along, also for other shapes that share it, unless
 *  they flatten the shape. A number that is not finite changes nothing. */
void TranslatePrim(VxHandle scene, VxHandle prim, double x, double y, double z);
void RotatePrim(VxHandle scene, VxHandle prim, double x, double y, double z);
void ScalePrim(VxHandle scene, VxHandle prim, double x, double y, double z);
void TransformPrim(VxHandle scene, VxHandle prim, VxHandle transform);
/** Removes the texture's transform too. A member of a moved CSG solid leaves its place there, until this is called on
 *  the node as well. */
void RemovePrimTransform(VxHandle scene, VxHandle prim);
/** Gives `to` the transform of `from`; in CSG trees, which must have the same shape, member by member. */
void AlignTransforms(VxHandle scene, VxHandle from, VxHandle to);
void UpdatePrim(VxHandle scene, VxHandle prim);
/** Writes lowest and highest x, then y, then z. */
void GetPrimBounds(VxHandle scene, VxHandle prim, double* xxyyzz6);
/** Where the transform, and those of the nodes above, put the origin. */
void GetPrimLocation(VxHandle scene, VxHandle prim, double* xyz3);
/** Without a texture a shape is not lit: it shows its image or its plain color. */
void SetPrimTexture(VxHandle scene, VxHandle prim, VxHandle texture);
VxHandle GetPrimTexture(VxHandle scene, VxHandle prim);
/** Does nothing on a CSG node. */
void SetPrimColor(VxHandle scene, VxHandle prim, double r, double g, double b);
/** The steps of the polygon grid. */
void SetPrimUV(VxHandle scene, VxHandle prim, int u, int v);
/** Image maps take the place of the texture's color; outside all of them it is white. Set replaces them all, also by
 *  null. The one added last is what Get returns, and its mapping holds for all. */
void SetPrimImage(VxHandle scene, VxHandle prim, VxHandle map);
void AddPrimImage(VxHandle scene, VxHandle prim, VxHandle map);
VxHandle GetPrimImage(VxHandle scene, VxHandle prim);
/** Exchanges inside and outside. */
void InvertPrim(VxHandle scene, VxHandle prim);
void ShowPrim(VxHandle scene, VxHandle prim);
void HidePrim(VxHandle scene, VxHandle prim);
void PrimCastsShadows(VxHandle scene, VxHandle prim, int on);
void PrimTakesShadows(VxHandle scene, VxHandle prim, int on);

/* ---- Lights. A new one is white, lies at the origin and gets the global transform. ---- */

VxHandle CreateLight(VxHandle scene);
VxHandle CreateDirectionalLight(VxHandle scene);
VxHandle CreateSpotLight(VxHandle scene);
/** A square that reaches from its location one unit along x and z; scale and turn it like a shape. */
VxHandle CreateAreaLight(VxHandle scene);
void SetLightLocation(VxHandle scene, VxHandle light, double x, double y, double z);
/** The direction towards the light; +y at first. */
void SetDirectionalLight(VxHandle scene, VxHandle light, double x, double y, double z);
/** Aims at the target. The light falls with the cosine to the power of `exponent`, and fades out between the two
 *  angles, which count from the axis. */
void SetSpotLightCoeffs(VxHandle scene, VxHandle light, double tx, double ty, double tz, double exponent, double inner,
                        double outer);
/** Samples the corners of u x v cells, and quarters a cell up to `depth` times where they differ. Each sample strays
 *  by up to `jitter` cells, which turns the bands of a soft shadow into grain. */
void SetAreaLight(VxHandle scene, VxHandle light, int u, int v, int depth, double jitter);
void SetLightColor(VxHandle scene, VxHandle light, double r, double g, double b);
/** At distance d the light is divided by quadratic * d * d + linear * d + constant; 0, 0, 1 at first. */
void SetLightCoeffs(VxHandle scene, VxHandle light, double quadratic, double linear, double constant);
void ShowLight(VxHandle scene, VxHandle light);
void HideLight(VxHandle scene, VxHandle light);
void SetLightShadowing(VxHandle scene, VxHandle light, int on);
/** Whether volumes scatter this light; on at first. */
void SetLightVolumetric(VxHandle scene, VxHandle light, int on);
/** Whether volumes dim it along shadow rays; off at first. */
void SetLightAttenuated(VxHandle scene, VxHandle light, int on);
void ScaleAllLights(VxHandle scene, double r, double g, double b);

/* ---- Textures ---- */

/** Emissive 0.1, diffuse 0.9. */
VxHandle CreateMatteTexture(VxHandle scene, double r, double g, double b);
/** Emissive 0.1, diffuse 0.6, specular 0.6. */
VxHandle CreateShinyTexture(VxHandle scene, double r, double g, double b);
/** Unit squares in x and z; the one from the origin to (1, 1) has the second texture. */
VxHandle CreateCheckerTexture(VxHandle scene, VxHandle first, VxHandle second);
/** A scene that holds one is traced on the calling thread alone. */
VxHandle CreateUserTexture(VxHandle scene, TextureCallback evaluate, ReleaseCallback release, void* user);
void* GetUserTextureData(VxHandle scene, VxHandle texture);
/** The same texture with a further transform of its own. */
VxHandle CreateTextureReference(VxHandle scene, VxHandle texture);
/** The end of a chain of references. */
VxHandle GetReferencedTexture(VxHandle scene, VxHandle texture);
/** Shapes that wore it show their plain color. */
void DeleteTexture(VxHandle scene, VxHandle texture);
void DeleteAllTextures(VxHandle scene);
/** For the shapes created from now on. Returns the texture. */
VxHandle SetDefaultTexture(VxHandle scene, VxHandle texture);
void RemoveTextureTransform(VxHandle scene, VxHandle texture);
void TranslateTexture(VxHandle scene, VxHandle texture, double x, double y, double z);
void RotateTexture(VxHandle scene, VxHandle texture, double x, double y, double z);
void ScaleTexture(VxHandle scene, VxHandle texture, double x, double y, double z);
/** Each of these writes one field of the texture's Surface; through a reference, of its target's. */
void SetTextureAmbient(VxHandle scene, VxHandle texture, double value);
void SetTextureAmbientColor(VxHandle scene, VxHandle texture, double r, double g, double b);
void SetTextureEmissive(VxHandle scene, VxHandle texture, double value);
void SetTextureEmissiveColor(VxHandle scene, VxHandle texture, double r, double g, double b);
void SetTextureDiffuse(VxHandle scene, VxHandle texture, double value);
void SetTextureDiffuseColor(VxHandle scene, VxHandle texture, double r, double g, double b);
void SetTextureSpecular(VxHandle scene, VxHandle texture, double value);
void SetTextureSpecularColor(VxHandle scene, VxHandle texture, double r, double g, double b);
void SetTexturePhongCoeff(VxHandle scene, VxHandle texture, double value);
void SetTextureBlinnSpecular(VxHandle scene, VxHandle texture, double value);
void SetTextureBlinnCoeff(VxHandle scene, VxHandle texture, double value);
void SetTextureReflection(VxHandle scene, VxHandle texture, double value);
void SetTextureReflectionColor(VxHandle scene, VxHandle texture, double r, double g, double b);
void SetTextureTransmission(VxHandle scene, VxHandle texture, double value);
void SetTextureTransmissionColor(VxHandle scene, VxHandle texture, double r, double g, double b);
void SetTextureIOR(VxHandle scene, VxHandle texture, double value);
/** The surface at the record's texture point. Where the texture has none, `out` is not written. */
void EvaluateTexture(VxHandle scene, VxHandle texture, TextureRecord* record, Surface* out);

/* ---- Image maps. Rows are stored bottom-up, each padded to a multiple of four bytes; v = 0 is the top. ----
 *
 * (u, v) goes once round a sphere's y axis and up along it; round a torus and round its tube; along the parameters of
 * patches and NURBS, and the columns and rows of flat height fields. Round ones have their longitude and latitude about
 * the world's origin, meshes what they are given. A cylinder or pointed cone from (0, 0, 0) to (0, 0, 1) has u round z,
 * and v = 1 - z: make it so, then transform it. All other shapes, and meshes without uv, take x and y in the object's
 * space, but polygons those of the world.
 */

/** With cleared RGBA pixels of its own. */
VxHandle CreateInternalImageMap(VxHandle scene, int width, int height);
/** Over the caller's RGBA pixels, which must outlive the map. */
VxHandle CreateImageMap(VxHandle scene, int width, int height, void* pixels);
/** The same for 3 or 4 bytes a pixel. Where the maps of a shape overlap, the highest priority wins. */
VxHandle CreateImageMap2(VxHandle scene, int width, int height, int bytes_per_pixel, void* pixels, double u0, double u1,
                         double v0, double v1, float priority, int mapping, int interpolation);
void SetImageMapInterpolation(VxHandle scene, VxHandle map, int interpolation);
/** The rectangle that the map covers; 0 to 1 both ways at first. */
void SetImageMapExtents(VxHandle scene, VxHandle map, double u0, double u1, double v0, double v1);
/** Row 0 is the top; the values are bytes. */
void SetImageMapPixel(VxHandle scene, VxHandle map, int column, int row, int r, int g, int b, int a);
void* GetImageMapBits(VxHandle scene, VxHandle map);
void DeleteImageMap(VxHandle scene, VxHandle map);

/* ---- Volumes. They show with RENDER_VOLUMES, which then traces on the calling thread alone. ---- */

VxHandle CreateVolume(VxHandle scene, VolumeCallback evaluate, ReleaseCallback release, void* user);
/** Fills the space outside all objects. */
void AddGlobalVolume(VxHandle scene, VxHandle volume);
/** Fills the objects that wear the texture. Rays get in with RENDER_REFRACT, a transmission and an index of 1. */
void AddTextureVolume(VxHandle scene, VxHandle texture, VxHandle volume);
/** The longest step through this volume. */
void SetVolumeStepResolution(VxHandle scene, VxHandle volume, double step);
/** Whether it glows, scatters light and dims; all on at first. */
void SetVolumeAmbientFlag(VxHandle scene, VxHandle volume, int on);
void SetVolumeDiffuseFlag(VxHandle scene, VxHandle volume, int on);
void SetVolumeOpacityFlag(VxHandle scene, VxHandle volume, int on);
void DeleteAllVolumes(VxHandle scene);

/* ---- Tools for textures and volumes. They need no scene and are safe from any thread. ---- */

/** Turbulence, about 0 to 1. Each octave multiplies the point by `scale` and its share by `weight`. No more than 1,000
 *  are counted. */
void fnoise(const double* p3, double scale, double weight, int octaves, double* out);
/** A unit vector made of three noise sums. */
void dnoise(const double* p3, double* out3, double scale, double weight, int octaves);
/** Bends t, from 0 to 1, so that 0.5 becomes b. */
void bias(double b, double t, double* out);
/** Bends the halves of 0 to 1 apart or together; g = 0.5 changes nothing. */
void gain(double g, double t, double* out);
/** Rises from 0 to 1 between two integers. */
void ramp(double t, double* out);
/** 0 at the integers, 1 half-way between them. */
void sawtooth(double t, double* out);
/** Shades rows of heights as a relief lit from the unit direction (lx, ly, lz); a greater depth makes it steeper.
 *  The border of `dst` is not written. Do not rely on the result. */
void* emboss(int width, int height, unsigned char** src, int depth, double lx, double ly, double lz,
             unsigned char** dst);
void* emboss16(int width, int height, unsigned short** src, int depth, double lx, double ly, double lz,
               unsigned char** dst);

/* ---- Transforms ---- */

VxHandle CreateTransform(VxHandle scene);
VxHandle CreateTransform1(VxHandle scene, double m00, double m01, double m02, double m03, double m10, double m11,
                          double m12, double m13, double m20, double m21, double m22, double m23, double m30,
                          double m31, double m32, double m33);
VxHandle CreateTransform2(VxHandle scene, const double* m16);
void DeleteTransform(VxHandle scene, VxHandle transform);
void CopyTransform(VxHandle scene, VxHandle to, VxHandle from);
/** `first` becomes first followed by second. */
void ComposeTransforms(VxHandle scene, VxHandle first, VxHandle second);
/** These three act before what the transform already does. Rotations go about x, then y, then z. */
void TranslateTransform(VxHandle scene, VxHandle transform, double x, double y, double z);
void RotateTransform(VxHandle scene, VxHandle transform, double x, double y, double z);
void ScaleTransform(VxHandle scene, VxHandle transform, double x, double y, double z);
void InvertTransform(VxHandle scene, VxHandle transform);

/** The global transform is the top of a stack that starts empty; new shapes, lights and volumes get it.
 *  Push adds a copy of the top, or the identity, and returns the number of entries. */
int PushTransform(VxHandle scene);
void PopTransform(VxHandle scene);
/** The top, until it is popped; null on an empty stack, where the Global functions do nothing. */
VxHandle CurrentTransform(VxHandle scene);
void GlobalIdentity(VxHandle scene);
/** These five act before what the top already does. */
void GlobalTranslate(VxHandle scene, double x, double y, double z);
void GlobalRotate(VxHandle scene, double x, double y, double z);
void GlobalScale(VxHandle scene, double x, double y, double z);
void GlobalShear(VxHandle scene, double xy, double xz, double yx, double yz, double zx, double zy);
/** `transform` itself becomes equal to the new top. */
void GlobalTransform(VxHandle scene, VxHandle transform);

/* ---- Rendering ---- */

/** One ray through the top left corner of each pixel, delivered in reading order. Either callback may be null. */
void Tracer(VxHandle scene, VxHandle view, int unused, int flags, AbortCallback abort_callback,
            PixelCallback pixel_callback, void* user);
/** Anti-aliased. Each pixel arrives twice: as a preview with its hit, and a row later with nothing but its final
 * color. */
void AATracer(VxHandle scene, VxHandle view, int unused, int flags, AbortCallback abort_callback,
              PixelCallback pixel_callback, void* user);
/** Readies the view and the scene for ShadePoint. 0 when the view describes no picture. */
int SetupTracer(VxHandle scene, VxHandle view, int flags);
/** Lights a point with the given surface, as if a ray had found it. */
void ShadePoint(VxHandle scene, VxHandle view, int flags, TextureRecord* record, Surface* surface, float* rgba4);
/** The work of the view's last render. `rays` counts an eye ray twice; `boxes`, `pops`, `tests` and `hits` tell of the
 *  search for the nearest shape. */
void GetTraceStatistics(VxHandle scene, VxHandle view, int* rays, int* eye, int* shadow, int* reflected,
                        int* transmitted, int* boxes, int* pops, int* tests, int* hits, int* volume);

/* ---- Polygons. They are sampled at pixel centres. Each set-up returns 1, or 0 when it failed. ---- */

/** Z-buffer: reports a pixel each time that it is drawn, and never the background. It is RenderSetup, RenderScene and
 *  RenderCleanup in one. With RENDER_PHONG a device draws nothing, and the pixels are reported. */
int Render(VxHandle scene, VxHandle view, int device, int flags, AbortCallback abort_callback,
           PixelCallback pixel_callback, void* user);
/** Empties the depth buffer and begins the device's frame. The view goes on as it is now, whatever is set later. */
int RenderSetup(VxHandle scene, VxHandle view, int device, int flags, AbortCallback abort_callback,
                PixelCallback pixel_callback, void* user);
/** Draws the scene as it is now. Only between RenderSetup and its clean-up. */
void RenderScene(VxHandle scene, VxHandle view);
/** Ends the device's frame, and frees what any set-up built. */
int RenderCleanup(VxHandle scene, VxHandle view);
/** Scan lines, on all cores: each covered pixel once, in reading order, with what shows through it. The view keeps the
 *  memory for its next picture. */
void Scanner(VxHandle scene, VxHandle view, int unused, int flags, AbortCallback abort_callback,
             PixelCallback pixel_callback, void* user);
/** All edges of all polygons: in their shape's color, on a device in the foreground color. The next three in one. */
int Outline(VxHandle scene, VxHandle view, int device, int flags, AbortCallback abort_callback,
            SegmentCallback segment_callback, void* user);
int OutlineSetup(VxHandle scene, VxHandle view, int device, int flags, AbortCallback abort_callback,
                 SegmentCallback segment_callback, void* user);
/** Only between OutlineSetup and its clean-up. */
void OutlineScene(VxHandle scene, VxHandle view);
int OutlineCleanup(VxHandle scene, VxHandle view);
/** The pixels of the edges that no polygon hides. The members of a CSG solid show whole, whatever the flags are. The
 *  pixel callback's answer is not read. */
int HiddenLine(VxHandle scene, VxHandle view, int unused1, int unused2, AbortCallback abort_callback,
               PixelCallback pixel_callback, void* user);
/** Hands over the polygons of all shapes that are not hidden; CSG operands come uncut. The depth buffer stays. */
void TesselateAll(VxHandle scene, VxHandle view, AbortCallback abort_callback, TesselationCallback polygon_callback,
                  void* user);
/** Those of one shape, or the triangles of a cut CSG solid. Its operands must be closed. */
void TesselatePrim(VxHandle scene, VxHandle view, VxHandle prim, AbortCallback abort_callback,
                   TesselationCallback polygon_callback, void* user);

/* ---- The picture of the last render or set-up ---- */

/** Its distances, row by row; in a parallel view, those along its direction. Null before the first. Valid until the
 *  view is set up again. Between OpenGL's set-up and clean-up they are read from there, and run from 0 to 1. */
float** GetZBuffer(VxHandle scene, VxHandle view);
/** Copies width x height values into the depth buffer of a view that was set up at its present resolution. OpenGL's
 *  picture is cleared. */
void SetZBuffer(VxHandle scene, VxHandle view, const float* depths);
/** 1,000,000 where nothing was hit, and outside the picture. */
float GetZBufferEntry(VxHandle scene, VxHandle view, int column, int row);
/** Reports the pixel of a point, unless the depth buffer hides it. */
void DrawPoint(VxHandle scene, VxHandle view, int device, PixelCallback pixel_callback, double x, double y, double z,
               const float* rgba4, void* user);
/** The same for a smooth dot up to size 8: alpha tells how much of each pixel it covers. */
void DrawFatPoint(VxHandle scene, VxHandle view, int unused, PixelCallback pixel_callback, double x, double y, double z,
                  double size, const float* rgba4, void* user);
/** The same for a line. 1 when it lies outside the picture. */
int DrawLine(VxHandle scene, VxHandle view, int device, PixelCallback pixel_callback, double x0, double y0, double z0,
             double x1, double y1, double z1, const float* rgba4, void* user);
/** A white triangle, drawn with the flags of the last set-up and into its depth buffer. Normals and uv, three values
 *  for each vertex, may be null. 1 when a callback stopped it. Until the clean-up, the callback and the user data take
 *  the place of the set-up's, and so does the choice between its device and the callbacks. */
int DrawTriangle(VxHandle scene, VxHandle view, int device, PixelCallback pixel_callback, const double* vertices9,
                 const double* normals9, const double* uvs9, void* user);

#if defined(__GNUC__)
#pragma GCC visibility pop
#endif

#ifdef __cplusplus
}
#endif

#endif
