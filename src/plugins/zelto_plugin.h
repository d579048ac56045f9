/* zelto_plugin.h: all that a plugin of ZeltoWin needs. C11 or C++; a plugin links nothing of the program.
 *
 *     cc -std=c11 -shared -fPIC mine.c -o mine.so
 *
 * A plugin exports two functions. GetDLLInfo says who it is and which interfaces it offers. For each of these the
 * host then hands GetInterfaceFunctions a table, into which the plugin writes its own entries and in which it finds
 * the host's. A table never moves: keep its address. An entry that stays null is never called.
 *
 * Unless its comment says otherwise:
 * - a function of the host answers ZELTO_OK or a negative ZELTO_ERROR_..., and changes nothing when it refuses its
 *   arguments. It checks pointers first, then versions, then handles, then ranges;
 * - `version` is in hundredths and set by whoever owns the record. The host refuses 200 and more, and lowers a version
 *   above its own in place. `size` is the record's sizeof; the host refuses a smaller record than its own;
 * - a switch is an int32_t, 0 for off; a point is three doubles; angles are degrees; z is up;
 * - texts are UTF-8. The host cuts what does not fit, between two characters, and always terminates it.
 *
 * The host calls a plugin on the GUI thread only. A plugin may call the scene table's functions from any thread: they
 * run on the GUI thread while the caller waits, and answer ZELTO_ERROR_NOT_NOW when they cannot begin within a second.
 *
 * Contents: 1 basics, 2 loading, 3 meshes, 4 objects, 5 type blocks, 6 materials, 7 scene settings, 8 panes,
 * 9 services, 10 the scene table, 11 the object table, 12 menus, files, import, export, external, 13 controllers.
 */
#ifndef ZELTO_PLUGIN_H
#define ZELTO_PLUGIN_H

#include <stdint.h>

