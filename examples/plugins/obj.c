/* obj.c: imports and exports Wavefront OBJ. It shows a kind of file, items of the File menu, the mesh builder, a walk
 * over the scene, and progress. In such a file y is up, in the scene z.
 *
 *     cc -std=c11 -shared -fPIC obj.c -o obj.so -lm
 */
#define _POSIX_C_SOURCE 200809L
#include "zelto_plugin.h"

#include <limits.h>
#include <locale.h>
#include <math.h>
#include <stdio.h>
#include <stdlib.h>
#include <string.h>

#define BLANKS " \t\r\n"

static ZeltoSceneTable* gScene;
static ZeltoFilesTable* gFiles;

/* ---- The status bar */

static ZeltoProgressRecord gBar = {.version = ZELTO_PROGRESS_VERSION};
static int gShowsComplaint;

static void Progress(int operation, int value, const char* text)
{
    gBar = (ZeltoProgressRecord){gBar.version, operation, gBar.handle, value, text};
    gScene->ProgressControl(&gBar);
    gShowsComplaint = 0;
}

/* It stays until the user goes on with something else. */
static int Complain(const char* path, long line, const char* problem)
{
    char place[32] = "", text[ZELTO_PATH_SIZE + 128];
    if (line > 0)
        snprintf(place, sizeof place, ", line %ld", line);
    snprintf(text, sizeof text, "%s%s: %s", strrchr(path, '/') ? strrchr(path, '/') + 1 : path, place, problem);
    fprintf(stderr, "%s\n", text);
    Progress(ZELTO_PROGRESS_CLOSE, 0, NULL);
    Progress(ZELTO_PROGRESS_OPEN, 1, text);
    gShowsComplaint = 1;
    return ZELTO_ERROR_FAILED;
}

static int OnEvent(ZeltoObject object, int event)
{
    (void)object;
    if (gShowsComplaint && event != ZELTO_EVENT_LAYOUT)
        Progress(ZELTO_PROGRESS_CLOSE, 0, NULL);
    return 0;
}

/* ---- Reading. Nothing is added to the scene before the whole file is found good. */

enum { POINTS, TEX_COORDS, NORMALS, KINDS }; /* in the order of a corner's "v/vt/vn" */

typedef struct List {
    void* items;
    int count, room;
} List;

typedef struct Vector {
    double at[3];
    int part, index; /* the last part that used it, from 1, and its index there */
} Vector;

typedef struct Corner {
    int index[KINDS]; /* -1 for none */
} Corner;

typedef struct Face {
    int count;
    Corner corners[4];
} Face;

typedef struct Part {
    char name[ZELTO_NAME_SIZE];
    int firstFace;
} Part;

typedef struct Model {
    List vectors[KINDS], faces, parts, polygon;
    int faceGoesOn; /* its line ended with a backslash */
} Model;

/* 0 when memory has run out. */
static int Append(List* list, const void* item, size_t size)
{
    if (list->count == list->room) {
        void* larger = list->room < INT_MAX / 4 ? realloc(list->items, (2 * list->room + 64) * size) : NULL;
        if (!larger)
            return 0;
        *list = (List){larger, list->count, 2 * list->room + 64};
    }
    memcpy((char*)list->items + size * list->count++, item, size);
    return 1;
}

static Vector* VectorOf(const Model* model, int kind, Corner corner)
{
    return (Vector*)model->vectors[kind].items + corner.index[kind];
}

static void Cross(const double a[3], const double b[3], double product[3])
{
    for (int i = 0; i < 3; ++i)
        product[i] = a[(i + 1) % 3] * b[(i + 2) % 3] - a[(i + 2) % 3] * b[(i + 1) % 3];
}

static double Dot(const double a[3], const double b[3])
{
    return a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
}

/* As long as twice the triangle's area. */
static void TriangleNormal(const Model* model, Corner first, Corner second, Corner third, double normal[3])
{
    const double *a = VectorOf(model, POINTS, first)->at, *b = VectorOf(model, POINTS, second)->at,
                 *c = VectorOf(model, POINTS, third)->at;
    Cross((double[]){b[0] - a[0], b[1] - a[1], b[2] - a[2]}, (double[]){c[0] - a[0], c[1] - a[1], c[2] - a[2]}, normal);
}

