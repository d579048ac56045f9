/* The modeller's side of ZeltoCtrl, the library that links it with a running POV-Ray.
 *
 * Load the library and call ZeltoGetPointers at once, then InitZeltoDLL; call ReleaseZeltoDLL
 * before unloading. Both sides check the sizes of the records, so these never change. */
#pragma once

#include <stdint.h>

#ifdef __cplusplus
extern "C" {
#endif

#define ZELTO_CTRL_FILE_NAME "ZeltoCtrl.so"

enum {
    ZLT_MAGIC = 0x5A4C5421, /* "ZLT!" */
    ZLT_INTERFACE_VERSION = 100,
    ZLT_MAX_LINE_PIXELS = 4096,
    ZLT_TEXT_SIZE = 256,
    ZLT_MAX_MESSAGES = 32,
};

/* Results of GetPOVRayState and SetPOVRayState. */
enum ZltResult {
    ZLT_DONE = 0,
    ZLT_POVRAY_NOT_LOADED = 1,
    ZLT_WRONG_SIZE = 2,
    ZLT_NO_ANSWER = 3,
    ZLT_FLAG_NOT_RESET = 4,
    ZLT_DISABLED = 5,
};

enum ZltCommand {
    ZLT_STOP_RENDER = 1,
    ZLT_START_RENDER = 2,
    ZLT_SUSPEND_RELAY = 3, /* also forgets the window */
    ZLT_RESUME_RELAY = 4,  /* the argument points to the window */
    ZLT_FORGET_GET = 5,
};

/* The message that the modeller's window receives; its wParam is one of ZltEvent. */
enum { WM_POVRAY_EVENT = 0xB08 };

enum ZltEvent {
    PostPixelLine = 1,       /* lParam: the row after the line. Copy it, then call ResetPixelLine. */
    EventStartRendering = 2, /* lParam: 0 */
    EventStopRendering = 3,  /* lParam: one of ZltExitCode */
};

/* How a render ended. Any other value is a failure of POV-Ray itself. */
enum ZltExitCode {
    ZLT_EXIT_DONE = 0,
    ZLT_EXIT_SCENE_ERROR = 1,
    ZLT_EXIT_STOPPED = 2,
    ZLT_EXIT_FAILED = 3,
};

#pragma pack(push, 4)

typedef struct ZltInitInfo {
    char Name[32];
    uint32_t InterfaceVersion;
    uint32_t Module;         /* process id */
    uint32_t Window;         /* token of a message window; 0 for none */
    uint32_t LibraryVersion; /* written by InitZeltoDLL */
} ZltInitInfo;

typedef struct POVRayState {
    uint32_t Window;
    char Request[ZLT_TEXT_SIZE]; /* the INI file to render, or being rendered */
    char Picture[ZLT_TEXT_SIZE]; /* of the last render, relative to the folder of its INI file */
    char SpareText[ZLT_TEXT_SIZE];
    uint32_t Busy;
    uint32_t ExitCode; /* of the last render */
    uint32_t SpareWord;
    uint32_t MessageCount;                          /* may be more than fit */
    char Messages[ZLT_MAX_MESSAGES][ZLT_TEXT_SIZE]; /* why the last render failed, line by line */
} POVRayState;

typedef struct ZeltoPointerBlock {
    uint32_t Magic;
    void* Instance; /* the first argument of every entry */
    int (*InitZeltoDLL)(void* instance, int size, ZltInitInfo* info);
    int (*ReleaseZeltoDLL)(void* instance);
    int (*GetPixelLine)(void* instance, const uint8_t** line, int* count);
    int (*ResetPixelLine)(void* instance);
    int (*GetPOVRayState)(void* instance, int size, POVRayState* state);
    int (*SetPOVRayState)(void* instance, int size, const POVRayState* state);
    int (*CommandZelto)(void* instance, int command, const uint32_t* argument);
    uint8_t Reserved[544 - 8 * sizeof(void*)];
} ZeltoPointerBlock;

#pragma pack(pop)

/* Fills a cleared table; 1 on success. Works once after each loading. */
int ZeltoGetPointers(int size, ZeltoPointerBlock* table);

#ifdef __cplusplus
}

static_assert(sizeof(ZltInitInfo) == 48);
static_assert(sizeof(POVRayState) == 8980);
static_assert(sizeof(ZeltoPointerBlock) == 548);
#endif
