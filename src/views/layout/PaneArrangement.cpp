/*
 * Divides a window among its panes: layouts read from a file become pixel rectangles, and the pane
 * widgets and divider handles are moved, shown or hidden to match. LayoutViews does this work anew
 * each time from the current layout, the maximized flags in the panes' records and the covered
 * pane. RearrangeViews adds the signal panesLaidOut, while covering a pane and loading a scene
 * call LayoutViews directly and emit nothing. For a scene file, ForgetMaximized runs first, then
 * the panes read their records, then Load settles what these say.
 */
#include "views/layout/PaneArrangement.h"

#include "foundation/files/Stream.h"
#include "views/BaseView.h"
#include "views/ViewController.h"
#include "views/layout/DividerHandle.h"

#include <algorithm>

namespace zelto {
namespace {

constexpr int kSinceBrowser = 50;
// The last byte of the state.
constexpr int kBrowserShown = 0x80;
constexpr int kBrowserPaneMask = 0x07;

} // namespace

PaneArrangement::PaneArrangement(ViewController& window, const std::string& layoutFile)
    : m_window(window), m_layouts(ReadViewLayouts(layoutFile))
{
    SelectViewSet(FindStartLayout(m_layouts));
}

// Defined here because unique_ptr needs the complete DividerHandle to delete it, and the header
// only declares that class.
PaneArrangement::~PaneArrangement() = default;

void PaneArrangement::ForgetMaximized()
{
    for (int i = 0; i < m_window.GetViewCount(); ++i)
        m_window.GetViewByIndex(i).m_record.maximized = false;
}

BaseView* PaneArrangement::GetMaximizedView() const
{
    for (int i = 0; i < m_window.GetViewCount(); ++i) {
        if (m_window.GetViewByIndex(i).IsMaximized())
            return &m_window.GetViewByIndex(i);
    }
    return nullptr;
}

void PaneArrangement::MaximizeView(BaseView& pane)
{
    if (pane.IsDisabled())
        return;
    ForgetMaximized();
    pane.m_record.maximized = true;
    RearrangeViews(Keep::Centre);
}

void PaneArrangement::RestoreViews()
{
    ForgetMaximized();
    RearrangeViews(Keep::Centre);
}

void PaneArrangement::SetPaneCover(QWidget* cover)
{
    m_cover = cover;
    m_covered = nullptr;
    if (m_cover)
        m_cover->hide();
}

void PaneArrangement::CoverPane(BaseView* pane)
{
    // Without a cover nothing counts as covered, so LayoutViews may use m_cover wherever a pane
    // equals m_covered.
    m_covered = m_cover ? pane : nullptr;
    LayoutViews(Keep::Centre);
}

QString PaneArrangement::ToText() const
{
    const ViewLayout& layout = m_layouts[m_currentLayout];
    QStringList places;
    for (const ViewDivider& divider : layout.GetDividers())
        places << QString::number(divider.position);
    return places.join(' ') + ':' + QString::fromStdString(layout.GetName());
}

void PaneArrangement::Restore(const QString& text)
{
    // All text behind the first colon is the name, so a name may hold colons itself: "50 40:A:B"
    // looks for "A:B".
    const auto layout = std::ranges::find(m_layouts, text.section(':', 1).toStdString(), &ViewLayout::GetName);
    // Text without a colon yields an empty name, which could otherwise match a layout that has
    // none.
    if (!text.contains(':') || layout == m_layouts.end())
        return;
    const QStringList places = text.section(':', 0, 0).split(' ');
    const int count = int(std::min(places.size(), qsizetype(layout->GetDividers().size())));
    // Several rounds: a divider may have to wait for the one that limits it.
    for (int round = 0; round < count; ++round) {
        // Say V1 may not pass V2 and both stand at 50. The places 70 and 80 fail for V1 in the
        // first round while V2 moves to 80, and the second round takes V1 to 70.
        for (int i = 0; i < count; ++i)
            layout->SetValue(i, places[i].toInt());
    }
    SelectViewSet(int(layout - m_layouts.begin()));
}

void PaneArrangement::SelectViewSet(int index)
{
    if (index < 0 || index >= int(m_layouts.size()))
        return;
    m_currentLayout = index;
    ViewLayout& layout = m_layouts[index];

    m_dividers.clear();
    for (int i = 0; i < int(layout.GetDividers().size()); ++i) {
        m_dividers.push_back(std::make_unique<DividerHandle>(layout.GetDividers()[i].vertical, &m_window));
        // The lambda keeps a reference into m_layouts, so that vector must not grow or be replaced
        // while handles exist.
        connect(m_dividers.back().get(), &DividerHandle::draggedTo, this, [this, &layout, i](int percent) {
            if (layout.SetValue(i, percent))
                RearrangeViews(Keep::Centre);
        });
    }
    for (int i = 0; i < m_window.GetViewCount(); ++i) {
        // LayoutViews gives a maximized pane the whole window even if the layout has no place for
        // it, so a pane that is left out must lose the flag.
        if (std::ranges::count(layout.GetPlacements(), i, &ViewPlacement::viewIndex))
            m_window.GetViewByIndex(i).SetDisabled(false);
        else
            m_window.GetViewByIndex(i).m_record.maximized = false;
    }
    RearrangeViews(Keep::Centre);
}

void PaneArrangement::RearrangeViews(Keep keep)
{
    LayoutViews(keep);
    emit panesLaidOut();
}

void PaneArrangement::PlaceView(BaseView& pane, const QRect& place, Keep keep)
{
    PaneProjection projection = pane.GetProjection();
    projection.ResizeAboutCentre(place.size());
    // A mere change of the window's size, or a layout made before the window is visible, leaves
    // the recorded section as it was.
    if (keep == Keep::Centre && m_window.isVisible())
        pane.m_record.window = projection.window;
    pane.setGeometry(place);
}

void PaneArrangement::LayoutViews(Keep keep)
{
    const ViewLayout& layout = m_layouts[m_currentLayout];
    const BaseView* maximized = GetMaximizedView();
    bool coverShown = false;
    for (int i = 0; i < m_window.GetViewCount(); ++i) {
        BaseView& pane = m_window.GetViewByIndex(i);
        const QRect place = &pane == maximized ? m_window.rect() : layout.GetPaneRect(i, m_window.size());
        if (!place.isEmpty())
            PlaceView(pane, place, keep);
        const bool shown = !place.isEmpty() && (!maximized || &pane == maximized);
        pane.setVisible(shown && &pane != m_covered);
        if (&pane == m_covered) {
            m_cover->setGeometry(pane.geometry());
            coverShown = shown;
        }
    }
    if (m_cover)
        m_cover->setVisible(coverShown);
    for (int i = 0; i < int(m_dividers.size()); ++i) {
        m_dividers[i]->CoverLine(layout.GetDividerRect(i, m_window.size()));
        // One that is stuck may lie over the one that can free it.
        m_dividers[i]->setVisible(!maximized && layout.IsMovable(i));
    }
}

void PaneArrangement::OnWindowResized()
{
    RearrangeViews(Keep::TopEdge);
}

void PaneArrangement::Save(Stream& stream) const
{
    int browser = 0;
    for (int i = 0; i < m_window.GetViewCount(); ++i) {
        if (&m_window.GetViewByIndex(i) == m_covered)
            browser = kBrowserShown | i;
    }
    // With pane 2 covered this is 0x82; with none it is 0.
    stream.WriteByte(browser);
}

void PaneArrangement::Load(Stream& stream)
{
    int browser = 0;
    if (stream.GetVersion() >= kSinceBrowser)
        stream.ReadByte(browser);

    BaseView* maximized = GetMaximizedView();
    ForgetMaximized();
    // The records just read may mark several panes. The first one found keeps the flag, unless it
    // is disabled; then no pane is maximized.
    if (maximized)
        maximized->m_record.maximized = !maximized->IsDisabled();
    const int covered = browser & kBrowserPaneMask;
    // A maximized pane takes precedence over the cover. The mask admits indices up to 7, so the
    // index is checked against the panes that exist.
    const bool withBrowser =
        m_cover && browser & kBrowserShown && covered < m_window.GetViewCount() && !GetMaximizedView();
    m_covered = withBrowser ? &m_window.GetViewByIndex(covered) : nullptr;
    LayoutViews(Keep::TopEdge);
}

} // namespace zelto
