#pragma once

#include "controls/commands/CommandSet.h"

class QWidget;

namespace zelto {

class EditSession;

/// What is done to the scene as a whole: its layers, its lights, its CSG objects and its unused materials.
class SceneCommands : public CommandSet {
public:
    SceneCommands(QWidget& window, EditSession& editor);

private:
    void OnAdjustAllLights();
    void OnEditLayers();

    QWidget& m_window;
    EditSession& m_editor;
};

} // namespace zelto
