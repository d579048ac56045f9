/* A star-shaped prism: a kind of object with a button, a page, data in the scene file and text for POV-Ray.
 *
 *     cc -std=c11 -shared -fPIC star.c -o star.so -lm
 */
#include "zelto_plugin.h"

#include <math.h>
#include <stdio.h>
#include <stdlib.h>
#include <string.h>

#define PI 3.14159265358979323846

/* MAX_TENTHS limits the height to 2.0. The limits on points and height serve both the page and the
   check in Load. */
enum { MIN_POINTS = 3, MAX_POINTS = 64, MAX_TENTHS = 20, ICON_SIZE = 64 };

/* This is also what the scene file holds. The tips lie on the unit circle, the base at z = 0. */
typedef struct Star {
    /* The number of tips; the outline has twice as many corners. */
    int32_t points;
    int32_t tenths; /* of height */
    /* Distance of the notches from the axis, above 0 and at most 1. At 1 they lie on the same
       circle as the tips. */
    double innerRadius;
} Star;

/* Five tips, a height of 0.4 and notches at 0.45. Create and the Reset button both copy it. */
static const Star kNewStar = {5, 4, 0.45};

/* Tips and notches take turns, counter-clockwise from the tip on the y axis. */
static void GetCorner(const Star* star, int index, double z, double corner[3])
{
    /* Half a turn divided by the number of tips lies between neighbours. With five tips, corner 0
       is a tip at 90 degrees, corner 1 a notch at 126 and corner 2 a tip at 162. Index 2 * points
       comes round to corner 0. */
    const double angle = PI / 2 + index * PI / star->points;
    const double radius = index % 2 ? star->innerRadius : 1.0;
    corner[0] = radius * cos(angle);
    corner[1] = radius * sin(angle);
    corner[2] = z;
}

/* ---- An object's life */

static ZeltoHandle Create(ZeltoObjectTable* table)
{
    (void)table;
    /* Plain malloc will do, because the assignment below sets every field. */
    Star* star = malloc(sizeof(Star));
    if (star)
        *star = kNewStar;
    return star;
}

static int Copy(ZeltoHandle handle, ZeltoHandle original)
{
    *(Star*)handle = *(Star*)original;
    return 0;
}

static int Delete(ZeltoHandle handle)
{
    free(handle);
    return 0;
}

static int DataSize(ZeltoHandle handle)
{
    (void)handle;
    return sizeof(Star);
}

/* The struct goes out as it lies in memory, so changing its fields or their order changes the file
   format. */
static int Save(ZeltoHandle handle, ZeltoWriteFunction write, ZeltoStream stream)
{
    return write(stream, handle, sizeof(Star)) == sizeof(Star) ? ZELTO_OK : ZELTO_ERROR_FAILED;
}

/* A file may be damaged: take only what can be. */
static int Load(ZeltoHandle handle, ZeltoReadFunction read, ZeltoStream stream, int fileVersion)
{
    (void)fileVersion;
    /* A local copy keeps the old star whenever a check fails. The size is compared first, so
       fields that were not read are never looked at, and an inner radius that is not a number
       fails its comparison. */
    Star star;
    if (read(stream, &star, sizeof star) == sizeof star && star.points >= MIN_POINTS && star.points <= MAX_POINTS &&
        star.tenths >= 1 && star.tenths <= MAX_TENTHS && star.innerRadius > 0 && star.innerRadius <= 1)
        *(Star*)handle = star;
    return 0;
}

/* ---- What the panes show */

static int WireSize(ZeltoHandle handle, int* vertexCount, int* edgeCount)
{
    (void)handle;
    *vertexCount = *edgeCount = ZELTO_WIRE_QUADS;
    return 0;
}

/* Seen from outside, the corners of a face go clockwise. */
static int BuildMesh(ZeltoHandle handle, ZeltoObject object, ZeltoMeshBuilderTable* builder)
{
    const Star* star = handle;
    const double height = star->tenths / 10.0;
    /* Each corner contributes one side, one triangle of the base and one of the top: a star with
       five tips gets 10 quads and 20 triangles. */
    for (int index = 0; index < 2 * star->points; ++index) {
        ZeltoQuadRecord side = {.version = ZELTO_FACE_VERSION};
        /* Up at this corner, across to the next and down again. As the corners run
           counter-clockwise seen from above, this is clockwise seen from outside. */
        GetCorner(star, index, 0, side.corners[0]);
        GetCorner(star, index, height, side.corners[1]);
        GetCorner(star, index + 1, height, side.corners[2]);
        GetCorner(star, index + 1, 0, side.corners[3]);
        builder->AddQuad(object, &side);

        /* Corner 0 is left at zero by the initializer and so is the centre of the base. Triangles
           fanned out from there cover the star, since its outline can be seen whole from the
           centre. */
        ZeltoTriangleRecord base = {.version = ZELTO_FACE_VERSION};
        GetCorner(star, index, 0, base.corners[1]);
        GetCorner(star, index + 1, 0, base.corners[2]);
        builder->AddTriangle(object, &base);

        ZeltoTriangleRecord top = base;
        /* The copied corners run counter-clockwise when seen from above, so the flag has to turn
           the face round. */
        top.flags = ZELTO_FACE_REVERSED;
        /* The centre is lifted along with the other two corners. */
        top.corners[0][2] = top.corners[1][2] = top.corners[2][2] = height;
        builder->AddTriangle(object, &top);
    }
    return 0;
}

