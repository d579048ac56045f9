/* floor.c: a floor for the scene. It shows a menu, an undo record, data in the scene file, drawing in the panes, text
 * for POV-Ray, and an external table.
 *
 *     cc -std=c11 -shared -fPIC floor.c -o floor.so -lm
 */
#include "zelto_plugin.h"

#include <dlfcn.h>
#include <math.h>
#include <stdio.h>
#include <stdlib.h>
#include <string.h>

/* Other plugins read it so:
 *     void* table;
 *     if (scene->FindPluginTable("ExFloorX", &table) == ZELTO_OK)
 *         height = ((const Floor*)((ZeltoExternalTable*)table)->pointers[0])->height;
 */
typedef struct Floor {
    double height;
    int32_t exists; /* a scene without a floor does not need this plugin */
} Floor;

/* DataSize, SaveData and LoadData have to agree on this size. The exists flag is not stored: the
   presence of the data says it. */
enum { STORED_SIZE = sizeof(double) };

/* The host's own table, not a copy. It is set in GetInterfaceFunctions, and nearly all functions
   here call through it. */
static ZeltoSceneTable* gScene;
/* Its address is handed out in the external table, so changes are made in place and other plugins
   see them at once. */
static Floor gFloor;
static Floor gLoaded; /* from the file being read, which may only be merged */

/* ---- Where an object ends */

static void Transform(double point[3], const double scale[3], const double rotation[3], const double translation[3])
{
    /* Scaling comes first, then the turns about x, y and z, then the shift. In another order the
       scale would also stretch the shift. */
    for (int i = 0; i < 3; ++i)
        point[i] *= scale[i];
    for (int i = 0; i < 3; ++i) {
        /* Angles are in degrees, and acos(-1) is pi. A turn of 90 about z takes (1, 0, 0) to (0,
           -1, 0), which fixes the sense of rotation. */
        const double angle = rotation[i] * acos(-1) / 180, u = point[(i + 1) % 3], v = point[(i + 2) % 3];
        point[(i + 1) % 3] = u * cos(angle) + v * sin(angle);
        point[(i + 2) % 3] = v * cos(angle) - u * sin(angle);
    }
    for (int i = 0; i < 3; ++i)
        point[i] += translation[i];
}

/* The transformations from an object up to the world. A record's matrix would not follow references. */
typedef struct Chain {
    /* Links lie in the stack frames of running Lowest calls and point outwards to the enclosing
       object, so a chain is valid only during the recursion. */
    ZeltoObjectTransform place;
    const struct Chain* above;
} Chain;

/* The lowest z of the object and all that is in it; infinity when it has no points. */
static double Lowest(ZeltoObject object, const Chain* above, int withOwnPlace)
{
    Chain own = {.place.version = ZELTO_TRANSFORM_VERSION, .above = above};
    ZeltoObjectInfo info = {.size = sizeof info, .version = ZELTO_OBJECT_INFO_VERSION};
    /* Infinity is neutral for fmin, so an object that cannot be read does not spoil the result of
       its group. */
    if (gScene->GetObjectTransform(object, &own.place) != ZELTO_OK || gScene->GetObjectInfo(object, &info) != ZELTO_OK)
        return INFINITY;
    /* Without its own place, the target of a reference is placed by the reference and what lies
       above it alone. */
    const Chain* chain = withOwnPlace ? &own : above;

    /* The first query told the type; the second fills a block that fits it and so yields the
       target. The target is then measured as if it stood where the reference stands. */
    if (info.type == ZELTO_TYPE_REFERENCE) {
        ZeltoReferenceBlock reference = {.size = sizeof reference, .version = ZELTO_BLOCK_VERSION};
        info.block = &reference;
        gScene->GetObjectInfo(object, &info);
        return Lowest(reference.target, chain, reference.inheritsTransform);
    }

    double low = INFINITY, point[3];
    ZeltoMeshBuilderTable wire = {.version = ZELTO_MESH_BUILDER_VERSION};
    if (info.type != ZELTO_TYPE_GROUP && gScene->GetMeshBuilder(object, &wire) == ZELTO_OK) {
        for (int i = 0; wire.MeshGetVertex(wire.mesh, i, point) == ZELTO_OK; ++i) {
            /* Goes from the innermost link outwards. A point at z = 1 in an object shifted by 2,
               inside a group scaled by 3, ends at (1 + 2) * 3 = 9. */
            for (const Chain* link = chain; link; link = link->above) {
                const ZeltoObjectTransform* by = &link->place;
                /* The local coordinates belong to the object's inside and must be applied before
                   its own scale, rotation and translation. */
                if (by->hasLocalCoordinates)
                    Transform(point, by->localScale, by->localRotation, by->localTranslation);
                Transform(point, by->scale, by->rotation, by->translation);
            }
            low = fmin(low, point[2]);
        }
    }
    ZeltoIterator members;
    ZeltoObject member;
    /* Members are visited only if the object gave no finite point itself. The comparison with
       object ends the walk if the iterator hands back the object, which would otherwise recurse
       without end. */
    if (isinf(low) && gScene->CreateIterator(object, &members) == ZELTO_OK) {
        for (int i = 0; gScene->IteratorNext(members, i, &member) == ZELTO_OK && member != object; ++i)
            low = fmin(low, Lowest(member, chain, 1));
        gScene->FreeIterator(members);
    }
    return low;
}