static void PolygonNormal(const Model* model, double normal[3])
{
    const Corner* corners = model->polygon.items;
    double part[3];
    memset(normal, 0, sizeof part);
    for (int i = 2; i < model->polygon.count; ++i) {
        TriangleNormal(model, corners[0], corners[i - 1], corners[i], part);
        for (int axis = 0; axis < 3; ++axis)
            normal[axis] += part[axis];
    }
}

/* Positive when the way over the three corners bends to the left, seen against `normal`. */
static double Bend(const Model* model, const double normal[3], Corner first, Corner second, Corner third)
{
    double own[3];
    TriangleNormal(model, first, second, third, own);
    return Dot(own, normal);
}

/* A quad is shown as two triangles that meet between corners 0 and 2. Where one of them would lie outside, or have no
 * area, the next corner becomes the first. */
static void TurnQuad(Model* model)
{
    Corner *corners = model->polygon.items, first = corners[0];
    double normal[3];
    PolygonNormal(model, normal);
    if (Bend(model, normal, first, corners[1], corners[2]) > 0 &&
        Bend(model, normal, first, corners[2], corners[3]) > 0)
        return;
    memmove(corners, corners + 1, 3 * sizeof first);
    corners[3] = first;
}

/* Cuts triangles off the polygon, each at a corner where it lies wholly inside. */
static int SplitPolygon(Model* model)
{
    Corner* corners = model->polygon.items;
    double normal[3];
    PolygonNormal(model, normal);
    for (int count = model->polygon.count, tip = 0, tries = 0; count > 2; tip = (tip + 1) % count) {
        const Corner a = corners[(tip + count - 1) % count], b = corners[tip], c = corners[(tip + 1) % count];
        int inside = Bend(model, normal, a, b, c) > 0;
        for (int i = 2; inside && i < count - 1; ++i) {
            const Corner other = corners[(tip + i) % count];
            inside = Bend(model, normal, a, b, other) <= 0 || Bend(model, normal, b, c, other) <= 0 ||
                     Bend(model, normal, c, a, other) < 0;
        }
        if (!inside && ++tries < count) /* a polygon that crosses itself is cut anyhow */
            continue;
        if (!Append(&model->faces, &(Face){3, {a, b, c}}, sizeof(Face)))
            return 0;
        memmove(corners + tip, corners + tip + 1, (--count - tip) * sizeof *corners);
        tries = 0;
    }
    return 1;
}

/* These three answer what is wrong with the line, or null. */

static const char* ReadVector(Model* model, int kind, char* text)
{
    double at[3] = {0};
    int count = 0;
    for (char* end; count < 3 && text[strspn(text, BLANKS)]; ++count, text = end) {
        at[count] = strtod(text, &end);
        if (end == text || !strchr(BLANKS, *end) || !isfinite(at[count]))
            return "this is no number";
    }
    if (count < (kind == TEX_COORDS ? 1 : 3))
        return "a number is missing";
    const Vector vector = {.at = {at[0], kind == TEX_COORDS ? at[1] : -at[2], kind == TEX_COORDS ? at[2] : at[1]}};
    return Append(&model->vectors[kind], &vector, sizeof vector) ? NULL : "out of memory";
}

static const char* ReadFace(Model* model, char* text)
{
    if (!model->faceGoesOn)
        model->polygon.count = 0;
    model->faceGoesOn = 0;
    while (*(text += strspn(text, BLANKS))) {
        if (*text == '\\' && !text[1 + strspn(text + 1, BLANKS)]) {
            model->faceGoesOn = 1;
            return NULL;
        }
        Corner corner = {{-1, -1, -1}};
        for (int kind = POINTS; kind < KINDS && (kind == POINTS || *text == '/'); ++kind) {
            text += kind != POINTS;
            if (kind != POINTS && strchr("/" BLANKS, *text))
                continue;
            const long number = strtol(text, &text, 10), count = model->vectors[kind].count;
            if (number == 0 || number > count || number < -count)
                return "the face names a vertex that is not there";
            corner.index[kind] = (int)(number > 0 ? number - 1 : count + number);
        }
        if (!strchr(BLANKS "\\", *text))
            return "this is no corner of a face";
        if (!Append(&model->polygon, &corner, sizeof corner))
            return "out of memory";
    }
    Face face = {.count = model->polygon.count};
    if (face.count < 3) /* some programs write points and lines so */
        return NULL;
    if (face.count > 4)
        return SplitPolygon(model) ? NULL : "out of memory";
    if (face.count == 4)
        TurnQuad(model);
    memcpy(face.corners, model->polygon.items, face.count * sizeof(Corner));
    return Append(&model->faces, &face, sizeof face) ? NULL : "out of memory";
}

