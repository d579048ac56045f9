#include "shell/render/COptionsSheet.h"

#include "foundation/settings/Preferences.h"
#include "shell/render/COptPOVRayPage.h"

namespace zelto {
namespace {

constexpr QSize kPageSize(70, 0); // room for the paths

} // namespace

COptionsSheet::COptionsSheet(Preferences& preferences, double cameraAspect, QWidget* parent)
    : Sheet(tr("Rendering Options"), kPageSize, parent), m_preferences(preferences)
{
    AddPage(tr("POV-Ray 3.5"), HelpTopic::RenderOptions,
            [this, cameraAspect] { return m_page = new COptPOVRayPage(m_preferences.Get(), cameraAspect); });
}

void COptionsSheet::Commit()
{
    m_preferences.Change([this](GlobalState& options) { m_page->ApplyTo(options); });
}

} // namespace zelto
