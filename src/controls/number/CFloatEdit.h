#pragma once

#include <QLineEdit>

#include <string>
#include <string_view>

namespace zelto {

class NumberText;

/// A plain field for a decimal number. An emptied one gets its number back.
class CFloatEdit : public QLineEdit {
    Q_OBJECT

public:
    explicit CFloatEdit(QWidget* parent = nullptr);

    /// A printf format with one conversion of a real number; any other is ignored. Holds from the next value on.
    void SetFormat(std::string_view format);
    /// A typed number outside is brought to the limit, with a beep.
    void SetLimits(double minimum, double maximum);
    void SetSelectOnClick(bool on);

    double GetValue() const { return m_value; }
    /// Sends no `valueEdited`. What is being typed stays, unless the value is another.
    void SetValue(double value);
    /// The value is the mean of several: a typed number replaces them all, also when it equals the mean.
    void SetIsMean(bool on) { m_isMean = on; }
    /// Takes the typed text; a change too small to show is none. What is no number is answered with a beep.
    /// False when the field was empty, and has its old number back.
    bool CommitText();

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

signals:
    void valueEdited(double value);

protected:
    /// `marks` is what may be typed besides digits.
    CFloatEdit(const QString& marks, QWidget* parent);

    void focusOutEvent(QFocusEvent* event) override;

private:
    QString Format(double value) const;
    void ShowValue(double value);

    NumberText* m_typing;
    double m_value = 0;
    bool m_isMean = false;
    bool m_isEntered = false; ///< while Enter is being handled
    double m_minimum;
    double m_maximum;
    std::string m_format = "{:.5f}";
};

} // namespace zelto