static const char* BeginPart(Model* model, const char* name, const char* stops)
{
    Part part = {.firstFace = model->faces.count};
    name += strspn(name, BLANKS);
    size_t length = strcspn(name, stops);
    while (length > 0 && strchr(BLANKS, name[length - 1]))
        --length;
    memcpy(part.name, name, length < sizeof part.name ? length : sizeof part.name); /* the host cuts a long one */
    return Append(&model->parts, &part, sizeof part) ? NULL : "out of memory";
}

static const char* ReadLine(Model* model, char* text)
{
    static const char* const words[KINDS] = {"v", "vt", "vn"};
    text[strcspn(text, "#")] = '\0';
    text += strspn(text, BLANKS);
    if (model->faceGoesOn)
        return ReadFace(model, text);
    char* rest = text + strcspn(text, BLANKS);
    if (*rest)
        *rest++ = '\0';
    for (int kind = 0; kind < KINDS; ++kind) {
        if (strcmp(text, words[kind]) == 0)
            return ReadVector(model, kind, rest);
    }
    if (strcmp(text, "o") == 0)
        return BeginPart(model, rest, "\r\n");
    return strcmp(text, "f") == 0 ? ReadFace(model, rest) : NULL;
}

static int ReadModel(Model* model, const char* path)
{
    FILE* file = fopen(path, "r");
    if (!file)
        return Complain(path, 0, "cannot be opened");
    fseek(file, 0, SEEK_END);
    const double size = ftell(file) + 1.0;
    rewind(file);

    const char* problem = BeginPart(model, strrchr(path, '/') ? strrchr(path, '/') + 1 : path, ".");
    char* text = NULL;
    size_t room = 0;
    long line = 0;
    while (!problem && getline(&text, &room, file) >= 0) {
        const int mark = ++line == 1 && strncmp(text, "\xEF\xBB\xBF", 3) == 0 ? 3 : 0;
        problem = ReadLine(model, text + mark);
        if (line % 4096 == 0)
            Progress(ZELTO_PROGRESS_SET, (int)(ftell(file) / size * 1000), NULL);
    }
    if (!problem && (ferror(file) || model->faces.count == 0 || model->faceGoesOn))
        problem = ferror(file) ? "cannot be read" : "the file ends without a whole face";
    free(text);
    fclose(file);
    return problem ? Complain(path, line, problem) : ZELTO_OK;
}

/* ---- From the model to the scene: a mesh for each part, with only the vectors that it uses */

static void FillMesh(const ZeltoMeshBuilderTable* to, Model* model, int part, const Face* faces, int faceCount)
{
    int counts[KINDS] = {0}, added[KINDS] = {0}, lacksNormals = 0;
    for (const Face* face = faces; face < faces + faceCount; ++face) {
        for (int i = 0; i < face->count * KINDS; ++i) {
            const int kind = i % KINDS, given = face->corners[i / KINDS].index[kind] >= 0;
            Vector* vector = given ? VectorOf(model, kind, face->corners[i / KINDS]) : NULL;
            if (vector && vector->part != part)
                vector->part = part, vector->index = counts[kind]++;
            lacksNormals |= kind == NORMALS && !given;
        }
    }
    to->MeshAllocate(to->mesh, counts[POINTS], 0, counts[NORMALS], counts[TEX_COORDS]);
    to->MeshAllocFaces(to->mesh, faceCount, 0);

    int (*const add[KINDS])(ZeltoMesh, double, double, double) = {to->MeshAddVertex, to->MeshAddTexCoord,
                                                                  to->MeshAddNormal};
    for (const Face* face = faces; face < faces + faceCount; ++face) {
        ZeltoFaceRecord record = {.cornerCount = face->count, .normals = {-1, -1, -1, -1}};
        int32_t* const indices[KINDS] = {record.vertices, record.texCoords, record.normals};
        for (int i = 0; i < face->count * KINDS; ++i) {
            const int kind = i % KINDS;
            if (face->corners[i / KINDS].index[kind] < 0)
                continue;
            const Vector* vector = VectorOf(model, kind, face->corners[i / KINDS]);
            if (vector->index == added[kind])
                add[kind](to->mesh, vector->at[0], vector->at[1], vector->at[2]), ++added[kind];
            indices[kind][i / KINDS] = vector->index;
        }
        to->MeshAddFace(to->mesh, &record, NULL);
    }
    if (lacksNormals)
        to->MeshComputeNormals(to->mesh);
    to->MeshBuildEdges(to->mesh);
}

