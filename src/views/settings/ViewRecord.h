#pragma once

#include "views/backdrop/BackdropSettings.h"
#include "views/projection/WorldWindow.h"
#include "views/settings/ViewSettings.h"

namespace zelto {

class Stream;

/// What a scene file keeps of one pane.
struct ViewRecord {
    ViewType type = ViewType::Top;
    WorldWindow window = {};
    ViewSettings settings = {};
    BackdropSettings backdrop = {};
    bool overlay = true; ///< grid, rulers and labels are drawn
    bool visible = true; ///< only written
    bool maximized = false;
    bool disabled = false;
    std::string cameraName = {};

    bool Save(Stream& stream) const;
    /// Reads a record of the stream's version over this one. What that version lacks, and what cannot be right,
    /// stays as it is; after a stream error, everything does.
    bool Load(Stream& stream);
};

} // namespace zelto
