#pragma once

#include "model/file/PluginSections.h"

namespace zelto {

class Object;

/// Those who keep kinds of object and data of their own in scene files. This class stands for none.
class SceneGuests {
public:
    virtual ~SceneGuests() = default;

    /// What goes into the file of that object, or with null into the scene's.
    virtual PluginSections MakeSections(const Object*) { return {}; }
    virtual bool IsLoaded(const PluginId&) const { return false; }
    virtual void TellMissing(const PluginTexts&) {}
    /// Hands the blocks over, once the file's objects are in the scene. False when reading went astray.
    virtual bool ReadData(const std::vector<PluginDataBlock>&) { return true; }
};

} // namespace zelto
