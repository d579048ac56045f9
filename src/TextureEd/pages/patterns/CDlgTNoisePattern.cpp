/*
 * Builds the page on which the user picks a pattern type and sets the values that belong to it.
 * The constructor lays out the rows of all the types once; conditions that look at the current
 * values then decide which rows are shown or enabled, so a change of type builds nothing anew.
 * Most rows read and write a field through a member pointer. The type and the gradient axes have
 * setters of their own, because these can turn a change down and leave the old value in place.
 */
#include "TextureEd/pages/patterns/CDlgTNoisePattern.h"

#include "foundation/files/FilePrompt.h"
#include "foundation/text/QtText.h"

namespace zelto {

namespace {

constexpr Range kAmount{0, 10, 3, 1};
constexpr Range kDirection{-10, 10, 3, 2};

} // namespace

CDlgTNoisePattern::CDlgTNoisePattern(const PageHost& host) : ValuePage(tr("Pattern"), host)
{
    // The list comes from a function, since what is on offer depends on the node. Only the getter
    // of the usual binding is taken; writing goes through ChoosePattern, which may refuse.
    GetForm()
        .ValueChoice("pattern", tr("Pattern Type:"), [this] { return GetOfferedPatterns(); },
                     {Bind(&V::type).get, [this](int type) { ChoosePattern(PatternType(type)); }})
        .Tip(tr("The figure that runs through the object. Try marble or agate for stone, bozo for clouds,\n"
                "gradient for stripes, ripples for water."));
    // It stays in sight for all types and is merely disabled where the node has no use for it.
    Number("bumpDepth", tr("Bump depth:"), kAmount, &V::bumpAmount,
           tr("How deep the bumps look. Try 0.5.\nCrackle, facets, slope and density files take none: add a bump size "
              "to the normal."))
        .EnabledWhen([this] { return GetNode().UsesBumpDepth(); });

    AddSmallGroups();
    AddGradient();
    // Rows that addRows makes while Group runs the callback become part of that group, and the
    // group as a whole is tied to one type. The callback holds addRows by reference, so it may
    // only run before this lambda returns.
    const auto group = [this](PatternType type, void (CDlgTNoisePattern::*addRows)()) {
        GetForm().Group([&] { (this->*addRows)(); }).ShownWhen(Is(&V::type, type));
    };
    group(PatternType::Fractal, &CDlgTNoisePattern::AddFractal);
    group(PatternType::Crackle, &CDlgTNoisePattern::AddCrackle);
    group(PatternType::Facets, &CDlgTNoisePattern::AddFacets);
    group(PatternType::Slope, &CDlgTNoisePattern::AddSlope);
    group(PatternType::DensityFile, &CDlgTNoisePattern::AddDensityFile);
}

// Starts from all the pattern names, drops those that the node doesn't offer and sorts the rest by
// the text the user reads. The order in the list is therefore not that of PatternType; the value
// of an entry, not its place, tells the type.
std::vector<ChoiceEntry> CDlgTNoisePattern::GetOfferedPatterns() const
{
    std::vector<ChoiceEntry> entries = ChoiceEntries(kPatternNames);
    std::erase_if(entries,
                  [this](const ChoiceEntry& entry) { return !GetNode().OffersPattern(PatternType(entry.value)); });
    return SortedByText(std::move(entries));
}

// The type is stored only if the node can keep its children with it. On a refusal the function
// returns before the assignment, so the values still hold the old type.
void CDlgTNoisePattern::ChoosePattern(PatternType type)
{
    using enum PatternType;
    // This leans on the order of the enumerators: whatever lies from Bumps to Wrinkles counts as
    // taking no slopemap. One that is added between them is caught too, and moving either end
    // changes the rule. The types that pass here matter only for a node of a normal kind that has
    // a Slopemap child.
    const bool takesNoSlopemap = (type >= Bumps && type <= Wrinkles) || type == Average;
    if (takesNoSlopemap && IsAmong(GetNode().GetKind(), kinds::kNormalTypes) &&
        GetItem().HasChildOfKind(NodeKind::Slopemap))
        return Refuse(tr("Please delete the Slopemap before changing the type to %1.")
                          .arg(ToQString(KeywordOf(kPatternNames, type))));
    Values().type = type;
}

void CDlgTNoisePattern::AddSmallGroups()
{
    Number("agateTurbulence", tr("Agate Turbulence:"), kAmount, &V::agateTurb,
           tr("How wildly the bands swirl; at 0 they are straight. Try 1."))
        .ShownWhen(Is(&V::type, PatternType::Agate));
    // Both spirals share this one field, so the number of arms carries over when the user goes
    // from one to the other. Two types need a test of their own, as Is compares with a single
    // value.
    Count("arms", tr("Number of Arms:"), {1, 50}, &V::arms, tr("How many arms wind around the centre. Try 5."))
        .ShownWhen([this] { return Values().type == PatternType::Spiral1 || Values().type == PatternType::Spiral2; });
    GetForm()
        .Section(tr("Quilted:"),
                 [this] {
                     Number("control0", tr("Control 0"), {0, 2, 3, 1}, &V::control0,
                            tr("How steeply each cushion rises from its middle. Try 0."));
                     Number("control1", tr("Control 1"), {0, 2, 3, 1}, &V::control1,
                            tr("How steeply each cushion falls into its seam. Try 1."));
                 })
        .ShownWhen(Is(&V::type, PatternType::Quilted));
}

void CDlgTNoisePattern::AddGradient()
{
    // A pointer to the member of Vector3 lets one lambda serve the three axes. The functions it
    // hands to the form run later, on a click, so they copy the pointer and don't refer to the
    // locals here.
    const auto addAxis = [this](const char* key, const QString& caption, double Vector3::*axis) {
        // Works on a copy, so that a vector without a direction is never stored. With 1, 1, 0,
        // clearing X stores 0, 1, 0. With 1, 0, 0 it would give 0, 0, 0, and the old gradient
        // stays.
        const auto set = [this, axis](bool on) {
            Vector3 gradient = Values().gradient;
            gradient.*axis = on ? 1 : 0;
            if (gradient != Vector3())
                Values().gradient = gradient;
        };
        // Whatever isn't 0 shows as checked, so an axis of 0.5 or -2 keeps its number until it is
        // clicked. Clearing and checking it again makes it 1.
        GetForm().Check(key, caption, {[this, axis] { return Values().gradient.*axis != 0; }, set});
    };
    GetForm()
        .Line(tr("Gradient:"),
              [&] {
                  addAxis("gradientX", tr("&X"), &Vector3::x);
                  addAxis("gradientY", tr("&Y"), &Vector3::y);
                  addAxis("gradientZ", tr("&Z"), &Vector3::z);
              })
        .ShownWhen(Is(&V::type, PatternType::Gradient))
        .Tip(tr("The direction in which the map runs, once for each unit. Z gives level stripes. One axis must stay."));
}

void CDlgTNoisePattern::AddFractal()
{
    constexpr Range kFactor{1, 1000, 0};
    Choice("fractalType", tr("Type:"), ChoiceEntries(kFractalNames), &V::fractalKind,
           tr("The Mandelbrot set, or a Julia set. Both lie in the plane of X and Y."));
    Count("iterations", tr("Iterations:"), {1, 200}, &V::iterations, tr("More of them give finer fringes. Try 25."));
    // Only a Julia set is shaped by this number. For the Mandelbrot set the row stays visible but
    // can't be edited.
    AddVector("complex", tr("Complex:"), kDirection, Bind(&V::juliaParam), 2)
        .EnabledWhen(Is(&V::fractalKind, FractalKind::Julia))
        .Tip(tr("The number that shapes the Julia set. Try 0.353 and 0.288."));
    Integer("magnet", tr("Magnet Type:"), {0, 2}, &V::magnet,
            tr("0 is the usual fractal; 1 and 2 are its bubbly relatives."));
    // Magnet types 1 and 2 disable the exponent, which counts for type 0 alone.
    Integer("exponent", tr("Exponent:"), {2, 33}, &V::exponent, tr("Higher ones give more lobes. Try 2."))
        .EnabledWhen(Is(&V::magnet, 0));
    GetForm().Section(tr("Exterior"), [&] {
        Integer("exteriorType", tr("Type:"), {0, 6}, &V::exteriorType,
                tr("How the outside of the set is colored: 0 evenly, 1 in rings, 2 to 6 in scales. Try 1."));
        Number("exteriorFactor", tr("Factor:"), kFactor, &V::exteriorFactor,
               tr("How fast the map runs outside the set. Try 1."));
    });
    GetForm().Section(tr("Interior"), [&] {
        Integer("interiorType", tr("Type:"), {0, 6}, &V::interiorType,
                tr("How the inside of the set is colored: 0 evenly, 1 to 6 in shades. Try 1."));
        Number("interiorFactor", tr("Factor:"), kFactor, &V::interiorFactor,
               tr("How fast the map runs inside the set. Try 1."));
    });
}

// The first row picks one setting, and of the three rows below it only the one for that setting is
// enabled. Solid enables none of them.
void CDlgTNoisePattern::AddCrackle()
{
    Choice("crackleType", tr("Type:"), SortedByText(ChoiceEntries(kCrackleNames)), &V::crackleOption,
           tr("Which setting shapes the cells. Solid gives each cell one color."));
    Vector("form", tr("Form:"), kDirection, &V::crackleForm,
           tr("-1, 1, 0 gives cracks between the cells; 1, 0, 0 gives round cells."))
        .EnabledWhen(Is(&V::crackleOption, CrackleOption::Form));
    Number("crackleMetric", tr("Metric:"), kAmount, &V::crackleMetric, tr("2 gives natural cells, 1 angular ones."))
        .EnabledWhen(Is(&V::crackleOption, CrackleOption::Metric));
    Number("crackleOffset", tr("Offset:"), kAmount, &V::crackleOffset,
           tr("Softens the cells into one another. Try 0.1."))
        .EnabledWhen(Is(&V::crackleOption, CrackleOption::Offset));
}

void CDlgTNoisePattern::AddFacets()
{
    Number("facetsCoords", tr("Coords:"), kAmount, &V::facetsCoords,
           tr("Above 0, the facets lie on the surface as cells, and this is their tilt. Try 0 or 0.5."));
    Number("facetsSize", tr("Size:"), kAmount, &V::facetsSize,
           tr("The size of the facets on a round surface, while Coords is 0. Try 0.1."));
    Number("facetsMetric", tr("Metric:"), kAmount, &V::facetsMetric, tr("2 gives natural facets, 1 angular ones."));
}

void CDlgTNoisePattern::AddSlope()
{
    // Heights may lie below zero, so they need a range of their own; kAmount starts at 0.
    constexpr Range kHeight{-10000, 10000, 3, 1};
    Vector(
        "direction", tr("Direction:"), kDirection, &V::slopeDirection,
        tr("The map runs from surfaces that face away from here to those that face it. 0, 0, 1 is for snow on peaks."));
    Number("slopeLow", tr("Lo:"), kAmount, &V::slopeLow,
           tr("The slope at which the map starts; 0.5 is a wall. Both at 0 use all slopes.\nPlaces steeper or flatter "
              "than the two run through the map again."));
    Number("slopeHigh", tr("Hi:"), kAmount, &V::slopeHigh, tr("The slope at which the map ends; 1 is level ground."));
    // Sets the slope apart from the altitude. Both have a pair of rows captioned Lo and Hi, which
    // only their keys and this gap tell apart.
    GetForm().Gap();
    Vector("altitude", tr("Altitude"), {-10000, 10000, 3, 2}, &V::altitude,
           tr("Lets the height along this direction count too; the longer, the more. Try 0, 0, 1."));
    Number("altitudeLow", tr("Lo:"), kHeight, &V::altitudeLow,
           tr("The height at which the map starts, such as that of the valley.\nPlaces below it or above the end run "
              "through the map again."));
    Number("altitudeHigh", tr("Hi:"), kHeight, &V::altitudeHigh,
           tr("The height at which the map ends, such as that of the peaks."));
}

void CDlgTNoisePattern::AddDensityFile()
{
    AddFile(prompts::kLoadDensity, Bind(&V::df3File))
        .Tip(tr("A block of values that fills the cube from 0 to 1. POV-Ray comes with spiral.df3."));
    // The second member of each entry, 0 or 1, is the number that goes into the field.
    Choice("df3Interpolation", tr("Interpolation:"), {{tr("no interpolation"), 0}, {tr("tri-linear interpolation"), 1}},
           &V::df3Interpolate, tr("Tri-linear smooths the steps between the values."));
}

} // namespace zelto