static int AddParts(Model* model, const char* path)
{
    const Part* parts = model->parts.items;
    ZeltoObject object = NULL;
    int result = gScene->RedrawViews(ZELTO_REDRAW_SUSPEND);
    for (int i = 0; i < model->parts.count && result == ZELTO_OK; ++i) {
        const int first = parts[i].firstFace;
        const int end = i + 1 < model->parts.count ? parts[i + 1].firstFace : model->faces.count;
        ZeltoMeshBuilderTable builder = {.version = ZELTO_MESH_BUILDER_VERSION};
        if (first == end || (result = gScene->CreateSceneObject(ZELTO_TYPE_MESH, NULL, &object)) != ZELTO_OK ||
            (result = gScene->GetMeshBuilder(object, &builder)) != ZELTO_OK)
            continue;
        FillMesh(&builder, model, i + 1, (const Face*)model->faces.items + first, end - first);
        result = gScene->UpdateSceneObject(object, ZELTO_UPDATE_WIRE | ZELTO_UPDATE_PANES);

        ZeltoObjectInfo info = {.size = sizeof info, .version = ZELTO_OBJECT_INFO_VERSION};
        memcpy(info.name, parts[i].name, sizeof info.name);
        gScene->SetObjectInfo(object, &info, ZELTO_SET_NAME);
    }
    gScene->RedrawViews(ZELTO_REDRAW_MATRICES | ZELTO_REDRAW_TREES);
    gScene->SelectSceneObject(object);
    return result == ZELTO_OK ? ZELTO_OK : Complain(path, 0, "a mesh could not be made");
}

static int ImportFile(const char* path)
{
    Model model = {0};
    int result = ReadModel(&model, path);
    if (result == ZELTO_OK)
        result = AddParts(&model, path);
    for (int kind = 0; kind < KINDS; ++kind)
        free(model.vectors[kind].items);
    free(model.faces.items);
    free(model.parts.items);
    free(model.polygon.items);
    return result;
}

/* ---- Writing */

/* Where an object's three axes point in the file's world, and where its origin lies. */
typedef struct Frame {
    double rows[4][3];
} Frame;

typedef struct Output {
    FILE* file;
    long written[KINDS];
} Output;

/* `weight` is 1 for a point, 0 for a direction. */
static void Place(const Frame* frame, const double vector[3], double weight, double placed[3])
{
    for (int i = 0; i < 3; ++i)
        placed[i] = Dot(vector, (double[]){frame->rows[0][i], frame->rows[1][i], frame->rows[2][i]}) +
                    weight * frame->rows[3][i];
}

static Frame FrameIn(const Frame* above, const double scale[3], const double rotation[3], const double translation[3])
{
    Frame frame;
    for (int row = 0; row < 3; ++row) {
        double axis[3] = {0};
        axis[row] = scale[row];
        for (int about = 0; about < 3; ++about) {
            const double turn = rotation[about] * acos(-1) / 180;
            double *u = &axis[(about + 1) % 3], *v = &axis[(about + 2) % 3], before = *u;
            *u = before * cos(turn) + *v * sin(turn);
            *v = *v * cos(turn) - before * sin(turn);
        }
        Place(above, axis, 0, frame.rows[row]);
    }
    Place(above, translation, 1, frame.rows[3]);
    return frame;
}

/* The record's matrix tells where the object itself stands, not where a reference shows it. */
static Frame FrameOf(ZeltoObject object, const Frame* above)
{
    ZeltoObjectTransform own = {.version = ZELTO_TRANSFORM_VERSION};
    gScene->GetObjectTransform(object, &own);
    const Frame frame = FrameIn(above, own.scale, own.rotation, own.translation);
    return own.hasLocalCoordinates ? FrameIn(&frame, own.localScale, own.localRotation, own.localTranslation) : frame;
}

