#include "shell/window/MainMenu.h"

#include "controls/commands/CommandRouter.h"
#include "foundation/settings/RecentFileList.h"

#include <QMenuBar>
#include <QToolBar>

#include <initializer_list>

namespace zelto {
namespace {

using enum CommandId;
constexpr CommandId kSeparator = None;

void AddCommands(QWidget& holder, CommandRouter& commands, std::initializer_list<CommandId> ids)
{
    for (const CommandId id : ids) {
        QAction* action = id == kSeparator ? new QAction(&holder) : commands.GetAction(id);
        action->setSeparator(id == kSeparator);
        holder.addAction(action);
    }
}

QMenu& AddMenu(QMenuBar& bar, CommandRouter& commands, const QString& title, std::initializer_list<CommandId> ids)
{
    QMenu& menu = *bar.addMenu(title);
    QObject::connect(&menu, &QMenu::aboutToShow, &commands, &CommandRouter::UpdateActions);
    AddCommands(menu, commands, ids);
    return menu;
}

} // namespace

// clang-format off
void FillMenuBar(QMenuBar& bar, CommandRouter& commands)
{
    QMenu& file = AddMenu(bar, commands, QMenuBar::tr("&File"), {
        FileNew, FileOpen, FileMerge, FileSave, FileSaveAs, kSeparator,
        FileSaveObject, FileMergeObject, kSeparator});
    for (int i = 0; i < RecentFileList::kMaxSize; ++i)
        file.addAction(commands.GetAction(FirstRecentFile + i));
    AddCommands(file, commands, {kSeparator, FileExit});

    AddMenu(bar, commands, QMenuBar::tr("&Edit"), {
        Undo, kSeparator,
        Cut, Copy, Paste, Delete, kSeparator,
        Rename, AssignMaterial, kSeparator,
        ModeTranslate, ModeRotate, ModeScale, ModeUniformScale, ModeInverseKinematics, kSeparator,
        Snap});
    AddMenu(bar, commands, QMenuBar::tr("&Create"), {
        CreateCube, CreateSphere, CreateCylinder, CreateCone, CreateTorus, CreatePlane, CreateDisc, CreateSuperQuad,
        CreateHeightField, kSeparator,
        CreatePointLight, CreateSpotLight, CreateAreaLight, CreateCamera, kSeparator,
        CreateBlob, kSeparator,
        CreateCsg, CreateGroup});
    AddMenu(bar, commands, QMenuBar::tr("&View"), {
        ShowToolbar, ShowObjectBar, WindowLayout, kSeparator,
        CreateTab, ModifyTab, SelectTab, kSeparator,
        ShowMaterialProxies, ShowLocalAxes});
    AddMenu(bar, commands, QMenuBar::tr("&Scene"), {
        SelectParent, SelectBound, SelectTexture, kSeparator,
        CheckScene});
    AddMenu(bar, commands, QMenuBar::tr("&Render"), {
        Raytrace, StopRendering, Export, kSeparator,
        ClearRenderRegion, RenderOptions, ResetPovComms});
    AddMenu(bar, commands, QMenuBar::tr("Too&ls"), {
        MaterialEditor});
    AddMenu(bar, commands, QMenuBar::tr("&Help"), {
        TipOfTheDay, Help, About});
}

void FillMainToolBar(QToolBar& bar, CommandRouter& commands)
{
    AddCommands(bar, commands, {
        FileNew, FileOpen, FileSave, kSeparator,
        Undo, kSeparator,
        Delete, Cut, Copy, Paste, kSeparator,
        ModeInverseKinematics, ModeTranslate, ModeRotate, ModeUniformScale, ModeScale, kSeparator,
        RenderOptions, Raytrace, StopRendering, kSeparator,
        MaterialEditor, kSeparator,
        About});
}

void FillObjectToolBar(QToolBar& bar, CommandRouter& commands)
{
    AddCommands(bar, commands, {
        CreateCube, CreateSphere, CreateTorus, CreateDisc, CreatePlane, CreateCone, CreateSuperQuad, CreateCylinder,
        CreateHeightField, kSeparator,
        CreateGroup, CreateCsg, kSeparator,
        CreatePointLight, CreateSpotLight, CreateAreaLight, kSeparator,
        CreateBlob, kSeparator,
        CreateCamera});
}
// clang-format on

} // namespace zelto
