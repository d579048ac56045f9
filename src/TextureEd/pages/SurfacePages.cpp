/*
 * Builds the forms for a surface's finish, its bump size and its slope map. The finish page adds
 * its rows in groups that a check enables as a whole, and at the end gives the fields of all its
 * sliders one width. The slope map page shows its entries as a list; its dialog returns an entry,
 * which is committed through the form and put in by position.
 */
#include "TextureEd/pages/SurfacePages.h"

#include "TextureEd/pages/EntryDialogs.h"
#include "TextureEd/pages/EntryList.h"
#include "controls/number/CNumericEdit.h"
#include "controls/number/CNumericSliderEdit.h"
#include "model/SceneContext.h"

namespace zelto {

namespace {

// Used for the amounts that run from 0 to 1, so those rows behave alike; most of them are sliders
// and take the marks below as well.
constexpr Range kShare{0, 1, 5, 1.5};
constexpr Ticks kShareMarks{0.5, 0.1};

/// A field with more decimals would be wider than those above and below it.
void AlignSliderFields(const Form& form)
{
    // The search goes down through nested widgets, so sliders inside a group are found too. It
    // sees only those that exist by now.
    const QList<CNumericSliderEdit*> rows = form.findChildren<CNumericSliderEdit*>();
    int width = 0;
    for (CNumericSliderEdit* row : rows)
        width = std::max(width, row->GetEdit().minimumSizeHint().width());
    // Needs a second pass, because the widest field is known only after all have been measured.
    // Hints of 50 and 62 pixels make both fields 62 wide; without sliders nothing happens.
    for (CNumericSliderEdit* row : rows)
        row->GetEdit().setFixedWidth(width);
}

} // namespace

CDlgTFinish::CDlgTFinish(const PageHost& host) : ValuePage(tr("Finish"), host)
{
    Form& form = GetForm();
    AddLight();
    form.Gap();
    form.Line({}, [this] {
        Check("metallic", tr("Metallic:"), &V::metallicOn,
              tr("Gives the highlights the color of the surface, as on metal."));
        Number("metallicAmount", tr("Influence:"), {0, 2, 5, 3}, &V::metallicAmount,
               tr("How much the highlights are tinted. Try 1."))
            .EnabledWhen(Is(&V::metallicOn));
    });
    form.Gap();
    Check("reflection", tr("Reflection:"), &V::reflectionOn, tr("Lets the surface mirror its surroundings."));
    // The condition is on the group, so the rows made by AddReflection need none for the
    // reflection check.
    form.Group([this] { AddReflection(); }).EnabledWhen(Is(&V::reflectionOn));
    form.Gap();
    Check("iridescence", tr("Iridescence:"), &V::iridescenceOn, tr("Adds the rainbow sheen of soap or oil."));
    form.Group([this] { AddIridescence(); }).EnabledWhen(Is(&V::iridescenceOn));
    // Has to stay last: a slider added after this call would keep a width of its own.
    AlignSliderFields(form);
}

void CDlgTFinish::AddLight()
{
    // The condition looks at the children of the node, not at its values, since an ambient color
    // is a node below the finish. While there is one, the slider is disabled.
    Slider("ambient", tr("&Ambient:"), kShare, kShareMarks, &V::ambient,
           tr("How bright the surface is in the shade. Try 0.1; from 1 on it glows.\nAn ambient color below the finish "
              "takes its place."))
        .EnabledWhen([this] { return !GetItem().HasChildOfKind(NodeKind::AmbientColor); });
    Slider("diffuse", tr("&Diffuse:"), kShare, kShareMarks, &V::diffuse,
           tr("How much the lamps light it. Try 0.6, less for metal and glass."));
    Slider("brilliance", tr("Brilliance:"), {0, 10, 5, 15}, {1, 0.2}, &V::brilliance,
           tr("Darkens the parts that the light only grazes. Try 1, or 4 for metal."));
    Slider("phong", tr("Phong:"), kShare, kShareMarks, &V::phong,
           tr("The brightness of a highlight as on plastic. Try 0.8."));
    Slider("phongSize", tr("Phong Size:"), {0, 100, 1, 30}, {10, 2}, &V::phongSize,
           tr("The higher, the smaller that highlight. Try 40, or 250 for a polish."));
    Slider("specular", tr("Specular:"), kShare, kShareMarks, &V::specular,
           tr("The brightness of a more lifelike highlight. Try 0.5."));
    Slider("roughness", tr("Roughness:"), {0, 1, 6, 0.1}, kShareMarks, &V::roughness,
           tr("The higher, the wider that highlight. Try 0.05, or 0.002 for glass."));
    Slider("crand", tr("Crand:"), kShare, kShareMarks, &V::crand,
           tr("Random dark grains, as on sand or concrete. Try 0.05."));
}

void CDlgTFinish::AddReflection()
{
    // Added to the tips of the rows that a reflection color replaces; exponent, metallic and
    // energy keep working beside it and go without.
    const QString overridden = tr("\nA reflection color below the finish overrides it.");
    Slider("reflectionMinimum", tr("min:"), kShare, kShareMarks, &V::reflectionMinimum,
           tr("How much it mirrors when seen from straight above. Try 0.1.") + overridden);
    Slider("reflectionMaximum", tr("max:"), kShare, kShareMarks, &V::reflectionMaximum,
           tr("How much it mirrors at a grazing angle. Try 0.8.") + overridden);
    GetForm().Line({}, [&] {
        Check("conserveEnergy", tr("conserve energy"), &V::conserveEnergy,
              tr("A clear surface lets less through where it mirrors more. Good for glass and water."));
        Check("fresnel", tr("fresnel"), &V::fresnel,
              tr("Mirrors by the laws of glass and water. Needs an interior with an IOR.") + overridden);
    });
    Number("reflectionFalloff", tr("falloff:"), {0, 10, 2, 15}, &V::reflectionFalloff,
           tr("The higher, the more the maximum keeps to the rim. Try 1.") + overridden);
    // A file with 0 is read as 1.
    const auto setExponent = [this](double value) { Values().reflectionExponent = value == 0 ? 1 : value; };
    GetForm()
        .Number("reflectionExponent", tr("exponent:"), Range{0.01, 20, 2, 29.985}.Soft(),
                {Bind(&V::reflectionExponent).get, setExponent})
        .Tip(tr("Below 1, only bright things are mirrored. Try 1."));
    Number("reflectionMetallic", tr("metallic:"), {0, 10, 2, 15}, &V::reflectionMetallic,
           tr("Tints the mirror image with the surface's color. Try 1 for gold."));
}

void CDlgTFinish::AddIridescence()
{
    // Takes the range of the shares but is a plain number field, so AlignSliderFields leaves it
    // alone.
    Number("iridescenceAmount", tr("Amount:"), kShare, &V::iridescenceAmount, tr("How strong the sheen is. Try 0.25."));
    Number("iridescenceThickness", tr("Thickness:"), {0, 2, 6, 3}, &V::iridescenceThickness,
           tr("A thicker film has more, narrower bands. Try 0.5."));
    Vector("iridescenceTurbulence", tr("Turbulence:"), {0, 2, 3, 3}, &V::iridescenceTurbulence,
           tr("Swirls the bands. Try 0.5. POV-Ray heeds only X."));
}

CDlgTBumpSize::CDlgTBumpSize(const PageHost& host) : ValuePage(tr("Bump Size"), host)
{
    // The bounds lie evenly about 0, because the sign counts: -0.5 is as deep as 0.5, with bumps
    // and hollows exchanged.
    Number("bumpSize", tr("&Bumpsize:"), {-100, 100, 3, 300}, &V::bumpSize,
           tr("How deep the normal's bumps look; below 0 they are turned inside out. Try 0.5."));
}

CDlgTSlopemap::CDlgTSlopemap(const PageHost& host) : ValuePage(tr("Slopemap"), host)
{
    // Turns the entries into cells in the order of the columns: x of the point is the height, y
    // the slope. A position of 0.5 with the point (1, -1) reads "0.500", "1.000", "-1.000". Only
    // the text is rounded.
    const auto rows = [this] {
        const auto text = [](double value) { return QString::number(value, 'f', 3); };
        std::vector<QStringList> lines;
        for (const auto& [value, point] : Values().entries)
            lines.push_back({text(value), text(point.x), text(point.y)});
        return lines;
    };
    // Erases the rows from `first` up to but not including `first + count`: 1 and 2 take out the
    // second and third. The range must lie within the list.
    const auto remove = [this](int first, int count) {
        const auto begin = Values().entries.begin() + first;
        Values().entries.erase(begin, begin + count);
    };
    AddEntryList(GetForm(), {.key = "slopeList",
                             .columns = {tr("Position"), tr("Height"), tr("Slope")},
                             .tip = tr("The profile of the bumps along the pattern. For a sharp ridge try\n0, 0, 1 and "
                                       "0.5, 1, 1 and 0.5, 1, -1 and 1, 0, -1."),
                             .rows = rows,
                             .hasRoom = [this] { return std::ssize(Values().entries) < kMaxMapEntries; },
                             .add = [this] { AskForEntry(std::nullopt); },
                             .edit = [this](int row) { AskForEntry(row); },
                             .remove = remove});
}

// Passes no list of taken positions, unlike the dialog for image map entries, because a position
// may occur twice: that makes a sharp ridge. A new entry starts at position 0.
void CDlgTSlopemap::AskForEntry(std::optional<int> row)
{
    CDlgSlopemapEntry dialog(row ? Values().entries[*row] : SlopemapEntry{0, {}}, GetContext().user, this);
    // InsertSorted puts the entry behind those with the same position. A new 0.5 in 0, 0.5, 1
    // lands between the old 0.5 and the 1, so the order of entry decides which side of a ridge it
    // forms.
    if (dialog.exec() == QDialog::Accepted)
        GetForm().Commit(Change::Value,
                         [&] { InsertSorted(Values().entries, dialog.GetEntry(), &SlopemapEntry::value, row); });
}

} // namespace zelto
