/* A pipe through points: a kind of object with an edit mode. On the Edit tab its points are marked and dragged in the
 * panes, and the Insert key adds one.
 *
 *     cc -std=c11 -shared -fPIC pipe.c -o pipe.so -lm
 */
#include "zelto_plugin.h"

#include <math.h>
#include <stdio.h>
#include <stdlib.h>
#include <string.h>

/* Two turns of a circle constant aside, the ids below are compared nowhere here: they are only
   copied into the tables when the plugin is loaded. */
#define PI 3.14159265358979323846
#define OBJECT_ID "ExPipe01" /* choose eight bytes of your own for each interface */
#define CONTROLLER_ID "ExPipeEd"

/* MAX_POINTS sizes the arrays and is the limit that Load and DoCommand enforce. RADIUS is a
   control id on the page and ADD_POINT a menu command, so their equal values do not clash. */
enum { MAX_POINTS = 64, SIDES = 8, RADIUS = 1, ADD_POINT = 1 };

/* What the scene file holds, as far as it is used. */
typedef struct Shape {
    /* Stays between 2 and MAX_POINTS: Create starts with 4, Load refuses anything else, and
       DoCommand only adds while there is room. Code that looks at a neighbouring point relies on
       the lower bound. */
    int64_t count;
    double radius;
    /* Must stay the last field: Save writes the struct as one block and cuts it off after the
       points in use. */
    double points[MAX_POINTS][3];
} Shape;

/* Only `shape` is copied and saved. The marks and the positions at the press belong to editing and
   start as zeros. */
typedef struct Pipe {
    Shape shape;
    /* Strictly 0 or 1, since CountMarked adds the marks up, PickRect flips them with an exclusive
       or, and DrawPoints compares them with 0 and 1. */
    int marked[MAX_POINTS];
    /* The points as they were when the drag began; Notify fills it and TransformMarked starts from
       it at each step. */
    double atPress[MAX_POINTS][3];
} Pipe;

/* Both tables are handed over in GetInterfaceFunctions and kept, because they also hold functions
   that the plugin calls: UpdateSceneObject here, the hit tests in the other. */
static ZeltoObjectTable* gObjects;
static ZeltoControllerTable* gController;

/* Not finite as soon as a coordinate is infinite or not a number, which Load uses as its test. */
static double Distance(const double a[3], const double b[3])
{
    return hypot(hypot(a[0] - b[0], a[1] - b[1]), a[2] - b[2]);
}

/* ---- An object's life */

static ZeltoHandle Create(ZeltoObjectTable* table)
{
    (void)table;
    /* Zeroed memory means that no point is marked at first. Without memory the result is NULL. */
    Pipe* pipe = calloc(1, sizeof(Pipe));
    if (pipe)
        pipe->shape = (Shape){4, 0.2, {{-2, 0, 0}, {-1, 0, 1}, {1, 0, 1}, {2, 0, 2}}};
    return pipe;
}

/* The marks of the target stay as they are; only the shape comes over. */
static int Copy(ZeltoHandle handle, ZeltoHandle original)
{
    ((Pipe*)handle)->shape = ((Pipe*)original)->shape;
    return 0;
}

static int Delete(ZeltoHandle handle)
{
    free(handle);
    return 0;
}

/* The size without the unused tail of `points`. With 4 points: 16 bytes of count and radius plus
   64 * 24 is 1552, less 60 * 24 leaves 112, which is 16 + 4 * 24. */
static int DataSize(ZeltoHandle handle)
{
    const Shape* shape = &((Pipe*)handle)->shape;
    return (int)(sizeof *shape - (MAX_POINTS - shape->count) * sizeof shape->points[0]);
}

/* Writes count, radius and the used points in one go, in the order in which Load reads them back.
   A short write counts as failure. */
static int Save(ZeltoHandle handle, ZeltoWriteFunction write, ZeltoStream stream)
{
    const int size = DataSize(handle);
    return write(stream, &((Pipe*)handle)->shape, size) == size ? ZELTO_OK : ZELTO_ERROR_FAILED;
}

