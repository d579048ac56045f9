#pragma once

#include "controls/form/Change.h"
#include "editing/browser/BrowserLayout.h"
#include "model/ObjectLink.h"

#include <QAbstractScrollArea>
#include <QTimer>

#include <optional>
#include <string>
#include <unordered_map>

namespace zelto {

class EditSession;
class Group;

/// The open scene as a tree of boxes, in which objects are selected and groups folded. It follows the scene by itself,
/// and lays it out only when that is needed.
class CObjectBrowser : public QAbstractScrollArea {
    Q_OBJECT

public:
    CObjectBrowser(EditSession& session, QWidget* parent);

    DetailLevel GetDetailLevel() const { return m_level; }
    void SetDetailLevel(DetailLevel level);
    /// How many levels of the hierarchy are shown.
    void SetDepthLimit(int limit);
    /// Folds the group, and with `allBelow` every group in it. The scene does not count as modified for it.
    void SetCollapsed(Group& group, bool collapsed, bool allBelow = false);
    void SetAllCollapsed(bool collapsed);

    /// Selects the object as the user's pick, without scrolling; null selects nothing.
    void Select(Object* object);
    /// Centres its box, or that of its nearest ancestor that is shown.
    void ScrollToObject(const BaseObject* object);
    /// Lays the tree out anew, and scrolls to the selected object.
    void Refresh();

    /// What the mouse was last found over, while that is in the scene.
    Object* GetHitObject() const;
    void SetHitObject(Object* object) { m_hitObject.Set(object); }
    /// Up to date with the scene.
    const BrowserLayout& GetLayout();
    /// Where the layout's origin lies in the viewport.
    QPoint GetOrigin() const;

signals:
    /// The user has selected an object here.
    void objectPicked();
    /// The hit object, if there is one, is selected by now.
    void menuRequested(QPoint screenPoint);
    void laidOut();
    /// Whether the mouse is over it.
    void hovered(bool on);

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void changeEvent(QEvent* event) override;
    void enterEvent(QEnterEvent*) override { emit hovered(true); }
    void leaveEvent(QEvent*) override { emit hovered(false); }
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;

private:
    void FollowSession();
    void OnObjectChanged(const BaseObject* object, Changes changes);
    /// Lets go of the layout, and of the objects that it points at.
    void MarkStale();
    /// From the event loop, so that many changes cost one layout.
    void RefreshSoon();
    /// The scene is not in the middle of a batch, and somebody can see the result.
    bool MayLayOut() const;
    int GetTextWidth(const std::string& text);
    void Relayout();
    void UpdateBars();
    void ScrollToPosition(QPoint position);
    BrowserHit HitTest(QPoint viewportPoint);

    EditSession& m_session;
    DetailLevel m_level = DetailLevel::Details;
    int m_depthLimit = BrowserStyle::kNoDepthLimit;
    std::optional<BrowserLayout> m_layout;
    /// Measuring is most of a layout, and most names outlive one.
    std::unordered_map<std::string, int> m_textWidths;
    QSize m_extent{1, 1};
    QTimer m_refreshTimer;
    ObjectLink m_hitObject;
    std::optional<QPoint> m_lastPanPoint;
    bool m_scrollLock = false;
};

} // namespace zelto