/* 0 when the object has no faces. */
static int WriteMesh(Output* out, ZeltoObject object, const char* name, const Frame* frame)
{
    ZeltoMeshBuilderTable from = {.version = ZELTO_MESH_BUILDER_VERSION};
    int counts[KINDS] = {0}, faces = 0;
    if (gScene->GetMeshBuilder(object, &from) == ZELTO_OK)
        from.MeshGetAllCounts(from.mesh, &counts[POINTS], &counts[NORMALS], NULL, &counts[TEX_COORDS], &faces);
    if (faces == 0)
        return 0;

    Frame forNormals = {0};
    for (int row = 0; row < 3; ++row)
        Cross(frame->rows[(row + 1) % 3], frame->rows[(row + 2) % 3], forNormals.rows[row]);
    const int mirrored = Dot(frame->rows[0], forNormals.rows[0]) < 0;

    double own[3], at[3];
    fprintf(out->file, "o %s\n", name);
    for (int i = 0; from.MeshGetVertex(from.mesh, i, own) == ZELTO_OK; ++i) {
        Place(frame, own, 1, at);
        fprintf(out->file, "v %.9g %.9g %.9g\n", at[0], at[1], at[2]);
    }
    for (int i = 0; from.MeshGetTexCoord(from.mesh, i, own) == ZELTO_OK; ++i)
        fprintf(out->file, "vt %.9g %.9g\n", own[0], own[1]);
    for (int i = 0; from.MeshGetNormal(from.mesh, i, own) == ZELTO_OK; ++i) {
        Place(&forNormals, own, 0, at);
        const double length = fmax(sqrt(Dot(at, at)), 1e-300) * (mirrored ? -1 : 1);
        fprintf(out->file, "vn %.6g %.6g %.6g\n", at[0] / length, at[1] / length, at[2] / length);
    }

    ZeltoFaceRecord face;
    for (int i = 0; from.MeshGetFace(from.mesh, i, &face) == ZELTO_OK; ++i) {
        const int32_t* const indices[KINDS] = {face.vertices, face.texCoords, face.normals};
        int has[KINDS] = {1, 1, 1};
        for (int k = 0; k < face.cornerCount * KINDS; ++k)
            has[k % KINDS] &= indices[k % KINDS][k / KINDS] >= 0 && indices[k % KINDS][k / KINDS] < counts[k % KINDS];
        fputc('f', out->file);
        for (int k = 0; k < face.cornerCount * KINDS; ++k) {
            const int kind = k % KINDS, corner = mirrored ? face.cornerCount - 1 - k / KINDS : k / KINDS;
            if (has[kind] || has[NORMALS])
                fputc(kind == POINTS ? ' ' : '/', out->file);
            if (has[kind])
                fprintf(out->file, "%ld", out->written[kind] + indices[kind][corner] + 1);
        }
        fputc('\n', out->file);
    }
    for (int kind = 0; kind < KINDS; ++kind)
        out->written[kind] += counts[kind];
    return 1;
}

/* `reference` is the name of the reference that shows the object, or null. */
static void WriteObject(Output* out, ZeltoObject object, const Frame* above, int withOwnFrame, const char* reference)
{
    ZeltoObjectInfo info = {.size = sizeof info, .version = ZELTO_OBJECT_INFO_VERSION};
    if (gScene->GetObjectInfo(object, &info) != ZELTO_OK || !(reference || info.switches & ZELTO_SWITCH_EXPORTED))
        return;
    const char* name = reference ? reference : info.name;
    const Frame frame = withOwnFrame ? FrameOf(object, above) : *above;

    ZeltoIterator members;
    ZeltoObject member;
    if (info.type == ZELTO_TYPE_REFERENCE) {
        ZeltoReferenceBlock block = {.size = sizeof block, .version = ZELTO_BLOCK_VERSION};
        info.block = &block;
        gScene->GetObjectInfo(object, &info);
        WriteObject(out, block.target, &frame, block.inheritsTransform, name);
    } else if (!WriteMesh(out, object, name, &frame) && gScene->CreateIterator(object, &members) == ZELTO_OK) {
        for (int i = 0; gScene->IteratorNext(members, i, &member) == ZELTO_OK && member != object; ++i)
            WriteObject(out, member, &frame, 1, NULL);
        gScene->FreeIterator(members);
    }
}

