/*
 * Builds the forms for noise modifiers, warps and transformations. The constructors add rows bound
 * to the node's values, and conditions decide which rows can be used. For the noise modifiers
 * these depend on the parent node as well as on the node itself, since a wave form makes sense
 * only for some patterns. The warp page holds the rows of all three warp types at once and enables
 * those of the chosen one. The noise and warp pages share their tips for octaves, omega and
 * lambda.
 */
#include "TextureEd/pages/ModifierPages.h"

#include "materials/nodes/patterns/tdNoisePattern.h"

#include <QRadioButton>

namespace zelto {

namespace {

/// Whether the pattern in `parent` runs through a map, whose wave form can be chosen.
bool TakesWaveType(const CTreeItem& parent)
{
    using enum NodeKind;
    // A pigment takes a wave form only if none of these three children is there; a single image
    // map is enough to rule it out.
    if (parent.GetKind() == Pigment)
        return CountChildrenAmong(parent, {{BlockPatternSolidColor, BlockPatternPigment, Imagemap}}) == 0;
    // Of the parents that are neither pigment nor normal, the halo alone is refused.
    if (parent.GetKind() != Normal)
        return parent.GetKind() != Halo;

    using enum PatternType;
    // The cast relies on the kind: a child of kind NormalNoisePattern must carry a tdNoisePattern.
    // The pointer is null if the normal has no such child.
    const auto* pattern = static_cast<const tdNoisePattern*>(parent.FindChildDataOfKind(NormalNoisePattern));
    // Agate stands in for a pattern that is not there. It is not among the types refused below, so
    // a normal with neither pattern nor bump map counts as taking a wave form.
    const PatternType type = pattern ? pattern->values.type : Agate;
    return !parent.HasChildOfKind(Bumpmap) && type != Bumps && type != Dents && type != Wrinkles && type != Quilted;
}

// A function and not a constant, so that the text is translated when a page is built and not at
// program start. The tr of the page class is named because a free function has none.
QString OctavesTip()
{
    return CDlgTexData::tr("How many steps of ever finer detail the turbulence has. Try 6, or 2 for smooth waves.");
}

QString OmegaTip()
{
    return CDlgTexData::tr("How strong each finer step is: the higher, the more crinkled. Try 0.5.");
}

QString LambdaTip()
{
    return CDlgTexData::tr("How much finer each step is: near 1 it swirls, higher it frays. Try 2.");
}

} // namespace

CDlgTNoiseModifiers::CDlgTNoiseModifiers(const PageHost& host) : ValuePage(tr("Noise Modifiers"), host)
{
    GetForm().Section(tr("Turbulence"), [this] { AddTurbulence(); });
    GetForm().Section(tr("Map"), [this] {
        // The parent is looked up at each call. It can't be read once here, because the page is
        // made before it is given a node, and it serves other nodes later.
        const auto takesWave = [this] { return TakesWaveType(GetParentItem()); };
        Number("frequency", tr("&Frequency:"), {0, 100, 4, 10}, &V::frequency,
               tr("How often the map repeats within the pattern. Try 1, or 4 for more veins."));
        Number("phase", tr("&Phase:"), {0, 360, 2, 90}, &V::phase,
               tr("Shifts the map along the pattern; 1 is once round. Try 0.25."));
        Choice("waveType", tr("&Wavetype:"), ChoiceEntries(kWaveNames), &V::waveType,
               tr("How the map is run through: ramp jumps back at its end, triangle and sine go there and back.\n"
                  "Marble and wood are triangles by themselves, so new noise modifiers change them: choose triangle."))
            .EnabledWhen(takesWave);
        // Asks for two things: a parent that takes a wave form, and poly as the chosen wave. With
        // ramp chosen the exponent stays disabled.
        Number("polyExponent", tr("&Exp:"), {0.001, 100, 3, 1}, &V::polyExponent,
               tr("For poly: above 1 the start of the map takes more room. Try 2."))
            .EnabledWhen(takesWave)
            .EnabledWhen(Is(&V::waveType, WaveType::Poly));
    });
}

void CDlgTNoiseModifiers::AddTurbulence()
{
    constexpr Range kTurbulence{0, 5, 4, 1};
    // The check shows the opposite of the stored flag, so both directions turn it round: ticking
    // "Uniform" stores false in turbulenceIsVector, and a stored true shows the box empty.
    const Binding<bool> uniform(Is(&V::turbulenceIsVector, false),
                                [this](bool on) { Values().turbulenceIsVector = !on; });
    GetForm().Line({}, [&] {
        GetForm().Check("uniform", tr("Uniform"), uniform).Tip(tr("Stirs alike in all directions."));
        Number("turbulence", {}, kTurbulence, &V::turbulence,
               tr("How much the pattern is stirred. Try 0.1 for wood, 0.8 for marble."))
            .EnabledWhen(uniform.get);
    });
    // Enabled exactly when the single number above is not. The two have members of their own and
    // the check changes only the flag, so switching to and fro loses neither amount.
    Vector("turbulence", {}, kTurbulence, &V::turbulenceVector,
           tr("How much the pattern is stirred along each axis. Try 0.5."))
        .EnabledWhen(Is(&V::turbulenceIsVector));
    Integer("octaves", tr("Octa&ves:"), {1, 10}, &V::octaves, OctavesTip());
    Number("omega", tr("&Omega:"), {0, 100, 4, 1}, &V::omega, OmegaTip());
    Number("lambda", tr("&Lambda:"), {0, 100, 4, 1}, &V::lambda, LambdaTip());
}

CDlgTWarp::CDlgTWarp(const PageHost& host) : ValuePage(tr("Warp"), host)
{
    // Adds one warp type: its radio button, and below it the rows that `addRows` makes, enabled
    // while the node has that type. The member pointer lets the three types share this code.
    const auto addType = [this](const char* key, const QString& caption, WarpType type, void (CDlgTWarp::*addRows)(),
                                const QString& tip) {
        Form& form = GetForm();
        QRadioButton* button = form.Custom(key, {}, new QRadioButton(caption)).Tip(tip).Get();
        // The node decides which is on, and a file may have none on.
        button->setAutoExclusive(false);
        // With the automatic exclusion off, Qt doesn't clear the other buttons. Each sets itself
        // from the node on a reload instead; a type that matches no button leaves all of them off.
        form.OnReload([this, button, type] { button->setChecked(Values().warpType == type); });
        // Qt sends clicked for the user's clicks and not for setChecked, so the reload above
        // doesn't start a commit. With toggled it would.
        connect(button, &QRadioButton::clicked, &form,
                [this, type] { GetForm().Commit(Change::Value, [&] { Values().warpType = type; }); });
        form.Group([&] { (this->*addRows)(); }).EnabledWhen(Is(&V::warpType, type));
    };
    addType("blackHoleWarp", tr("Black hole Warp"), WarpType::BlackHole, &CDlgTWarp::AddBlackHole,
            tr("Pulls the pattern towards a point, like a knot in wood."));
    GetForm().Gap();
    addType("repeatWarp", tr("Repeat Warp"), WarpType::Repeat, &CDlgTWarp::AddRepeat,
            tr("Repeats a slice of the pattern, like boards from one log."));
    GetForm().Gap();
    addType("turbulenceWarp", tr("Turbulence Warp"), WarpType::Turbulence, &CDlgTWarp::AddTurbulence,
            tr("Stirs the pattern after the transformations above it."));
}

// The rows of all three types stand in one form. Repeat and turbulence occur in other types too,
// so here they have the keys "holeRepeat" and "holeTurbulence" and members of their own.
void CDlgTWarp::AddBlackHole()
{
    Vector("center", tr("&Center"), kAnyNumber, &V::center, tr("Where the hole lies. Put it near the surface."));
    Number("radius", tr("&Radius"), kAnyNumber, &V::radius, tr("How far it pulls. Try 0.5."));
    Number("falloff", tr("&Falloff"), kAnyNumber, &V::falloff,
           tr("How fast the pull fades outwards. Try 3.\nExactly 1 renders as POV-Ray's own 2."));
    Number("strength", tr("&Strength"), kAnyNumber, &V::strength, tr("How hard it pulls. Try 1."));
    Check("inverse", tr("&Inverse"), &V::inverse, tr("Pushes the pattern away instead."));
    Vector("holeRepeat", tr("&Repeat"), kAnyNumber, &V::repeatVector,
           tr("The distance between repeated holes, at least their width. Try 2, 2, 2.\nExactly 1, 1, 1 renders as a "
              "single hole."));
    Vector("holeTurbulence", tr("&Turbulence"), kAnyNumber, &V::turbulenceVector,
           tr("Scatters repeated holes by up to this much. Try 0.3.\nExactly 1, 1, 1 renders as none."));
}

// Binds repeatDirection, not the repeatVector of the black hole, so the repeats of the two types
// don't overwrite each other.
void CDlgTWarp::AddRepeat()
{
    Vector("repeat", tr("&Repeat"), kAnyNumber, &V::repeatDirection,
           tr("The width of the slice along each axis; 0 for no repeating there. Try 1, 0, 0."));
    Vector("offset", tr("&Offset"), kAnyNumber, &V::offset,
           tr("Moves the pattern from one slice to the next. Try 0, 0.3, 0."));
    Vector("flip", tr("&Flip"), kAnyNumber, &V::flip,
           tr("Mirrors every other slice along the axes that are not 0. Try 1, 0, 0."));
}

void CDlgTWarp::AddTurbulence()
{
    // Kept apart from the black hole's turbulenceVector, which only scatters holes; this one stirs
    // the pattern.
    Vector("warpTurbulence", tr("&Turbulence"), kAnyNumber, &V::warpTurbulence,
           tr("How much the pattern is stirred along each axis. Try 0.5."));
    Integer("warpOctaves", tr("&Octaves"), {0, 20}, &V::octaves, OctavesTip());
    Number("warpOmega", tr("O&mega"), kAnyNumber, &V::omega, OmegaTip());
    Number("warpLambda", tr("&Lambda"), kAnyNumber, &V::lambda, LambdaTip());
}

// The rows stand in the order in which the steps take effect. With a scaling of 2 and a
// translation of 1 along X, a point at 0.5 goes to 2 * 0.5 + 1 = 2, and not to 2 * (0.5 + 1) = 3.
CDlgTTransformation::CDlgTTransformation(const PageHost& host) : ValuePage(tr("Transformation"), host)
{
    Vector("scale", tr("Scaling"), {0, 0, 5, 2}, &V::scale,
           tr("Stretches the pattern. Most patterns are about 1 wide: try 0.2 for a finer one."));
    Vector("rotate", tr("Rotation"), {-360, 360, 3, 90}, &V::rotate,
           tr("Turns the pattern about X, then Y, then Z, in degrees. Try 90 about X to stand a picture up."));
    Vector("translate", tr("Translation"), {0, 0, 5, 5}, &V::translate,
           tr("Moves the pattern, after scaling and turning it. -0.5, -0.5, 0 centres a picture."));
}

} // namespace zelto
