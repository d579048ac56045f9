#pragma once

#include "views/layout/ViewLayout.h"

#include <QObject>

#include <memory>

class QWidget;

namespace zelto {

class BaseView;
class DividerHandle;
class ViewController;

/// Where the panes lie: the chosen layout with its dividers, the pane that is maximised, and the one that is covered.
class PaneArrangement : public QObject {
    Q_OBJECT

public:
    /// Reads the layouts from that file, and lays out the controller's panes.
    PaneArrangement(ViewController& window, const std::string& layoutFile);
    ~PaneArrangement() override;

    const std::vector<ViewLayout>& GetLayouts() const { return m_layouts; }
    int GetCurrentLayout() const { return m_currentLayout; }
    void SelectViewSet(int index);
    /// The present layout and the places of its dividers, as a line of text for the settings.
    QString ToText() const;
    /// Takes what `ToText` gave. An unknown layout, or a place outside a divider's limits, is passed over.
    void Restore(const QString& text);

    void MaximizeView(BaseView& pane);
    void RestoreViews();

    /// A child widget that can stand in the place of one pane: the object browser. Null takes it away.
    void SetPaneCover(QWidget* cover);
    /// The cover moves over this pane, and is shown whenever the pane would be; null uncovers it.
    void CoverPane(BaseView* pane);
    BaseView* GetCoveredPane() const { return m_covered; }

    void OnWindowResized();

    /// What a scene file keeps of it, behind the panes' records.
    void Save(Stream& stream) const;
    /// Before the panes read theirs.
    void ForgetMaximized();
    void Load(Stream& stream);

signals:
    /// The panes have other places: by the size of the window, a layout, a divider, maximising or restoring.
    void panesLaidOut();

private:
    /// What a flat pane keeps in place when its shape changes; the width it shows always stays.
    enum class Keep { TopEdge, Centre };

    void PlaceView(BaseView& pane, const QRect& place, Keep keep);
    void LayoutViews(Keep keep);
    /// The same with `panesLaidOut`.
    void RearrangeViews(Keep keep);
    BaseView* GetMaximizedView() const;

    ViewController& m_window;
    std::vector<ViewLayout> m_layouts;
    int m_currentLayout = 0;
    std::vector<std::unique_ptr<DividerHandle>> m_dividers;
    QWidget* m_cover = nullptr;
    BaseView* m_covered = nullptr;
};

} // namespace zelto
