#pragma once

#include <QObject>
#include <QPoint>

#include <optional>

class QKeyEvent;
class QLineEdit;
class QMouseEvent;
class QWidget;

namespace zelto {

/// The characters of a decimal number besides its digits.
inline constexpr QLatin1String kNumberMarks(".,+-");

/// The text of a number field, as the user works on it. It takes digits and marks, and beeps at everything else.
/// A double click selects the whole number, which its point would part into two words.
class NumberText : public QObject {
    Q_OBJECT

public:
    /// `editor` has the keyboard while `field` is edited; it may be the same.
    NumberText(QLineEdit& field, QWidget& editor, const QString& marks = kNumberMarks);

    /// A click that brings the keyboard then selects the number too.
    void SetSelectOnClick(bool on) { m_selectOnClick = on; }
    /// Replaces what was typed, and selects it while the field has the keyboard.
    void Show(const QString& text);
    /// Whether there is a selection that was not only left behind by an entry.
    bool IsSelectedByUser() const;

    /// Tells the user that what he typed is no number.
    void Refuse();
    void Accept() { m_refused = false; }
    /// Once after a refusal: true, with the keyboard back in the field. It is remembered for the control that the user
    /// leaves the field for, such as OK, and forgotten when he goes on from there.
    bool TakeRefusal();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void OnFocusIn(Qt::FocusReason reason);
    void OnFocusChanged(const QWidget* left, const QWidget* entered);
    void OnKey(const QKeyEvent& key);
    /// These two answer whether the field must not see the event.
    bool OnPress(const QMouseEvent& press);
    bool OnMove(const QMouseEvent& move);

    QLineEdit& m_field;
    bool m_selectOnClick = false;
    bool m_gotKeyboardByMouse = false;
    bool m_selectedByUser = false;
    bool m_refused = false;
    quint64 m_doubleClickTime = 0;          ///< as events tell it
    std::optional<QPoint> m_selectingPress; ///< while the button is held that selected the number
};

} // namespace zelto
