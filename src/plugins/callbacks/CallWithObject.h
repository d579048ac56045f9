#pragma once

#include "model/Object.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"

namespace zelto {

/// `CallHost` for work on the object of a handle; `refusal` answers one that is none of that kind in the scene.
template <class Kind>
int CallWithObject(ZeltoObject handle, const std::function<int(PluginHost&, Kind&)>& work,
                   int refusal = ZELTO_ERROR_NOT_AN_OBJECT)
{
    if (!handle)
        return ZELTO_ERROR_NULL;
    return CallHost([&](PluginHost& host) {
        Kind* object = host.GetHandles().Find<Kind>(handle);
        return object ? work(host, *object) : refusal;
    });
}

} // namespace zelto