/* The selected object, or the outermost group that it is in. */
static ZeltoObject SelectedWhole(void)
{
    /* Starts as NULL because the result of the next query is not checked. */
    ZeltoObject object = NULL;
    ZeltoObjectInfo info = {.size = sizeof info, .version = ZELTO_OBJECT_INFO_VERSION};
    gScene->GetSelectedSceneObject(&object);
    /* Climbs until there is no parent: a cube in group A, itself in group B, gives B. Afterwards
       info describes the outermost object, and that type decides about the camera. */
    while (gScene->GetObjectInfo(object, &info) == ZELTO_OK && info.parent)
        object = info.parent;
    return info.type == ZELTO_TYPE_CAMERA ? NULL : object;
}

/* ---- Changes, and taking them back */

typedef struct Step {
    ZeltoPluginUndoRecord record; /* first, so that the host's pointer is one to the whole step */
    /* The floor as it was before the change, height and flag together, so that Undo can put it
       back with one assignment. */
    Floor ground;
    /* NULL when a command changes the floor alone; distance is then 0. */
    ZeltoObject lifted;
    double distance;
} Step;

/* Adds to the object's own translation. That equals a move in the world because Change gets
   outermost objects from SelectedWhole; inside a scaled group the same number would move it by
   another amount. */
static void Lift(ZeltoObject object, double distance)
{
    ZeltoObjectTransform place = {.version = ZELTO_TRANSFORM_VERSION};
    if (gScene->GetObjectTransform(object, &place) != ZELTO_OK)
        return;
    place.translation[2] += distance;
    gScene->SetObjectTransform(object, &place, ZELTO_SET_TRANSLATION | ZELTO_SET_UPDATE);
}

/* The undo record is pushed before anything is altered, so a failure leaves floor and object as
   they were. Once the push has succeeded, the step belongs to the host and is freed in Undo on
   release; after a failed push it is freed here. */
static int Change(const char* text, Floor floorAfter, ZeltoObject lifted, double distance)
{
    Step* step = malloc(sizeof *step);
    if (!step)
        return ZELTO_ERROR_FAILED;
    *step = (Step){.record.version = ZELTO_UNDO_VERSION, .ground = gFloor, .lifted = lifted, .distance = distance};
    memcpy(step->record.id, gScene->id, ZELTO_ID_SIZE);
    snprintf(step->record.text, sizeof step->record.text, "%s", text);
    if (gScene->PushUndoRecord(&step->record) != ZELTO_OK) {
        free(step);
        return ZELTO_ERROR_FAILED;
    }
    gFloor = floorAfter;
    Lift(lifted, distance);
    gScene->NotifyHost(ZELTO_NOTIFY_MODIFIED, 0);
    return gScene->RedrawViews(0);
}

/* Any code but release takes the change back. If an object was dropped by -5, it is lifted by 5
   and the old floor returns. The step stays allocated until the release comes. */
static int Undo(int code, ZeltoPluginUndoRecord* record)
{
    Step* step = (Step*)record;
    if (code == ZELTO_UNDO_RELEASE) {
        free(step);
        return 0;
    }
    gFloor = step->ground;
    Lift(step->lifted, -step->distance);
    return ZELTO_REFRESH_PANES | ZELTO_REFRESH_PAGES;
}

/* ---- The menu */

enum { DROP = 1, PUT_UNDER, TOGGLE };

/* The entries stand in the order of the enum, because RunCommand finds the text at command - DROP.
   A new command needs the same place in both. */
