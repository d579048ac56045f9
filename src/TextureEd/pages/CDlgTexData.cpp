#include "TextureEd/CDlgTexData.h"

#include "TextureEd/CItemViewer.h"
#include "controls/Keyboard.h"

#include <QApplication>

namespace zelto {

CDlgTexData::CDlgTexData(const QString& title, CItemViewer& host)
    : CDialogBaseNoObject(title, *this, &host), m_host(host)
{
    ClearData();
    hide();
}

void CDlgTexData::SetData(const CTexData& node, const CTreePosition& position)
{
    m_workingCopy = node.Clone();
    m_position = position;
    OnSetData();
    GetForm().SetActive(true);
    GetForm().Reload();
}

void CDlgTexData::ClearData()
{
    GetForm().SetActive(false);
    m_workingCopy.reset();
}

void CDlgTexData::Flush()
{
    if (isAncestorOf(QApplication::focusWidget()))
        CommitTyping();
}

void CDlgTexData::Edit(Changes, const std::function<void()>& write)
{
    const std::unique_ptr<CTreeData> before = m_workingCopy->Clone();
    write();
    if (!m_dragging && !m_workingCopy->Equals(*before))
        ApplyNow();
}

void CDlgTexData::EndLiveChange()
{
    m_dragging = false;
    if (m_workingCopy)
        ApplyNow();
}

void CDlgTexData::ApplyNow()
{
    m_host.OnDataChanged(m_workingCopy->Clone(), m_position);
}

} // namespace zelto
