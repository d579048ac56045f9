#include "journey/walk/SceneMoves.h"
#include "editing/structure/DuplicateOptions.h"
#include "editing/structure/SceneStructure.h"
#include "views/layout/PaneArrangement.h"

#include "controls/commands/CommandTable.h"
#include "editing/ObjectKinds.h"
#include "journey/walk/Hands.h"
#include "model/walks/WalkTree.h"
#include "support/Dice.h"
#include "support/window/AppDriver.h"

namespace zelto::test {
namespace {

std::vector<CommandId> ListCommands(const std::function<std::optional<CommandState>(CommandId)>& query)
{
    std::vector<CommandId> enabled;
    for (const CommandInfo& command : AllCommands()) {
        if (const auto state = query(command.id); state && state->enabled && command.id != CommandId::FileExit)
            enabled.push_back(command.id);
    }
    return enabled;
}

QString Named(const Object& object)
{
    return QString::fromStdString(object.GetName()).left(40);
}

} // namespace

void SceneMoves::Run(CommandId id)
{
    const CommandInfo* command = FindCommandInfo(id);
    Narrate("  command " + (command ? command->name : QString::number(static_cast<int>(id))));
    m_app.Frame().GetCommands().Execute(id);
}

void SceneMoves::RunAnyCommand()
{
    // Many commands are for the pane under the mouse.
    if (const BaseView* pane = m_dice.OneIn(4) ? PickPane() : nullptr)
        QCursor::setPos(pane->mapToGlobal(m_dice.PointIn(pane->rect())));
    Run(m_dice.Pick(ListCommands([this](CommandId id) { return m_app.Frame().GetCommands().Query(id); })));
}

void SceneMoves::RunModeCommand()
{
    // Most need something marked.
    if (BaseView* pane = m_dice.OneIn(2) ? PickPane() : nullptr) {
        const QPoint middle = Aim(*pane), reach = QPoint(1, 1) * m_dice.Pick({0, 8, 30, 90});
        Hands(*pane).Stroke({.from = middle - reach, .to = middle + reach, .keys = Qt::ShiftModifier});
    }
    if (m_dice.OneIn(6))
        Run(m_dice.Pick({CommandId::MeshPoints, CommandId::MeshEdges, CommandId::MeshFaces}));
    const CSubController& mode = m_app.Frame().GetView().GetMainViewController().GetCurrentSubController();
    const bool takesSwitches = m_dice.OneIn(3);
    const std::vector<CommandId> own = ListCommands(
        [&](CommandId id) { return takesSwitches || !FindCommandInfo(id)->checkable ? mode.Query(id) : std::nullopt; });
    Run(own.empty() ? CommandId::EditTab : m_dice.Pick(own));
}

void SceneMoves::EnterEditMode()
{
    using enum CommandId;
    if (m_dice.OneIn(3)) {
        Run(m_dice.Pick({CreateBezierPatch, CreateBezierPatch, CreateRotationalSweep, CreateTranslationalSweep,
                         CreateTaperingSweep}));
    } else {
        Run(m_dice.Pick({CreateCube, CreateCube, CreateCube, CreateCone, CreateDisc, CreateCylinder}));
        Run(ConvertToMesh);
    }
    Run(EditTab);
    if (BaseView* pane = PickPane())
        pane->GetController().OnPopupChosen(*pane, PaneZoomToObject);
}

void SceneMoves::RunLeadingCommand()
{
    using enum CommandId;
    Run(m_dice.Pick({Undo,           Undo,           Undo,
                     Undo,           Undo,           Undo,
                     ModifyTab,      ModifyTab,      EditTab,
                     ConvertToMesh,  ConvertToMesh,  Duplicate,
                     Duplicate,      Copy,           Paste,
                     Delete,         SelectTexture,  SelectBound,
                     EditSettings,   EditLayers,     MaterialEditor,
                     AssignMaterial, ToggleBrowser,  ModeTranslate,
                     ModeRotate,     ModeScale,      LocalCoordinates,
                     AssignMaterial, RemoveMaterial, SelectTexture}));
}

void SceneMoves::Create()
{
    const ObjectKind kind = m_dice.Pick(m_app.Editor().GetKinds().GetRows());
    Run(kind.command == CommandId::None ? m_dice.Pick({CommandId::CreateGroup, CommandId::CreateCsg}) : kind.command);
}

std::vector<Object*> SceneMoves::ListObjects() const
{
    std::vector<Object*> objects;
    WalkTree(m_app.Document(), [&](Object& object) { objects.push_back(&object); });
    for (const auto& camera : m_app.Document().GetCameraList())
        objects.push_back(camera.get());
    return objects;
}

void SceneMoves::Select()
{
    const std::vector<Object*> objects = ListObjects();
    Object* object = objects.empty() || m_dice.OneIn(10) ? nullptr : m_dice.Pick(objects);
    Narrate("  select " + (object ? Named(*object) : "nothing"));
    m_app.Editor().SelectObject(object);
}

void SceneMoves::Restructure()
{
    std::vector<Object*> objects = ListObjects();
    if (objects.empty())
        return Create();
    Object& object = *m_dice.Pick(objects);
    const SceneStructure structure(m_app.Editor());
    if (m_dice.OneIn(4)) {
        Narrate("  reference to " + Named(object));
        m_app.Editor().SelectObject(&object);
        if (Object* made = structure.Duplicate(object, {.references = true, .attach = m_dice.OneIn(2)}))
            m_app.Editor().SelectObject(made);
        return;
    }
    std::erase_if(objects, [](const Object* each) { return !each->AsGroup(); });
    if (objects.empty())
        return Run(m_dice.Pick({CommandId::CreateGroup, CommandId::CreateCsg}));
    Group& group = *m_dice.Pick(objects)->AsGroup();
    Narrate("  add " + Named(object) + " to " + Named(group));
    m_app.Editor().SelectObject(&group);
    structure.AddObjectToGroup(object, group, m_dice.OneIn(2));
}

BaseView* SceneMoves::PickPane()
{
    const ViewController& panes = m_app.Frame().GetView().GetMainViewController();
    std::vector<BaseView*> shown;
    for (int index = 0; index < panes.GetViewCount(); ++index) {
        if (BaseView& pane = panes.GetViewByIndex(index);
            pane.isVisible() && &pane != panes.GetArrangement().GetCoveredPane())
            shown.push_back(&pane);
    }
    return shown.empty() ? nullptr : m_dice.Pick(shown);
}

QPoint SceneMoves::Aim(const BaseView& pane)
{
    const BaseObject* selected = m_app.Editor().GetSelectedObject();
    if (selected && !selected->GetCurrentWire().IsEmpty() && !m_dice.OneIn(4)) {
        const Vector3 vertex = m_dice.Pick(selected->GetCurrentWire().GetMesh().vertices);
        const auto pixel = pane.GetProjection().Project(vertex * selected->GetEffectiveMatrix());
        if (pixel && pixel->x() >= 0 && pixel->x() < pane.width() && pixel->y() >= 0 && pixel->y() < pane.height())
            return m_dice.PointNear(pixel->toPoint(), 2);
    }
    return m_dice.PointIn(m_dice.OneIn(10) ? QRect(0, 0, 40, 14) : pane.rect()); // the title has a menu of its own
}

/// Keys keep working while a button is held.
void SceneMoves::InterruptDrag(BaseView& pane)
{
    m_app.Settle();
    if (m_dice.OneIn(3))
        return Hands(pane).Press(Qt::Key_Escape);
    const CommandRouter& commands = m_app.Frame().GetCommands();
    Run(m_dice.OneIn(2) ? m_dice.Pick({CommandId::Undo, CommandId::Delete, CommandId::SelectNext, CommandId::EditTab})
                        : m_dice.Pick(ListCommands([&](CommandId id) {
                              return commands.GetList().KeyText(id).isEmpty() ? std::nullopt : commands.Query(id);
                          })));
    m_app.Settle();
}

void SceneMoves::UseMouse()
{
    BaseView* pane = PickPane();
    if (!pane)
        return Run(CommandId::ToggleBrowser);
    Narrate(QString("  pane of type %1").arg(static_cast<int>(pane->GetViewType())));
    const QPoint point = Aim(*pane);
    if (m_dice.OneIn(20))
        return Hands(*pane).Wheel(point, m_dice.Between(-5, 5));

    MouseStroke stroke{.from = point};
    stroke.button =
        m_dice.OneIn(6) ? m_dice.Pick({Qt::RightButton, Qt::RightButton, Qt::MiddleButton}) : Qt::LeftButton;
    if (m_dice.OneIn(3)) {
        stroke.keys = Qt::ShiftModifier;
    } else if (m_dice.OneIn(5)) {
        for (const Qt::KeyboardModifier key : {Qt::ShiftModifier, Qt::ControlModifier, Qt::AltModifier})
            stroke.keys.setFlag(key, m_dice.OneIn(2));
    }
    if (!m_dice.OneIn(stroke.button == Qt::RightButton ? 2 : 4))
        stroke.to = m_dice.PointNear(point, m_dice.Pick({10, 40, 40, 100, 600}));
    if (m_dice.OneIn(8))
        stroke.halfway = [&] { InterruptDrag(*pane); };
    pane->setFocus(Qt::MouseFocusReason);
    Hands(*pane).Stroke(stroke);
}

} // namespace zelto::test