static const ZeltoMenuItemRecord kItems[] = {
    {.command = DROP, .text = "Drop to Floor", .key = 'D', .modifiers = ZELTO_KEY_CTRL | ZELTO_KEY_SHIFT},
    {.command = PUT_UNDER, .text = "Put Floor Under Object"},
    {.command = TOGGLE, .text = "Show Floor"},
};

static int GetItem(int index, ZeltoMenuItemRecord* item)
{
    if (index >= (int)(sizeof kItems / sizeof *kItems))
        return ZELTO_ERROR_END;
    *item = kItems[index];
    /* Set after the copy, which would overwrite it with the zero from kItems. */
    item->version = ZELTO_MENU_ITEM_VERSION;
    return ZELTO_OK;
}

/* Dropping and putting under need an object to work on, so they are disabled when SelectedWhole
   gives NULL, as it does for a camera. Showing the floor needs none. */
static int GetItemState(int command, ZeltoMenuItemState* state)
{
    state->enabled = command == TOGGLE || SelectedWhole();
    state->checked = command == TOGGLE && gFloor.exists;
    return 0;
}

static int RunCommand(int command)
{
    const char* text = kItems[command - DROP].text;
    if (command == TOGGLE)
        return Change(text, (Floor){gFloor.height, !gFloor.exists}, NULL, 0);

    const ZeltoObject object = SelectedWhole();
    const double bottom = Lowest(object, NULL, 1);
    /* An object without points has its bottom at infinity, and neither a floor nor a move could be
       made from that. */
    if (!isfinite(bottom))
        return ZELTO_ERROR_FAILED;
    if (command == PUT_UNDER)
        return Change(text, (Floor){bottom, 1}, NULL, 0);
    /* The move is the floor's height less the object's bottom: floor 2 and bottom 5 give -3, a
       bottom of -1 gives 3, so a sunken object rises. The floor is also switched on, at the height
       it last had. */
    return Change(text, (Floor){gFloor.height, 1}, object, gFloor.height - bottom);
}

/* ---- The scene file */

static int DataSize(ZeltoObject object)
{
    /* The floor belongs to the scene as a whole, which is asked for with a NULL object. Single
       objects store nothing. */
    return !object && gFloor.exists ? STORED_SIZE : 0;
}

static int SaveData(ZeltoObject object, ZeltoWriteFunction write, ZeltoStream stream)
{
    (void)object;
    write(stream, &gFloor.height, STORED_SIZE);
    return 0;
}

/* Reads into gLoaded and leaves gFloor alone, since OnReadingEvent decides later what becomes of
   it. Data of another length, a short read, or a height that is not finite leaves gLoaded as it
   was, and the scene still loads. */
static int LoadData(int length, ZeltoReadFunction read, ZeltoStream stream)
{
    double height;
    if (length == STORED_SIZE && read(stream, &height, STORED_SIZE) == STORED_SIZE && isfinite(height))
        gLoaded = (Floor){height, 1};
    return 0;
}

static int OnEvent(ZeltoObject object, int event)
{
    (void)object;
    if (event == ZELTO_EVENT_PATH && !gScene->scenePath[0]) /* a new scene */
        gFloor = (Floor){0};
    return 0;
}

static int OnReadingEvent(ZeltoObject object, int event, const char* first, const char* second)
{
    (void)object, (void)first, (void)second;
    /* LoadData has run by now if the file held a floor. If it did not, gLoaded is still empty and
       the floor of the previous scene goes. */
    if (event == ZELTO_EVENT_OPENED)
        gFloor = gLoaded;
    /* Merged and pasted data is dropped and the current floor stays. Clearing in all three cases
       keeps one file's floor from turning up with the next. */
    if (event == ZELTO_EVENT_OPENED || event == ZELTO_EVENT_MERGED || event == ZELTO_EVENT_PASTED)
        gLoaded = (Floor){0};
    return 0;
}

/* ---- Pictures */

static int WritePov(ZeltoFile file, int phase, ZeltoPrintFunction print)
{
    char text[512];
    /* The plane is written once, after the objects. A height of 1.5 becomes 1500000e-6, which
       POV-Ray reads as 1.5 again. */
    if (phase == ZELTO_PHASE_OBJECTS_END && gFloor.exists) {
        /* In millionths: a number without a decimal sign is the same in every language. */
        snprintf(text, sizeof text, "plane { z, %.0fe-6 pigment { color rgb 0.7 } } // Floor\n", gFloor.height * 1e6);
        print(file, text);
    }
    return 0;
}

/* The program has OpenGL loaded. A larger plugin would include <GL/gl.h> and be linked with -lGL. */
static struct {
    void (*Begin)(unsigned mode);
    void (*End)(void);
    void (*Color3d)(double red, double green, double blue);
    void (*Vertex3d)(double x, double y, double z);
} gl;

