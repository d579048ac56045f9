#pragma once

#include <variant>

namespace zelto {

class CTreeItem;
class Object;
class PovText;

/// The points of an export at which others may add text, in their order. Plugins know them by these numbers.
enum class ExportPhase {
    IniStart = 106,
    IniEnd = 107,
    AfterHeader = 110,
    AfterSettings = 113,
    BeforeCamera = 30,
    AfterCamera = 31,
    AfterCameras = 114,
    BeforeLights = 115,
    BeforeLight = 32,
    AfterLight = 33,
    AfterLights = 116,
    BeforeMaterials = 117,
    BeforeMaterial = 34,
    AfterMaterial = 35,
    AfterMaterials = 118,
    BeforeDeclarations = 119,
    AfterDeclarations = 120,
    BeforeObjects = 121,
    BeforeObject = 36,
    AfterObject = 37,
    AfterObjects = 122,
    SceneEnd = 112,
};

/// The camera, light, object or material that a phase is about.
using ExportSubject = std::variant<std::monostate, Object*, const CTreeItem*>;

/// Follows an export, and may write into its files.
class ExportListener {
public:
    /// False before a subject leaves it out.
    virtual bool OnPhase(ExportPhase phase, PovText& out, ExportSubject subject) = 0;

protected:
    ~ExportListener() = default;
};

/// Tells the listener, if there is one. False leaves the subject out.
inline bool Announce(ExportListener* listener, ExportPhase phase, PovText& out, ExportSubject subject = {})
{
    return !listener || listener->OnPhase(phase, out, subject);
}

} // namespace zelto
