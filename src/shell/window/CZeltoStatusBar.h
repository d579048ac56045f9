#pragma once

#include "views/input/Gesture.h"

#include <QStatusBar>

#include <array>

class QLabel;
class QToolButton;

namespace zelto {

class CommandRouter;
class EditSession;
class StatusProgress;
struct Vector3;

/// Tells what the mouse does, the running work, the world point under the mouse, the visibility level,
/// the axis locks and the keys that are held.
class CZeltoStatusBar : public QStatusBar {
    Q_OBJECT

public:
    CZeltoStatusBar(const EditSession& editor, CommandRouter& commands, QWidget* parent = nullptr);

    StatusProgress& GetProgress() const { return *m_progress; }

    void UpdateCoordinatePanes(const Vector3& point);
    /// `throughCamera`: the pane under the mouse looks through a camera.
    void ShowGesture(Gesture gesture, bool throughCamera);
    /// Whether the mouse is over the object browser.
    void SetOverBrowser(bool on);
    /// Stands in the place of the mouse hint until the user goes on with the scene.
    void ShowNews(const QString& text);
    /// What a click is awaited for. It stands in the place of all else until it is empty again.
    void ShowPrompt(const QString& prompt);
    /// Whether the mouse works on the points of the selected object, not on objects.
    void SetEditsPoints(bool on);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void AddCoordinatePanes();
    void AddSwitches(CommandRouter& commands);
    QString GetMouseHint() const;
    void UpdatePanes();
    /// The tip of a menu item or button that would be cut off takes the place of the panes.
    void MakeRoomFor(const QString& tip);

    const EditSession& m_editor;
    const CommandRouter& m_commands;
    Gesture m_gesture = Gesture::None;
    bool m_throughCamera = false;
    bool m_editsPoints = false;
    bool m_overBrowser = false;
    QString m_news;
    QString m_prompt;
    QLabel* m_line;
    StatusProgress* m_progress;
    QWidget* m_panes; // all but line and progress
    QWidget* m_keyPanes;
    std::array<QLabel*, 3> m_coordinates{};
    QToolButton* m_visibility;
};

} // namespace zelto