/* A file may be damaged: take only what can be. */
static int Load(ZeltoHandle handle, ZeltoReadFunction read, ZeltoStream stream, int fileVersion)
{
    (void)fileVersion;
    /* Read into a local copy, so that the pipe keeps its old shape if anything is refused. Bytes
       that a short read leaves unfilled stay zero. */
    Shape shape = {0};
    /* Count and radius come first, because the count decides how many bytes follow. */
    read(stream, &shape, sizeof shape - sizeof shape.points);
    /* This has to precede the next read: a larger count would write past the end of `points`, and
       fewer than two points make no stretch. */
    if (shape.count < 2 || shape.count > MAX_POINTS)
        return 0;
    read(stream, shape.points, (int)(shape.count * sizeof shape.points[0]));
    /* The comparison already refuses a radius that is not a number; isfinite refuses an infinite
       one. */
    int isSound = shape.radius > 0 && isfinite(shape.radius);
    /* With at least two points each of them takes part in some distance, so one bad coordinate
       anywhere is noticed. */
    for (int index = 1; index < shape.count; ++index)
        isSound = isSound && isfinite(Distance(shape.points[index - 1], shape.points[index]));
    if (isSound)
        ((Pipe*)handle)->shape = shape;
    return 0;
}

/* ---- What the panes show, and what POV-Ray gets */

static int WireSize(ZeltoHandle handle, int* vertexCount, int* edgeCount)
{
    (void)handle;
    *vertexCount = *edgeCount = ZELTO_WIRE_LINES;
    return 0;
}

/* A corner of the ring about `at`, across the stretch that begins at point `stretch`. */
static void GetRingCorner(const Shape* shape, int stretch, int at, int side, double corner[3])
{
    /* The ring is turned by the direction of the stretch, not by that of `at`. Both ends of a
       stretch therefore get parallel rings, and an inner point gets one ring for each of its two
       stretches. */
    const double *from = shape->points[stretch], *to = shape->points[stretch + 1];
    /* For a vertical stretch both differences are 0 and atan2 gives 0, so the ring still has a
       definite direction. */
    const double heading = atan2(to[1] - from[1], to[0] - from[0]);
    const double slope = atan2(to[2] - from[2], hypot(to[0] - from[0], to[1] - from[1]));
    /* Side 8 is a full turn and lands on side 0 again apart from rounding, so callers may pass
       `side + 1` without wrapping it. */
    const double left = shape->radius * cos(2 * PI * side / SIDES), up = shape->radius * sin(2 * PI * side / SIDES);
    /* `left` runs along (-sin heading, cos heading, 0) and `up` at right angles to both that and
       the stretch. For a stretch along x, side 0 lies one radius towards +y and side 2 one radius
       towards +z. */
    corner[0] = shape->points[at][0] - left * sin(heading) - up * sin(slope) * cos(heading);
    corner[1] = shape->points[at][1] + left * cos(heading) - up * sin(slope) * sin(heading);
    corner[2] = shape->points[at][2] + up * cos(slope);
}

/* Each side of a stretch gives three lines: an edge of the ring at either end and one lengthwise.
   The four points of a new pipe make 3 stretches, hence 3 * 8 * 3 = 72 lines. */
static int BuildLines(ZeltoHandle handle, ZeltoObject object, ZeltoAddLineFunction addLine)
{
    const Shape* shape = &((Pipe*)handle)->shape;
    for (int stretch = 0; stretch + 1 < shape->count; ++stretch) {
        for (int side = 0; side < SIDES; ++side) {
            ZeltoLine line;
            for (int at = stretch; at <= stretch + 1; ++at) {
                GetRingCorner(shape, stretch, at, side, line.from);
                GetRingCorner(shape, stretch, at, side + 1, line.to);
                addLine(object, &line);
            }
            /* `line.from` still holds this side's corner at the far end, left by the last round of
               the loop above; only the other end has to be replaced. */
            GetRingCorner(shape, stretch, stretch, side, line.to);
            addLine(object, &line);
        }
    }
    return 0;
}

static int gHasParent; /* of the object that is written next */

/* Keeps the value for WritePov, which does not reset it, so the message has to arrive before the
   object is written. */
static int Message(ZeltoHandle handle, int code, intptr_t value)
{
    (void)handle;
    if (code == ZELTO_MESSAGE_HAS_PARENT)
        gHasParent = value != 0;
    return 0;
}

/* A sphere at each point rounds the joints and ends, and a cylinder leads back to the point
   before. The closing brace is not written: the return value says that the statement is still
   open. */
