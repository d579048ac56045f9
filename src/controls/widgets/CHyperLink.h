#pragma once

#include <QLabel>

#include <functional>

namespace zelto {

/// Hands a web address or a path to the desktop's program for it. A failure is told in a message above `parent`.
bool OpenLink(const QString& target, QWidget* parent);

/// A line of text that opens its target when it is clicked, or at Enter or Space.
class CHyperLink : public QLabel {
    Q_OBJECT

public:
    /// The text is the target too, until `SetLink` names another.
    explicit CHyperLink(const QString& text, QWidget* parent = nullptr);

    /// A link without a text shows its target.
    void SetLink(const QString& target);
    /// What to do in the place of opening a target.
    void SetAction(std::function<void()> action);
    void SetLinkColours(const QColor& link, const QColor& visited);
    void SetVisitedState(bool visited);
    bool IsVisited() const { return m_visited; }
    void SetLinkCursor(const QCursor& cursor) { setCursor(cursor); }

    QSize sizeHint() const override;

    // ---- Called by no program so far.

    /// Underlined, the text is a little larger too.
    void SetUnderlined(bool underlined);
    /// Shrinks the widget to its text, at the side that its alignment names, so that only the text can be clicked.
    void SetFitToText(bool fit);

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    QFont GetShownFont() const;
    void Fit();
    void Open();

    QString m_target;
    std::function<void()> m_action;
    QColor m_linkColor{0, 0, 238};
    QColor m_visitedColor{85, 26, 139};
    bool m_visited = false;
    bool m_underlined = true;
    bool m_fitToText = true;
};

} // namespace zelto
