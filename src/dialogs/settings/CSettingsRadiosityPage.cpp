/*
 * Builds its rows from the table that RadiosityValues returns, which RadiosityPresets uses too, so
 * a value added to a group there gets both a row here and a line in the presets. Loading a preset
 * writes into the same settings that the rows are bound to, and Reload then brings the rows up to
 * date. Saving takes the values from those settings as well, whether or not the sheet has been
 * applied.
 */
#include "dialogs/settings/CSettingsRadiosityPage.h"

#include "controls/prompts/CDlgPresetName.h"
#include "controls/widgets/WheelPassing.h"
#include "dialogs/settings/RadiosityValues.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "model/SceneContext.h"

#include <QComboBox>
#include <QPushButton>

namespace zelto {

CSettingsRadiosityPage::CSettingsRadiosityPage(SceneSettings& settings, const SceneContext& context)
    : SettingsPage(settings, context), m_presets(context.state.ProgramIniFile)
{
    const auto isOn = [this] { return m_settings.radiosityOn; };
    // The page relies on the order of the groups and on there being at least three of them.
    const auto groups = RadiosityValues();
    Check("radiosityOn", tr("&Enabled"), Field(&SceneSettings::radiosityOn))
        .Tip(tr("Lets surfaces and the sky light each other, as they do in nature"));
    Line(tr("Load Prese&t:"), [this] { AddPresetRow(); }).EnabledWhen(isOn);
    Section(tr("Samples"), [&] { AddValues(groups[0]); }).EnabledWhen(isOn);
    Section(tr(" POV-Ray 3.5 "), [&] {
        AddValues(groups[1]);
        Line({}, [&] { AddValues(groups[2]); });
    }).EnabledWhen(isOn);
}

void CSettingsRadiosityPage::AddValues(const std::vector<RadiosityValue>& values)
{
    for (const RadiosityValue& value : values) {
        // Copies the accessor out of the table, because the table is a local of the constructor
        // and the binding is called long after that has ended.
        const auto get = [this, get = value.access.get] { return get(m_settings); };
        const auto set = [this, set = value.access.set](double number) { set(m_settings, number); };
        if (value.access.kind == RadiosityValue::Kind::Flag)
            Line(value.label, [&] { Check(value.key, {}, {get, set}); }).Tip(value.tip);
        else
            Number(value.key, value.label, value.range.Soft(), {get, set}).Tip(value.tip);
    }
}

void CSettingsRadiosityPage::AddPresetRow()
{
    QComboBox* list = Custom("preset", {}, new WheelPassing<QComboBox>).Tip(tr("Sets all the values below")).Get();
    list->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    list->addItem(tr("Custom"));
    for (const std::string& name : m_presets.GetNames())
        list->addItem(ToQString(name));
    // This signal comes only when the user picks an entry. The setCurrentIndex below does not
    // raise it, so going back to "Custom" loads nothing.
    connect(list, &QComboBox::textActivated, this, [this](const QString& name) {
        m_presets.Load(name.toStdString(), m_settings);
        Reload();
    });
    // After an edit the values may no longer be those of the preset that the list names, so it
    // returns to row 0, "Custom".
    connect(this, &Form::edited, list, [list] { list->setCurrentIndex(0); });
    Button("savePreset", tr("Sa&ve current as preset"), [this] { SavePreset(); })
        .Tip(tr("The list offers it from the next time on that the settings are opened"))
        .Narrow();
}

void CSettingsRadiosityPage::SavePreset()
{
    if (CDlgPresetName dialog(this); dialog.exec() == QDialog::Accepted)
        m_presets.Save(dialog.GetName(), m_settings, m_context.user);
}

} // namespace zelto