/* The pixels are computed anew at each call, with the same result. They and the icon are static,
   as the caller gets pointers to them. */
static const ZeltoIcon* GetIcon(ZeltoObjectTable* table)
{
    static uint8_t pixels[ICON_SIZE][ICON_SIZE][4];
    static const ZeltoIcon icon = {ICON_SIZE, ICON_SIZE, &pixels[0][0][0]};
    (void)table;
    for (int row = 0; row < ICON_SIZE; ++row) {
        for (int column = 0; column < ICON_SIZE; ++column) {
            /* x runs from -1 to almost 1, and y falls from 1.1 with each row. The 0.1 centres the
               star better, as it reaches 1 upwards but only about 0.81 downwards. */
            const double x = 2.0 * column / ICON_SIZE - 1, y = 1.1 - 2.0 * row / ICON_SIZE;
            /* With x and y swapped, atan2 measures from the y axis, where a tip is. The remainder
               folds this to within 36 degrees of the nearest tip: 80 degrees becomes 8. Its sign
               tells the side of the tip. */
            const double fromTip = remainder(atan2(x, y), 2 * PI / 5);
            /* The law of sines for a tip at distance 1 whose edges lean 22.5 degrees from its
               axis. Straight towards the tip it allows distances below 1, and at 36 degrees, in a
               notch, below about 0.45, which matches a new star. */
            const int isInside = hypot(x, y) * sin(fabs(fromTip) + PI / 8) < sin(PI / 8);
            /* The two halves of a tip get a lighter and a darker shade, which looks like folded
               faces. The last byte is 0 outside the star. */
            const uint8_t color[4] = {fromTip < 0 ? 250 : 215, fromTip < 0 ? 195 : 145, 30, isInside ? 255 : 0};
            memcpy(pixels[row][column], color, sizeof color);
        }
    }
    return &icon;
}

/* ---- What POV-Ray gets */

static int gHasParent; /* of the object that is written next */

/* The value stays until the next such message, so it has to arrive before WritePov is called. */
static int Message(ZeltoHandle handle, int code, intptr_t value)
{
    (void)handle;
    if (code == ZELTO_MESSAGE_HAS_PARENT)
        gHasParent = value != 0;
    return 0;
}

static int WritePov(ZeltoHandle handle, ZeltoFile file, const char* identifier, ZeltoPrintFunction print)
{
    const Star* star = handle;
    char text[512];
    /* Below a parent the prism is declared under its identifier; otherwise the identifier is only
       a comment in the output. */
    snprintf(text, sizeof text, gHasParent ? "#declare %s = prism {\n" : "prism { // %s\n", identifier);
    print(file, text);
    /* Bottom, top and the number of outline points. That is one more than there are corners,
       because POV-Ray wants the first repeated to close the outline: 11 for five tips. */
    snprintf(text, sizeof text, "  0, %g, %d", star->tenths / 10.0, 2 * star->points + 1);
    print(file, text);
    for (int index = 0; index <= 2 * star->points; ++index) {
        double corner[3];
        /* The remainder turns the last index back into 0, so the closing point is computed alike
           and printed with the same digits as the first. */
        GetCorner(star, index % (2 * star->points), 0, corner);
        snprintf(text, sizeof text, ",\n  <%.6f, %.6f>", corner[0], corner[1]);
        print(file, text);
    }
    /* POV-Ray's prism rises along y. */
    print(file, "\n  matrix <1, 0, 0,  0, 0, 1,  0, 1, 0,  0, 0, 0>\n");
    /* No closing brace has been written; the caller learns here that the statement is still open. */
    return ZELTO_STATEMENT_OPEN;
}

/* ---- The page */

enum { POINTS = 1, INNER_RADIUS, HEIGHT, RESET };

static const ZeltoControlRow* GetTemplate(void)
{
    /* Static for the caller's sake, and ended by the row without text. The ids come back in
       GetControlInfo, ControlChanged and PageHook. */
    static const ZeltoControlRow rows[] = {{POINTS, "Points:", ZELTO_ROW_FIELD},
                                           {INNER_RADIUS, "Inner radius:", ZELTO_ROW_FIELD},
                                           {HEIGHT, "Height:", ZELTO_ROW_FIELD},
                                           {RESET, "Reset", ZELTO_ROW_BUTTON},
                                           {0, NULL, 0}};
    return rows;
}

