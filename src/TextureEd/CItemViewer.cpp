#include "TextureEd/CItemViewer.h"

#include "materials/undo/ModelTasks.h"

#include <QLabel>

namespace zelto {

namespace {

constexpr int kHintMargin = 24;

/// Down through the frames around a solid colour; where there is none, the position itself.
CTreePosition FindEditedNode(const CTreeModel& model, CTreePosition position)
{
    for (const NodeKind kind : {NodeKind::StandardTexture, NodeKind::Pigment, NodeKind::SolidColor}) {
        const CTreeItem& item = model.GetItemAt(position);
        if (item.CountChildrenOfKind(kind) == 1)
            position = position.Child(item.IndexOfChildKind(kind));
    }
    return position;
}

} // namespace

CItemViewer::CItemViewer(TaskRunner runTask, const SceneContext& context, QWidget* parent)
    : CDlgCommonObject(parent), m_runTask(std::move(runTask)),
      m_nodePages({*this, context, std::bind_front(&CItemViewer::OnDataChanged, this)}), m_hint(new QLabel(this))
{
    widget()->setMinimumWidth(m_nodePages.GetLeastWidth());
    m_hint->setObjectName("hint");
    m_hint->setWordWrap(true);
    m_hint->setAlignment(Qt::AlignCenter);
    m_hint->setMargin(kHintMargin);
}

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
    Flush();
    ShowNothingSelected();
}

void CItemViewer::OnModelCleared()
{
    ShowHint(tr("This scene has no materials yet.\nPress Create to make one."));
}

void CItemViewer::OnRefresh()
{
    if (const std::optional<CTreePosition> current = GetModel()->GetCurrentPosition())
        ShowPages(FindEditedNode(*GetModel(), *current));
    else
        ShowNothingSelected();
}

void CItemViewer::ShowNothingSelected()
{
    if (GetModel()->IsEmpty())
        OnModelCleared();
    else
        ShowHint(tr("Select a material,\nor press Create to make a new one."));
}

void CItemViewer::ShowPages(const CTreePosition& position)
{
    const QWidgetList shown = m_nodePages.SetData(*GetModel(), position);
    if (shown.isEmpty())
        ShowHint(tr("This part has no settings of its own.\nSelect a part below it."));
    else
        SetDialogs(shown);
}

void CItemViewer::ShowHint(const QString& text)
{
    m_nodePages.ClearData();
    m_hint->setText(text);
    SetDialogs({m_hint});
}

} // namespace zelto
