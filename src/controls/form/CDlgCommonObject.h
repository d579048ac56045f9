#pragma once

#include <QScrollArea>

#include <optional>

class QVBoxLayout;

namespace zelto {

/// Pages one below the other, scrolled by bar, wheel, or dragging their background. A new layout is shown from the
/// top: that of other pages, of another height, or of a page that was folded.
class CDlgCommonObject : public QScrollArea {
    Q_OBJECT

public:
    explicit CDlgCommonObject(QWidget* parent = nullptr);

    /// Shows these pages, from the top; the list that is shown already stays as it is scrolled. Pages become
    /// children of the stack and are only hidden while they are not listed.
    void SetDialogs(const QWidgetList& pages);
    const QWidgetList& GetDialogs() const { return m_pages; }
    /// In pixels, as far as there is room; more than 0 moves the pages up.
    void ScrollBy(int delta);

    /// As wide as the widest page needs beside the scroll bar, shown or not, so the panel keeps its width.
    QSize minimumSizeHint() const override;

    // ---- Called by no program so far.

    void RemoveAllDialogs() { SetDialogs({}); }

protected:
    bool focusNextPrevChild(bool next) override;
    bool viewportEvent(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void ResetScroll();

    QVBoxLayout* m_layout;
    QWidgetList m_pages;
    std::optional<int> m_lastDragY;
    int m_wheelRest = 0; ///< What a fine wheel has turned that makes no whole pixel yet.
};

} // namespace zelto
