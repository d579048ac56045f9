#include "controls/prompts/CDlgWarning.h"

#include "foundation/settings/RegistryKey.h"

namespace zelto {

namespace {

constexpr char kOptionsKey[] = "Options";

} // namespace

CDlgWarning::CDlgWarning(const QString& name, const QString& message, QWidget* parent)
    : NoticeDialog(tr("Warning: %1").arg(name), QStyle::SP_MessageBoxWarning, parent),
      m_valueName("Warn: " + name.toStdString())
{
    AddText(message);
    GetForm().Gap();
    GetForm().Check("doNotShow", tr("Do not display this message in the future"), m_doNotShow);
}

int CDlgWarning::exec()
{
    m_doNotShow = false;
    if (RegistryKey key; key.Open(RegistryKeyPath(kOptionsKey)))
        key.ReadBool(m_valueName, m_doNotShow);
    return m_doNotShow ? Accepted : NoticeDialog::exec();
}

bool CDlgWarning::Validate()
{
    if (RegistryKey key; m_doNotShow && key.Create(RegistryKeyPath(kOptionsKey)))
        key.WriteBool(m_valueName, true);
    return true;
}

} // namespace zelto
