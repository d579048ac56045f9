#pragma once

#include "views/ToolSwitches.h"
#include "views/projection/PaneProjection.h"
#include "views/settings/ViewSettings.h"

namespace zelto {

class BaseObject;
class BaseView;
class CZeltoDoc;
class EditModePainter;

/// A scene as one pane sees it at one moment: all that painting and picking go by.
struct SceneView {
    const CZeltoDoc& document;
    PaneProjection projection = {};
    ViewSettings settings = {};
    ToolSwitches tools = {};
    const BaseObject* selected = nullptr;
    const BaseObject* highlighted = nullptr;
    const Camera* lookingThrough = nullptr; ///< is not painted

    /// The edit mode and the pane that it is asked about; both null where there is no pane.
    EditModePainter* editMode = nullptr;
    BaseView* pane = nullptr;
};

} // namespace zelto
