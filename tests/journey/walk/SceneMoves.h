#pragma once

#include "controls/commands/CommandId.h"

#include <QPoint>

#include <vector>

namespace zelto {
class BaseView;
class Object;
} // namespace zelto

namespace zelto::test {

class AppDriver;
class Dice;

/// The moves of a walk that belong to the main window: commands, selecting, and the mouse in the panes.
class SceneMoves {
public:
    SceneMoves(AppDriver& app, Dice& dice) : m_app(app), m_dice(dice) {}

    void RunAnyCommand();
    /// One of the edit mode's own; outside an edit mode it enters one.
    void RunModeCommand();
    /// Of a new mesh, sweep or patch.
    void EnterEditMode();
    /// One of those that open up the most: Undo, the tabs, the materials editor.
    void RunLeadingCommand();
    void Create();
    void Select();
    /// What takes a user several steps, and the dice too many: joining a group, making a reference.
    void Restructure();
    void UseMouse();

private:
    void Run(CommandId id);
    std::vector<Object*> ListObjects() const;
    /// Null when all are covered.
    BaseView* PickPane();
    /// Mostly on the selected object.
    QPoint Aim(const BaseView& pane);
    void InterruptDrag(BaseView& pane);

    AppDriver& m_app;
    Dice& m_dice;
};

} // namespace zelto::test
