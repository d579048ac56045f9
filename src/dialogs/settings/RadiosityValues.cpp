/*
 * Ties fifteen fields of SceneSettings to a key, a translated caption, a range and a tip each, so
 * that code which walks the table needs no knowledge of the single fields. Each entry reaches its
 * field through a pair of plain functions from Through, which carry every value as a double and
 * turn it back into the field's own type on storing. No settings object is kept here: the caller
 * passes one to get or set.
 */
#include "dialogs/settings/RadiosityValues.h"

#include "model/SceneSettings.h"

#include <QCoreApplication>

#include <algorithm>
#include <limits>
#include <type_traits>

namespace zelto {
namespace {

// The member is a template argument, so the two lambdas need no captures; only then do they
// convert to the function pointers of Access. The field's type settles the kind and the limits at
// compile time.
template <auto Field>
RadiosityValue::Access Through()
{
    using Value = std::remove_reference_t<decltype(std::declval<SceneSettings>().*Field)>;
    using Limits = std::numeric_limits<Value>;
    using enum RadiosityValue::Kind;
    // The test for bool comes first because numeric_limits counts bool as an integer too: in the
    // other order a flag would come out as Whole.
    return {std::is_same_v<Value, bool> ? Flag
            : Limits::is_integer        ? Whole
                                        : Real,
            [](const SceneSettings& settings) -> double { return settings.*Field; },
            [](SceneSettings& settings, double value) {
                // Clamps before the cast, since casting a double that the type can't hold is
                // undefined: -3 becomes 0 in an unsigned field. A fraction is cut in a whole one,
                // 2.7 to 2. lowest() is needed because min() of a floating type is its smallest
                // positive number, which would shut out 0 and the -1 of max_sample.
                settings.*Field = static_cast<Value>(std::clamp<double>(value, Limits::lowest(), Limits::max()));
            }};
}

} // namespace

// Builds the table anew at each call, with the texts in the language installed at that time. The
// ranges are not enforced by the access: set stops only at the limits of the field's type, so a
// count of 5000 passes although its range ends at 2000. The letters marked with & differ across
// all three groups; a new caption needs a free one, or its shortcut becomes ambiguous.
std::vector<std::vector<RadiosityValue>> RadiosityValues()
{
    using S = SceneSettings;
    // A free function has no tr of its own, so the context is given by name. Translations are
    // looked up under it; with another name the texts would stay in their source language.
    const auto tr = [](const char* text) { return QCoreApplication::translate("RadiosityValues", text); };
    // clang-format off
    return {
        {
            {"brightness", tr("Brig&htness:"), {0, 100, 4, 10}, Through<&S::radBrightness>(),
             tr("How much light the surfaces pass on. POV-Ray takes values above 0.")},
            {"count", tr("&Count:"), {0, 2000, 0, 3000}, Through<&S::radCount>(),
             tr("Rays for each sample: more give less blotches. POV-Ray takes values above 0.")},
            {"error_bound", tr("Error &Bound:"), {0, 10, 4, 15}, Through<&S::radErrorBound>(),
             tr("Smaller takes samples closer together: finer and slower. POV-Ray takes values above 0.")},
            {"gray_threshold", tr("&Gray Threshold:"), {0, 1, 4, 1.5}, Through<&S::radGrayThreshold>(),
             tr("Makes the light that is passed on greyer: 0 keeps its color, 1 none of it")},
            {"low_error_factor", tr("&Low Error Factor:"), {0, 1, 4, 1.5}, Through<&S::radLowErrorFactor>(),
             tr("Lowers the error bound during the pretrace. POV-Ray takes values above 0.")},
            {"minimum_reuse", tr("Minimum &Reuse:"), {0, 1, 4, 1.5}, Through<&S::radMinimumReuse>(),
             tr("The least reach of a sample, as a share of the picture's width")},
            {"nearest_count", tr("&Nearest Count:"), {0, 100, 0, 150}, Through<&S::radNearestCount>(),
             tr("How many samples are blended for a point. POV-Ray takes 1 to 20.")},
            {"recursion_limit", tr("Rec&ursion Limit:"), {1, 20, 0, 28.5}, Through<&S::radRecursionLimit>(),
             tr("How often light is passed on from surface to surface. POV-Ray takes 1 to 20.")},
        },
        {
            {"adc_bailout", tr("&ADC Bailout:"), {0, 1, 4, 1}, Through<&S::radAdcBailout>(),
             tr("A ray that would add less than this is not traced. POV-Ray takes values above 0.")},
            {"pretrace_start", tr("Pretrace &Start:"), {0, 10, 4, 1}, Through<&S::radPretraceStart>(),
             tr("The blocks of the first pretrace, as a share of the picture. POV-Ray takes above 0, at most 1.")},
            {"pretrace_end", tr("&Pretrace End:"), {0, 10, 4, 1}, Through<&S::radPretraceEnd>(),
             tr("The blocks of the last pretrace. POV-Ray takes above 0, and not above the start.")},
            {"max_sample", tr("&Maximum Sample:"), {-1, 100, 4, 2}, Through<&S::radMaxSample>(),
             tr("Limits the brightness of a sample, against bright blotches; -1 for no limit")},
        },
        {
            {"always_sample", tr("Al&ways Sample:"), {}, Through<&S::radAlwaysSample>(),
             tr("Takes new samples during the render too, not only in the pretrace")},
            {"media", tr("Med&ia:"), {}, Through<&S::radMedia>(),
             tr("Lets media dim and add to the light that is passed on")},
            {"normal", tr("N&ormal:"), {}, Through<&S::radNormal>(),
             tr("Lets the bumps of materials show in the light that is passed on")},
        },
    };
    // clang-format on
}

} // namespace zelto