#ifdef __cplusplus
#define ZELTO_EXPORT extern "C" __attribute__((visibility("default")))
extern "C" {
#else
#define ZELTO_EXPORT __attribute__((visibility("default")))
#endif

/* ==== 1. Basics ================================================================================================== */

/* The host's handle of a scene object, camera, texture link or material item. It is looked up, never followed, and
 * never given to anything else. That of a deleted object is refused until Undo brings the object back. */
typedef void* ZeltoObject;
/* The plugin's handle of one of its own objects: the address of its data. One that is in use counts as none. */
typedef void* ZeltoHandle;
typedef void* ZeltoPane;
typedef void* ZeltoIterator;
typedef void* ZeltoMesh;
/* Stays good while its mesh grows. */
typedef void* ZeltoFace;
/* A file of an export, for ZeltoPrintFunction only. Good during the call that hands it over. */
typedef void* ZeltoFile;
/* A scene file, for ZeltoReadFunction and ZeltoWriteFunction only. Good during the call that hands it over. */
typedef void* ZeltoStream;
/* A QWidget*, of use to plugins that are written with Qt. */
typedef void* ZeltoWindow;

/* Writes the text as it is. */
typedef void (*ZeltoPrintFunction)(ZeltoFile file, const char* text);
/* Both answer the number of bytes that passed. Reading ends with the plugin's own data. */
typedef int (*ZeltoReadFunction)(ZeltoStream stream, void* buffer, int length);
typedef int (*ZeltoWriteFunction)(ZeltoStream stream, const void* buffer, int length);

/* Sizes of buffers, with the terminator. */
enum {
    ZELTO_ID_SIZE = 8, /* no text: any eight bytes that no other interface has */
    ZELTO_TITLE_SIZE = 32,
    ZELTO_CREDIT_SIZE = 128,
    ZELTO_DESCRIPTION_SIZE = 480,
    ZELTO_NAME_SIZE = 64,
    ZELTO_LONG_NAME_SIZE = 128,
    ZELTO_FILE_NAME_SIZE = 256,
    ZELTO_PATH_SIZE = 1024,
    ZELTO_TEXT_SIZE = 1025,
    ZELTO_CODE_SIZE = 4097,
    ZELTO_MENU_TEXT_SIZE = 48,
    ZELTO_STATE_TEXT_SIZE = 88,
    ZELTO_UNDO_TEXT_SIZE = 64,
    ZELTO_FILTER_SIZE = 247,
    ZELTO_EXTENSION_SIZE = 9,
    ZELTO_OUTPUT_TYPE_SIZE = 4,
    ZELTO_EXTERNAL_SIZE = 2032
};

enum {
    ZELTO_OK = 0,
    ZELTO_ERROR_NULL = -1,    /* a pointer that is needed is null */
    ZELTO_ERROR_VERSION = -2, /* the record is too new */
    ZELTO_ERROR_SIZE = -3,    /* the record is too small */
    ZELTO_ERROR_FAILED = -7,
    ZELTO_ERROR_EMPTY_NAME = -8,
    ZELTO_ERROR_NOT_FOUND = -9,
    ZELTO_ERROR_NOT_AN_OBJECT = -10, /* no handle of a living object of the kind that is needed */
    ZELTO_ERROR_CANCELLED = -11,
    ZELTO_ERROR_RANGE = -12,  /* also a number that is not finite */
    ZELTO_ERROR_IDLE = -13,   /* there was nothing to do */
    ZELTO_ERROR_HANDLE = -14, /* no handle of a mesh, pane, iterator or progress bar */
    ZELTO_ERROR_NOT_VISIBLE = -15,
    ZELTO_ERROR_AREA_OPERATION = -15,
    ZELTO_ERROR_NOT_AVAILABLE = -19,
    ZELTO_ERROR_NO_FILE = -20,
    ZELTO_ERROR_END = -30, /* past the last one; no material was chosen */
    ZELTO_ERROR_SINGULAR = -40,
    ZELTO_ERROR_NOT_STARTED = -50, /* POV-Ray could not be started */
    ZELTO_ERROR_BUSY = -51,        /* it still renders something else: try again */
    ZELTO_ERROR_EXPORT = -52,
    ZELTO_ERROR_MATERIAL_TYPE = -70, /* the record for a material item is not of ZELTO_TYPE_MATERIAL */
    ZELTO_ERROR_MATERIAL_PARENT = -71,
    ZELTO_ERROR_MATERIAL_NOT_LISTED = -73,
    ZELTO_ERROR_MAP_TOO_SHORT = -80, /* these six: in the `error` of a ZeltoPluginParamRecord */
    ZELTO_ERROR_MAP_TOO_LONG = -81,
    ZELTO_ERROR_MAP_FIRST = -82,
    ZELTO_ERROR_MAP_LAST = -83,
    ZELTO_ERROR_MAP_POSITION = -84,
    ZELTO_ERROR_MAP_ORDER = -85,
    ZELTO_ERROR_MATERIAL_IN_USE = -86,
    ZELTO_ERROR_LAYER_INDEX = -90,
    ZELTO_ERROR_LAYER_ID = -91,
    ZELTO_ERROR_LAYERS_FULL = -92,
    ZELTO_ERROR_BLOB_FILE = -100, /* these three: the rest of the block was applied */
    ZELTO_ERROR_MESH_FILE = -101,
    ZELTO_ERROR_IMAGE_FILE = -102,
    ZELTO_ERROR_NOT_A_MEMBER = -103,
    ZELTO_ERROR_NO_CONSTRAINTS = -104,
    ZELTO_ERROR_CAMERA_CONSTRAINTS = -105,
    ZELTO_SKIP_OBJECT = -106, /* a plugin's answer: see WritePovObject of the scene table */
    ZELTO_ERROR_HAS_BOUND = -107,
    ZELTO_ERROR_TAKES_NO_BOUND = -108,
    ZELTO_ERROR_NO_MATERIAL = -110,
    ZELTO_ERROR_MATERIAL_FILE = -111,
    ZELTO_ERROR_MATERIAL_LISTED = -112,
    ZELTO_ERROR_NO_INTERFACE = -120,
    ZELTO_ERROR_INTERFACE_INDEX = -121,
    ZELTO_ERROR_PLUGIN_INDEX = -122,
    ZELTO_ERROR_VERTICES_FULL = -150,
    ZELTO_ERROR_EDGES_FULL = -151,
    ZELTO_ERROR_NORMALS_FULL = -152,
    ZELTO_ERROR_TEX_COORDS_FULL = -153,
    ZELTO_ERROR_NO_VERTICES = -155,
    ZELTO_ERROR_NO_NORMALS = -156,
    ZELTO_ERROR_NO_TEX_COORDS = -157,
    ZELTO_ERROR_NO_EDGES = -158,
    ZELTO_ERROR_NO_TRIANGLES = -159,
    ZELTO_ERROR_NO_QUADS = -160,
    ZELTO_ERROR_NO_FACES = -161,
    ZELTO_ERROR_CORNER_COUNT = -162,
    ZELTO_ERROR_SYSTEM_VALUE = -200,
    ZELTO_ERROR_NOTIFICATION = -201,
    ZELTO_ERROR_NO_AREA = -203,
    ZELTO_ERROR_PROGRESS_OPERATION = -204,
    /* A time-out; the program is closing; or creating, deleting, regrouping, loading or giving materials while one of
     * the program's dialogs is open, or while the host walks the scene: inside ZELTO_EVENT_REMOVING, a phase of an
     * export, a drawing entry or the building of a wire, and in the other entries of an object or a controller, but for
     * the user's clicks, values, keys and the end of a drag. Also a material node that its parent does not take. */
    ZELTO_ERROR_NOT_NOW = -300,
    ZELTO_WARNING_LIGHT_IN_CSG = -1000 /* the block was applied */
};

/* The newest versions of the records. */
enum {
    ZELTO_MESH_BUILDER_VERSION = 202,
    ZELTO_FACE_VERSION = 100,
    ZELTO_TRANSFORM_VERSION = 101,
    ZELTO_OBJECT_INFO_VERSION = 104,
    ZELTO_CONSTRAINTS_VERSION = 100,
    ZELTO_BLOCK_VERSION = 107,
    ZELTO_PARAM_VERSION = 104,
    ZELTO_SCENE_SETTINGS_VERSION = 104,
    ZELTO_FOG_VERSION = 100,
    ZELTO_LAYER_VERSION = 100,
    ZELTO_RENDER_SETTINGS_VERSION = 102,
    ZELTO_VIEW_INFO_VERSION = 109,
    ZELTO_SCREEN_AREA_VERSION = 100,
    ZELTO_PROGRESS_VERSION = 100,
    ZELTO_UNDO_VERSION = 100,
    ZELTO_CONTROL_INFO_VERSION = 100,
    ZELTO_MENU_ITEM_VERSION = 100
};

typedef struct ZeltoRect {
    int32_t left, top, right, bottom;
} ZeltoRect;

/* ==== 2. Loading ================================================================================================= */

/* In thousandths. 2000 and more is not loaded, nor is a plugin of 1102 or less with an object or a scene interface. */
enum { ZELTO_PLUGIN_VERSION = 1104 };

enum {
    ZELTO_INTERFACE_OBJECT = 1,
    ZELTO_INTERFACE_SCENE = 2,
    ZELTO_INTERFACE_FILES = 3,
    ZELTO_INTERFACE_IMPORT = 4,
    ZELTO_INTERFACE_EXPORT = 5,
    ZELTO_INTERFACE_MENU = 6,
    ZELTO_INTERFACE_EXTERNAL = 7,
    ZELTO_INTERFACE_CONTROLLER = 8
};

/* The newest versions of the tables. An object interface of 111 is refused. */
enum {
    ZELTO_OBJECT_VERSION = 113,
    ZELTO_SCENE_VERSION = 210,
    ZELTO_FILES_VERSION = 100,
    ZELTO_IMPORT_VERSION = 100,
    ZELTO_EXPORT_VERSION = 100,
    ZELTO_MENU_VERSION = 102,
    ZELTO_EXTERNAL_VERSION = 100,
    ZELTO_CONTROLLER_VERSION = 100
};

typedef struct ZeltoInterfaceEntry {
    int32_t kind;    /* ZELTO_INTERFACE_... */
    int32_t version; /* of the table that the plugin was written for */
} ZeltoInterfaceEntry;

/* The plugin's, for as long as it is loaded. Who lacks the plugin that a scene needs is shown these texts. */
typedef struct ZeltoPluginInfo {
    int32_t version; /* ZELTO_PLUGIN_VERSION */
    char name[ZELTO_TITLE_SIZE];
    char copyright[ZELTO_CREDIT_SIZE];
    char contact[ZELTO_CREDIT_SIZE];
    char site[ZELTO_CREDIT_SIZE];
    char description[ZELTO_DESCRIPTION_SIZE];
    int32_t interfaceCount;
    const ZeltoInterfaceEntry* interfaces;
} ZeltoPluginInfo;

/* Every table starts so. The host sets `size`, and `version` to the lower of the entry's and its own; the plugin may
 * lower that further, and sets `id`. All else is zero but for the host's entries. */
typedef struct ZeltoTableHeader {
    int32_t size;
    int32_t version;
    uint8_t id[ZELTO_ID_SIZE];
} ZeltoTableHeader;

/* ZELTO_EXPORT int GetDLLInfo(ZeltoPluginInfo** info): writes the record's address and answers 1; 0 to stay out. */
typedef int (*ZeltoGetDLLInfoFunction)(ZeltoPluginInfo** info);
/* ZELTO_EXPORT int GetInterfaceFunctions(int index, void* table): fills the table of interfaces[index] and answers
 * ZELTO_OK. Anything else drops this interface; ZELTO_ERROR_VERSION says that the offered version will not do. */
typedef int (*ZeltoGetInterfaceFunctionsFunction)(int index, void* table);

/* ==== 3. Meshes ================================================================================================== */

/* A face by its indices. Of a triangle the fourth vertex, side tag and normal are -1, the other fourth entries 0. */
typedef struct ZeltoFaceRecord {
    int32_t cornerCount; /* 3 or 4 */
    int32_t vertices[4];
    int32_t sideTags[4]; /* side k runs from corner k to the next */
    int32_t normals[4];  /* -1: none */
    int32_t texCoords[4];
    int32_t cornerTags[4];
    int32_t cornerExtras[4];
    int32_t material; /* index into the object's list of materials; 16 bits */
    int32_t flags;    /* 16 bits */
} ZeltoFaceRecord;

/* `flags` of the next two records. Without given normals the face gets (corner 3 - corner 1) x (corner 2 - corner 1):
 * seen from outside, its corners go clockwise. */
enum { ZELTO_FACE_NORMALS = 1, ZELTO_FACE_TEX_COORDS = 2, ZELTO_FACE_REVERSED = 0x100 };

typedef struct ZeltoTriangleRecord {
    int32_t version; /* ZELTO_FACE_VERSION */
    int32_t flags;
    double corners[3][3];
    double normals[3][3];
    double texCoords[3][3];
} ZeltoTriangleRecord;

typedef struct ZeltoQuadRecord {
    int32_t version; /* ZELTO_FACE_VERSION */
    int32_t flags;
    double corners[4][3];
    double normals[4][3];
    double texCoords[4][3];
} ZeltoQuadRecord;

/* Reads and writes a mesh; all entries are the host's. Edges and faces whose indices are bad are dropped when the host
 * takes the mesh over. An index out of range answers ZELTO_ERROR_RANGE, an array that is full ZELTO_ERROR_..._FULL, and
 * reading one that is not there ZELTO_ERROR_NO_.... Pointers for counts and faces may be null. */
typedef struct ZeltoMeshBuilderTable {
    int32_t version; /* for GetMeshBuilder the caller sets ZELTO_MESH_BUILDER_VERSION */
    ZeltoMesh mesh;  /* the first argument of the Mesh... entries */

    /* Starts anew, with room for so many of each and without faces. */
    int (*MeshAllocate)(ZeltoMesh mesh, int vertices, int edges, int normals, int texCoords);
    /* Room for the sum of both; -1 counts as 0. */
    int (*MeshAllocFaces)(ZeltoMesh mesh, int triangles, int quads);
    /* These four append behind what is set already: three doubles, or two indices, for each. */
    int (*MeshSetVertices)(ZeltoMesh mesh, int count, const double* points);
    int (*MeshSetNormals)(ZeltoMesh mesh, int count, const double* normals);
    int (*MeshSetTexCoords)(ZeltoMesh mesh, int count, const double* texCoords);
    int (*MeshSetEdges)(ZeltoMesh mesh, int count, const int* indexPairs);
    /* These two append a face, making room as needed. */
    int (*MeshAddTriangle)(ZeltoMesh mesh, int a, int b, int c, ZeltoFace* face);
    int (*MeshAddQuad)(ZeltoMesh mesh, int a, int b, int c, int d, ZeltoFace* face);
    /* The side tags, the vertices and the `material` of a triangle, then those of a quad. */
    int (*FaceSetSides)(ZeltoFace face, int a, int b, int c);
    int (*FaceSetCorners)(ZeltoFace face, int a, int b, int c);
    int (*FaceSetWord)(ZeltoFace face, int value);
    int (*FaceSetSides4)(ZeltoFace face, int a, int b, int c, int d);
    int (*FaceSetCorners4)(ZeltoFace face, int a, int b, int c, int d);
    int (*FaceSetWord4)(ZeltoFace face, int value);
    /* ZELTO_WIRE_QUADS only: a triangle by its points. Equal points are shared; with two equal corners it is dropped.
     */
    int (*AddTriangle)(ZeltoObject object, const ZeltoTriangleRecord* triangle);
    /* These four append one. The normal is brought to length 1. */
    int (*MeshAddVertex)(ZeltoMesh mesh, double x, double y, double z);
    int (*MeshAddNormal)(ZeltoMesh mesh, double x, double y, double z);
    int (*MeshAddTexCoord)(ZeltoMesh mesh, double u, double v, double w);
    int (*MeshAddEdge)(ZeltoMesh mesh, int from, int to);
    /* How many there are of each. */
    int (*MeshGetCounts)(ZeltoMesh mesh, int* vertices, int* normals, int* edges, int* texCoords, int* triangles,
                         int* quads);
    /* These six read one. A triangle's index counts triangles only, a quad's quads. */
    int (*MeshGetVertex)(ZeltoMesh mesh, int index, double point[3]);
    int (*MeshGetNormal)(ZeltoMesh mesh, int index, double normal[3]);
    int (*MeshGetTexCoord)(ZeltoMesh mesh, int index, double texCoord[3]);
    int (*MeshGetEdge)(ZeltoMesh mesh, int index, int* from, int* to);
    int (*MeshGetTriangle)(ZeltoMesh mesh, int index, ZeltoFaceRecord* face);
    int (*MeshGetQuad)(ZeltoMesh mesh, int index, ZeltoFaceRecord* face);
    /* These six overwrite one. */
    int (*MeshPutVertex)(ZeltoMesh mesh, int index, double x, double y, double z);
    int (*MeshPutNormal)(ZeltoMesh mesh, int index, double x, double y, double z);
    int (*MeshPutTexCoord)(ZeltoMesh mesh, int index, double u, double v, double w);
    int (*MeshPutEdge)(ZeltoMesh mesh, int index, int from, int to);
    int (*MeshPutTriangle)(ZeltoMesh mesh, int index, const ZeltoFaceRecord* face);
    int (*MeshPutQuad)(ZeltoMesh mesh, int index, const ZeltoFaceRecord* face);

    /* These six from version 201 on. They count triangles and quads together, as faces. */
    int (*MeshGetAllCounts)(ZeltoMesh mesh, int* vertices, int* normals, int* edges, int* texCoords, int* faces);
    int (*MeshAddFace)(ZeltoMesh mesh, const ZeltoFaceRecord* record, ZeltoFace* face);
    int (*MeshGetFace)(ZeltoMesh mesh, int index, ZeltoFaceRecord* face);
    int (*MeshPutFace)(ZeltoMesh mesh, int index, const ZeltoFaceRecord* face);
    int (*MeshComputeNormals)(ZeltoMesh mesh); /* one for each face */
    int (*MeshBuildEdges)(ZeltoMesh mesh);     /* from the sides of the faces */

    /* ZELTO_WIRE_QUADS only: as AddTriangle. */
    int (*AddQuad)(ZeltoObject object, const ZeltoQuadRecord* quad);
} ZeltoMeshBuilderTable;

/* ==== 4. Objects ================================================================================================= */

enum {
    ZELTO_TYPE_GROUP = 1,
    ZELTO_TYPE_CUBE = 2,
    ZELTO_TYPE_SPHERE = 3,
    ZELTO_TYPE_CYLINDER = 4,
    ZELTO_TYPE_CAMERA = 5,
    ZELTO_TYPE_TRANSLATIONAL_SWEEP = 6,
    ZELTO_TYPE_ROTATIONAL_SWEEP = 7,
    ZELTO_TYPE_TAPERING_SWEEP = 8,
    ZELTO_TYPE_POINT_LIGHT = 10,
    ZELTO_TYPE_MATERIAL = 11, /* a material item: any node of a material */
    ZELTO_TYPE_CSG = 12,
    ZELTO_TYPE_PATCH = 13,
    ZELTO_TYPE_BOUNDING_BOX = 14,
    ZELTO_TYPE_HEIGHT_FIELD = 16,
    ZELTO_TYPE_CONE = 17,
    ZELTO_TYPE_TORUS = 18,
    ZELTO_TYPE_SPOT_LIGHT = 19,
    ZELTO_TYPE_AREA_LIGHT = 20,
    ZELTO_TYPE_PLANE = 21,
    ZELTO_TYPE_DISC = 22,
    ZELTO_TYPE_TRIANGLE_MESH = 23,
    ZELTO_TYPE_USER_OBJECT = 24,
    ZELTO_TYPE_REFERENCE = 25,
    ZELTO_TYPE_BLOB = 26,
    ZELTO_TYPE_SUPERQUADRIC = 27,
    ZELTO_TYPE_TEXT = 28,
    ZELTO_TYPE_PLUGIN_OBJECT = 29,
    ZELTO_TYPE_COORDINATES = 30,
    ZELTO_TYPE_MESH = 31,
    ZELTO_TYPE_TEXTURE_LINK = 0x100B /* what joins an object to its material */
};

/* The scopes of CreateIterator beside an object or a material item. */
#define ZELTO_SCOPE_OBJECTS ((ZeltoObject)0)   /* the objects that are in no group */
#define ZELTO_SCOPE_CAMERAS ((ZeltoObject)1)   /* the cameras */
#define ZELTO_SCOPE_MATERIALS ((ZeltoObject)2) /* the material items at the top level */

/* Relative to the object's group. The object is scaled, then rotated clockwise about x, y and z, then moved. */
typedef struct ZeltoObjectTransform {
    int32_t version; /* ZELTO_TRANSFORM_VERSION */
    double scale[3];
    double rotation[3];          /* get, of a camera: the point it looks at */
    double translation[3];       /* of a camera: its location, or the point that ZELTO_SET_LOOK_AT sets */
    int32_t hasLocalCoordinates; /* get */
    double localScale[3];
    double localRotation[3];
    double localTranslation[3];
    /* Get, from 101: that of the local coordinates, or without them the object's. A point is a row that is multiplied
     * from the left, so the translation is in matrix[3]. The groups above the object are part of it. */
    double matrix[4][4];
} ZeltoObjectTransform;

/* The flags of SetObjectTransform and SetObjectInfo. */
enum {
    ZELTO_SET_UPDATE = 0x1, /* both: panes and pages follow at once */

    /* SetObjectTransform. Without any of SCALE, ROTATION and TRANSLATION all three are set. */
    ZELTO_SET_LOCATION = 0x2, /* of a camera */
    ZELTO_SET_LOOK_AT = 0x4,  /* of a camera, unless ZELTO_SET_LOCATION is given */
    ZELTO_SET_SCALE = 0x10,
    ZELTO_SET_ROTATION = 0x20,
    ZELTO_SET_TRANSLATION = 0x40,
    ZELTO_SET_REDRAW_ONLY = 0x2000,        /* with ZELTO_SET_UPDATE: the panes follow, the pages don't */
    ZELTO_SET_LOCAL_COORDINATES = 0x10000, /* they are made when there are none */
    ZELTO_SET_CONSTRAINED_MOVE = 0x20000, /* towards `translation` by inverse kinematics; answers the solver's result */

    /* SetObjectInfo, in the order in which they are applied: after an error the earlier ones stay. A camera takes
     * only ZELTO_SET_NAME and ZELTO_SET_BLOCK. */
    ZELTO_SET_NAME = 0x80000, /* a name that is taken gets a number */
    ZELTO_SET_LAYERS = 0x800000,
    ZELTO_SET_MATERIAL = 0x4000, /* an empty name takes the material off */
    ZELTO_SET_BOUND = 0x8,       /* gives it a bounding box */
    ZELTO_SET_TEXTURE_TRANSFORM = 0x40000,
    ZELTO_SET_TEXTURE_UPDATE = 0x2000000, /* with the one before: panes and pages follow */
    ZELTO_SET_VISIBILITY = 0x80,
    ZELTO_SET_SWITCHES = 0x100,  /* below version 104: ZELTO_SWITCH_HOLLOW only */
    ZELTO_SET_NO_SHADOW = 0x200, /* below version 104 only */
    ZELTO_SET_EXPORTED = 0x800,  /* below version 104 only */
    ZELTO_SET_COLOR = 0x1000000,
    ZELTO_SET_TEXTURE_SPACE = 0x400,
    ZELTO_SET_BLOCK = 0x1000,

    /* SetObjectInfo, of a material item. The record needs its `node`, and ZELTO_TYPE_MATERIAL as its `type`. */
    ZELTO_SET_NODE = 0x8000,       /* its values, from `node` */
    ZELTO_SET_RESELECT = 0x200000, /* the materials editor shows it anew, when it is the current one there */
    ZELTO_SET_SELECT = 0x100000,   /* makes it the current one */
    ZELTO_SET_EXPAND = 0x400000    /* with one of these two */
};

/* What SetObjectTransform answers after ZELTO_SET_CONSTRAINED_MOVE. */
enum { ZELTO_MOVE_STUCK = -60, ZELTO_MOVE_MISSED = -61, ZELTO_MOVE_REACHED = -62, ZELTO_MOVE_NO_PARENT = -63 };

/* `switches` of a ZeltoObjectInfo. */
enum {
    ZELTO_SWITCH_NO_SHADOW = 0x1,
    ZELTO_TEXTURE_SPACE_OBJECT = 0x2,
    ZELTO_TEXTURE_SPACE_PARENT = 0x4,
    ZELTO_TEXTURE_SPACE_WORLD = 0x6,
    ZELTO_TEXTURE_SPACE_MASK = 0x6,
    ZELTO_SWITCH_EXPORTED = 0x8,
    ZELTO_SWITCH_HOLLOW = 0x10,
    ZELTO_SWITCH_UV_MAPPING = 0x20,
    ZELTO_SWITCH_NO_IMAGE = 0x100,
    ZELTO_SWITCH_NO_REFLECTION = 0x200,
    ZELTO_SWITCH_PHOTONS_TARGET = 0x10000,
    ZELTO_SWITCH_PHOTONS_COLLECT = 0x20000,
    ZELTO_SWITCH_PHOTONS_REFRACTION = 0x40000,
    ZELTO_SWITCH_PHOTONS_REFLECTION = 0x80000,
    ZELTO_SWITCH_PHOTONS_PASS_THROUGH = 0x100000
};

enum { ZELTO_VISIBILITY_ABSOLUTE = 0, ZELTO_VISIBILITY_RELATIVE = 1, ZELTO_MAX_VISIBILITY = 1000 };
enum { ZELTO_MAX_LAYERS = 64 };
#define ZELTO_NO_COLOR 0xFF000000u

typedef struct ZeltoLayerList {
    int32_t size;
    int32_t version;
    int32_t count;
    int32_t ids[ZELTO_MAX_LAYERS];
} ZeltoLayerList;

/* Clear it, set `size` and `version`, and point `block`, `node` and `layers` at records of yours where you want them.
 * A camera fills `type`, `name`, `layers` and `block`; a material item `type`, both names and `node`; a texture link
 * `type`, `name` and `parent`. */
typedef struct ZeltoObjectInfo {
    int32_t size;
    int32_t version; /* ZELTO_OBJECT_INFO_VERSION */
    int32_t type;    /* get; ZELTO_TYPE_... */
    char name[ZELTO_NAME_SIZE];
    char material[ZELTO_NAME_SIZE];
    ZeltoObject parent; /* get; null at the top level */
    int32_t visibility;
    int32_t visibilityMode;
    ZeltoObject bound;      /* get */
    int32_t referenceCount; /* get */
    int32_t switches;
    void* block; /* the block of the object's type: ask for `type` first */
    struct ZeltoPluginParamRecord* node;
    double textureScale[3];
    double textureRotation[3];
    double textureTranslation[3];
    ZeltoLayerList* layers; /* from 103 */
    uint32_t color;         /* in the panes: 0x00RRGGBB or ZELTO_NO_COLOR */
} ZeltoObjectInfo;

/* Shift these left by 0, 1 or 2 for x, y or z. */
enum {
    ZELTO_LIMIT_SCALE = 0x1,
    ZELTO_LIMIT_ROTATION = 0x8,
    ZELTO_LIMIT_TRANSLATION = 0x40,
    ZELTO_LOCKED_SCALE = 0x10000, /* these three, get only: minimum and maximum are equal */
    ZELTO_LOCKED_ROTATION = 0x80000,
    ZELTO_LOCKED_TRANSLATION = 0x400000
};

typedef struct ZeltoLimit {
    double minimum, maximum;
} ZeltoLimit;

/* What the dialog "Transformation Limits" shows. */
typedef struct ZeltoObjectConstraints {
    int32_t version; /* ZELTO_CONSTRAINTS_VERSION */
    int32_t flags;
    ZeltoLimit scale[3];
    ZeltoLimit rotation[3];
    ZeltoLimit translation[3];
    /* Get only: the axes that inverse kinematics may use, as ZELTO_LIMIT_..., and its largest steps. */
    int32_t axisFlags;
    double rotationDampening[3];
    double translationDampening[3];
} ZeltoObjectConstraints;

/* The flags of UpdateSceneObject. */
enum { ZELTO_UPDATE_WIRE = 0x4, ZELTO_UPDATE_PANES = 0x8, ZELTO_UPDATE_PAGES = 0x10 };

/* ==== 5. Type blocks =============================================================================================
 * What is peculiar to a type of object, behind `block` of a ZeltoObjectInfo. Cubes, spheres, planes and bounding boxes
 * have none. Set `version` to ZELTO_BLOCK_VERSION. To change one value: get, change, set.
 *
 * Get... entries are filled by the host, and answer ZELTO_ERROR_RANGE past the last element. Supply... entries are the
 * caller's, null to leave the elements alone: while it applies the block the host asks them for each index below the
 * block's count, with a cleared record, and they answer ZELTO_OK when they have filled it. */

typedef struct ZeltoBlockHeader {
    int32_t size;
    int32_t version;
} ZeltoBlockHeader;

typedef struct ZeltoGroupBlock {
    int32_t size, version;
    int32_t childCount; /* get */
} ZeltoGroupBlock;

enum { ZELTO_CSG_UNION, ZELTO_CSG_INTERSECTION, ZELTO_CSG_DIFFERENCE, ZELTO_CSG_MERGE };

typedef struct ZeltoCsgBlock {
    int32_t size, version;
    int32_t operation;
    int32_t childCount; /* get */
} ZeltoCsgBlock;

typedef struct ZeltoCylinderBlock {
    int32_t size, version;
    int32_t open;
} ZeltoCylinderBlock;

typedef struct ZeltoConeBlock {
    int32_t size, version;
    double endRadius;  /* at z = 1 */
    double baseRadius; /* at z = 0 */
    int32_t open;
} ZeltoConeBlock;

typedef struct ZeltoTorusBlock {
    int32_t size, version;
    double majorRadius;
    double minorRadius;
    int32_t sturm;
} ZeltoTorusBlock;

typedef struct ZeltoDiscBlock {
    int32_t size, version;
    double holeRadius;
} ZeltoDiscBlock;

typedef struct ZeltoSuperquadricBlock {
    int32_t size, version;
    double eastWest;
    double northSouth;
} ZeltoSuperquadricBlock;

typedef struct ZeltoCameraBlock {
    int32_t size, version;
    double fieldOfView;
    double roll;
    double aspectRatio;
    double wireSize;
    int32_t hideFrustum;
    ZeltoObject positionReference; /* the objects that it follows and looks at, or null */
    ZeltoObject lookAtReference;
    int32_t focalBlur;
    int32_t blurSamples;
    double aperture;
    double confidence;
    double variance;
    double sky[3];           /* get */
    int32_t isRenderCamera;  /* set: 0 changes nothing */
    int32_t isSpotLightView; /* get: both references are one spot light; SetObjectTransform leaves such a camera */
} ZeltoCameraBlock;

/* How the blocks of all three lights begin. `color` includes the light's multiplier; its values must not differ in
 * sign. */
#define ZELTO_LIGHT_FIELDS                                                                                             \
    int32_t size, version;                                                                                             \
    double color[3];                                                                                                   \
    double fadeDistance;                                                                                               \
    double fadePower;                                                                                                  \
    int32_t mediaAttenuation;                                                                                          \
    int32_t mediaInteraction;                                                                                          \
    int32_t shadowless

typedef struct ZeltoLightBlock {
    ZELTO_LIGHT_FIELDS;
} ZeltoLightBlock;

typedef struct ZeltoSpotLightBlock {
    ZELTO_LIGHT_FIELDS;
    double falloff;
    double radius;
    double pointAtDistance;
    double tightness;
} ZeltoSpotLightBlock;

typedef struct ZeltoAreaLightBlock {
    ZELTO_LIGHT_FIELDS;
    int32_t lights1, lights2; /* along each axis */
    int32_t adaptive;
    int32_t jitter;
    int32_t orient;
    int32_t circular;
} ZeltoAreaLightBlock;

enum { ZELTO_SPLINE_LINEAR = 1, ZELTO_SPLINE_QUADRATIC, ZELTO_SPLINE_CUBIC, ZELTO_SPLINE_GLYPH };
enum { ZELTO_SECTION_MARKED = 1, ZELTO_SECTION_ON_CURVE = 2 };

typedef struct ZeltoSectionNode {
    double x, y;
    int32_t flags; /* ZELTO_SECTION_... */
} ZeltoSectionNode;

/* Of all three sweeps. */
typedef struct ZeltoSweepBlock {
    int32_t size, version;
    int32_t type; /* get */
    int32_t splineType;
    int32_t divisions;
    int32_t rotationalDivisions;
    int32_t smoothing;
    int32_t nodeCount;
    double topZ, bottomZ; /* not of a rotational sweep */
    double bevelWidth;    /* these two: of a translational sweep */
    double smoothingAngle;
    int (*GetNode)(ZeltoObject object, int index, ZeltoSectionNode* node);
    int (*SupplyNode)(ZeltoObject object, int index, ZeltoSectionNode* node);
} ZeltoSweepBlock;

typedef struct ZeltoPatchPoint {
    double position[3];
    int32_t dependent; /* it stays midway between its two neighbours */
    int32_t neighbours[2];
} ZeltoPatchPoint;

typedef struct ZeltoSubPatch {
    int32_t points[4][4]; /* row by row */
} ZeltoSubPatch;

typedef struct ZeltoPatchBlock {
    int32_t size, version;
    int32_t uSteps, vSteps;
    double flatness;
    int32_t pointCount;
    int32_t subPatchCount;
    int (*GetPoint)(ZeltoObject object, int index, ZeltoPatchPoint* point);
    int (*GetSubPatch)(ZeltoObject object, int index, ZeltoSubPatch* subPatch);
    int (*SupplyPoint)(ZeltoObject object, int index, ZeltoPatchPoint* point); /* both, or none counts */
    int (*SupplySubPatch)(ZeltoObject object, int index, ZeltoSubPatch* subPatch);
} ZeltoPatchBlock;

typedef struct ZeltoHeightFieldBlock {
    int32_t size, version;
    double waterLevel; /* 0 to 1 */
    int32_t step;      /* the panes show every n-th pixel */
    int32_t smooth;
    int32_t load; /* set: reads `file` */
    char file[ZELTO_FILE_NAME_SIZE];
} ZeltoHeightFieldBlock;

/* Set takes the first that is given: `load`; SupplyCorners; SupplyTriangle with SupplyPoint. Seen from outside,
 * corners go clockwise. Supplied triangles are saved with the scene; loaded ones are read from `file` again. */
typedef struct ZeltoTriangleMeshBlock {
    int32_t size, version;
    double smoothingAngle;
    int32_t load; /* set: reads `file` */
    char file[ZELTO_LONG_NAME_SIZE];
    int32_t triangleCount;
    int32_t pointCount;
    int (*GetTriangle)(ZeltoObject object, int index, int32_t points[3]);
    int (*GetPoint)(ZeltoObject object, int index, double point[3]);
    int (*GetCorners)(ZeltoObject object, int index, double corners[9]);
    int (*SupplyTriangle)(ZeltoObject object, int index, int32_t points[3]); /* what these three answer is ignored */
    int (*SupplyPoint)(ZeltoObject object, int index, double point[3]);
    int (*SupplyCorners)(ZeltoObject object, int index, double corners[9]);
} ZeltoTriangleMeshBlock;

/* Get only. */
typedef struct ZeltoUserObjectBlock {
    int32_t size, version;
    char includeFile[ZELTO_LONG_NAME_SIZE];
    char definition[ZELTO_LONG_NAME_SIZE];
} ZeltoUserObjectBlock;

typedef struct ZeltoReferenceBlock {
    int32_t size, version;
    ZeltoObject target;        /* set: null leaves it */
    int32_t inheritsTransform; /* from 105 */
} ZeltoReferenceBlock;

enum { ZELTO_BLOB_SPHERE = 1, ZELTO_BLOB_CYLINDER = 2 };

typedef struct ZeltoBlobComponent {
    int32_t kind;
    double strength;
    double start[3]; /* a sphere's centre, a cylinder's first end */
    union {
        double sphereRadius;
        double end[3];
    };
    double cylinderRadius;
} ZeltoBlobComponent;

typedef struct ZeltoBlobBlock {
    int32_t size, version;
    double threshold;
    int32_t resolution;
    int32_t sturm;
    int32_t load; /* set: reads the components from `file` */
    char file[ZELTO_LONG_NAME_SIZE];
    int32_t componentCount;
    int (*GetComponent)(ZeltoObject object, int index, ZeltoBlobComponent* component);
    int (*SupplyComponent)(ZeltoObject object, int index, ZeltoBlobComponent* component);
} ZeltoBlobBlock;

typedef struct ZeltoTextBlock {
    int32_t size, version;
    double depth;
    double offset[2]; /* from one character to the next */
    char font[ZELTO_LONG_NAME_SIZE];
    char text[ZELTO_TEXT_SIZE];
} ZeltoTextBlock;

/* Get only; set rebuilds the wire. */
typedef struct ZeltoPluginObjectBlock {
    int32_t size, version;
    ZeltoHandle handle;
    struct ZeltoObjectTable* table;
} ZeltoPluginObjectBlock;

/* Filled and applied from version 106 on. */
typedef struct ZeltoMeshBlock {
    int32_t size, version;
    int32_t exportAsMesh2;
    int32_t usesUVMapping;
    /* The host's, for the list of materials that faces point into. A null name removes all. `*buffer` has
     * ZELTO_NAME_SIZE bytes; ZELTO_ERROR_END past the last. */
    int (*AddMaterial)(ZeltoObject mesh, const char* name);
    int (*RemoveMaterial)(ZeltoObject mesh, const char* name);
    int (*GetMaterial)(ZeltoObject mesh, int index, char** buffer);
    ZeltoMeshBuilderTable* builder; /* the caller's or null; get fills it as GetMeshBuilder does */
    int32_t editLevel;              /* of subdivision */
    int32_t renderLevel;
} ZeltoMeshBlock;

/* ==== 6. Materials ===============================================================================================
 * A material is a tree of nodes. Build one with CreateSceneObject(ZELTO_TYPE_MATERIAL), node by node from the top, give
 * the nodes their values with SetObjectInfo(ZELTO_SET_NODE), and hand it to the scene with CommitMaterialNodes. */

enum {
    ZELTO_NODE_ROOT = 0,
    ZELTO_NODE_STANDARD_TEXTURE = 1,
    ZELTO_NODE_TEXTURE_MAP_PATTERN = 2,
    ZELTO_NODE_MATERIAL_MAP = 3,
    ZELTO_NODE_LAYERED_TEXTURE = 4,
    ZELTO_NODE_TEXTURE_BLOCKS = 5,
    ZELTO_NODE_PIGMENT = 6,
    ZELTO_NODE_SOLID_COLOR = 7,
    ZELTO_NODE_COLOR_BLOCKS = 8,
    ZELTO_NODE_PIGMENT_BLOCKS = 9,
    ZELTO_NODE_NORMAL_BLOCKS = 10,
    ZELTO_NODE_COLOR_MAP_PATTERN = 11,
    ZELTO_NODE_PIGMENT_MAP_PATTERN = 12,
    ZELTO_NODE_NORMAL_MAP_PATTERN = 13,
    ZELTO_NODE_NORMAL_PATTERN = 14,
    ZELTO_NODE_IMAGE_MAP = 15,
    ZELTO_NODE_BUMP_MAP = 16,
    ZELTO_NODE_BUMP_SIZE = 17,
    ZELTO_NODE_NORMAL = 18,
    ZELTO_NODE_FINISH = 19,
    ZELTO_NODE_AMBIENT_COLOR = 20,
    ZELTO_NODE_REFLECTION_COLOR = 21,
    ZELTO_NODE_HALO = 22,
    ZELTO_NODE_WARP = 23,
    ZELTO_NODE_TRANSFORMATION = 24,
    ZELTO_NODE_NOISE_MODIFIERS = 25,
    ZELTO_NODE_BITMAP_MODIFIERS = 26,
    ZELTO_NODE_QUICK_COLOR = 27,
    ZELTO_NODE_MAP_ENTRY = 28,
    ZELTO_NODE_SLOPE_MAP = 29,
    ZELTO_NODE_COMMENT = 30,
    ZELTO_NODE_THUMBNAIL = 31,
    ZELTO_NODE_VEXTRAL_DEFINITION = 32,
    ZELTO_NODE_MATERIAL = 33,
    ZELTO_NODE_INTERIOR = 34,
    ZELTO_NODE_MEDIA = 35,
    ZELTO_NODE_DENSITY = 36,
    ZELTO_NODE_DENSITY_PATTERN = 37,
    ZELTO_NODE_DENSITY_BLOCKS = 38,
    ZELTO_NODE_DENSITY_MAP_PATTERN = 39,
    ZELTO_NODE_ABSORPTION_COLOR = 40,
    ZELTO_NODE_EMISSION_COLOR = 41,
    ZELTO_NODE_SCATTERING_COLOR = 42,
    ZELTO_NODE_DIRECT_CODE = 43,
    ZELTO_NODE_COLOR_MAP_IMAGE = 44,
    ZELTO_NODE_PIGMENT_MAP_IMAGE = 45,
    ZELTO_NODE_NORMAL_MAP_IMAGE = 46,
    ZELTO_NODE_TEXTURE_MAP_IMAGE = 47,
    ZELTO_NODE_COLOR_MAP_PIGMENT = 48,
    ZELTO_NODE_PIGMENT_MAP_PIGMENT = 49,
    ZELTO_NODE_NORMAL_MAP_PIGMENT = 50,
    ZELTO_NODE_TEXTURE_MAP_PIGMENT = 51,
    ZELTO_NODE_FADE_COLOR = 52
};
/* The `kind` of a node's ZeltoPluginParamRecord. */
#define ZELTO_RECORD_KIND(nodeKind) ((nodeKind) < ZELTO_NODE_DIRECT_CODE ? (nodeKind) : (nodeKind) + 1)

/* Which nodes go under which, in any order. There may be several of those with a star, and one of each other.
 *
 *   MATERIAL               a texture, INTERIOR, TRANSFORMATION
 *   A texture is a STANDARD_TEXTURE, LAYERED_TEXTURE, MATERIAL_MAP, TEXTURE_BLOCKS or TEXTURE_MAP_..., and in a
 *   MATERIAL or MATERIAL_MAP also a DIRECT_CODE.
 *
 *   STANDARD_TEXTURE       PIGMENT, NORMAL, FINISH, TRANSFORMATION, COMMENT
 *   LAYERED_TEXTURE        STANDARD_TEXTURE*, COMMENT
 *   MATERIAL_MAP           textures*, TRANSFORMATION, COMMENT
 *   TEXTURE_BLOCKS         a texture (no TEXTURE_MAP_IMAGE or ..._PIGMENT) for each kind of block; modifiers, COMMENT
 *   TEXTURE_MAP_...        MAP_ENTRY*, modifiers, COMMENT
 *
 *   Modifiers are NOISE_MODIFIERS, WARP* and TRANSFORMATION*.
 *
 *   PIGMENT                SOLID_COLOR, IMAGE_MAP, COLOR_BLOCKS, PIGMENT_BLOCKS, COLOR_MAP_... or PIGMENT_MAP_...;
 *                          QUICK_COLOR, modifiers
 *   NORMAL                 NORMAL_PATTERN, BUMP_MAP, NORMAL_BLOCKS or NORMAL_MAP_...; BUMP_SIZE, modifiers
 *   DENSITY                DENSITY_PATTERN, COLOR_MAP_PATTERN, DENSITY_BLOCKS or DENSITY_MAP_PATTERN; modifiers
 *   COLOR_BLOCKS           a SOLID_COLOR for each kind of block; other ..._BLOCKS a PIGMENT, NORMAL or DENSITY
 *   ..._MAP_...            MAP_ENTRY*, but a COLOR_MAP_... has its colors in the record
 *   ..._MAP_PIGMENT        also the PIGMENT that is the pattern
 *   MAP_ENTRY              a texture, or what a PIGMENT, NORMAL or DENSITY takes, after the map's kind
 *   NORMAL_PATTERN, NORMAL_MAP_PATTERN   SLOPE_MAP. The first one's type comes before it: BUMPS, as it begins, has none
 *   FINISH                 AMBIENT_COLOR, REFLECTION_COLOR
 *   INTERIOR               MEDIA*, FADE_COLOR
 *   MEDIA                  ABSORPTION_COLOR, EMISSION_COLOR, SCATTERING_COLOR, DENSITY* */

/* The argument of CreateSceneObject for a material item. */
typedef struct ZeltoNodeRequest {
    int32_t kind;               /* ZELTO_NODE_... */
    ZeltoObject parent;         /* an item that is not yet committed; null for the top level */
    char name[ZELTO_NAME_SIZE]; /* a material needs one; a name that is taken gets a number */
} ZeltoNodeRequest;

enum { ZELTO_MAX_COLOR_MAP_ENTRIES = 25, ZELTO_MAX_SLOPE_MAP_ENTRIES = 256, ZELTO_PALETTE_SIZE = 256 };
#define ZELTO_NO_PALETTE_ENTRY (-100.0)

typedef struct ZeltoColor {
    double red, green, blue, filter, transmit;
} ZeltoColor;

typedef struct ZeltoColorMapEntry {
    double position;
    ZeltoColor color;
} ZeltoColorMapEntry;

/* At least two entries, ascending from position 0 to position 1. Get counts also those that did not fit. */
typedef struct ZeltoColorMap {
    int32_t count;
    ZeltoColorMapEntry entries[ZELTO_MAX_COLOR_MAP_ENTRIES];
} ZeltoColorMap;

/* The values below bear POV-Ray's names. */

typedef struct ZeltoFinishParams {
    double ambient, diffuse, brilliance, phong, phongSize, specular, roughness;
    int32_t metallicOn;
    double metallicAmount;
    int32_t reflectionOn;
    double reflectionMaximum;
    int32_t iridescenceOn;
    double iridescenceAmount, iridescenceThickness;
    double iridescenceTurbulence[3];
    double crand;
    /* From 104. */
    double reflectionMinimum;
    int32_t conserveEnergy, fresnel;
    double reflectionFalloff, reflectionExponent, reflectionMetallic;
} ZeltoFinishParams;

typedef struct ZeltoInteriorParams {
    double ior;
    int32_t causticsOn;
    double caustics;
    int32_t fadeOn;
    double fadeDistance, fadePower;
    int32_t dispersionOn;
    double dispersion;
    int32_t dispersionSamples;
} ZeltoInteriorParams;

enum {
    ZELTO_SCATTERING_NONE,
    ZELTO_SCATTERING_ISOTROPIC,
    ZELTO_SCATTERING_MIE_HAZY,
    ZELTO_SCATTERING_MIE_MURKY,
    ZELTO_SCATTERING_RAYLEIGH,
    ZELTO_SCATTERING_HENYEY_GREENSTEIN
};

typedef struct ZeltoMediaParams {
    int32_t intervals, samplesMinimum, samplesMaximum;
    double confidence, variance, ratio;
    int32_t scatteringOn, scatteringType;
    double eccentricity;
    int32_t extinctionOn;
    double extinction;
} ZeltoMediaParams;

enum { ZELTO_HALO_ATTENUATING, ZELTO_HALO_EMITTING, ZELTO_HALO_GLOWING, ZELTO_HALO_DUST };
enum { ZELTO_DENSITY_CONSTANT, ZELTO_DENSITY_LINEAR, ZELTO_DENSITY_CUBIC, ZELTO_DENSITY_POLY };
enum { ZELTO_HALO_PLANAR, ZELTO_HALO_SPHERICAL, ZELTO_HALO_CYLINDRICAL, ZELTO_HALO_BOX };

/* Get only. */
typedef struct ZeltoHaloParams {
    int32_t haloType, densityFunction;
    double maxValue, exponent;
    int32_t mapping, dustType;
    double eccentricity, samples, aaLevel, aaThreshold, jitter;
    ZeltoColorMap colorMap;
} ZeltoHaloParams;

/* clang-format off */
enum {
    ZELTO_PATTERN_AGATE, ZELTO_PATTERN_BOZO, ZELTO_PATTERN_CRACKLE, ZELTO_PATTERN_GRADIENT, ZELTO_PATTERN_GRANITE,
    ZELTO_PATTERN_LEOPARD, ZELTO_PATTERN_FRACTAL, ZELTO_PATTERN_MARBLE, ZELTO_PATTERN_ONION, ZELTO_PATTERN_RADIAL,
    ZELTO_PATTERN_SPIRAL1, ZELTO_PATTERN_SPIRAL2, ZELTO_PATTERN_SPOTTED, ZELTO_PATTERN_WOOD, ZELTO_PATTERN_BUMPS,
    ZELTO_PATTERN_RIPPLES, ZELTO_PATTERN_DENTS, ZELTO_PATTERN_WAVES, ZELTO_PATTERN_WRINKLES, ZELTO_PATTERN_QUILTED,
    ZELTO_PATTERN_AVERAGE, ZELTO_PATTERN_BOXED, ZELTO_PATTERN_CYLINDRICAL, ZELTO_PATTERN_PLANAR,
    ZELTO_PATTERN_SPHERICAL, ZELTO_PATTERN_DENSITY_FILE, ZELTO_PATTERN_CELLS, ZELTO_PATTERN_FACETS, ZELTO_PATTERN_SLOPE
};
enum {
    ZELTO_IMAGE_GIF, ZELTO_IMAGE_TGA, ZELTO_IMAGE_IFF, ZELTO_IMAGE_PPM, ZELTO_IMAGE_PGM, ZELTO_IMAGE_PNG,
    ZELTO_IMAGE_SYS, ZELTO_IMAGE_JPEG
};
/* clang-format on */
enum { ZELTO_FRACTAL_MANDEL, ZELTO_FRACTAL_JULIA };
enum { ZELTO_CRACKLE_FORM, ZELTO_CRACKLE_METRIC, ZELTO_CRACKLE_OFFSET, ZELTO_CRACKLE_SOLID };

typedef struct ZeltoPatternParams {
    int32_t type;
    double agateTurb;
    double gradient[3];
    int32_t iterations;
    double control0, control1;
    int32_t arms;
    double bumpAmount;
    char df3File[ZELTO_FILE_NAME_SIZE];
    int32_t df3Interpolate;
    ZeltoColorMap colorMap; /* of the kinds that have one */
    /* From 104. */
    int32_t fractalKind;
    double juliaParam[3];
    int32_t magnet, exponent, exteriorType;
    double exteriorFactor;
    int32_t interiorType;
    double interiorFactor;
    int32_t crackleOption;
    double crackleForm[3];
    double crackleMetric, crackleOffset;
    double facetsCoords, facetsSize, facetsMetric;
    double slopeDirection[3];
    double slopeLow, slopeHigh;
    double altitude[3];
    double altitudeLow, altitudeHigh;
} ZeltoPatternParams;

enum { ZELTO_BLOCKS_CHECKER, ZELTO_BLOCKS_HEXAGON, ZELTO_BLOCKS_BRICK };

typedef struct ZeltoBlockPatternParams {
    int32_t blockType, brickSizeIsVector;
    double brickSize;
    double brickSizeVector[3];
    double mortar;
} ZeltoBlockPatternParams;

enum {
    ZELTO_MAP_PLANAR = 0,
    ZELTO_MAP_SPHERICAL = 1,
    ZELTO_MAP_CYLINDRICAL = 2,
    ZELTO_MAP_TOROIDAL = 5,
    ZELTO_MAP_PARAMETRIC = 8
};

typedef struct ZeltoBitmapParams {
    char fileName[ZELTO_FILE_NAME_SIZE];
    int32_t fileType, mapType, once, interpolateOn, interpolation, filterAllOn;
    double filterAll;
    int32_t filterCount;                /* get */
    double filters[ZELTO_PALETTE_SIZE]; /* by palette index; ZELTO_NO_PALETTE_ENTRY for none */
    int32_t transmitAllOn;
    double transmitAll;
    int32_t transmitCount; /* get */
    double transmits[ZELTO_PALETTE_SIZE];
    int32_t useIndex;
    ZeltoColorMap colorMap; /* of ZELTO_NODE_COLOR_MAP_IMAGE */
} ZeltoBitmapParams;

typedef struct ZeltoSlopeMapEntry {
    double value, height, slope;
} ZeltoSlopeMapEntry;

typedef struct ZeltoSlopeMapParams {
    int32_t count;
    ZeltoSlopeMapEntry entries[ZELTO_MAX_SLOPE_MAP_ENTRIES];
} ZeltoSlopeMapParams;

enum { ZELTO_WAVE_RAMP, ZELTO_WAVE_TRIANGLE, ZELTO_WAVE_SINE, ZELTO_WAVE_SCALLOP, ZELTO_WAVE_CUBIC, ZELTO_WAVE_POLY };

typedef struct ZeltoNoiseParams {
    int32_t turbulenceIsVector;
    double turbulence;
    double turbulenceVector[3];
    int32_t octaves;
    double omega, lambda, frequency, phase;
    int32_t waveType;
    double polyExponent;
} ZeltoNoiseParams;

enum { ZELTO_WARP_BLACK_HOLE, ZELTO_WARP_REPEAT, ZELTO_WARP_TURBULENCE };

typedef struct ZeltoWarpParams {
    int32_t warpType;
    double center[3]; /* these down to `inverse`: of a BLACK_HOLE */
    double radius, falloff, strength;
    double repeatVector[3], turbulenceVector[3];
    double inverse;                                /* 0 or 1 */
    double repeatDirection[3], offset[3], flip[3]; /* of a REPEAT */
    double warpTurbulence[3];                      /* this and the rest: of a TURBULENCE */
    int32_t octaves;
    double omega, lambda;
} ZeltoWarpParams;

typedef struct ZeltoTransformationParams {
    double scale[3], rotate[3], translate[3];
} ZeltoTransformationParams;

/* The values of a node, behind `node` of a ZeltoObjectInfo. The node's kind tells which member of the union counts. */
typedef struct ZeltoPluginParamRecord {
    int32_t size;
    int32_t version;    /* ZELTO_PARAM_VERSION */
    int32_t error;      /* the host's: ZELTO_OK, or why it refused a color map */
    int32_t kind;       /* get; see ZELTO_RECORD_KIND */
    int32_t childCount; /* get */
    union {
        int32_t mesh2;                            /* MATERIAL */
        ZeltoColor color;                         /* ..._COLOR */
        double value;                             /* MAP_ENTRY, BUMP_SIZE */
        ZeltoFinishParams finish;                 /* FINISH */
        ZeltoInteriorParams interior;             /* INTERIOR */
        ZeltoMediaParams media;                   /* MEDIA */
        ZeltoHaloParams halo;                     /* HALO */
        ZeltoPatternParams pattern;               /* ..._PATTERN; of COLOR_MAP_PIGMENT only its colorMap */
        ZeltoBlockPatternParams blocks;           /* ..._BLOCKS */
        ZeltoBitmapParams bitmap;                 /* IMAGE_MAP, BUMP_MAP, MATERIAL_MAP, ..._IMAGE */
        ZeltoSlopeMapParams slopeMap;             /* SLOPE_MAP */
        ZeltoNoiseParams noise;                   /* NOISE_MODIFIERS */
        ZeltoWarpParams warp;                     /* WARP */
        ZeltoTransformationParams transformation; /* TRANSFORMATION */
        char text[ZELTO_CODE_SIZE];               /* DIRECT_CODE; ZELTO_TEXT_SIZE of COMMENT, VEXTRAL_DEFINITION */
    };
} ZeltoPluginParamRecord;

/* ==== 7. Scene settings ========================================================================================== */

enum { ZELTO_FOG_CONSTANT = 1, ZELTO_FOG_GROUND = 2 };

typedef struct ZeltoFogRecord {
    int32_t size;
    int32_t version; /* ZELTO_FOG_VERSION */
    int32_t type;
    double distance;
    ZeltoColor color;
    double turbulence[3];
    double offset, altitude, turbulenceDepth;
    int32_t octaves;
    double omega, lambda;
    double up[3];
} ZeltoFogRecord;

enum { ZELTO_LAYER_LOCKED = 1, ZELTO_LAYER_VISIBLE = 2 };

typedef struct ZeltoLayerRecord {
    int32_t size;
    int32_t version; /* ZELTO_LAYER_VERSION */
    char name[ZELTO_LONG_NAME_SIZE];
    uint32_t color; /* 0x00RRGGBB; on set and add, 0 stands for the three that follow */
    int32_t red, green, blue;
    int32_t flags; /* ZELTO_LAYER_... */
    int32_t id;    /* what a ZeltoLayerList holds */
} ZeltoLayerRecord;

typedef struct ZeltoPhotonsBlock {
    int32_t size, version;
    int32_t on;
    double adcBailout;
    double spacing; /* 0: `count` is used */
    int32_t count;
    int32_t gatherMinimum, gatherMaximum;
    int32_t media;
    double mediaFactor;
    double jitter;
    int32_t maxTraceLevel;
    double autostop;
    double radius;
    double expandThresholds[2];
} ZeltoPhotonsBlock;

enum { ZELTO_RADIOSITY_ALWAYS_SAMPLE = 1, ZELTO_RADIOSITY_MEDIA = 2, ZELTO_RADIOSITY_NORMAL = 4 };

typedef struct ZeltoSceneSettingsRecord {
    int32_t size;
    int32_t version; /* ZELTO_SCENE_SETTINGS_VERSION */
    double background[3];
    double ambientLight[3];
    double adcBailout;
    double assumedGamma;
    double iridWavelength[3];
    int32_t maxIntersections, maxTraceLevel, numberOfWaves;
    double radiosityBrightness;
    int32_t radiosityCount;
    int32_t zero[2];
    double radiosityErrorBound, radiosityGrayThreshold, radiosityLowErrorFactor, radiosityMinimumReuse;
    int32_t radiosityNearestCount, radiosityRecursionLimit;
    int32_t hfGray16;
    int32_t hasGlobalMedia;
    char globalMedia[ZELTO_NAME_SIZE];
    const char* includes; /* these two: get points at texts that stay good; on set, null leaves them */
    const char* comment;
    int32_t wireDensity; /* 1 to 100; set from 101 */
    int32_t radiosityOn;
    double radiosityAdcBailout, radiosityMaxSample, radiosityPretraceStart, radiosityPretraceEnd;
    int32_t radiosityFlags;
    ZeltoPhotonsBlock* photons; /* from 104: the caller's, or null */

    int32_t fogCount;
    /* The host's; ZELTO_ERROR_RANGE past the last. */
    int (*GetSceneFog)(int index, ZeltoFogRecord* fog);
    /* The caller's, or null to leave the fogs: set replaces them by those for which this answers ZELTO_OK. */
    int (*SupplyFog)(struct ZeltoSceneSettingsRecord* settings, int index, ZeltoFogRecord* fog);

    int32_t layerCount; /* get */
    /* The host's. To set a layer, the record must hold its id. A new one gets the lowest id that is free. */
    int (*GetSceneLayer)(int index, ZeltoLayerRecord* layer);
    int (*SetSceneLayer)(int index, ZeltoLayerRecord* layer);
    int (*AddSceneLayer)(ZeltoLayerRecord* layer, int* index);
} ZeltoSceneSettingsRecord;

/* All of it is the host's to fill. */
typedef struct ZeltoRenderSettings {
    int32_t version;
    int32_t one[2]; /* 1 and 1 */
    int32_t antialiasing;
    double antialiasThreshold;
    int32_t continueTrace;
    int32_t display;
    int32_t useCameraAspect;
    int32_t width, height;
    int32_t povVersion; /* in tenths */
    int32_t mosaic, mosaicBegin, mosaicEnd;
    int32_t radiosity;
    double jitterAmount;
    int32_t jitterRays;
    int32_t samplingMethod;
    char outputType[ZELTO_OUTPUT_TYPE_SIZE];
    int32_t samplingDepth;
    int32_t outputAlpha;
    char includeFile[ZELTO_FILE_NAME_SIZE];
    char outputFolder[ZELTO_FILE_NAME_SIZE];
    char povExecutable[ZELTO_FILE_NAME_SIZE];
} ZeltoRenderSettings;

/* ==== 8. Panes =================================================================================================== */

enum { ZELTO_PANE_COUNT = 4 };
enum { ZELTO_VIEW_TOP, ZELTO_VIEW_FRONT, ZELTO_VIEW_SIDE, ZELTO_VIEW_CAMERA, ZELTO_VIEW_UV };

enum {
    ZELTO_PANE_MAXIMIZED = 0x1,
    ZELTO_PANE_DISABLED = 0x2,
    ZELTO_PANE_GRID = 0x4,
    ZELTO_PANE_BACKDROP = 0x10, /* it holds a rendered picture */
    ZELTO_PANE_OPENGL = 0x10000 /* always */
};

enum {
    ZELTO_SHADING_SOLID = 1,
    ZELTO_SHADING_WIREFRAME,
    ZELTO_SHADING_HIDDEN_LINE,
    ZELTO_SHADING_SMOOTH_WIREFRAME,
    ZELTO_SHADING_TEXTURED,
    ZELTO_SHADING_POINTS
};

enum {
    ZELTO_SNAP_SCALE = 0x1,
    ZELTO_SNAP_ROTATION = 0x2,
    ZELTO_SNAP_MOVE = 0x4,
    ZELTO_SNAP_ONE_AXIS = 0x8, /* keeps only the largest coordinate */
    ZELTO_SNAP_ALWAYS = 0x100  /* also while snapping is off */
};

enum { ZELTO_DRAWING_FUNCTION_COUNT = 6 };

/* A pane, as the host fills it in. Pixels count from its top left corner. */
typedef struct ZeltoViewInfo {
    int32_t version; /* ZELTO_VIEW_INFO_VERSION */
    int32_t x, y;    /* its place among the panes */
    int32_t width, height;
    int32_t viewType; /* ZELTO_VIEW_... */
    int32_t flags;    /* ZELTO_PANE_... */
    /* What a flat pane shows, as scene files store it: its top left corner, with the opposite sign for y and z, and its
       width along the axis that runs to the right. The height follows from the pane's shape. */
    double origin[3];
    double extent[3];
    ZeltoObject camera; /* of ZELTO_VIEW_CAMERA */
    ZeltoWindow window;
    int32_t viewWidth, viewHeight; /* of the window that holds all panes */
    ZeltoPane pane;                /* the first argument of the entries below */
    /* All answer ZELTO_ERROR_NOT_AVAILABLE: draw with OpenGL. */
    int (*Drawing[ZELTO_DRAWING_FUNCTION_COUNT])(ZeltoPane pane);
    int (*ScreenToWorld)(ZeltoPane pane, int x, int y, double world[3]);
    /* ZELTO_ERROR_NOT_VISIBLE for a point that the pane cannot show. */
    int (*WorldToScreen)(ZeltoPane pane, const double world[3], int screen[2]);
    /* Tells the pane which object is being changed; null for none. */
    int (*SetPaneObject)(ZeltoPane pane, ZeltoObject object);
    int32_t drawSwitch;
    int32_t shading; /* ZELTO_SHADING_... */
    /* While the pane is being drawn. `color` is 0x00RRGGBB. */
    int (*DrawText)(ZeltoPane pane, const char* text, int color, const double world[3]);
    /* In place; `flags` are ZELTO_SNAP_.... */
    int (*SnapPoint)(ZeltoPane pane, double point[3], int flags);
} ZeltoViewInfo;

/* The flags of RedrawViews. */
enum {
    ZELTO_REDRAW_MATRICES = 0x1,
    ZELTO_REDRAW_SUSPEND = 0x2, /* nothing follows any change until a call without this flag; calls don't nest */
    ZELTO_REDRAW_TREES = 0x4,
    ZELTO_REDRAW_ALL = 0x20
};

/* `flags` of a ZeltoScreenArea: one operation and, for a new strip, one side. */
enum {
    ZELTO_AREA_LEFT = 1,
    ZELTO_AREA_RIGHT = 2,
    ZELTO_AREA_TOP = 3,
    ZELTO_AREA_BOTTOM = 4,
    ZELTO_AREA_SIDE_MASK = 0x7,
    ZELTO_AREA_RESERVE = 0x1000, /* a new strip while `*handle` is null; answers `rect` */
    ZELTO_AREA_QUERY = 0x2000,   /* answers `window`, `rect`, `size` and the side */
    ZELTO_AREA_RELEASE = 0x3000,
    ZELTO_AREA_OPERATION_MASK = 0xF000
};

/* A strip beside the panes, for a window of the plugin's. */
typedef struct ZeltoScreenArea {
    int32_t version; /* ZELTO_SCREEN_AREA_VERSION */
    int32_t flags;
    int32_t size;       /* its width or height in pixels */
    void** handle;      /* the address of the caller's variable for the strip's handle */
    ZeltoWindow window; /* the parent for the plugin's window, in which `rect` lies */
    ZeltoRect rect;
} ZeltoScreenArea;

/* ==== 9. Services ================================================================================================ */

/* The ids of GetSystemValue and SetSystemValue. Only those marked with * can be set. */
enum {
    ZELTO_VALUE_BUILD = 3,
    ZELTO_VALUE_SPHERE_RESOLUTION = 4, /* * these seven, of the wires: an even number from 8 on */
    ZELTO_VALUE_CYLINDER_RESOLUTION = 5,
    ZELTO_VALUE_CONE_RESOLUTION = 6,
    ZELTO_VALUE_TORUS_RESOLUTION = 7,
    ZELTO_VALUE_LIGHT_RESOLUTION = 8,
    ZELTO_VALUE_DISC_RESOLUTION = 9,
    ZELTO_VALUE_SUPERQUADRIC_RESOLUTION = 10,
    ZELTO_VALUE_MAIN_WINDOW = 100,     /* a ZeltoWindow */
    ZELTO_VALUE_VIEW_WINDOW = 101,     /* the ZeltoWindow that holds the panes */
    ZELTO_VALUE_INSTANCE = 102,        /* what dlopen answers for the program itself */
    ZELTO_VALUE_THREAD_ID = 103,       /* of the GUI thread, as gettid answers */
    ZELTO_VALUE_THREAD = 104,          /* its pthread_t */
    ZELTO_VALUE_MODE = 105,            /* * a ZELTO_GESTURE_...; for EDIT plus a ZELTO_MOUSE_... << 16 */
    ZELTO_VALUE_PLUGIN_FOLDER = 110,   /* a const char* that ends in "Plugins/" */
    ZELTO_VALUE_GROUPING_ADVICE = 111, /* * a switch */
    ZELTO_VALUE_KINEMATICS = 0x500001, /* * a switch: inverse kinematics */
    ZELTO_VALUE_LOCAL_AXES = 0x500002, /* * 0 never, 1 of the selected object, 2 and its members (get only), 3 all */
    ZELTO_VALUE_MATERIAL_PROXIES = 0x500003, /* * a switch */
    ZELTO_VALUE_SHOW_NORMALS = 0x510001      /* * a switch */
};

enum {
    ZELTO_GESTURE_NONE = 0,
    ZELTO_GESTURE_RENDER_REGION = 1,
    ZELTO_GESTURE_SELECT = 2,
    ZELTO_GESTURE_PAN = 4,
    ZELTO_GESTURE_ZOOM = 5,
    ZELTO_GESTURE_ZOOM_TO_RECTANGLE = 6,
    ZELTO_GESTURE_TRACK = 7,
    ZELTO_GESTURE_SECOND_SELECT = 8,
    ZELTO_GESTURE_DOLLY = 9,
    ZELTO_GESTURE_EDIT = 11
};

enum {
    ZELTO_MOUSE_EDIT = 10,
    ZELTO_MOUSE_MOVE = 11,
    ZELTO_MOUSE_UNIFORM_SCALE = 13,
    ZELTO_MOUSE_SCALE = 16,
    ZELTO_MOUSE_ROTATE = 19
};

/* The types of NotifyHost. */
enum { ZELTO_NOTIFY_MODIFIED = 1, ZELTO_NOTIFY_PAGES = 2, ZELTO_NOTIFY_MATERIALS = 3, ZELTO_NOTIFY_REDRAW = 4 };

/* Kinds of file, each with its folder and search path. A files interface adds one. */
enum {
    ZELTO_FILE_SCENE = 1,
    ZELTO_FILE_IMAGE_MAP = 4,
    ZELTO_FILE_BUMP_MAP = 5,
    ZELTO_FILE_HEIGHT_FIELD = 6,
    ZELTO_FILE_USER_OBJECT = 7,
    ZELTO_FILE_TRIANGLE_MESH = 8,
    ZELTO_FILE_BLOB = 9,
    ZELTO_FILE_BACKDROP = 11,
    ZELTO_FILE_FONT = 12,
    ZELTO_FILE_INCLUDE = 13,
    ZELTO_FILE_OBJECT = 14,
    ZELTO_FILE_MATERIALS = 15,
    ZELTO_FILE_DENSITY = 17
};

/* The flags of PromptForFile. */
enum {
    ZELTO_PROMPT_SAVE = 0x1,
    ZELTO_PROMPT_FILE_MUST_EXIST = 0x2,
    ZELTO_PROMPT_ASK_OVERWRITE = 0x4,
    ZELTO_PROMPT_PATH_MUST_EXIST = 0x8,
    ZELTO_PROMPT_HIDE_READ_ONLY = 0x10
};

typedef struct ZeltoDecomposedMatrix {
    double scale[3];
    double shear[3];    /* xy, xz, yz */
    double rotation[3]; /* as a ZeltoObjectTransform takes it */
    double translation[3];
} ZeltoDecomposedMatrix;

enum {
    ZELTO_PROGRESS_OPEN = 1, /* with `text`, and `value` as the total; fills `handle` */
    ZELTO_PROGRESS_RESET = 2,
    ZELTO_PROGRESS_SET = 3,
    ZELTO_PROGRESS_GET = 4,
    ZELTO_PROGRESS_CLOSE = 5
};

/* A progress bar in the status bar. */
typedef struct ZeltoProgressRecord {
    int32_t version; /* ZELTO_PROGRESS_VERSION */
    int32_t operation;
    void* handle;
    int32_t value;
    const char* text;
} ZeltoProgressRecord;

/* A step on the undo stack. The plugin keeps it, with whatever it puts behind it, until ZELTO_UNDO_RELEASE. */
typedef struct ZeltoPluginUndoRecord {
    int32_t version;                 /* ZELTO_UNDO_VERSION */
    uint8_t id[ZELTO_ID_SIZE];       /* of the scene interface whose Undo is called */
    char text[ZELTO_UNDO_TEXT_SIZE]; /* follows "Undo " in the menu */
} ZeltoPluginUndoRecord;

enum { ZELTO_UNDO_APPLY = 1, ZELTO_UNDO_RELEASE = 2 };
/* What Undo answers. */
enum {
    ZELTO_REFRESH_MATRICES = 0x1,
    ZELTO_REFRESH_PANES = 0x8,
    ZELTO_REFRESH_PAGES = 0x10,
    ZELTO_REFRESH_TREES = 0x20
};

/* ==== 10. The scene table ======================================================================================== */

/* Below version 202 of the table, PASTED and MERGED arrive as OPENED, and PASTING, MERGING and NAME_TAKEN not at all.
 * From 204 on, OPENED and those five go to OnEventEx. */
enum {
    ZELTO_EVENT_REMOVING = 1, /* an object or a texture link is about to leave the scene */
    ZELTO_EVENT_SELECTED = 2, /* with null: nothing is */
    ZELTO_EVENT_ADDED = 3,    /* an object or a texture link */
    ZELTO_EVENT_TRANSFORMED = 4,
    ZELTO_EVENT_PATH = 5, /* `scenePath` has changed */
    ZELTO_EVENT_OPENED = 6,
    ZELTO_EVENT_STARTED = 7, /* from now on the window stands */
    ZELTO_EVENT_CLOSING = 8, /* end your threads; their calls answer ZELTO_ERROR_NOT_NOW */
    ZELTO_EVENT_LAYOUT = 9,  /* of the panes */
    ZELTO_EVENT_MODIFIED = 10,
    ZELTO_EVENT_RENAMED = 11,
    ZELTO_EVENT_MATERIAL = 12, /* with the material item that changed; with null: any may have */
    ZELTO_EVENT_PASTING = 13,
    ZELTO_EVENT_PASTED = 14,
    ZELTO_EVENT_MERGING = 15,
    ZELTO_EVENT_MERGED = 16,
    ZELTO_EVENT_NAME_TAKEN = 17 /* an object that was read got another name; the extras are the old and the new one */
};

/* The phases of an export, in their order. Those in pairs come once for each camera, light, material and object. */
enum {
    ZELTO_PHASE_INI_START = 106,
    ZELTO_PHASE_INI_END = 107,
    ZELTO_PHASE_HEADER = 110,
    ZELTO_PHASE_GLOBAL_SETTINGS = 113,
    ZELTO_PHASE_BEFORE_CAMERA = 30,
    ZELTO_PHASE_AFTER_CAMERA = 31,
    ZELTO_PHASE_CAMERAS_END = 114,
    ZELTO_PHASE_LIGHTS_START = 115,
    ZELTO_PHASE_BEFORE_LIGHT = 32,
    ZELTO_PHASE_AFTER_LIGHT = 33,
    ZELTO_PHASE_LIGHTS_END = 116,
    ZELTO_PHASE_MATERIALS_START = 117,
    ZELTO_PHASE_BEFORE_MATERIAL = 34,
    ZELTO_PHASE_AFTER_MATERIAL = 35,
    ZELTO_PHASE_MATERIALS_END = 118, /* what is printed here goes into the scene file */
    ZELTO_PHASE_DECLARATIONS_START = 119,
    ZELTO_PHASE_DECLARATIONS_END = 120,
    ZELTO_PHASE_OBJECTS_START = 121,
    ZELTO_PHASE_BEFORE_OBJECT = 36,
    ZELTO_PHASE_AFTER_OBJECT = 37,
    ZELTO_PHASE_OBJECTS_END = 122,
    ZELTO_PHASE_END = 112
};

/* What QueryCursor answers. */
enum {
    ZELTO_CURSOR_DEFAULT = 1,
    ZELTO_CURSOR_CUSTOM = 2,   /* `*cursor` is a QCursor* */
    ZELTO_CURSOR_STANDARD = 3, /* `*cursor` is a Qt::CursorShape plus 1, up to ZELTO_LAST_STANDARD_CURSOR */
    ZELTO_CURSOR_TAKEN = 4,    /* as CUSTOM, and the pane leaves this mouse event to the plugin */
    ZELTO_LAST_STANDARD_CURSOR = 21
};

/* A plugin's access to the program. Creating, deleting, duplicating, grouping and bounding can be undone by the user;
 * for all else push a record of your own. Whatever changes the scene marks it as modified. */
typedef struct ZeltoSceneTable {
    int32_t size;
    int32_t version;
    uint8_t id[ZELTO_ID_SIZE];
    char scenePath[ZELTO_FILE_NAME_SIZE]; /* the host's, as of the last ZELTO_EVENT_PATH */

    /* ---- The host's. An answer through a pointer is null after a failure. */

    /* An object or a texture link; null selects nothing. Behind a dialog it answers ZELTO_ERROR_NOT_NOW. */
    int (*SelectSceneObject)(ZeltoObject object);
    /* Null when nothing is selected. */
    int (*GetSelectedSceneObject)(ZeltoObject* object);
    /* The object of that name, else the camera, else the material item. */
    int (*FindSceneObject)(const char* name, ZeltoObject* object);
    /* `argument` is for a MATERIAL a ZeltoNodeRequest*, for a USER_OBJECT the name of its description file, for a
     * BLOB that or null, for a REFERENCE its target, for a PLUGIN_OBJECT the id of its object interface, and otherwise
     * null. Patches and meshes begin empty. After a time-out the object is still made. */
    int (*CreateSceneObject)(int type, const void* argument, ZeltoObject* object);
    /* An object, a camera, or a material item that nothing uses. */
    int (*DeleteSceneObject)(ZeltoObject object);
    /* The copy stands at the top level. What cannot be copied, such as a bounding box, gives null. */
    int (*DuplicateSceneObject)(ZeltoObject object, ZeltoObject* copy);
    /* `flags` are ZELTO_SET_.... */
    int (*SetObjectTransform)(ZeltoObject object, ZeltoObjectTransform* transform, int flags);
    int (*GetObjectTransform)(ZeltoObject object, ZeltoObjectTransform* transform);
    /* Applies the parts that the ZELTO_SET_... in `flags` name. */
    int (*SetObjectInfo)(ZeltoObject object, ZeltoObjectInfo* info, int flags);
    int (*GetObjectInfo)(ZeltoObject object, ZeltoObjectInfo* info);
    /* Into and out of a group or a CSG object. With `keepPlace` the object stays where it is in the world. */
    int (*AddToGroup)(ZeltoObject group, ZeltoObject object, int keepPlace);
    int (*RemoveFromGroup)(ZeltoObject group, ZeltoObject object, int keepPlace);
    /* `scope` is a ZELTO_SCOPE_..., or a group or material item for its children; any other object lists itself. */
    int (*CreateIterator)(ZeltoObject scope, ZeltoIterator* iterator);
    /* The element at `index`, from 0; ZELTO_ERROR_END past the last. */
    int (*IteratorNext)(ZeltoIterator iterator, int index, ZeltoObject* object);
    int (*FreeIterator)(ZeltoIterator iterator);
    /* Starts a render, as F9 does, or only writes its files. Null stands for the scene's own name. Answers
     * ZELTO_ERROR_NOT_STARTED, _BUSY or _EXPORT. Another thread gets ZELTO_OK after four seconds at the latest, and the
     * work is still done. */
    int (*RenderScene)(const char* fileName);
    int (*ExportScene)(const char* fileName);
    /* Merges a file of ZELTO_FILE_SCENE, _OBJECT or _MATERIALS, which is looked for along its search path. */
    int (*LoadFile)(int fileKind, const char* fileName);
    /* Suspends updates, or resumes them and redraws; `flags` are ZELTO_REDRAW_.... */
    int (*RedrawViews)(int flags);
    /* Lets the window catch up during long work; ZELTO_ERROR_IDLE when it had nothing to do. */
    int (*RunIdle)(void);
    /* `id` is a ZELTO_VALUE_.... */
    int (*GetSystemValue)(int id, intptr_t* value);
    int (*SetSystemValue)(int id, intptr_t value);
    /* `type` is a ZELTO_NOTIFY_.... */
    int (*NotifyHost)(int type, intptr_t value);
    /* `pane` counts from 0. Set takes `viewType`, `camera`, `origin` and `extent`. */
    int (*GetViewInfo)(int pane, ZeltoViewInfo* view);
    int (*SetViewInfo)(int pane, ZeltoViewInfo* view);
    /* A picture behind a pane, for plugins that render. A pixel is three bytes: red, green, blue. */
    int (*ClearPaneBackdrop)(int pane);
    int (*CreatePaneBackdrop)(int pane, int width, int height);
    int (*PutBackdropLine)(int pane, int line, int count, const uint8_t* pixels);
    int (*PutBackdropPixel)(int pane, int x, int y, const uint8_t* pixel);
    /* Has the pane drawn again. */
    int (*InvalidatePane)(int pane);
    /* Set gives the object constraints when it has none. */
    int (*SetObjectConstraints)(ZeltoObject object, ZeltoObjectConstraints* constraints);
    int (*GetObjectConstraints)(ZeltoObject object, ZeltoObjectConstraints* constraints);
    /* Moves the material items that CreateSceneObject made into the scene's materials. Their handles stay good. */
    int (*CommitMaterialNodes)(void);
    /* To change one value: get, change, set. */
    int (*GetSceneSettings)(ZeltoSceneSettingsRecord* settings);
    int (*SetSceneSettings)(ZeltoSceneSettingsRecord* settings);
    /* `which` is 0 or 1; both give the same. */
    int (*GetRenderSettings)(int which, ZeltoRenderSettings* settings);
    /* `flags` are ZELTO_UPDATE_.... */
    int (*UpdateSceneObject)(ZeltoObject object, int flags);
    /* Puts a step of the plugin's on the undo stack. */
    int (*PushUndoRecord)(ZeltoPluginUndoRecord* record);
    /* The loaded plugins and their tables, by position from 0 or by id. */
    int (*GetPluginInfo)(int plugin, ZeltoPluginInfo** info);
    int (*GetPluginTable)(int plugin, int interfaceIndex, void** table);
    int (*FindPluginTable)(const void* id, void** table);
    /* Asks the user, starting from the name in `path`, which has ZELTO_PATH_SIZE bytes. `flags`: ZELTO_PROMPT_.... */
    int (*PromptForFile)(int fileKind, char* path, int flags);
    /* Replaces the name in `path`, which has ZELTO_PATH_SIZE bytes, by what the kind's search path leads to. */
    int (*ResolveFile)(int fileKind, char* path);
    /* Fills the table for the object's mesh. What is written through it is the object's at the next
     * UpdateSceneObject. Versions below 300 are taken. */
    int (*GetMeshBuilder)(ZeltoObject object, ZeltoMeshBuilderTable* builder);
    /* `matrix` is 16 doubles, row by row, with the translation in the last row. */
    int (*DecomposeMatrix)(const double* matrix, ZeltoDecomposedMatrix* parts);
    /* Reserves, queries or releases a strip. */
    int (*ReserveScreenArea)(ZeltoScreenArea* area);
    /* Starts the edit mode of the controller interface with that id, on the selected object; null ends it. */
    int (*ActivateController)(const void* id);
    /* Turns `text`, which has ZELTO_NAME_SIZE bytes, into an identifier for POV-Ray. */
    int (*MakeIdentifier)(char* text);
    /* Opens, moves, reads or closes a progress bar. */
    int (*ProgressControl)(ZeltoProgressRecord* progress);
    /* Lets the user choose a material; `name` has ZELTO_NAME_SIZE bytes. ZELTO_ERROR_END when they cancel. */
    int (*PickMaterial)(char* name);

    /* ---- The plugin's. Where nothing is said of the answer, give 0. */

    /* Hears a ZELTO_EVENT_...; `object` may be null. */
    int (*OnEvent)(ZeltoObject object, int event);
    /* May print at each ZELTO_PHASE_... that has no object; below version 103 at all of them. */
    int (*WritePov)(ZeltoFile file, int phase, ZeltoPrintFunction print);
    /* From 103: the same at the phases that have one. ZELTO_SKIP_OBJECT, before an object, leaves it out. */
    int (*WritePovObject)(ZeltoFile file, ZeltoObject object, int phase, ZeltoPrintFunction print);
    /* How many bytes the plugin keeps with the scene (null) or with an object that is saved alone; 0 for none. */
    int (*DataSize)(ZeltoObject object);
    /* Writes exactly so many. */
    int (*SaveData)(ZeltoObject object, ZeltoWriteFunction write, ZeltoStream stream);
    /* Reads them again, all of them. */
    int (*LoadData)(int length, ZeltoReadFunction read, ZeltoStream stream);
    /* Once for each frame of a pane, before the scene is drawn; `code` is 0. */
    int (*OnPane)(int code, ZeltoViewInfo* view);
    /* Asked at mouse events in a pane, with a ZELTO_MOUSE_...; answers a ZELTO_CURSOR_.... */
    int (*QueryCursor)(int mouseMode, intptr_t* cursor);
    /* ZELTO_UNDO_APPLY: takes the step back and answers ZELTO_REFRESH_... bits. ZELTO_UNDO_RELEASE: frees it. */
    int (*Undo)(int code, ZeltoPluginUndoRecord* record);
    /* From 204: see the events. */
    int (*OnEventEx)(ZeltoObject object, int event, const char* first, const char* second);
    /* Draws into a pane with OpenGL, in world coordinates, after the scene. The pane restores its own state. */
    int (*DrawPane)(ZeltoViewInfo* view);
} ZeltoSceneTable;

/* ==== 11. The object table ======================================================================================= */

/* `flags` of the table: what objects of the kind can do. */
enum {
    ZELTO_OBJECT_MATERIAL = 0x1,
    ZELTO_OBJECT_TRANSFORM = 0x2,
    ZELTO_OBJECT_IN_GROUP = 0x4,
    ZELTO_OBJECT_IN_CSG = 0x8,
    ZELTO_OBJECT_REFERABLE = 0x10,
    ZELTO_OBJECT_COPYABLE = 0x20,    /* not used: each is copied, unless PluginObjectCreate gives no handle */
    ZELTO_OBJECT_ATTRIBUTES = 0x200, /* the page of material, color, layers and switches */
    ZELTO_OBJECT_HIDDEN = 0x400,     /* the kind gets no button and no menu item */
    ZELTO_OBJECT_MATERIAL_LIST = 0x800,
    ZELTO_OBJECT_PLAIN_ATTRIBUTES = 0x1000, /* that page without the material */
    ZELTO_OBJECT_PHOTONS = 0x2000,
    ZELTO_OBJECT_LOADING = 0x10000000 /* the host's: set while an object is read from a file */
};

/* What PluginObjectWireSize writes into both counts, in place of true ones, to choose another protocol. */
#define ZELTO_WIRE_LINES ((int)0x8FFFFFFF) /* PluginObjectBuildLines */
#define ZELTO_WIRE_MESH ((int)0x8FFFFFFE)  /* PluginObjectBuildMesh, with the Mesh... entries */
#define ZELTO_WIRE_QUADS ((int)0x8FFFFFFD) /* PluginObjectBuildMesh, with AddTriangle and AddQuad */

typedef struct ZeltoLine {
    double from[3], to[3];
} ZeltoLine;

/* Answers the vertex's index; the number of vertices once all are set. */
typedef int (*ZeltoAddVertexFunction)(ZeltoObject object, double x, double y, double z);
/* Answers 0; 1 once all are set. */
typedef int (*ZeltoAddEdgeFunction)(ZeltoObject object, int from, int to);
/* Equal points are shared. */
typedef int (*ZeltoAddLineFunction)(ZeltoObject object, const ZeltoLine* line);

/* The codes of PluginObjectMessage. The last three come before each WritePovObject, with 0 for "no". */
enum {
    ZELTO_MESSAGE_EXPORT_BEGINS = -9,
    ZELTO_MESSAGE_HAS_PARENT = -2,   /* 1: write "#declare <identifier> =" first; the group places it by that name */
    ZELTO_MESSAGE_HAS_MATERIAL = -3, /* 2 */
    ZELTO_MESSAGE_HAS_BOUND = -5     /* 4 */
};

/* What WritePovObject answers when it has left its statement open. */
enum { ZELTO_STATEMENT_OPEN = 1 };
/* The codes of PluginObjectNotify. */
enum { ZELTO_OBJECT_SELECTED = 1, ZELTO_OBJECT_DESELECTED = 2 };

enum { ZELTO_ROW_FIELD = 1, ZELTO_ROW_LABEL, ZELTO_ROW_BUTTON, ZELTO_ROW_CHECK_BOX };

/* One row of a page. A page is an array of them, up to one whose caption is null. */
typedef struct ZeltoControlRow {
    int32_t id; /* the plugin's own number for the control */
    const char* caption;
    int32_t kind; /* ZELTO_ROW_...; GetControlInfo tells what a field is */
} ZeltoControlRow;

enum { ZELTO_CONTROL_NUMBER = 1, ZELTO_CONTROL_SLIDER = 2, ZELTO_CONTROL_SLIDER_FIELD = 3 };

typedef struct ZeltoNumberInfo {
    double value, minimum, maximum;
    int32_t decimals;
    double pageStep;
    int32_t clamp;
} ZeltoNumberInfo;

/* Its positions run from 0 to `maximum`; the plugin hears position + offset. */
typedef struct ZeltoSliderInfo {
    int32_t position;
    int32_t offset;
    int32_t maximum;
    int32_t firstTickStart, firstTickSpacing;
    int32_t secondTickStart, secondTickSpacing;
} ZeltoSliderInfo;

/* A number beside a slider. */
typedef struct ZeltoSliderFieldInfo {
    double value, minimum, maximum;
    int32_t decimals;
    double pageStep;
    double firstBandPosition, firstBandWidth;
    double secondBandPosition, secondBandWidth;
} ZeltoSliderFieldInfo;

typedef struct ZeltoControlInfo {
    int32_t version; /* ZELTO_CONTROL_INFO_VERSION */
    int32_t kind;    /* ZELTO_CONTROL_... */
    union {
        ZeltoNumberInfo number;
        ZeltoSliderInfo slider;
        ZeltoSliderFieldInfo sliderField;
    };
} ZeltoControlInfo;

/* What a plugin answers to a change on its page. */
enum {
    ZELTO_CHANGED_SHAPE = 0x1,      /* the wire is built again */
    ZELTO_CHANGED_PAGES = 0x4,      /* the browser and the pages are refreshed */
    ZELTO_CHANGED_LOOK = 0x8,       /* the object is redrawn */
    ZELTO_CHANGED_MODIFIED = 0x10,  /* the scene is marked as modified */
    ZELTO_CHANGED_ALL_WIRES = 0x20, /* every object's wire is built again */
    ZELTO_CHANGED_CAMERAS = 0x40,   /* the camera panes are redrawn */
    ZELTO_CHANGED_CONTROLS = 0x100, /* GetControlInfo is asked again for every field */
    ZELTO_CHANGED_PANES = 0x200,    /* all panes are redrawn */
    ZELTO_CHANGED_COMMAND = 0x800,  /* part of each ZELTO_COMMAND_... */
    ZELTO_CHANGED_NAME = 0x1000,    /* the lists show its name anew; only without the other bits of the mask */
    ZELTO_CHANGED_NAME_MASK = 0x7000,
    ZELTO_CHANGED_TRANSFORM = 0x8000 /* with MODIFIED: the matrices follow, and ZELTO_EVENT_TRANSFORMED is sent */
};

/* Answers that ask for more than their lowest bits do. */
enum {
    ZELTO_COMMAND_LOCAL_COORDINATES = 0x801, /* switches them on or off */
    ZELTO_COMMAND_NOTHING = 0x802,
    ZELTO_COMMAND_ALL_COLORS = 0x803, /* the colors in the panes are worked out again */
    ZELTO_COMMAND_COLOR = 0x804       /* the object's color, wire and pages */
};

/* The messages of PageHook. */
enum {
    ZELTO_PAGE_CLICKED = 1,   /* a button or a check box; answer ZELTO_CHANGED_... bits */
    ZELTO_PAGE_IS_CHECKED = 2 /* a check box; answer 0 or 1 */
};

typedef struct ZeltoIcon {
    int32_t width, height;
    const uint8_t* pixels; /* red, green, blue and alpha, row by row from the top */
} ZeltoIcon;

/* A kind of object. Its `id` stands in scene files: never change it. Where nothing is said of an answer, give 0. */
typedef struct ZeltoObjectTable {
    int32_t size;
    int32_t version;
    uint8_t id[ZELTO_ID_SIZE];
    char name[ZELTO_TITLE_SIZE];       /* of the kind, for its button and its menu item */
    char nameFormat[ZELTO_TITLE_SIZE]; /* of new objects, as "Star%03d" */
    int32_t flags;                     /* ZELTO_OBJECT_... */

    /* The plugin's: an object's life. Create answers a new handle, or null. One of Init (a new object), Load and Copy
     * follows it. Load reads all that Save wrote; Save writes DataSize bytes, and with a
     * negative answer fails the saving. */
    ZeltoHandle (*PluginObjectCreate)(struct ZeltoObjectTable* table);
    int (*PluginObjectInit)(ZeltoHandle handle);
    int (*PluginObjectLoad)(ZeltoHandle handle, ZeltoReadFunction read, ZeltoStream stream, int fileVersion);
    int (*PluginObjectSave)(ZeltoHandle handle, ZeltoWriteFunction write, ZeltoStream stream);
    int (*PluginObjectDataSize)(ZeltoHandle handle);
    int (*PluginObjectCopy)(ZeltoHandle handle, ZeltoHandle original);
    int (*PluginObjectDelete)(ZeltoHandle handle);

    /* The plugin's, whenever the wire is built: its two counts, or a ZELTO_WIRE_... in both. The object need not be in
     * the scene yet, so ask about it through the entries of this table, not those of the scene table. */
    int (*PluginObjectWireSize)(ZeltoHandle handle, int* vertexCount, int* edgeCount);
    /* The plugin's, after true counts: adds so many vertices and edges. */
    int (*PluginObjectBuildWire)(ZeltoHandle handle, ZeltoObject object, ZeltoAddVertexFunction addVertex,
                                 ZeltoAddEdgeFunction addEdge);

    /* The plugin's: prints the object for POV-Ray. After ZELTO_STATEMENT_OPEN the host adds material, transformation
     * and the closing brace. The trailer follows in any case. */
    int (*WritePovObject)(ZeltoHandle handle, ZeltoFile file, const char* identifier, ZeltoPrintFunction print);
    int (*WritePovTrailer)(ZeltoHandle handle, ZeltoFile file, ZeltoPrintFunction print);
    /* The plugin's: hears a ZELTO_MESSAGE_.... */
    int (*PluginObjectMessage)(ZeltoHandle handle, int code, intptr_t value);

    /* The plugin's, after ZELTO_WIRE_LINES. */
    int (*PluginObjectBuildLines)(ZeltoHandle handle, ZeltoObject object, ZeltoAddLineFunction addLine);
    /* The host's, once GetInterfaceFunctions has returned; as in the scene table, but by the plugin's own handle.
     * ZELTO_ERROR_NOT_FOUND for one that is unknown. The same holds for the three others below. */
    int (*SetObjectInfo)(ZeltoHandle handle, ZeltoObjectInfo* info, int flags);
    int (*GetObjectInfo)(ZeltoHandle handle, ZeltoObjectInfo* info);
    /* The plugin's, with ZELTO_OBJECT_MATERIAL_LIST: copies the name of the object's material at `index` into `name`,
     * which has ZELTO_NAME_SIZE bytes, and answers 0; anything else past the last. */
    int (*PluginObjectSubMaterial)(ZeltoHandle handle, int index, char* name);
    /* The plugin's, after ZELTO_WIRE_MESH or ZELTO_WIRE_QUADS. */
    int (*PluginObjectBuildMesh)(ZeltoHandle handle, ZeltoObject object, ZeltoMeshBuilderTable* builder);
    /* The host's. */
    int (*GetObjectTransform)(ZeltoHandle handle, ZeltoObjectTransform* transform);
    int (*SetObjectTransform)(ZeltoHandle handle, ZeltoObjectTransform* transform, int flags);

    /* The plugin's: the rows of the object's page, which it gets back once the page is built. From version 109 the
     * page has a title. */
    const ZeltoControlRow* (*GetTemplate)(void);
    void (*ReleaseTemplate)(const ZeltoControlRow* rows);
    /* The plugin's: describes a field and answers 1; 0 for a control that the host shall leave alone. */
    int (*GetControlInfo)(ZeltoHandle handle, int controlId, ZeltoControlInfo* info);
    /* The plugin's: stores the field's new value and answers ZELTO_CHANGED_... bits. */
    int (*ControlChanged)(ZeltoHandle handle, int controlId, double value);
    int32_t iconResource; /* not used */
    /* The plugin's: gets a ZELTO_PAGE_... for the object that the page shows. */
    intptr_t (*PageHook)(ZeltoWindow page, int message, int controlId, ZeltoHandle handle);
    /* The plugin's, in place of GetTemplate: a window of its own as the page, from version 111 under a title. Its
     * fields are the children with the property "controlId". */
    ZeltoWindow (*CreateWindow)(ZeltoWindow parent);
    void (*DestroyWindow)(ZeltoWindow window);
    /* The plugin's: the page now shows this object. */
    void (*ObjectBound)(ZeltoHandle handle);
    /* The plugin's, once at the start: the picture on the kind's button, best of 20 x 20; null for the host's. */
    const ZeltoIcon* (*GetIcon)(struct ZeltoObjectTable* table);
    ZeltoWindow pageWindow; /* the host's: the page, or the plugin's window in it */

    /* The host's. */
    int (*UpdateSceneObject)(ZeltoHandle handle, int flags);
    /* The plugin's: ZELTO_OBJECT_SELECTED or ZELTO_OBJECT_DESELECTED. */
    int (*PluginObjectNotify)(ZeltoHandle handle, int code);
} ZeltoObjectTable;

/* ==== 12. Menus, files, import, export, external ================================================================= */

/* `flags` of a menu item: one place, and perhaps one of the last three. */
enum {
    ZELTO_MENU_PLUGINS = 0,
    ZELTO_MENU_BAR = 0x1000000,
    ZELTO_MENU_EDIT = 0x2010000,
    ZELTO_MENU_VIEW = 0x2020000,
    ZELTO_MENU_SCENE = 0x2030000,
    ZELTO_MENU_RENDER = 0x2040000,
    ZELTO_MENU_TOOLS = 0x2060000,
    ZELTO_MENU_HELP = 0x2070000,
    ZELTO_MENU_PLACE_MASK = 0x20F0000,
    ZELTO_MENU_SUBMENU = 0x10000000,
    ZELTO_MENU_SEPARATOR = 0x20000000,
    ZELTO_MENU_KEY_ONLY = INT32_MIN, /* in no menu */
    ZELTO_MENU_SUBMENU_100 = 1       /* ZELTO_MENU_SUBMENU in a table of version 100 */
};

enum { ZELTO_KEY_SHIFT = 0x4, ZELTO_KEY_CTRL = 0x8, ZELTO_KEY_ALT = 0x10 };
/* A letter's key is its capital, a digit's the digit. F2 is ZELTO_KEY_F1 + 1. */
enum {
    ZELTO_KEY_BACKSPACE = 0x08,
    ZELTO_KEY_TAB = 0x09,
    ZELTO_KEY_RETURN = 0x0D,
    ZELTO_KEY_SPACE = 0x20,
    ZELTO_KEY_PAGE_UP = 0x21,
    ZELTO_KEY_PAGE_DOWN = 0x22,
    ZELTO_KEY_END = 0x23,
    ZELTO_KEY_HOME = 0x24,
    ZELTO_KEY_LEFT = 0x25,
    ZELTO_KEY_UP = 0x26,
    ZELTO_KEY_RIGHT = 0x27,
    ZELTO_KEY_DOWN = 0x28,
    ZELTO_KEY_INSERT = 0x2D,
    ZELTO_KEY_DELETE = 0x2E,
    ZELTO_KEY_F1 = 0x70
};

/* The host clears it and sets `version`; the plugin fills it. */
typedef struct ZeltoMenuItemRecord {
    int32_t version;
    int32_t command; /* the plugin's own number for it; 0 for none */
    int32_t flags;   /* ZELTO_MENU_... */
    char text[ZELTO_MENU_TEXT_SIZE];
    char keyText[ZELTO_MENU_TEXT_SIZE];        /* what the list of keys calls it */
    int16_t key;                               /* 0 for none. A plugin's key comes before the program's */
    uint8_t modifiers;                         /* ZELTO_KEY_SHIFT, _CTRL, _ALT */
    const struct ZeltoMenuItemRecord* submenu; /* with ZELTO_MENU_SUBMENU: its items, up to one without a text */
} ZeltoMenuItemRecord;

typedef struct ZeltoMenuItemState {
    int32_t enabled; /* 1 when the host asks */
    int32_t checked;
    char text[ZELTO_STATE_TEXT_SIZE]; /* unless empty, it replaces the item's */
} ZeltoMenuItemState;

/* Commands in the menus. All entries are the plugin's; it needs Command, and GetItem or GetItemEx. */
typedef struct ZeltoMenuTable {
    int32_t size;
    int32_t version;
    uint8_t id[ZELTO_ID_SIZE];
    /* As GetItemEx, without keys. `flags` and `sameFlags` point at one word. A submenu's `*command` is the address of
     * its item records. */
    int (*GetItem)(int32_t* flags, int index, int32_t* sameFlags, const char** text, intptr_t* command);
    /* The user chose the item. */
    int (*Command)(int command);
    /* Asked whenever the item is shown. */
    int (*GetItemState)(int command, ZeltoMenuItemState* state);
    /* From 102, asked at the start for index 0, 1, ...: fills the item and answers 0; anything else past the last. */
    int (*GetItemEx)(int index, ZeltoMenuItemRecord* item);
} ZeltoMenuTable;

/* A kind of file, for which the program remembers a folder and a search path. */
typedef struct ZeltoFilesTable {
    int32_t size;
    int32_t version;
    uint8_t id[ZELTO_ID_SIZE];
    char description[ZELTO_FILTER_SIZE];  /* the plugin's, as "Wavefront OBJ|*.obj" */
    char extension[ZELTO_EXTENSION_SIZE]; /* the plugin's, as "obj" */
    int32_t fileKind;                     /* the host's, once all plugins are loaded */
    /* The host's, as in the scene table. */
    int (*PromptForFile)(int fileKind, char* path, int flags);
    int (*ResolveFile)(int fileKind, char* path);
} ZeltoFilesTable;

/* An item of File | Import. Both members are the plugin's. */
typedef struct ZeltoImportTable {
    int32_t size;
    int32_t version;
    uint8_t id[ZELTO_ID_SIZE];
    char name[ZELTO_TITLE_SIZE]; /* the item's text */
    int (*Command)(void);        /* the user chose it */
} ZeltoImportTable;

/* An item of File | Export. */
typedef ZeltoImportTable ZeltoExportTable;

/* What a plugin offers to other plugins, which find it with FindPluginTable. The host never looks into it. */
typedef struct ZeltoExternalTable {
    int32_t size;
    int32_t version;
    uint8_t id[ZELTO_ID_SIZE];
    union {
        uint8_t data[ZELTO_EXTERNAL_SIZE];
        void* pointers[ZELTO_EXTERNAL_SIZE / sizeof(void*)];
    };
} ZeltoExternalTable;

/* ==== 13. Controllers ============================================================================================ */

enum { ZELTO_HIT = 16, ZELTO_MISS = 32 };

/* The codes of Notify. A drag's code is its kind plus its phase. */
enum {
    ZELTO_EDIT_ATTACHED = 4096,
    ZELTO_EDIT_DETACHED = 8192, /* with a null handle */
    ZELTO_DRAG_MOVE = 1024,
    ZELTO_DRAG_ROTATE = 512,
    ZELTO_DRAG_SCALE = 256,
    ZELTO_DRAG_BEGIN = 1,
    ZELTO_DRAG_STEP = 2,
    ZELTO_DRAG_END = 3
};

/* What BeginDraw answers; with anything else nothing is drawn. */
enum { ZELTO_DRAW_BY_HOST = 9982, ZELTO_DRAW_CUSTOM_TOO = 9983 };
/* The flag of a ZeltoVertexFunction: the point before is given again first, so that the lines hang together. */
enum { ZELTO_VERTEX_CONNECT = 1 };
/* Bits of QueryDrawFlags: what a pane that shows faces paints of an object. At first OUTLINE, FACES and TEXTURES are
 * set, and so are the last two, which the host only keeps for the plugin. */
enum {
    ZELTO_DISPLAY_VERTICES = 0x1,
    ZELTO_DISPLAY_EDGES = 0x2,   /* of an object that is not selected */
    ZELTO_DISPLAY_OUTLINE = 0x4, /* the edges of the selected one */
    ZELTO_DISPLAY_FACES = 0x8,
    ZELTO_DISPLAY_TEXTURES = 0x10,
    ZELTO_DISPLAY_POINTS = 0x40000,
    ZELTO_DISPLAY_WIRE = 0x400000
};

/* Draws a point of the object, in the object's coordinates. */
typedef void (*ZeltoVertexFunction)(double x, double y, double z, int flags);
/* Changes the point in place. */
typedef void (*ZeltoPointFunction)(double point[3]);

/* An edit mode for the objects of one kind, in which the user marks their points and drags them. It is started by the
 * Edit tab, by one of its keys or with ActivateController. Its drags leave no undo record. */
typedef struct ZeltoControllerTable {
    int32_t size;
    int32_t version;
    uint8_t id[ZELTO_ID_SIZE];
    uint8_t settings[8];             /* the plugin's; not used */
    uint8_t objectId[ZELTO_ID_SIZE]; /* the plugin's: the id of the object interface */
    ZeltoObjectTable* objectTable;   /* the host's, once all plugins are loaded */
    void* editMode;                  /* the host's: not null once the mode was started */

    /* The host's: ZELTO_HIT when the object's point shows near the pixel, or inside the rectangle; else ZELTO_MISS. A
     * null `object` stands for the one that is edited. */
    int (*HitTestPoint)(ZeltoObject object, ZeltoPane pane, const double point[3], const int pixel[2],
                        double* squaredDistance);
    int (*HitTestRect)(ZeltoObject object, ZeltoPane pane, const double point[3], const ZeltoRect* rect);

    /* ---- The plugin's. Where nothing is said of the answer, give 0. */

    /* Marks the point at the pixel. Called where a drag begins while no point is marked. */
    int (*PickPoint)(ZeltoHandle handle, ZeltoViewInfo* view, int x, int y);
    /* Marks the points in the rectangle, which covers the world from `lower` to `upper`. */
    int (*PickRect)(ZeltoHandle handle, ZeltoViewInfo* view, const double lower[3], const double upper[3],
                    const ZeltoRect* rect);
    /* What the marked points turn about, in the object's coordinates; answers 0 when there is no such point. */
    int (*GetMarkedPivot)(ZeltoHandle handle, double pivot[3]);
    /* Answers how many are marked. Without this entry no drag starts; rotating and scaling need two. */
    int (*CountMarked)(ZeltoHandle handle);
    /* Called at the end of a drag that PickPoint marked its point for, and when that marked too few or too many. */
    int (*UnmarkAll)(ZeltoHandle handle);
    /* Hears a ZELTO_EDIT_... or the code of a drag. */
    int (*Notify)(ZeltoHandle handle, int code);
    /* At each step of a drag: passes every marked point through `transform`. A step is the total since the drag
     * began, so start from where the point was then. */
    int (*TransformMarked)(ZeltoHandle handle, ZeltoPointFunction transform);
    /* May change how the object is drawn, ZELTO_DISPLAY_..., and then answers 1. */
    int (*QueryDrawFlags)(ZeltoObject object, int32_t* flags);
    /* These three pass the points, or both ends of each line, to `vertex`. */
    int (*DrawUnmarkedPoints)(ZeltoHandle handle, ZeltoViewInfo* view, ZeltoVertexFunction vertex);
    int (*DrawMarkedPoints)(ZeltoHandle handle, ZeltoViewInfo* view, ZeltoVertexFunction vertex);
    int (*DrawLines)(ZeltoHandle handle, ZeltoViewInfo* view, ZeltoVertexFunction vertex);
    /* Asked before them; answers a ZELTO_DRAW_.... Without this entry: ZELTO_DRAW_BY_HOST. */
    int (*BeginDraw)(ZeltoHandle handle, ZeltoViewInfo* view);
    /* After ZELTO_DRAW_CUSTOM_TOO: draws with OpenGL itself. `toWorld` takes a point of the object there. */
    int (*DrawCustom)(ZeltoHandle handle, ZeltoViewInfo* view, ZeltoPointFunction toWorld);
    /* The mode's keys, as GetItemEx of the menu table. */
    int (*GetItem)(int index, ZeltoMenuItemRecord* item);
    /* One of them was pressed; answers 0 when it was handled. */
    int (*DoCommand)(ZeltoHandle handle, int command);
} ZeltoControllerTable;

#ifdef __cplusplus
}
#endif

#endif
