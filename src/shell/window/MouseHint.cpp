/*
 * Puts together the line of help on what the mouse does in a pane or in the object browser. While
 * a gesture such as panning or zooming is under way, the line is one fixed sentence. Otherwise it
 * is a row of short hints, drawn from the selected object, the tool switches and the keys bound to
 * the gestures. The texts carry %1 where a name or key goes, and the function that knows the value
 * fills it in.
 */
#include "shell/window/MouseHint.h"

#include "controls/commands/CommandList.h"
#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "foundation/text/QtText.h"
#include "model/ObjectConstraints.h"
#include "model/objects/Camera.h"
#include "views/input/Gesture.h"

#include <QCoreApplication>

namespace zelto {
namespace {

constexpr const char* kBetweenHints = "  ·  ";

// Exists only to give the free functions here a tr() with the translation context "MouseHint".
struct Hint {
    Q_DECLARE_TR_FUNCTIONS(MouseHint)
};

// Leaves %1 open for the caller. Modes without a case of their own read as moving.
QString MouseModeText(const ToolSwitches& tools)
{
    switch (tools.mouseMode) {
    case MouseMode::Rotate: return Hint::tr("Drag rotates %1");
    case MouseMode::Scale:
    case MouseMode::UniformScale: return Hint::tr("Drag scales %1");
    default: return Hint::tr("Drag moves %1");
    }
}

/// The same while points, edges or faces are edited.
QString EditModeText(const ToolSwitches& tools)
{
    // Unlike DragText, this returns finished texts with no %1 left to fill.
    switch (tools.mouseMode) {
    case MouseMode::EditDrag: return Hint::tr("Drag shapes the marked faces");
    case MouseMode::Move: return MouseModeText(tools).arg(Hint::tr("what is marked"));
    default: return MouseModeText(tools).arg(Hint::tr("two or more marked parts"));
    }
}

/// What a drag without keys does; "%1" stands for the object's name.
QString DragText(const BaseObject& selected, const ToolSwitches& tools)
{
    const ObjectConstraints* limits = selected.GetConstraints();
    // The order of the checks matters: a lock outranks limits, and both outrank what the mode
    // would do.
    if (selected.IsLocked())
        return Hint::tr("%1 is locked");
    // Only flags that equal kFrozen exactly count as frozen. An object with fewer limits goes on
    // to the checks below.
    if (limits && limits->GetFlags() == ObjectConstraints::kFrozen)
        return Hint::tr("%1 is frozen");
    if (const auto* camera = dynamic_cast<const Camera*>(&selected)) {
        // For a camera this comes before its edit mode, so a camera that is set to LookAt reads as
        // aimed only while the mouse mode is Move.
        if (tools.mouseMode != MouseMode::Move)
            return Hint::tr("%1 can only be translated");
        if (camera->GetEditMode() == CameraEditMode::LookAt)
            return Hint::tr("Drag aims %1");
    }
    if (tools.localCoordinates) {
        return limits ? Hint::tr("Limits keep the axes of %1 in place") : Hint::tr("Drag changes the axes of %1");
    }
    return MouseModeText(tools);
}

QString Overview(bool throughCamera, bool editsPoints, const EditSession& editor, const CommandList& keys)
{
    QStringList hints;
    const BaseObject* selected = editor.GetSelectedObject();
    // A locked object takes the other branch even in an edit mode, because DragText is the one
    // that says it is locked.
    if (selected && editsPoints && !selected->IsLocked())
        hints << EditModeText(editor.GetTools().GetSwitches());
    else if (selected)
        hints << DragText(*selected, editor.GetTools().GetSwitches()).arg(ToQString(selected->GetName()));
    // Drops the hint when no key is bound to the gesture, as the text would otherwise begin with a
    // bare "+drag".
    const auto add = [&](CommandId gesture, const QString& text) {
        if (const QString held = keys.KeyText(gesture); !held.isEmpty())
            hints << text.arg(held);
    };
    add(CommandId::PaneSelect, editsPoints ? Hint::tr("%1+drag marks") : Hint::tr("%1+click selects"));
    if (throughCamera)
        hints << Hint::tr("Right drag orbits");
    else
        add(CommandId::PanePan, Hint::tr("%1+drag pans"));
    hints << Hint::tr("Wheel zooms");
    return hints.join(kBetweenHints);
}

} // namespace

QString MouseHint(Gesture gesture, bool throughCamera, bool editsPoints, const EditSession& editor,
                  const CommandList& keys)
{
    // Only Select changes its meaning in an edit mode; SecondSelect still speaks of objects.
    if (editsPoints && gesture == Gesture::Select)
        return Hint::tr("Click, or drag a rectangle, to mark or unmark");
    switch (gesture) {
    case Gesture::Select:
    case Gesture::SecondSelect: return Hint::tr("Click an object, or drag a rectangle over it, to select it");
    case Gesture::RenderRegion: return Hint::tr("Drag a rectangle to mark the part of the picture to render");
    case Gesture::Pan: return throughCamera ? Hint::tr("Drag to turn the camera") : Hint::tr("Drag to pan");
    case Gesture::Zoom: return Hint::tr("Drag up or down to zoom");
    case Gesture::ZoomToRectangle: return Hint::tr("Drag a rectangle to zoom to it");
    case Gesture::Track: return Hint::tr("Drag to move the camera sideways, up and down");
    case Gesture::Dolly: return Hint::tr("Drag up or down to move the camera forwards and back");
    // With no gesture, or while editing, the row of hints is shown. A gesture without a case above
    // would end there too.
    case Gesture::None:
    case Gesture::Edit: break;
    }
    return Overview(throughCamera, editsPoints, editor, keys);
}

QString BrowserHint(const CommandList& keys)
{
    // Without a key for the browser, the hint names the way through the menu instead.
    const QString key = keys.KeyText(CommandId::ToggleBrowser);
    const QStringList hints{Hint::tr("Click selects"), Hint::tr("Drag or wheel scrolls"),
                            key.isEmpty() ? Hint::tr("Right click, then View brings the pane back")
                                          : Hint::tr("%1 brings the pane back").arg(key)};
    return hints.join(kBetweenHints);
}

} // namespace zelto