static int GetControlInfo(ZeltoHandle handle, int controlId, ZeltoControlInfo* info)
{
    const Star* star = handle;
    switch (controlId) {
    case POINTS:
        info->kind = ZELTO_CONTROL_NUMBER;
        info->number = (ZeltoNumberInfo){star->points, MIN_POINTS, MAX_POINTS, .decimals = 0, .pageStep = 60};
        return 1;
    case INNER_RADIUS:
        info->kind = ZELTO_CONTROL_SLIDER_FIELD;
        info->sliderField = (ZeltoSliderFieldInfo){star->innerRadius,     0, 1, .decimals = 2, .firstBandWidth = 0.5,
                                                   .secondBandWidth = 0.1};
        return 1;
    case HEIGHT:
        info->kind = ZELTO_CONTROL_SLIDER;
        /* The slider counts from 0, so its position is one less than the tenths: a height of 0.4
           is position 3, and positions 0 to 19 stand for 0.1 to 2.0. */
        info->slider = (ZeltoSliderInfo){star->tenths - 1,    .offset = 1,           .maximum = MAX_TENTHS - 1,
                                         .firstTickStart = 4, .firstTickSpacing = 5, .secondTickSpacing = 1};
        return 1;
    }
    /* The Reset button ends up here, as it has no value to show. */
    return 0;
}

static int ControlChanged(ZeltoHandle handle, int controlId, double value)
{
    Star* star = handle;
    switch (controlId) {
    /* The value comes as a double; rounding keeps one just below a whole number from losing a
       point. */
    case POINTS: star->points = (int32_t)lround(value); break;
    /* The slider reaches down to 0, but Load refuses an inner radius of 0, so the least that is
       stored is 0.01. */
    case INNER_RADIUS: star->innerRadius = fmin(fmax(value, 0.01), 1); break;
    case HEIGHT: star->tenths = (int32_t)value; break;
    }
    return ZELTO_CHANGED_SHAPE | ZELTO_CHANGED_MODIFIED;
}

/* Handles nothing but a click on Reset; for all else it returns 0, which reports no change. */
static intptr_t PageHook(ZeltoWindow page, int message, int controlId, ZeltoHandle handle)
{
    (void)page;
    if (message != ZELTO_PAGE_CLICKED || controlId != RESET)
        return 0;
    *(Star*)handle = kNewStar;
    /* Unlike in ControlChanged, the values changed without the user touching their controls, so
       the controls have to be reported too. */
    return ZELTO_CHANGED_SHAPE | ZELTO_CHANGED_MODIFIED | ZELTO_CHANGED_CONTROLS;
}

/* ---- Loading */

ZELTO_EXPORT int GetDLLInfo(ZeltoPluginInfo** info)
{
    static const ZeltoInterfaceEntry interfaces[] = {{ZELTO_INTERFACE_OBJECT, ZELTO_OBJECT_VERSION}};
    static ZeltoPluginInfo star = {.version = ZELTO_PLUGIN_VERSION,
                                   .name = "Star",
                                   .copyright = "An example: use it as you like",
                                   .contact = "The authors of ZeltoWin",
                                   .site = "examples/plugins/star.c",
                                   .description = "A star-shaped prism.",
                                   .interfaceCount = 1,
                                   .interfaces = interfaces};
    *info = &star;
    return 1;
}

/* With one interface in the list the index carries no information. The table is only filled in,
   not kept, because the star calls none of its functions. */
ZELTO_EXPORT int GetInterfaceFunctions(int index, void* functions)
{
    (void)index;
    ZeltoObjectTable* table = functions;
    memcpy(table->id, "ExStar01", ZELTO_ID_SIZE); /* choose eight bytes of your own */
    strcpy(table->name, "Star");
    strcpy(table->nameFormat, "Star%03d");
    table->flags = ZELTO_OBJECT_MATERIAL | ZELTO_OBJECT_TRANSFORM | ZELTO_OBJECT_IN_GROUP | ZELTO_OBJECT_IN_CSG |
                   ZELTO_OBJECT_REFERABLE | ZELTO_OBJECT_COPYABLE | ZELTO_OBJECT_ATTRIBUTES | ZELTO_OBJECT_PHOTONS;
    table->PluginObjectCreate = Create;
    table->PluginObjectCopy = Copy;
    table->PluginObjectDelete = Delete;
    table->PluginObjectDataSize = DataSize;
    table->PluginObjectSave = Save;
    table->PluginObjectLoad = Load;
    table->PluginObjectWireSize = WireSize;
    table->PluginObjectBuildMesh = BuildMesh;
    table->GetIcon = GetIcon;
    table->PluginObjectMessage = Message;
    table->WritePovObject = WritePov;
    table->GetTemplate = GetTemplate;
    table->GetControlInfo = GetControlInfo;
    table->ControlChanged = ControlChanged;
    table->PageHook = PageHook;
    return ZELTO_OK;
}
