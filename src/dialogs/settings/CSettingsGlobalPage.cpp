/*
 * Lays out the scene-wide values in four sections, by what they act on: light, rays, patterns, and
 * export and display. Nearly all the work is done by Field, which ties a row to one member of
 * SceneSettings, so the page keeps no state and needs no methods beyond its constructor. A new
 * value takes a member there and a row here.
 */
#include "dialogs/settings/CSettingsGlobalPage.h"

#include "controls/number/CFloatEdit.h"

namespace zelto {

CSettingsGlobalPage::CSettingsGlobalPage(SceneSettings& settings, const SceneContext& context)
    : SettingsPage(settings, context)
{
    using S = SceneSettings;
    Section(tr("Light"), [this] {
        Float("assumedGamma", tr("Assumed &Gamma:"), Field(&S::assumedGamma))
            .Tip(tr("The gamma that the scene's colors are meant for; 1 is true to physics. POV-Ray takes values above "
                    "0."));
        ColorLine("ambientLight", tr("Ambient Light"), Field(&S::ambientLight))
            .Tip(tr("Tints the ambient light of all materials"));
        // Uses a color row merely for its three numbers: they are the wavelengths that stand for
        // red, green and blue, and not a color to be seen.
        ColorLine("iridWavelength", tr("Irid Wavelength"), Field(&S::iridWavelength))
            .Tip(tr("The wavelengths of red, green and blue for iridescence"));
    });
    Section(tr("Rays"), [this] {
        // The limits are set on the editor itself, beyond what the tip says about them.
        Float("adcBailout", tr("&Adaptive Depth Control Bailout:"), Field(&S::adcBailout))
            .Tip(tr("A ray that would add less than this to its pixel is not traced: 0 to 1"))
            ->SetLimits(0, 1);
        Unsigned("maxIntersections", tr("Maximum &Intersections:"), Field(&S::maxIntersections))
            .Tip(tr("Stored and exported, but means nothing to POV-Ray 3.7"));
        Unsigned("maxTraceLevel", tr("Maximum &Trace Recursion Level:"), Field(&S::maxTraceLevel))
            .Tip(tr("How many mirrors and glass surfaces a ray may pass; raise it when they show black spots"));
    });
    Section(tr("Patterns"), [this] {
        Unsigned("numberOfWaves", tr("Number of &Wave sources:"), Field(&S::numberOfWaves))
            .Tip(tr("How many centers the patterns waves and ripples have"));
        Unsigned("noiseGenerator", tr("Noise Generator:"), Field(&S::noiseGenerator))
            .Tip(tr("The kind of noise behind bozo, turbulence and their kin. POV-Ray takes 1 to 3."));
    });
    Section(tr("Export and display"), [this] {
        // Keywords of the scene language, which is why they do not go through tr as the captions
        // do.
        const auto charsets = [] { return QStringList{"ascii", "utf8"}; };
        NameChoice("charset", tr("Character set:"), charsets, Field(&S::charset))
            .Tip(tr("How POV-Ray reads the letters of text objects; utf8 knows umlauts"));
        // The one value of this page that CSettingsSheet::Commit looks at by itself: when it
        // differs, the edit is reported as a change of shape.
        Integer("detailLevel", tr("UDO Object Detail Level (%) :"), 1, 100, Field(&S::wireDensity))
            .Tip(tr("How much of a user-defined object's wire the panes draw: 1 to 100"));
        Check("hfGray16", tr("Generate 16-bit &Heightfield"), Field(&S::hfGray16))
            .Tip(tr(
                "Saves the picture in 65,536 greys, to be used as a heightfield. Choose PNG in the render options."));
    });
}

} // namespace zelto
