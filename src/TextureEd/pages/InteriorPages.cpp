/*
 * Builds the forms for the interior, media and halo nodes of a material. Each constructor adds its
 * rows in the order they stand on the page and ties them to members of the node's values. Rows
 * that depend on a switch or a type get a condition that reads those same values. The media page
 * also keeps its two sample counts in order, and the halo page shows its values but keeps them
 * disabled.
 */
#include "TextureEd/pages/InteriorPages.h"

#include <algorithm>

namespace zelto {

namespace {

// Shared by the intervals and both sample counts. The sample fields take its soft form, so their
// setters in AddSamples do their own limiting.
constexpr Range kSampleCount{1, 1000, 0, 40};

// Used by the media page and by the halo's dust type, so both offer the same names with the same
// numbers behind them.
std::vector<ChoiceEntry> ScatteringTypes()
{
    return ChoiceEntries(kScatteringNames, int(ScatteringType::Isotropic));
}

} // namespace

CDlgTInterior::CDlgTInterior(const PageHost& host) : ValuePage(tr("Interior"), host)
{
    // A page is made first and given its node afterwards, so the rows below take pointers to
    // members and conditions, not values read now.
    Form& form = GetForm();
    Slider("ior", tr("IOR:"), {0, 5, 5, 1}, {1, 0.25}, &V::ior,
           tr("How much a clear object bends light: 1 for air, 1.33 for water, 1.5 for glass, 2.4 for diamond."));

    form.Gap();
    Check("caustics", tr("Caustics:"), &V::causticsOn,
          tr("Brightens the middle of a clear object's shadow, as if it gathered the light."));
    Number("causticsPower", tr("Power:"), {0, 100, 5, 10}, &V::caustics,
           tr("The higher, the smaller the bright spot. Try 1."))
        .EnabledWhen(Is(&V::causticsOn));

    form.Gap();
    // The fade flag is tied to the fade color child, because that child needs it: the message asks
    // the user to delete the color before fading can be switched off.
    form.Check("fade", tr("Fade:"),
               BindNeededBy(NodeKind::FadeColor, &V::fadeOn, tr("Please delete fade color first.")))
        .Tip(tr("Dims light on its way through, so that thick glass is darker than thin."));
    Number("fadeDistance", tr("Distance:"), {0, 2000000, 5, 10}, &V::fadeDistance,
           tr("After this way half the light is left. Try the object's size."))
        .EnabledWhen(Is(&V::fadeOn));
    Number("fadePower", tr("Power:"), {0, 10000, 5, 10}, &V::fadePower,
           tr("How fast it dims. Try 2; above 1000 it dims as in nature."))
        .EnabledWhen(Is(&V::fadeOn));

    form.Gap();
    Check("dispersion", tr("Dispersion:"), &V::dispersionOn,
          tr("Splits light into its colors, as a prism does. Slow to render."));
    Number("dispersionValue", tr("Value:"), {0, 100, 5, 10}, &V::dispersion,
           tr("How far the colors part; 1 is not at all. Try 1.02."))
        .EnabledWhen(Is(&V::dispersionOn));
    Count("dispersionSamples", tr("Samples:"), {1, 100}, &V::dispersionSamples,
          tr("The number of colors in the rainbow, at least 2. Try 7."))
        .EnabledWhen(Is(&V::dispersionOn));
}

CDlgTMedia::CDlgTMedia(const PageHost& host) : ValuePage(tr("Media"), host)
{
    // The same marks serve all three sliders, since each of them runs up to 1.
    constexpr Ticks kMarks{1, 0.1};
    Integer("intervals", tr("Intervals:"), kSampleCount, &V::intervals,
            tr("Into how many stretches a ray is cut; more are smoother and slower, up to 256. Try 3.\nExactly 10 "
               "renders as "
               "POV-Ray's own single interval."));
    AddSamples();
    Slider("confidence", tr("Confidence:"), {0.0001, 1, 4}, kMarks, &V::confidence,
           tr("How sure POV-Ray must be before it stops sampling. Try 0.9."));
    Slider("variance", tr("Variance:"), {0.0001, 1, 4}, kMarks, &V::variance,
           tr("How much the samples may differ; less is smoother and slower. Try 0.008."));
    Slider("ratio", tr("Ratio:"), {0, 1, 3}, kMarks, &V::ratio,
           tr("The share of the intervals that goes to the lit stretches. Try 0.9."));
    GetForm().Gap();
    AddScattering();
}

// Adds the minimum and the maximum on one line. Each setter drags the other count along, so that
// after an entry through either field the minimum is not above the maximum.
void CDlgTMedia::AddSamples()
{
    const auto setMinimum = [this](int count) {
        // Holds the count between 1 and kMaxCount whatever the field lets through; an entry of 0
        // becomes 1.
        count = std::clamp(count, 1, kMaxCount);
        Values().samplesMinimum = count;
        // Raises the maximum if needed. With 3 and 5 stored, a minimum of 8 gives 8 and 8, while a
        // minimum of 4 leaves the maximum at 5.
        Values().samplesMaximum = std::max(Values().samplesMaximum, count);
    };
    const auto setMaximum = [this](int count) {
        count = std::clamp(count, 1, kMaxCount);
        Values().samplesMaximum = count;
        // The mirror image of the setter above: with 3 and 5 stored, a maximum of 2 gives 2 and 2.
        Values().samplesMinimum = std::min(Values().samplesMinimum, count);
    };
    Form& form = GetForm();
    // The function that fills the line refers to locals of this method, so it has to run before
    // Line returns. The setters capture only the page, and may be kept longer.
    form.Line(tr("Samples:"),
              [&] {
                  form.Integer("samplesMinimum", tr("min:"), kSampleCount.Soft(),
                               {Bind(&V::samplesMinimum).get, setMinimum});
                  form.Integer("samplesMaximum", tr("max:"), kSampleCount.Soft(),
                               {Bind(&V::samplesMaximum).get, setMaximum});
              })
        .Tip(tr("How often each interval is sampled. Raise the minimum when smoke shows bands. Try 10."));
}

void CDlgTMedia::AddScattering()
{
    Form& form = GetForm();
    // Bound like the fade check of the interior: a scattering color below the media relies on this
    // flag, so the color has to go first.
    form.Check("scattering", tr("Scattering:"),
               BindNeededBy(NodeKind::ScatteringColor, &V::scatteringOn, tr("Please delete scattering color first.")))
        .Tip(tr("Lets the lamps light the particles, as in fog or sunbeams. Add a scattering color to the media to see "
                "it."));
    Choice(
        "scatteringType", tr("Type:"), ScatteringTypes(), &V::scatteringType,
        tr("Isotropic shines alike all round, like smoke. The Mie types shine when seen against the light, like mist."))
        .EnabledWhen(Is(&V::scatteringOn));
    Number("eccentricity", tr("Eccentricity:"), kAnyNumber, &V::eccentricity,
           tr("For Henyey-Greenstein, between -1 and 1: above 0 it shines when seen against the light. Try 0.5."))
        .EnabledWhen(Is(&V::scatteringType, ScatteringType::HenyeyGreenstein));
    // The condition at the end covers the whole line, and the value has one more of its own. So
    // the value needs scattering and extinction both on, the check only scattering.
    form.Line({},
              [this] {
                  Check("extinction", tr("Extinction:"), &V::extinctionOn,
                        tr("Sets how much the scattering darkens what lies behind."));
                  Number("extinctionValue", {}, {0, 5, 3, 5}, &V::extinction,
                         tr("1 is as in nature. Try 0.2 for beams that darken little."))
                      .EnabledWhen(Is(&V::extinctionOn));
              })
        .EnabledWhen(Is(&V::scatteringOn));
}

CDlgTHalo::CDlgTHalo(const PageHost& host) : ValuePage(tr("Halo"), host)
{
    GetForm().Note(tr("Due to the changes in POV-Ray 3.1 halo is no longer available."));
    // A condition that is constantly false disables the whole group, so no row needs a lock of its
    // own. The note is added outside the group and stays readable.
    GetForm().Group([this] { AddValues(); }).EnabledWhen([] { return false; });
}

// The rows are bound like those of an editable page, which is how they show what the node holds.
// One tip serves them all, as none of the values has an effect any more.
void CDlgTHalo::AddValues()
{
    const QString tip = tr("Kept from an old material, without effect. A media in the interior does this today.");
    Choice("haloType", tr("Type:"), ChoiceEntries(kHaloTypeNames), &V::haloType, tip);
    Choice("dustType", tr("Scattering Model\n(Dust Type):"), ScatteringTypes(), &V::dustType, tip);
    Number("haloEccentricity", tr("Eccentricity:"), kAnyNumber, &V::eccentricity, tip);
    Choice("densityFunction", tr("Function:"), ChoiceEntries(kHaloFunctionNames), &V::densityFunction, tip);
    Choice("mapping", tr("Mapping:"), ChoiceEntries(kHaloMappingNames), &V::mapping, tip);
    Number("maxValue", tr("Max Value:"), kAnyNumber, &V::maxValue, tip);
    Number("haloExponent", tr("Exponent:"), kAnyNumber, &V::exponent, tip);
    Number("haloSamples", tr("&Samples:"), {1, 100000, 0, 10}, &V::samples, tip);
    Number("jitter", tr("&Jitter:"), kAnyNumber, &V::jitter, tip);
    Integer("aaLevel", tr("&AA Level:"), {0, 20}, &V::aaLevel, tip);
    Number("aaThreshold", tr("AA &Threshold:"), kAnyNumber, &V::aaThreshold, tip);
}

} // namespace zelto
