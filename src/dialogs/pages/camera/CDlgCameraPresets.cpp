#include "dialogs/pages/camera/CDlgCameraPresets.h"

#include "controls/HelpTopic.h"
#include "controls/Icons.h"
#include "controls/widgets/ByteLimit.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "editing/EditSession.h"

#include <QLineEdit>

namespace zelto {

namespace {

constexpr int kWidth = 340;
constexpr std::size_t kMostNameBytes = 254; // what a scene file holds

} // namespace

CDlgCameraPresets::CDlgCameraPresets(EditSession& session, Camera& camera, QWidget* parent)
    : FormDialog(tr("Edit Camera Presets"), parent), m_session(session), m_camera(camera), m_presets(ReadPresets())
{
    SetHelpTopic(*this, HelpTopic::Camera);
    Form& form = GetForm();
    form.setMinimumWidth(kWidth);
    const auto addRow = [&](const QString& digit, Preset& preset) {
        const auto name =
            form.Text("name" + digit, {},
                      {[&preset] { return preset.used ? preset.name : tr("[ preset not used ]").toStdString(); },
                       [&preset](const std::string& typed) { preset.name = typed; }});
        LimitBytes(*name.Get(), kMostNameBytes);
        const auto remove =
            form.Custom("delete" + digit, {}, new CCtrlBitmapButton(Icon("delete"), tr("Delete the preset")));
        connect(remove.Get(), &QToolButton::clicked, this, [&] { form.Commit({}, [&] { preset.used = false; }); });
    };
    form.Section(tr("Description of preset"), [&] {
        for (int number = 0; Preset & preset : m_presets) {
            const QString digit = QString::number(number++);
            form.Line(digit, [&] { addRow(digit, preset); }).EnabledWhen([&preset] { return preset.used; });
        }
    });
}

CDlgCameraPresets::Presets CDlgCameraPresets::ReadPresets() const
{
    Presets presets;
    for (int number = 0; number < Camera::kPresetCount; ++number)
        presets[number] = {m_camera.HasPreset(number), m_camera.GetPresetName(number)};
    return presets;
}

void CDlgCameraPresets::done(int result)
{
    if (result == Accepted && m_presets != ReadPresets()) {
        m_session.Edit(&m_camera, Change::Value, [this] {
            for (int number = 0; number < Camera::kPresetCount; ++number) {
                if (m_presets[number].used)
                    m_camera.RenamePreset(number, m_presets[number].name);
                else
                    m_camera.DeletePreset(number);
            }
        });
    }
    FormDialog::done(result);
}

} // namespace zelto
