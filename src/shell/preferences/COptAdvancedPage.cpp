/*
 * Builds the page for wire divisions, inverse kinematics and the plugin folder. Most rows are just
 * tied to a field of `m_options`, but the division counts go through `AddDivisions`, which keeps
 * them even and within their limits.
 */
#include "shell/preferences/COptAdvancedPage.h"

#include "controls/widgets/WheelPassing.h"
#include "foundation/settings/StoredOptions.h"

#include <QSpinBox>

#include <algorithm>

namespace zelto {
namespace {

// Limits only what can be typed; the stored count is clamped separately.
constexpr int kMostTyped = 999'999;

} // namespace

COptAdvancedPage::COptAdvancedPage(PreferenceValues& values, EditSession& session) : PreferencePage(values, session)
{
    Section(tr("Wireframe divisions"), [this] {
        Grid({}, 2, [this] {
            auto& counts = m_options.WireframeDivs;
            AddDivisions("sphere", tr("&Sphere:"), counts[WireDivs::Sphere]);
            AddDivisions("cylinder", tr("C&ylinder:"), counts[WireDivs::Cylinder]);
            AddDivisions("cone", tr("&Cone:"), counts[WireDivs::Cone]);
            AddDivisions("torus", tr("&Torus:"), counts[WireDivs::Torus]);
            AddDivisions("spotlight", tr("Spot&light:"), counts[WireDivs::Spotlight]);
            AddDivisions("disc", tr("&Disc:"), counts[WireDivs::Disc]);
            AddDivisions("superquadric", tr("Super&Q:"), counts[WireDivs::Superquadric]);
        }).Tip(tr("More look rounder in the panes and take longer to draw. POV-Ray's picture is round either way."));
    });
    Section(tr("Inverse kinematics"), [this] {
        Integer("ikIterations", tr("Max. Iterations:"), {4, 100, 0, 40, true}, m_options.IKMaxIterations)
            .Tip(tr("How often the joints are turned for each step of a drag"));
        Number("ikDeviation", tr("Max. Target Deviation:"), {0.0001, 100, 4, 2, true}, m_options.IKMaxDeviation)
            .Tip(tr("How near to the mouse is near enough"));
    });
    Section(tr("Plugins"), [this] {
        Folder("pluginsPath", tr("Directory to search for &Plugin DLLs:"), m_options.PluginsPath)
            .Tip(tr("Holds from the next start on"));
    });
}

void COptAdvancedPage::AddDivisions(const QString& key, const QString& caption, int32_t& count)
{
    auto* spin = Custom(key, caption, new WheelPassing<QSpinBox>).Get();
    spin->setRange(0, kMostTyped);
    spin->setSingleStep(2);
    // Without this, the first digit of "24" would already be rounded, clamped and stored.
    spin->setKeyboardTracking(false);
    OnReload([spin, &count] {
        // Showing the stored count must not come back as a change by the user.
        const QSignalBlocker quiet(spin);
        spin->setValue(count);
    });
    connect(spin, &QSpinBox::valueChanged, this, [this, &count](int typed) {
        // Odd numbers go up to the next even one before they are clamped: 7 gives 7 + 1 = 8, and 8
        // stays 8.
        const int even = std::clamp(typed + typed % 2, kFewestWireDivs, kMostWireDivs);
        // If 7 is typed while 8 is stored, nothing changes, but the field still shows 7; reloading
        // puts the 8 back.
        even == count ? Reload() : Commit(Change::Value, [&] { count = even; });
    });
}

void COptAdvancedPage::Apply()
{
    // Takes over a number that was typed but not yet finished with Enter or by leaving the field,
    // since keyboard tracking is off for the division counts.
    for (QSpinBox* spin : findChildren<QSpinBox*>())
        spin->interpretText();
}

} // namespace zelto
