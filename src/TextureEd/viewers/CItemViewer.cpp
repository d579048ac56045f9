/*
 * Shows the pages for the current item of the model, or a hint where there is nothing to edit.
 * Edits go the other way: the pages hand over a changed node, which becomes an undoable task on
 * the model. Edits that are still pending must be flushed before the pages are cleared or changed
 * to another item. The pages and the hint take turns in the same scroll area.
 */
#include "TextureEd/viewers/CItemViewer.h"

#include "TextureEd/viewers/ItemLooks.h"
#include "materials/undo/ModelTasks.h"

#include <QLabel>
#include <QScrollBar>

namespace zelto {

namespace {

constexpr int kHintMargin = 24;

} // namespace

CItemViewer::CItemViewer(TaskRunner runTask, const SceneContext& context, QWidget* parent)
    : CDlgCommonObject(parent), m_runTask(std::move(runTask)),
      m_nodePages(
          {.widget = *this, .context = context, .onDataChanged = std::bind_front(&CItemViewer::OnDataChanged, this)}),
      m_hint(new QLabel(this))
{
    widget()->setMinimumWidth(m_nodePages.GetLeastWidth());
    // Adds the scroll bar and the frame on both sides to the width of the widest page, so that a
    // page fits even while the vertical bar is shown.
    setMinimumWidth(m_nodePages.GetLeastWidth() + verticalScrollBar()->sizeHint().width() + 2 * frameWidth());
    m_hint->setObjectName("hint");
    m_hint->setTextFormat(Qt::PlainText);
    m_hint->setWordWrap(true);
    m_hint->setAlignment(Qt::AlignCenter);
    m_hint->setMargin(kHintMargin);
}

// The task takes over the node and puts it at the position it came from, which need not be the
// current one by then. Without a model the change is dropped.
void CItemViewer::OnDataChanged(std::unique_ptr<CTreeData> node, const CTreePosition& position)
{
    if (GetModel())
        m_runTask(std::make_unique<CTaskChangeData>(*GetModel(), position, std::move(node), "Data changed"));
}

void CItemViewer::Flush()
{
    m_nodePages.Flush();
}

void CItemViewer::OnCurrentCleared()
{
    // Pending edits go out first, as showing the hint clears the pages.
    Flush();
    ShowNothingSelected();
}

void CItemViewer::OnModelCleared()
{
    ShowHint(tr("There are no materials here yet.\nChoose a library, or press Create to make one."));
}

void CItemViewer::OnRefresh()
{
    if (const std::optional<CTreePosition> current = GetModel()->GetCurrentPosition())
        ShowPages(*current);
    else
        ShowNothingSelected();
}

void CItemViewer::ShowNothingSelected()
{
    // An empty model gets the advice to create or choose something, since there is nothing to
    // select.
    if (GetModel()->IsEmpty())
        OnModelCleared();
    else
        ShowHint(tr("Select a material,\nor press Create to make a new one."));
}

void CItemViewer::ShowPages(const CTreePosition& position)
{
    const QWidgetList shown = m_nodePages.SetData(*GetModel(), position);
    // Some items have no page. They get a hint that depends on whether they have children to go
    // to.
    if (!shown.isEmpty())
        return SetDialogs(shown);

    const CTreeItem& item = GetModel()->GetItemAt(position);
    QString hint = item.GetChildCount() > 0
                       ? tr("Select a part below it to change that,\nor use Add to give it another.")
                       : tr("It is empty.\nUse Add to give it a part.");
    if (item.GetKind() == NodeKind::MapEntry)
        hint += tr("\n\nProperties/Rename moves the entry in its map.");
    ShowHint(GetItemLabel(item) + "\n\n" + hint);
}

void CItemViewer::ShowHint(const QString& text)
{
    // The pages let go of their data before the hint takes their place.
    m_nodePages.ClearData();
    m_hint->setText(text);
    SetDialogs({m_hint});
}

} // namespace zelto
