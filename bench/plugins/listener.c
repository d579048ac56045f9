/* A plugin that only listens. Each copy of it has an id of its own. */

#include "zelto_plugin.h"

#include <string.h>

static int heard;

static int OnEvent(ZeltoObject object, int event)
{
    (void)object;
    heard += event;
    return 0;
}

ZELTO_EXPORT int GetDLLInfo(ZeltoPluginInfo** info)
{
    static const ZeltoInterfaceEntry scene = {ZELTO_INTERFACE_SCENE, ZELTO_SCENE_VERSION};
    static ZeltoPluginInfo listener = {
        .version = ZELTO_PLUGIN_VERSION, .name = "Listener", .interfaceCount = 1, .interfaces = &scene};
    *info = &listener;
    return 1;
}

ZELTO_EXPORT int GetInterfaceFunctions(int index, void* functions)
{
    (void)index;
    ZeltoSceneTable* table = functions;
    const uint64_t id = (uintptr_t)&heard;
    memcpy(table->id, &id, ZELTO_ID_SIZE);
    table->OnEvent = OnEvent;
    return ZELTO_OK;
}
