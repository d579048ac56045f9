#pragma once

// The callbacks that both the scene table and the object table offer, once their object is found. All answer a result
// code, and none leaves an undo record of its own.

#include "controls/form/EditTarget.h"
#include "plugins/zelto_plugin.h"

#include <functional>

namespace zelto {

class BaseObject;
class Camera;
class Object;
class PluginHost;

int GetObjectInfo(PluginHost& host, Object& object, ZeltoObjectInfo* info);
int SetObjectInfo(PluginHost& host, Object& object, ZeltoObjectInfo* info, int flags);
int GetObjectTransform(PluginHost& host, Object& object, ZeltoObjectTransform* transform);
int SetObjectTransform(PluginHost& host, Object& object, ZeltoObjectTransform* transform, int flags);
int UpdateSceneObject(PluginHost& host, Object& object, int flags);

/// Both its points follow one spot light, which drives it.
bool IsSpotLightView(const Camera& camera);

/// A plugin's change: it marks the scene modified, but pushes none of the user's steps off the undo stack.
void EditForPlugin(PluginHost& host, BaseObject& object, Changes changes, const std::function<void()>& write);
/// Panes and pages follow the changes now and not from the event loop, unless they have to wait.
void ShowChanges(PluginHost& host);

} // namespace zelto
