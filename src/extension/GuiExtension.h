/* The host's side of ZeltoCtrl: what the program that stands for POV-Ray's window and a GUI
 * extension know of each other.
 *
 * Load the library and call PovGuiExtensionGetPointers at once, then POVInit; call
 * POVDestroyInstance before unloading. These three and the menu belong to the GUI thread. */
#pragma once

#include <stddef.h>
#include <stdint.h>

#ifdef __cplusplus
extern "C" {
#endif

enum {
    GUIEXT_SIGNATURE = 0x434A4321,
    GUIEXT_VERSION_BYTE_PIXELS = 100,  /* the host calls POVDisplayPlot */
    GUIEXT_VERSION_FLOAT_PIXELS = 101, /* the host calls AssignPixel */
    GUIEXT_PATH_SIZE = 260,
    GUIEXT_MAX_MESSAGES = 128,
};

enum GuiExtEvent {
    GUIEXT_START_RENDERING = 1,
    GUIEXT_STOP_RENDERING = 2, /* the argument is the exit code */
};

/* Commands of HostService. They come on the extension's threads, and all but GUIEXT_RENDER must
 * return without waiting for a render. */
enum GuiExtService {
    GUIEXT_GET_VARIABLES = 1, /* data: GuiExtVariables to fill */
    GUIEXT_SET_VARIABLES = 2, /* data: GuiExtVariables, of which only the texts count */
    GUIEXT_RENDER = 3,        /* returns when the render has ended */
    GUIEXT_STOP = 4,
};

typedef int (*GuiExtHostService)(int command, void* data);

#pragma pack(push, 4)

/* The host's variables; see POVRayState for their meaning. */
typedef struct GuiExtVariables {
    uint32_t Size;
    char SpareText[780];
    char Request[2664];
    char Picture[792];
    uint32_t Busy;
    uint32_t Reserved1[4];
    uint32_t ExitCode;
    uint32_t Reserved2[7];
    uint32_t SpareWord;
    char Messages[GUIEXT_MAX_MESSAGES][GUIEXT_PATH_SIZE];
    uint32_t MessageCount;
    uint8_t Reserved3[132];
} GuiExtVariables;

/* The host's record of one extension. */
typedef struct GuiExtRecord {
    void* InstanceData;
    void* Menu;
    uint32_t FirstMenuId;
} GuiExtRecord;

typedef struct GuiExtInitBlock {
    uint32_t Reserved1[2];
    uint32_t GuiVersion;
    uint32_t FirstMenuId;
    uint32_t Reserved2;
    uint32_t MainWindow; /* QWidget::winId */
    GuiExtHostService HostService;
    /* Written by the extension: */
    const char* Name;
    const char* Author;
    const char* AuthorEmail;
    void* Menu; /* a QMenu; the data of each action is its command id */
    uint32_t ExtensionVersion;
    char Certification[1044 - 5 * sizeof(void*)];
} GuiExtInitBlock;

typedef struct GuiExtPointerBlock {
    uint32_t Signature;
    void* InstanceData;
    int (*POVInit)(void* instanceData, int size, GuiExtInitBlock* block);
    void (*POVDestroyInstance)(GuiExtRecord* record);
    int (*MenuSelect)(GuiExtRecord* record, int item); /* item: command id - FirstMenuId */
    const char* (*POVMenuTip)(GuiExtRecord* record, int item);
    int (*EventFromPOV)(GuiExtRecord* record, int event, int argument);
    void (*POVDisplayPlot)(GuiExtRecord* record, int x, int y, int red, int green, int blue, int alpha);
    void* Reserved1[8];
    void (*AssignPixel)(GuiExtRecord* record, int x, int y, const float* color); /* red, green, blue: 0 to 1 */
    uint8_t Reserved2[572 - 16 * sizeof(void*)];
} GuiExtPointerBlock;

#pragma pack(pop)

/* Fills a cleared table; 1 on success. Works once after each loading. */
int PovGuiExtensionGetPointers(int size, GuiExtPointerBlock* table);

#ifdef __cplusplus
}

static_assert(sizeof(GuiExtVariables) == 37712);
static_assert(offsetof(GuiExtVariables, Request) == 784 && offsetof(GuiExtVariables, Picture) == 3448);
static_assert(offsetof(GuiExtVariables, Busy) == 4240 && offsetof(GuiExtVariables, ExitCode) == 4260);
static_assert(offsetof(GuiExtVariables, Messages) == 4296 && offsetof(GuiExtVariables, MessageCount) == 37576);
static_assert(sizeof(GuiExtInitBlock) == 1072);
static_assert(sizeof(GuiExtPointerBlock) == 576);
#endif
