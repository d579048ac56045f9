#include "plugins/objects/PageChanges.h"

#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "model/CZeltoDoc.h"
#include "plugins/zelto_plugin.h"

namespace zelto {

namespace {

struct ChangeBit {
    int bit;
    Change change;
};

/// Of the whole scene, which none of them modifies.
constexpr ChangeBit kSceneBits[] = {
    {ZELTO_CHANGED_PAGES, Change::Tree},      {ZELTO_CHANGED_LOOK, Change::Value},
    {ZELTO_CHANGED_ALL_WIRES, Change::Shape}, {ZELTO_CHANGED_CAMERAS, Change::CameraView},
    {ZELTO_CHANGED_PANES, Change::Value},
};

/// Answers the bits that are still to be followed.
intptr_t RunSubCommand(EditSession& session, Object& object, intptr_t bits)
{
    constexpr int kLowByte = 0xFF;
    switch (bits & (ZELTO_CHANGED_COMMAND | kLowByte)) {
    case ZELTO_COMMAND_LOCAL_COORDINATES: session.GetTools().ToggleLocalCoordinates(); return bits;
    case ZELTO_COMMAND_NOTHING: return 0;
    case ZELTO_COMMAND_ALL_COLORS: session.Preview(nullptr, Change::Color, [] {}); return bits;
    case ZELTO_COMMAND_COLOR:
        session.Preview(&object, Change::Color, [] {});
        return ZELTO_CHANGED_SHAPE | ZELTO_CHANGED_PAGES;
    default: return bits;
    }
}

} // namespace

void ApplyPageChanges(EditSession& session, Object& object, const std::function<intptr_t()>& tellPlugin)
{
    const ObjectLink link(&object);
    const intptr_t answer = tellPlugin();
    // The plugin may have deleted the object meanwhile, or loaded something else.
    if (answer <= 0 || !link.Get() || !session.GetDocument().IsInScene(object))
        return;
    const intptr_t bits = RunSubCommand(session, object, answer);

    Changes own, scene;
    own.setFlag(Change::Shape, bits & ZELTO_CHANGED_SHAPE);
    own.setFlag(Change::Value, bits & ZELTO_CHANGED_MODIFIED);
    own.setFlag(Change::Transform, (bits & ZELTO_CHANGED_MODIFIED) && (bits & ZELTO_CHANGED_TRANSFORM));
    own.setFlag(Change::Renamed, (bits & ZELTO_CHANGED_NAME_MASK) == ZELTO_CHANGED_NAME);
    if (own) {
        // As a change of value, for which no record is made: what was before is gone by now.
        session.Preview(&object, own, [] {});
        session.Edit(&object, Change::Value, [] {});
    }
    for (const auto& [bit, change] : kSceneBits) {
        if (bits & bit)
            scene |= change;
    }
    if (scene)
        session.Preview(nullptr, scene, [] {});
}

} // namespace zelto