static int FindOpengl(void)
{
    /* A NULL name opens the running program with the libraries it has loaded, so no OpenGL library
       is named. Closing gives back just this handle, and the addresses found stay valid while the
       program keeps OpenGL loaded. */
    void* program = dlopen(NULL, RTLD_NOW);
    *(void**)&gl.Begin = dlsym(program, "glBegin");
    *(void**)&gl.End = dlsym(program, "glEnd");
    *(void**)&gl.Color3d = dlsym(program, "glColor3d");
    *(void**)&gl.Vertex3d = dlsym(program, "glVertex3d");
    dlclose(program);
    /* All four must be there, as DrawPane calls them unchecked. Otherwise GetInterfaceFunctions
       leaves the drawing entry NULL. */
    return gl.Begin && gl.End && gl.Color3d && gl.Vertex3d;
}

static int DrawPane(ZeltoViewInfo* view)
{
    /* LINES has the value of GL_LINES, which takes vertices in pairs. */
    enum { LINES = 1, REACH = 10, TEAL = 0x33CCCC };
    if (!gFloor.exists || view->viewType == ZELTO_VIEW_UV)
        return 0;
    gl.Color3d(0.2, 0.8, 0.8);
    gl.Begin(LINES);
    /* Runs twice, for -10 and 10, and gives two lines each time: together the four edges of a
       square 20 wide around the origin. */
    for (int side = -REACH; side <= REACH; side += 2 * REACH) {
        gl.Vertex3d(side, -REACH, gFloor.height);
        gl.Vertex3d(side, REACH, gFloor.height);
        gl.Vertex3d(-REACH, side, gFloor.height);
        gl.Vertex3d(REACH, side, gFloor.height);
    }
    gl.End();
    return view->DrawText(view->pane, "Floor", TEAL, (const double[]){-REACH, REACH, gFloor.height});
}

/* ---- What the host asks for */

static const ZeltoInterfaceEntry kInterfaces[] = {
    {ZELTO_INTERFACE_SCENE, ZELTO_SCENE_VERSION},
    {ZELTO_INTERFACE_MENU, ZELTO_MENU_VERSION},
    {ZELTO_INTERFACE_EXTERNAL, ZELTO_EXTERNAL_VERSION},
};

static ZeltoPluginInfo gPlugin = {
    .version = ZELTO_PLUGIN_VERSION,
    .name = "Floor",
    .copyright = "An example: use it as you like",
    .contact = "The authors of ZeltoWin",
    .site = "examples/plugins/floor.c",
    .description = "Gives the scene a floor, and drops objects onto it.",
    .interfaceCount = sizeof kInterfaces / sizeof *kInterfaces,
    .interfaces = kInterfaces,
};

ZELTO_EXPORT int GetDLLInfo(ZeltoPluginInfo** info)
{
    *info = &gPlugin;
    return 1;
}

/* The index counts the entries of kInterfaces, and the kind found there tells which type of table
   the pointer leads to. */
ZELTO_EXPORT int GetInterfaceFunctions(int index, void* table)
{
    if (kInterfaces[index].kind == ZELTO_INTERFACE_SCENE) {
        gScene = table;
        /* Change copies this id into its undo records, so it has to be set before the first
           command runs. */
        memcpy(gScene->id, "ExFloorS", ZELTO_ID_SIZE);
        gScene->OnEvent = OnEvent;
        gScene->OnEventEx = OnReadingEvent;
        gScene->Undo = Undo;
        gScene->DataSize = DataSize;
        gScene->SaveData = SaveData;
        gScene->LoadData = LoadData;
        gScene->WritePov = WritePov;
        gScene->DrawPane = FindOpengl() ? DrawPane : NULL;
    } else if (kInterfaces[index].kind == ZELTO_INTERFACE_MENU) {
        ZeltoMenuTable* menu = table;
        memcpy(menu->id, "ExFloorM", ZELTO_ID_SIZE);
        menu->GetItemEx = GetItem;
        menu->GetItemState = GetItemState;
        menu->Command = RunCommand;
    } else {
        ZeltoExternalTable* external = table;
        memcpy(external->id, "ExFloorX", ZELTO_ID_SIZE);
        /* Hands out the live floor and not a copy, so a reader needs to fetch the table only once.
           Readers depend on the layout of Floor. */
        external->pointers[0] = &gFloor;
    }
    return ZELTO_OK;
}