static int WritePov(ZeltoHandle handle, ZeltoFile file, const char* identifier, ZeltoPrintFunction print)
{
    const Shape* shape = &((Pipe*)handle)->shape;
    char text[512];
    /* Below a parent the object is declared under its identifier; otherwise the identifier only
       appears in a POV-Ray comment. Both formats take exactly one string. */
    snprintf(text, sizeof text, gHasParent ? "#declare %s = merge {\n" : "merge { // %s\n", identifier);
    print(file, text);
    for (int index = 0; index < shape->count; ++index) {
        /* The first point is paired with itself, so its distance is 0 and the check below skips
           its cylinder. */
        const double *a = shape->points[index], *b = shape->points[index ? index - 1 : 0];
        snprintf(text, sizeof text, "  sphere { <%.9g, %.9g, %.9g>, %g }\n", a[0], a[1], a[2], shape->radius);
        print(file, text);
        if (Distance(a, b) < 1e-4) /* POV-Ray refuses a cylinder without length */
            continue;
        snprintf(text, sizeof text, "  cylinder { <%.9g, %.9g, %.9g>, <%.9g, %.9g, %.9g>, %g }\n", a[0], a[1], a[2],
                 b[0], b[1], b[2], shape->radius);
        print(file, text);
    }
    return ZELTO_STATEMENT_OPEN;
}

/* ---- The page */

static const ZeltoControlRow* GetTemplate(void)
{
    /* Static, because the caller gets a pointer to it. The row without text ends the list. */
    static const ZeltoControlRow rows[] = {
        {RADIUS, "Radius:", ZELTO_ROW_FIELD}, {0, "Shape the pipe on the Edit tab.", ZELTO_ROW_LABEL}, {0, NULL, 0}};
    return rows;
}

/* Fills in the radius and its range of 0.01 to 100 whatever the id, but reports success only for
   the radius; the label has id 0. */
static int GetControlInfo(ZeltoHandle handle, int controlId, ZeltoControlInfo* info)
{
    info->kind = ZELTO_CONTROL_NUMBER;
    info->number = (ZeltoNumberInfo){((Pipe*)handle)->shape.radius, 0.01, 100, .decimals = 2, .pageStep = 2};
    return controlId == RADIUS;
}

/* The id needs no check, as the radius is the one control on the page that has a value. */
static int ControlChanged(ZeltoHandle handle, int controlId, double value)
{
    (void)controlId;
    ((Pipe*)handle)->shape.radius = value;
    return ZELTO_CHANGED_SHAPE | ZELTO_CHANGED_MODIFIED;
}

/* ---- The edit mode: marks */

static int CountMarked(ZeltoHandle handle)
{
    const Pipe* pipe = handle;
    int count = 0;
    for (int index = 0; index < pipe->shape.count; ++index)
        count += pipe->marked[index];
    return count;
}

/* Clears the whole array, also the places beyond the current count, which a later Add Point may
   bring into use. */
static int UnmarkAll(ZeltoHandle handle)
{
    Pipe* pipe = handle;
    memset(pipe->marked, 0, sizeof pipe->marked);
    return 0;
}

/* Marks the nearest point that is hit and unmarks the rest. If nothing is hit, the marks stay as
   they were. */
static int PickPoint(ZeltoHandle handle, ZeltoViewInfo* view, int x, int y)
{
    Pipe* pipe = handle;
    const int pixel[2] = {x, y};
    /* Any finite first distance is less than infinity. `distance` is read only after a hit. */
    double least = INFINITY, distance;
    for (int index = 0; index < pipe->shape.count; ++index) {
        if (gController->HitTestPoint(NULL, view->pane, pipe->shape.points[index], pixel, &distance) == ZELTO_HIT &&
            distance < least) {
            least = distance;
            UnmarkAll(pipe);
            pipe->marked[index] = 1;
        }
    }
    return 0;
}

static int PickRect(ZeltoHandle handle, ZeltoViewInfo* view, const double lower[3], const double upper[3],
                    const ZeltoRect* rect)
{
    Pipe* pipe = handle;
    (void)lower, (void)upper;
    /* Points inside the rectangle change their mark, 1 to 0 or 0 to 1; those outside are combined
       with 0 and keep it. */
    for (int index = 0; index < pipe->shape.count; ++index)
        pipe->marked[index] ^= gController->HitTestRect(NULL, view->pane, pipe->shape.points[index], rect) == ZELTO_HIT;
    return 0;
}

