#pragma once

#include <QPoint>
#include <QPointer>
#include <QWidget>

#include <functional>

namespace zelto::test {

/// Adds a line to the walk's story. It is printed before the deed, so that a crash leaves it behind.
void Narrate(const QString& deed);
/// Its class and name, and what it shows.
QString Describe(const QWidget& widget);

struct MouseStroke {
    QPoint from;
    QPoint to = from;
    Qt::MouseButton button = Qt::LeftButton;
    Qt::KeyboardModifiers keys = {};
    bool twice = false;                 ///< A double click.
    std::function<void()> halfway = {}; ///< Runs while the button is held.
};

/// Mouse and keys on one widget, which may be hidden or destroyed by any of the events; the rest then go nowhere.
class Hands {
public:
    explicit Hands(QWidget& widget) : m_widget(&widget) {}

    void Stroke(const MouseStroke& stroke) const;
    void Click(QPoint point, Qt::KeyboardModifiers keys = {}) const { Stroke({.from = point, .keys = keys}); }
    void OpenContextMenu(QPoint point) const;
    void Wheel(QPoint point, int notches) const;
    void Press(Qt::Key key, Qt::KeyboardModifiers keys = {}) const;
    /// In place of all that the field holds.
    void Type(const QString& text) const;

private:
    bool IsInReach() const { return m_widget && m_widget->isVisible(); }
    void Send(QEvent&& event) const;

    QPointer<QWidget> m_widget;
};

} // namespace zelto::test
