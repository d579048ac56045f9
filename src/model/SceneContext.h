#pragma once

#include <functional>
#include <memory>

namespace zelto {

class CZeltoDoc;
class FileSelector;
class Object;
class SceneMaterials;
class UserInterface;
struct GlobalState;
struct PluginId;

/// Makes a `PluginObject` of that kind, without its wire: a new one, or one whose `Load` follows. Null when no plugin
/// offers the kind or it gives no object.
using PluginObjectMaker = std::function<std::unique_ptr<Object>(CZeltoDoc&, const PluginId& kind, bool toBeLoaded)>;

/// What a document needs of the program. The things it names outlive every document.
struct SceneContext {
    const GlobalState& state;
    FileSelector& files;
    UserInterface& user;
    std::function<std::unique_ptr<SceneMaterials>()> makeMaterials = {}; ///< Empty: documents have no materials.
    std::function<bool()> isShiftDown = {};                              ///< Empty: there is no keyboard.
    PluginObjectMaker makePluginObject = {};                             ///< Empty: there are no plugins.
};

} // namespace zelto
