#pragma once

#include "views/PaneEditor.h"
#include "views/input/Gesture.h"
#include "views/input/PaneCursor.h"
#include "views/projection/WorldWindow.h"

#include <QObject>

#include <functional>
#include <optional>

class QMouseEvent;
class QWheelEvent;
class QWidget;

namespace zelto {

/// Turns the mouse in one pane into drags, picks and navigation, and shows the cursor that goes with them.
class PaneMouse : public QObject {
public:
    using PointHandler = std::function<void(std::optional<QPoint>)>;

    explicit PaneMouse(BaseView& pane) : m_pane(pane) {}

    /// True for the events that are the mouse's alone.
    bool HandleEvent(QEvent& event);
    bool IsDragging() const { return m_drag.has_value(); }
    /// Ends a drag where it is; a rubber band is dropped.
    void EndDrag();
    /// Ends a drag as Escape does.
    void CancelDrag();

    /// The next drag without keys is this gesture; `None` lifts the lock.
    void SetLock(Gesture gesture);
    /// What the left button would do with the keys now held.
    Gesture GetGesture() const;
    /// Hands the next left click to the function, or none after Escape, a right click or a click elsewhere. Meanwhile
    /// the pane shows the cursor, and the status bar the prompt. False during a drag.
    bool TrackPoint(PointHandler done, PaneCursor cursor = PaneCursor::Select, const QString& prompt = {});
    /// The mouse mode or the edit mode may have changed.
    void SetHoverCursor();

    // ---- Called by no program so far.

    /// For a device that steers without dragging: the navigation of the keys now held, step by step until `EndDrag`.
    void StartAutoPan(Qt::KeyboardModifiers keys);
    void OnAutoPan(QPoint step);

private:
    enum class DragKind {
        Refused, ///< does nothing until the button is released
        Edit,
        RubberBand,
        Navigation,
        Menu, ///< the right button; may become an orbit
    };
    struct Drag {
        DragKind kind;
        Qt::MouseButton button;
        Gesture gesture;
        QPoint start;
        QPoint last;
        Navigation navigation = Navigation::Pan;
        WorldWindow windowBefore = {};
        bool moved = false;
    };

    /// Watches the application's keys while the mouse is in the pane or drags.
    bool eventFilter(QObject* watched, QEvent* event) override;

    /// Asks the plugins about a mouse event, and shows the cursor that they may name.
    bool IsTakenByPlugin(const QMouseEvent& event);
    void OnPress(const QMouseEvent& event);
    void OnMove(const QMouseEvent& event);
    void OnRelease(const QMouseEvent& event);
    void OnMouseWheel(const QWheelEvent& event);

    void StartDrag(Qt::MouseButton button, Gesture gesture, QPoint point);
    void StartOrbit();
    void FinishTracking(std::optional<QPoint> click);
    void FinishDrag(bool cancelled);
    void FinishRubberBand(const Drag& drag);

    bool StartNavigation(Navigation navigation);
    void Navigate(Navigation navigation, QPoint delta);
    void EndNavigation(Navigation navigation);
    void CancelNavigation(const Drag& drag);
    void ShowWindow(const WorldWindow& window);

    PaneCursor GetCursor(Gesture gesture) const;
    void ShowCursor(PaneCursor cursor);
    PaneEditor& GetEditor() const;
    bool IsPerspective() const;

    BaseView& m_pane;
    std::optional<Drag> m_drag;
    Gesture m_lock = Gesture::None;
    Qt::KeyboardModifiers m_keys;
    std::optional<PaneCursor> m_cursor = PaneCursor::Arrow; ///< none while a plugin's is shown
    QWidget* m_rubberBand = nullptr;                        ///< a child of the pane
    PointHandler m_pointHandler;
    PaneCursor m_trackingCursor = PaneCursor::Arrow;
    double m_wheelRest = 0.0; ///< what a touchpad sent that was less than a pixel
};

} // namespace zelto