/* ---- The edit mode: drags */

static int GetMarkedPivot(ZeltoHandle handle, double pivot[3])
{
    const Pipe* pipe = handle;
    /* The pivot is the mean of the marked points: for (1, 0, 1) and (2, 0, 2) it is (1.5, 0, 1.5).
       A division takes place only for a marked point, so the count is then at least 1. With none
       marked the pivot is the origin and the result 0. */
    const int count = CountMarked(handle);
    for (int axis = 0; axis < 3; ++axis) {
        pivot[axis] = 0;
        for (int index = 0; index < pipe->shape.count; ++index)
            pivot[axis] += pipe->marked[index] ? pipe->shape.points[index][axis] / count : 0;
    }
    return count > 0;
}

static int Notify(ZeltoHandle handle, int code)
{
    Pipe* pipe = handle;
    /* The bits for move, rotate and scale are masked out, so the beginning of each kind of drag is
       recognized. */
    if ((code & ~(ZELTO_DRAG_MOVE | ZELTO_DRAG_ROTATE | ZELTO_DRAG_SCALE)) == ZELTO_DRAG_BEGIN)
        memcpy(pipe->atPress, pipe->shape.points, sizeof pipe->atPress);
    return 0;
}

/* Each step is the whole way since the press. */
static int TransformMarked(ZeltoHandle handle, ZeltoPointFunction transform)
{
    Pipe* pipe = handle;
    /* Going back to the start first keeps steps from adding up: a move of 1 followed by a move of
       3 ends at 3, not 4. It relies on Notify having seen the drag begin, as it overwrites every
       point. */
    memcpy(pipe->shape.points, pipe->atPress, sizeof pipe->atPress);
    for (int index = 0; index < pipe->shape.count; ++index) {
        if (pipe->marked[index])
            transform(pipe->shape.points[index]);
    }
    return 0;
}

/* ---- The edit mode: what is drawn over the scene */

static int DrawPoints(const Pipe* pipe, int marked, ZeltoVertexFunction vertex)
{
    for (int index = 0; index < pipe->shape.count; ++index) {
        const double* point = pipe->shape.points[index];
        if (pipe->marked[index] == marked)
            vertex(point[0], point[1], point[2], 0);
    }
    return 0;
}

static int DrawUnmarkedPoints(ZeltoHandle handle, ZeltoViewInfo* view, ZeltoVertexFunction vertex)
{
    (void)view;
    return DrawPoints(handle, 0, vertex);
}

static int DrawMarkedPoints(ZeltoHandle handle, ZeltoViewInfo* view, ZeltoVertexFunction vertex)
{
    (void)view;
    return DrawPoints(handle, 1, vertex);
}

static int DrawLines(ZeltoHandle handle, ZeltoViewInfo* view, ZeltoVertexFunction vertex)
{
    const Shape* shape = &((Pipe*)handle)->shape;
    (void)view;
    for (int index = 0; index < shape->count; ++index) {
        const double* point = shape->points[index];
        vertex(point[0], point[1], point[2], index >= 2 ? ZELTO_VERTEX_CONNECT : 0);
    }
    return 0;
}

/* ---- The edit mode: its key */

static int GetItem(int index, ZeltoMenuItemRecord* item)
{
    /* There is a single item; the nonzero result tells that this index has none. */
    if (index > 0)
        return 1;
    item->command = ADD_POINT;
    strcpy(item->text, "Add Point");
    strcpy(item->keyText, "Add Pipe Point");
    item->key = ZELTO_KEY_INSERT;
    return 0;
}

