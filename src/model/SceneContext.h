#pragma once

#include <functional>
#include <memory>

namespace zelto {

class FileSelector;
class SceneMaterials;
class UserInterface;
struct GlobalState;

/// What a document needs of the program. The things it names outlive every document.
struct SceneContext {
    const GlobalState& state;
    FileSelector& files;
    UserInterface& user;
    std::function<std::unique_ptr<SceneMaterials>()> makeMaterials = {}; ///< Empty: documents have no materials.
    std::function<bool()> isShiftDown = {};                              ///< Empty: there is no keyboard.
};

} // namespace zelto
