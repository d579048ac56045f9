/*
 * Lays out the photon settings in two sections that follow the two steps of the method: shooting
 * photons from the lights, and gathering them again at the points that are rendered. Each row is
 * tied by Field to a member of SceneSettings, so the page has no state of its own. Both sections
 * depend on the one switch at the top, which is read again from the settings whenever the
 * condition is asked.
 */
#include "dialogs/settings/CSettingsPhotonsPage.h"

namespace zelto {

using S = SceneSettings;

CSettingsPhotonsPage::CSettingsPhotonsPage(SceneSettings& settings, const SceneContext& context)
    : SettingsPage(settings, context)
{
    const auto isOn = [this] { return m_settings.photonsOn; };
    Check("photonsOn", tr("&Enabled"), Field(&S::photonsOn)).Tip(tr("Lets glass and mirrors throw patches of light"));
    Section(tr("Shooting"), [this] { AddShootingRows(); }).EnabledWhen(isOn);
    Section(tr("Gathering"), [this] { AddGatheringRows(); }).EnabledWhen(isOn);
    Gap();
    // Said on the page because the switch above is not enough: the objects have to take part as
    // well.
    Note(tr("Photons show only with an object whose \"Target\" is on, together with \"Refraction\" or "
            "\"Reflection\": see Photons on its Modify tab. The spacing of 1.0 is too coarse for an object of size 1: "
            "try 0.02."));
}

void CSettingsPhotonsPage::AddShootingRows()
{
    // The photons form a grid, so their number grows with the square of the fineness: on a target
    // of 1 by 1 a spacing of 0.02 makes about 50 by 50, or 2500 photons, while 1.0 makes about
    // one.
    Number("spacing", tr("&Spacing:"), Range{0, 100, 4, 5}.Soft(), Field(&S::photonSpacing))
        .Tip(tr("The distance between photons; half of it shoots four times as many. With 0 the count holds."));
    Integer("photonCount", tr("&Count:"), Range{1, 65000, 0, 500}.Soft(), Field(&S::photonCount))
        .Tip(tr("About how many photons are shot, while the spacing is 0"));
    Number("jitter", tr("&Jitter:"), Range{0, 1, 4, 1}.Soft(), Field(&S::photonJitter))
        .Tip(tr("How far the photons stray from their grid"));
    // This limit and the bailout below are members apart from maxTraceLevel and adcBailout on the
    // global page, so changing those does not change these.
    Integer("photonTraceLevel", tr("Maximum &Trace Level:"), Range{1, 100, 0, 50}.Soft(),
            Field(&S::photonMaxTraceLevel))
        .Tip(tr("How many surfaces a photon may pass"));
    Number("photonAdcBailout", tr("ADC &Bailout:"), Range{0, 1, 4, 1}.Soft(), Field(&S::photonAdcBailout))
        .Tip(tr("A photon that has become weaker than this is dropped"));
    Number("autostop", tr("&Autostop:"), Range{0, 1, 4, 1}.Soft(), Field(&S::photonAutostop))
        .Tip(tr("The share of a target that is shot at before a ring of misses ends the shooting"));
    Line(tr("&Media:"), [this] {
        Integer("mediaSteps", {}, Range{0, 1000, 0, 100}.Soft(), Field(&S::photonMedia))
            .Tip(tr("The most photons that a ray leaves in media; 0 for none"));
        // Multiplies the spacing above: 0.02 with a factor of 2 puts the photons in media 0.04
        // apart.
        Number("mediaFactor", {}, Range{0.0001, 10, 4, 2}.Soft(), Field(&S::photonMediaFactor))
            .Tip(tr("The spacing in media, as a multiple of that on surfaces"));
    });
}

void CSettingsPhotonsPage::AddGatheringRows()
{
    Line(tr("&Gather:"), [this] {
        Integer("gatherMin", {}, Range{1, 100, 0, 100}.Soft(), Field(&S::photonGatherMin))
            .Tip(tr("The fewest photons that are gathered for a point. POV-Ray wants it below the maximum."));
        Integer("gatherMax", {}, Range{1, 1000, 0, 100}.Soft(), Field(&S::photonGatherMax))
            .Tip(tr("The most photons that are gathered for a point. POV-Ray wants it above the minimum."));
    });
    // The two values work as a pair. With 0.2 and 40, a wider search that raises the density by 30
    // percent is dropped if it has found 60 photons, but kept if it has found 30.
    Line(tr("E&xpand Threshholds:"), [this] {
        Number("expandIncrease", {}, Range{0, 1, 4, 1}.Soft(), Field(&S::photonExpandIncrease))
            .Tip(tr("A wider search is dropped when it makes the density rise by more than this share"));
        Number("expandMin", {}, Range{0, 1000, 1, 10}.Soft(), Field(&S::photonExpandMin))
            .Tip(tr("With fewer photons than this the wider search is always kept"));
    });
    Number("radius", tr("&Radius:"), Range{0, 1, 4, 1}.Soft(), Field(&S::photonRadius))
        .Tip(tr("How far around a point photons are gathered; 0 lets POV-Ray choose"));
}

} // namespace zelto