/* Halves the stretch behind the first marked point; behind the last point, or with none marked, the pipe grows. */
static int DoCommand(ZeltoHandle handle, int command)
{
    Pipe* pipe = handle;
    Shape* shape = &pipe->shape;
    /* A full array is left untouched, since the shift below needs one free place. */
    if (command != ADD_POINT || shape->count == MAX_POINTS)
        return 1;
    /* The index the new point will get. With point 0 marked it is 1; with only the last or none
       marked the loop runs on to `count`, which means behind the end. */
    int at = 1;
    while (at < shape->count && !pipe->marked[at - 1])
        ++at;
    /* The ranges overlap, hence memmove. Behind the end it moves nothing. */
    memmove(shape->points + at + 1, shape->points + at, (shape->count - at) * sizeof shape->points[0]);
    for (int axis = 0; axis < 3; ++axis) {
        const double before = shape->points[at - 1][axis];
        /* `count` is still the old one here. Between (-2, 0, 0) and (-1, 0, 1) the new point is
           (-1.5, 0, 0.5); behind (1, 0, 1) and (2, 0, 2) it repeats the last step and is (3, 0,
           3). Two points at least make `at - 2` valid in that case. */
        shape->points[at][axis] =
            at < shape->count ? (before + shape->points[at + 1][axis]) / 2 : 2 * before - shape->points[at - 2][axis];
    }
    ++shape->count;
    /* The marks did not move along with the points, so keeping them would mark the wrong ones. */
    UnmarkAll(pipe);
    gObjects->UpdateSceneObject(handle, ZELTO_UPDATE_WIRE | ZELTO_UPDATE_PANES);
    return 0;
}

/* ---- Loading */

static void FillObjectTable(ZeltoObjectTable* table)
{
    /* Copied as plain bytes, without a terminating zero. */
    memcpy(table->id, OBJECT_ID, ZELTO_ID_SIZE);
    strcpy(table->name, "Pipe");
    strcpy(table->nameFormat, "Pipe%03d");
    table->flags = ZELTO_OBJECT_MATERIAL | ZELTO_OBJECT_TRANSFORM | ZELTO_OBJECT_IN_GROUP | ZELTO_OBJECT_REFERABLE |
                   ZELTO_OBJECT_COPYABLE | ZELTO_OBJECT_ATTRIBUTES | ZELTO_OBJECT_PHOTONS;
    table->PluginObjectCreate = Create;
    table->PluginObjectCopy = Copy;
    table->PluginObjectDelete = Delete;
    table->PluginObjectDataSize = DataSize;
    table->PluginObjectSave = Save;
    table->PluginObjectLoad = Load;
    table->PluginObjectWireSize = WireSize;
    table->PluginObjectBuildLines = BuildLines;
    table->PluginObjectMessage = Message;
    table->WritePovObject = WritePov;
    table->GetTemplate = GetTemplate;
    table->GetControlInfo = GetControlInfo;
    table->ControlChanged = ControlChanged;
}

static void FillControllerTable(ZeltoControllerTable* table)
{
    memcpy(table->id, CONTROLLER_ID, ZELTO_ID_SIZE);
    /* The same id as in FillObjectTable; it ties the edit mode to this kind of object. */
    memcpy(table->objectId, OBJECT_ID, ZELTO_ID_SIZE);
    table->CountMarked = CountMarked;
    table->UnmarkAll = UnmarkAll;
    table->PickPoint = PickPoint;
    table->PickRect = PickRect;
    table->GetMarkedPivot = GetMarkedPivot;
    table->Notify = Notify;
    table->TransformMarked = TransformMarked;
    table->DrawUnmarkedPoints = DrawUnmarkedPoints;
    table->DrawMarkedPoints = DrawMarkedPoints;
    table->DrawLines = DrawLines;
    table->GetItem = GetItem;
    table->DoCommand = DoCommand;
}

/* What is handed out is static, so it outlives the call. The order of `interfaces` gives the index
   that GetInterfaceFunctions receives. */
ZELTO_EXPORT int GetDLLInfo(ZeltoPluginInfo** info)
{
    static const ZeltoInterfaceEntry interfaces[] = {{ZELTO_INTERFACE_OBJECT, ZELTO_OBJECT_VERSION},
                                                     {ZELTO_INTERFACE_CONTROLLER, ZELTO_CONTROLLER_VERSION}};
    static ZeltoPluginInfo pipe = {.version = ZELTO_PLUGIN_VERSION,
                                   .name = "Pipe",
                                   .copyright = "An example: use it as you like",
                                   .contact = "The authors of ZeltoWin",
                                   .site = "examples/plugins/pipe.c",
                                   .description = "A pipe through points that are dragged in the panes.",
                                   .interfaceCount = 2,
                                   .interfaces = interfaces};
    *info = &pipe;
    return 1;
}

ZELTO_EXPORT int GetInterfaceFunctions(int index, void* table)
{
    if (index == 0)
        FillObjectTable(gObjects = table);
    else
        FillControllerTable(gController = table);
    return ZELTO_OK;
}
