/* A grid of squares, given by any of the four protocols. Whoever holds an object's handle sets its `Grid`. */
#include "zelto_plugin.h"

#include <stdlib.h>
#include <string.h>

/* Offers one object type whose wire is a grid and delivers that wire in the way its handle asks
   for. GetDLLInfo and GetInterfaceFunctions present the type and its functions; Create then gives
   an object a zeroed Grid, which Delete frees. WireSize reports true counts for BuildWire, or puts
   the protocol's constant in both counts to ask for BuildLines or BuildMesh instead. The side has
   to be set before building, or the wire has no lines or faces. */
typedef struct Grid {
    int protocol; /* 0: by counts */
    int side;     /* side * side lines or faces */
} Grid;

static ZeltoHandle Create(ZeltoObjectTable* table)
{
    (void)table;
    /* Zeroed memory means protocol 0 and side 0: a new object reports one vertex and no edge. */
    return calloc(1, sizeof(Grid));
}

static int Delete(ZeltoHandle handle)
{
    free(handle);
    return 0;
}

static int WireSize(ZeltoHandle handle, int* vertexCount, int* edgeCount)
{
    /* By counts, side 500 gives 250,001 vertices and 250,000 edges, which must agree with what
       BuildWire adds. The extra vertex is its starting point. */
    const Grid* grid = handle;
    *vertexCount = grid->protocol ? grid->protocol : grid->side * grid->side + 1;
    *edgeCount = grid->protocol ? grid->protocol : grid->side * grid->side;
    return 0;
}

static int BuildWire(ZeltoHandle handle, ZeltoObject object, ZeltoAddVertexFunction addVertex,
                     ZeltoAddEdgeFunction addEdge)
{
    const int side = ((Grid*)handle)->side;
    addVertex(object, -1, 0, 0);
    /* Each edge runs from the vertex before to the one just added, so the edges form a single path
       through all rows. */
    for (int index = 0; index < side * side; ++index)
        addEdge(object, index, addVertex(object, index % side, index / side, 0));
    return 0;
}

static int BuildLines(ZeltoHandle handle, ZeltoObject object, ZeltoAddLineFunction addLine)
{
    const int side = ((Grid*)handle)->side;
    for (int index = 0; index < side * side; ++index) {
        const double x = index % side, y = index / side;
        /* The literal lives until the end of the loop body, so the pointer is valid during the
           call. With side 3, index 4 is the line from (1, 1) to (2, 1). */
        addLine(object, &(ZeltoLine){{x, y, 0}, {x + 1, y, 0}});
    }
    return 0;
}

static int BuildMesh(ZeltoHandle handle, ZeltoObject object, ZeltoMeshBuilderTable* builder)
{
    const int side = ((Grid*)handle)->side, row = side + 1;
    /* The builder's table tells the two face protocols apart: with AddQuad each square carries its
       own four corners, without it the squares share numbered vertices. */
    if (builder->AddQuad) {
        for (int index = 0; index < side * side; ++index) {
            const double x = index % side, y = index / side;
            builder->AddQuad(object, &(ZeltoQuadRecord){.version = ZELTO_FACE_VERSION,
                                                        .corners = {{x, y}, {x, y + 1}, {x + 1, y + 1}, {x + 1, y}}});
        }
        return 0;
    }
    /* A row of squares needs one vertex more than it has squares: side 500 takes 501 * 501 =
       251,001. */
    builder->MeshAllocate(builder->mesh, row * row, 0, 0, 0);
    for (int index = 0; index < row * row; ++index)
        builder->MeshAddVertex(builder->mesh, index % row, index / row, 0);
    for (int index = 0; index < side * side; ++index) {
        /* Adding index / side skips the last vertex of each finished row. With side 3, square 3 is
           the first of the second row and gets the corners 4, 5, 9 and 8. */
        const int corner = index + index / side;
        builder->MeshAddQuad(builder->mesh, corner, corner + 1, corner + row + 1, corner + row, NULL);
    }
    builder->MeshComputeNormals(builder->mesh);
    return builder->MeshBuildEdges(builder->mesh);
}

ZELTO_EXPORT int GetDLLInfo(ZeltoPluginInfo** info)
{
    static const ZeltoInterfaceEntry interfaces[] = {{ZELTO_INTERFACE_OBJECT, ZELTO_OBJECT_VERSION}};
    /* Both records are static because the caller keeps using the pointer after the return. */
    static ZeltoPluginInfo grid = {
        .version = ZELTO_PLUGIN_VERSION, .name = "Grid", .interfaceCount = 1, .interfaces = interfaces};
    *info = &grid;
    return 1;
}

ZELTO_EXPORT int GetInterfaceFunctions(int index, void* functions)
{
    (void)index;
    ZeltoObjectTable* table = functions;
    /* The id is copied as plain bytes of fixed length, without relying on a terminating zero. */
    memcpy(table->id, "TheGrid1", ZELTO_ID_SIZE);
    table->PluginObjectCreate = Create;
    table->PluginObjectDelete = Delete;
    table->PluginObjectWireSize = WireSize;
    table->PluginObjectBuildWire = BuildWire;
    table->PluginObjectBuildLines = BuildLines;
    table->PluginObjectBuildMesh = BuildMesh;
    return ZELTO_OK;
}