static int ExportFile(const char* path)
{
    static const Frame kYUp = {{{1, 0, 0}, {0, 0, -1}, {0, 1, 0}, {0, 0, 0}}};
    ZeltoIterator objects;
    ZeltoObject object;
    if (gScene->CreateIterator(ZELTO_SCOPE_OBJECTS, &objects) != ZELTO_OK)
        return Complain(path, 0, "the scene cannot be read");
    int count = 0;
    while (gScene->IteratorNext(objects, count, &object) == ZELTO_OK)
        ++count;

    Output out = {.file = fopen(path, "w")};
    for (int i = 0; out.file && gScene->IteratorNext(objects, i, &object) == ZELTO_OK; ++i) {
        WriteObject(&out, object, &kYUp, 1, NULL);
        Progress(ZELTO_PROGRESS_SET, (int)(1000.0 * i / count), NULL);
    }
    gScene->FreeIterator(objects);
    const int failed = !out.file || ferror(out.file);
    return (out.file && fclose(out.file) != 0) || failed ? Complain(path, 0, "cannot be written") : ZELTO_OK;
}

/* ---- The two commands */

static int Run(int (*work)(const char* path), int promptFlags, const char* text)
{
    char path[ZELTO_PATH_SIZE] = "";
    Progress(ZELTO_PROGRESS_CLOSE, 0, NULL);
    int result = gFiles->PromptForFile(gFiles->fileKind, path, promptFlags);
    const locale_t withPoints = result == ZELTO_OK ? newlocale(LC_ALL_MASK, "C", (locale_t)0) : (locale_t)0;
    if (!withPoints)
        return result;

    const locale_t before = uselocale(withPoints);
    Progress(ZELTO_PROGRESS_OPEN, 1000, text);
    if ((result = work(path)) == ZELTO_OK)
        Progress(ZELTO_PROGRESS_CLOSE, 0, NULL);
    uselocale(before);
    freelocale(withPoints);
    return result;
}

static int ImportCommand(void)
{
    return Run(ImportFile, ZELTO_PROMPT_FILE_MUST_EXIST, "Importing");
}

static int ExportCommand(void)
{
    return Run(ExportFile, ZELTO_PROMPT_SAVE | ZELTO_PROMPT_ASK_OVERWRITE | ZELTO_PROMPT_PATH_MUST_EXIST, "Exporting");
}

/* ---- What the host asks for */

static const ZeltoInterfaceEntry kInterfaces[] = {
    {ZELTO_INTERFACE_SCENE, ZELTO_SCENE_VERSION},
    {ZELTO_INTERFACE_FILES, ZELTO_FILES_VERSION},
    {ZELTO_INTERFACE_IMPORT, ZELTO_IMPORT_VERSION},
    {ZELTO_INTERFACE_EXPORT, ZELTO_EXPORT_VERSION},
};

static ZeltoPluginInfo gPlugin = {
    .version = ZELTO_PLUGIN_VERSION,
    .name = "Wavefront OBJ",
    .copyright = "An example: use it as you like",
    .contact = "The authors of ZeltoWin",
    .site = "examples/plugins/obj.c",
    .description = "Imports Wavefront OBJ models as meshes, and exports the scene as one.",
    .interfaceCount = sizeof kInterfaces / sizeof *kInterfaces,
    .interfaces = kInterfaces,
};

ZELTO_EXPORT int GetDLLInfo(ZeltoPluginInfo** info)
{
    *info = &gPlugin;
    return 1;
}

ZELTO_EXPORT int GetInterfaceFunctions(int index, void* table)
{
    const int kind = kInterfaces[index].kind;
    if (kind == ZELTO_INTERFACE_SCENE) {
        gScene = table;
        memcpy(gScene->id, "ExObjScn", ZELTO_ID_SIZE);
        gScene->OnEvent = OnEvent;
    } else if (kind == ZELTO_INTERFACE_FILES) {
        gFiles = table;
        memcpy(gFiles->id, "ExObjFil", ZELTO_ID_SIZE);
        strcpy(gFiles->description, "Wavefront OBJ|*.obj");
        strcpy(gFiles->extension, "obj");
    } else {
        ZeltoImportTable* item = table;
        memcpy(item->id, kind == ZELTO_INTERFACE_IMPORT ? "ExObjImp" : "ExObjExp", ZELTO_ID_SIZE);
        strcpy(item->name, "Wavefront OBJ...");
        item->Command = kind == ZELTO_INTERFACE_IMPORT ? ImportCommand : ExportCommand;
    }
    return ZELTO_OK;
}
