#pragma once

#include "journey/walk/SceneMoves.h"
#include "journey/walk/WalkUser.h"
#include "journey/walk/WidgetMoves.h"
#include "support/Dice.h"
#include "support/window/AppDriver.h"
#include "support/window/LinkCatcher.h"

#include <QDir>
#include <QPointer>

namespace zelto::test {

struct WalkPlan {
    unsigned seed = 1;
    int steps = 0;
    /// Lets renders and previews start POV-Ray. Such a walk depends on the clock, so its seed does not repeat it.
    bool renders = false;
};

/// A user who does anything that the program offers, in any window. It prints its steps, and stops at the first
/// failure. It writes only below its own home folder.
class RandomWalk : private QObject {
public:
    explicit RandomWalk(const WalkPlan& plan);
    ~RandomWalk() override;

    void Run();

private:
    bool eventFilter(QObject* watched, QEvent* event) override;

    bool GoesOn() const;
    void Step(QWidget& window);
    void MoveInMainWindow();
    void MoveInOtherWindow(QWidget& window);
    QWidget& PickWindow();
    /// Works a dialog or a menu that has just opened, until it is closed.
    void Visit(const QPointer<QWidget>& window);
    void VisitPopup(const QPointer<QWidget>& popup);
    void Leave(const QPointer<QWidget>& dialog);

    void Paint();
    void KeepRendersOff();
    void KeepSceneSmall();

    const WalkPlan m_plan;
    const QString m_folderBefore = QDir::currentPath();
    Dice m_dice;
    LinkCatcher m_browsers[4]{LinkCatcher("file"), LinkCatcher("http"), LinkCatcher("https"), LinkCatcher("mailto")};
    AppDriver m_app;
    WalkUser m_user;
    WidgetMoves m_widgets;
    SceneMoves m_scene;
    std::vector<QPointer<QWidget>> m_windows; ///< Those beside the main window, in the order of their first showing.
    QPointer<QWidget> m_window;
    int m_steps = 0;
    bool m_paints = false;
};

} // namespace zelto::test
