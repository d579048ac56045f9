#pragma once

#include <QPlainTextEdit>

namespace zelto {

/// A field for a text of several lines. Enter starts a new line, Tab leaves the field.
class TextLinesEdit : public QPlainTextEdit {
    Q_OBJECT

public:
    /// `lines` is the height that it asks for.
    explicit TextLinesEdit(int lines, QWidget* parent = nullptr);

    /// Sends no `textEdited`. What is being typed stays.
    void ShowText(const QString& text);
    /// Announces what was typed since the text was last shown or committed.
    void CommitText();

    QSize sizeHint() const override;

signals:
    void textEdited(const QString& text);

protected:
    void focusOutEvent(QFocusEvent* event) override;

private:
    int m_lines;
    QString m_shown;
};

} // namespace zelto
