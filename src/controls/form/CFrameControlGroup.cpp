#include "controls/form/CFrameControlGroup.h"

#include <QMessageBox>

namespace zelto {

void CFrameControlGroup::Collect(QWidget& dialog, const QString& frameName)
{
    if (const auto* frame = dialog.findChild<QWidget*>(frameName))
        m_members = frame->findChildren<QWidget*>(Qt::FindDirectChildrenOnly);
    else
        QMessageBox::warning(&dialog, {}, QObject::tr("Unable to find frame control"));
}

int CFrameControlGroup::EnableAll(bool enable) const
{
    for (QWidget* member : m_members)
        member->setEnabled(enable);
    return int(m_members.size());
}

} // namespace zelto
