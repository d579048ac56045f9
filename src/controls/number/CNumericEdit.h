#pragma once

#include "controls/number/CSpin.h"
#include "controls/number/Range.h"
#include "controls/widgets/WheelPassing.h"

#include <QAbstractSpinBox>
#include <QBasicTimer>

namespace zelto {

class NumberText;

/// A number field whose arrows can be held or dragged. It keeps the full value behind the rounded text.
class CNumericEdit : public WheelPassing<QAbstractSpinBox> {
    Q_OBJECT

public:
    explicit CNumericEdit(Range range = {0, 1}, QWidget* parent = nullptr);

    /// The value stays as it is.
    void SetRange(Range range);
    /// As widened by the values that were set.
    const Range& GetRange() const { return m_range; }
    void SetSelectOnClick(bool on);

    double GetValue() const { return m_value; }
    /// Loads a value, which widens a range that doesn't clamp. Sends no `valueEdited`.
    /// What is being typed stays, unless the value is another.
    void SetValue(double value);
    /// Takes a value as the user's entry: brought into the range and, when it is new, announced.
    void EnterValue(double value);
    /// Enters the typed text; what is no number is answered with a beep and the old text, and false.
    bool CommitText();

    /// Bracket the entries of a drag.
    void BeginLiveChange();
    void EndLiveChange();

    void stepBy(int steps) override;
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

signals:
    void dragStarted();
    void valueEdited(double value);
    void dragFinished();
    /// The value or the range was set, by anybody.
    void valueShown();

protected:
    StepEnabled stepEnabled() const override;
    void initStyleOption(QStyleOptionSpinBox* option) const override;
    bool event(QEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void timerEvent(QTimerEvent* event) override;

private:
    double GetResolution() const;
    void Widen(double value);
    void ShowValue(double value);
    void EnterStepped(double value);
    void StepSpin(Qt::KeyboardModifiers modifiers);
    void ReleaseSpin();
    QSize SizeFor(const QString& sample) const;

    NumberText* m_typing;
    Range m_range;
    double m_value = 0;
    QString m_shownText;
    bool m_live = false;
    std::optional<CSpin> m_spin;
    QBasicTimer m_repeat;
};

} // namespace zelto
