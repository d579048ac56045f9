#pragma once

#include "plugins/PluginInterface.h"

namespace zelto {

/// What `PluginManager::Broadcast` hands to every interface.
class PluginVisitor {
public:
    virtual ~PluginVisitor() = default;

    virtual void Visit(PluginInterface&) {}
    virtual void VisitObjectInterface(ObjectInterface& objects) { Visit(objects); }
};

} // namespace zelto
