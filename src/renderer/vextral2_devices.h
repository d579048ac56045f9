/* Vextral2's devices. With DEVICE_OPENGL or DEVICE_DIRECT3D, the user data of a set-up is a DeviceRecord. A caller with
 * more to keep makes the record the first member of a struct of their own. */
#ifndef VEXTRAL2_DEVICES_H
#define VEXTRAL2_DEVICES_H

#include <stdint.h>

/** Direct3D is only an interface here: the caller fills the three tables below and draws what arrives. */
enum { DEVICE_DIRECT3D = 3 };

enum { DDBLT_COLORFILL = 0x1, DDBLT_WAIT = 0x2 };
enum { D3DCLEAR_ZBUFFER = 0x1 };

enum {
    D3DRENDERSTATE_CULLMODE = 1,
    D3DRENDERSTATE_SHADEMODE = 2,
    D3DRENDERSTATE_FILLMODE = 3,
    D3DRENDERSTATE_ZENABLE = 4,
    D3DRENDERSTATE_ZWRITEENABLE = 5
};
enum { D3DCULL_NONE = 0, D3DCULL_CCW = 1 };
enum { D3DSHADE_FLAT = 0, D3DSHADE_GOURAUD = 1 };
enum { D3DFILL_WIREFRAME = 0, D3DFILL_SOLID = 1 };

/** The type, vertex type and flag of DrawPrimitive. */
enum { D3DPT_POINTLIST = 1, D3DPT_LINELIST = 2, D3DPT_TRIANGLEFAN = 6 };
enum { D3DVT_TLVERTEX = 3 };
enum { D3DDP_WAIT = 1 };

/** Projected and lit: pixel x and y, depth from 0 at hither to 1 at yon, 1 / w. Colors are 0x00RRGGBB; points and
 *  lines have their alpha in the top byte. */
typedef struct {
    float sx, sy, sz, rhw;
    uint32_t color, specular;
    float tu, tv;
} D3DTLVERTEX;

typedef struct IDirectDrawSurface {
    int32_t (*Blt)(struct IDirectDrawSurface* self, uint32_t flags, uint32_t fill_color);
} IDirectDrawSurface;

typedef struct IDirect3DViewport2 {
    int32_t (*Clear)(struct IDirect3DViewport2* self, int x0, int y0, int x1, int y1, uint32_t flags);
} IDirect3DViewport2;

/** Only the result of DrawPrimitive is read: any but 0 is reported on stderr, and the render goes on. */
typedef struct IDirect3DDevice2 {
    int32_t (*SetRenderState)(struct IDirect3DDevice2* self, int state, uint32_t value);
    int32_t (*BeginScene)(struct IDirect3DDevice2* self);
    int32_t (*EndScene)(struct IDirect3DDevice2* self);
    int32_t (*DrawPrimitive)(struct IDirect3DDevice2* self, int type, int vertex_type, const D3DTLVERTEX* vertices,
                             int count, uint32_t flags);
} IDirect3DDevice2;

typedef struct {
    /* OpenGL. With a null surface it draws into the context that is current on this thread, and makes none. */
    int owns_context;        /**< set it to 1, and the clean-up deletes the context; a failed set-up writes 0 */
    void* context;           /**< an EGLContext, written by the set-up */
    void *display, *surface; /**< an EGLDisplay and an EGLSurface */

    /* Direct3D */
    IDirectDrawSurface* target;
    IDirect3DDevice2* device;
    IDirect3DViewport2* viewport;
} DeviceRecord;

#endif
