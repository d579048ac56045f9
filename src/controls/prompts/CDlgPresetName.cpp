#include "controls/prompts/CDlgPresetName.h"

#include <QLabel>
#include <QLineEdit>

namespace zelto {

CDlgPresetName::CDlgPresetName(QWidget* parent) : FormDialog(tr("Radiosity Preset"), parent), m_field(new QLineEdit)
{
    constexpr int kFieldWidth = 280;
    GetForm().Custom({}, {}, new QLabel(tr("Enter the &Presets name")))->setBuddy(m_field);
    GetForm().Custom("name", {}, m_field)->setMinimumWidth(kFieldWidth);
    m_field->setFocus();
}

std::string CDlgPresetName::GetName() const
{
    return m_field->text().toStdString();
}

} // namespace zelto
