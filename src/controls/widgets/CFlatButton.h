#pragma once

#include <QToolButton>

#include <array>

namespace zelto {

/// An icon button that is flat until the mouse is over it. Checking, auto-repeat, the cursor and being flat
/// (`autoRaise`) are those of `QToolButton`.
class CFlatButton : public QToolButton {
    Q_OBJECT

public:
    /// Of the image, seen from the caption.
    enum class Alignment { Left, Above, Right };
    /// "Active" is under the mouse, or pressed.
    enum ColorIndex { kActiveBackground, kActiveText, kBackground, kText, kColorCount };

    /// The tip also names the button to screen readers.
    CFlatButton(const QIcon& icon, const QString& tip, QWidget* parent = nullptr);

    /// Shows the caption too.
    void SetAlignment(Alignment alignment);
    Alignment GetAlignment() const;
    /// Whether a flat button shows that it has the focus.
    void SetFlatFocus(bool on);

    // ---- Called by no program so far.

    /// With `other`, the first shows only while the button is active, or for a checkable one pressed.
    void SetIcons(const QIcon& icon, const QIcon& other = {});
    /// The same for pictures in which one color stands for nothing.
    void SetBitmaps(const QImage& bitmap, QRgb transparent, const QImage& other = {}, QRgb otherTransparent = 0);
    /// Whether a flat button rises and sinks at all.
    void SetBorder(bool on);
    void SetColour(ColorIndex index, const QColor& color);
    QColor GetColour(ColorIndex index) const;
    /// Those of the desktop, on the ground of the parent.
    void SetDefaultColours();
    void ActivateTooltip(bool on) { m_showsTip = on; }
    /// A document or address that a click opens, unless the button is checkable.
    void SetLink(const QString& target) { m_link = target; }

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QIcon m_otherIcon;
    std::array<QColor, kColorCount> m_colors; ///< Not valid: the desktop's.
    QString m_link;
    bool m_border = true;
    bool m_flatFocus = false;
    bool m_showsTip = true;
};

} // namespace zelto
