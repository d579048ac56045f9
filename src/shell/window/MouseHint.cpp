#include "shell/window/MouseHint.h"

#include "controls/commands/CommandList.h"
#include "editing/EditSession.h"
#include "foundation/QtText.h"
#include "model/BaseObject.h"
#include "views/input/Gesture.h"

namespace zelto {
namespace {

QString EditHint(const BaseObject& selected, MouseMode mode)
{
    const QString name = ToQString(selected.GetName());
    switch (mode) {
    case MouseMode::Rotate: return QObject::tr("Drag rotates %1").arg(name);
    case MouseMode::Scale:
    case MouseMode::UniformScale: return QObject::tr("Drag scales %1").arg(name);
    default: return QObject::tr("Drag moves %1").arg(name);
    }
}

QString Overview(const EditSession& editor, const CommandList& keys)
{
    QStringList hints;
    if (const BaseObject* selected = editor.GetSelectedObject())
        hints << EditHint(*selected, editor.GetToolSwitches().mouseMode);
    const auto add = [&](CommandId gesture, const QString& text) {
        if (const QString held = keys.KeyText(gesture); !held.isEmpty())
            hints << text.arg(held);
    };
    add(CommandId::PaneSelect, QObject::tr("%1+click selects"));
    add(CommandId::PanePan, QObject::tr("%1+drag pans"));
    add(CommandId::PaneZoom, QObject::tr("%1+drag or wheel zooms"));
    return hints.join("  ·  ");
}

} // namespace

QString MouseHint(Gesture gesture, const EditSession& editor, const CommandList& keys)
{
    switch (gesture) {
    case Gesture::Select:
    case Gesture::SecondSelect: return QObject::tr("Click an object, or drag a rectangle over it, to select it");
    case Gesture::RenderRegion: return QObject::tr("Drag a rectangle to mark the part of the picture to render");
    case Gesture::Pan: return QObject::tr("Drag to pan");
    case Gesture::Zoom: return QObject::tr("Drag up or down to zoom");
    case Gesture::ZoomToRectangle: return QObject::tr("Drag a rectangle to zoom to it");
    case Gesture::Track: return QObject::tr("Drag to move the camera sideways, up and down");
    case Gesture::Dolly: return QObject::tr("Drag up or down to move the camera forwards and back");
    case Gesture::None:
    case Gesture::Edit: break;
    }
    return Overview(editor, keys);
}

} // namespace zelto
