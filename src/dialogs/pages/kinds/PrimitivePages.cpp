#include "dialogs/pages/kinds/PrimitivePages.h"

#include "foundation/UserInterface.h"
#include "foundation/text/QtText.h"
#include "model/objects/groups/CSG.h"
#include "model/objects/primitives/Cone.h"
#include "model/objects/primitives/Cylinder.h"
#include "model/objects/primitives/Disc.h"
#include "model/objects/primitives/SuperQuad.h"
#include "model/objects/primitives/Torus.h"

#include <QCheckBox>
#include <QPushButton>

namespace zelto {

namespace {

constexpr Range kRadius{0, 100000, 3, 10};
constexpr Range kSignedRadius{-100000, 100000, 3, 10};

/// An open shape has no inside, which every operation but a union needs.
void WarnOfOpenShape(const BaseObject& shape, UserInterface& user)
{
    for (const BaseObject* above = shape.GetParent(); above; above = above->GetParent()) {
        const auto* csg = dynamic_cast<const CSG*>(above);
        if (csg && csg->GetOperation() != CsgOperation::Union) {
            const QString text = CDialogBase::tr(
                "One of the parent objects is\na CSG %1. An open object\nwill not work correctly here.");
            user.Tell(text.arg(ToQString(GetOperationName(csg->GetOperation()))).toStdString(), MessageIcon::Warning);
            return;
        }
    }
}

} // namespace

void OpenShapePage::AddOpenRow(const QString& text, Binding<bool> open)
{
    connect(GetForm().Check("open", text, std::move(open)).Get(), &QCheckBox::clicked, this, [this](bool on) {
        if (on)
            WarnOfOpenShape(Bound(), GetUser());
    });
}

CDlgCone::CDlgCone(const PageContext& context) : OpenShapePage(tr("Cone Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::Cone);
    Form& form = GetForm();
    form.Number("lowerRadius", tr("Lower Radius"), kRadius, Field(&Cone::GetLowerRadius, &Cone::SetLowerRadius),
                Change::Shape);
    form.Number("upperRadius", tr("Upper Radius"), kRadius, Field(&Cone::GetUpperRadius, &Cone::SetUpperRadius),
                Change::Shape);
    AddOpenRow(tr("Open Cone"), Field(&Cone::GetOpen, &Cone::SetOpen));
}

CDlgCylinder::CDlgCylinder(const PageContext& context) : OpenShapePage(tr("Cylinder Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::Cylinder);
    AddOpenRow(tr("Open Cylinder"), Field(&Cylinder::GetOpen, &Cylinder::SetOpen));
}

CDlgDisc::CDlgDisc(const PageContext& context) : CDialogBase(tr("Disc Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::Disc);
    GetForm().Number("inner", tr("&Inner Radius:"), {0, 1}, Field(&Disc::GetInnerRadius, &Disc::SetInnerRadius),
                     Change::Shape);
}

CDlgTorus::CDlgTorus(const PageContext& context) : CDialogBase(tr("Torus Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::Torus);
    Form& form = GetForm();
    form.Number("inner", tr("Inner Radius"), kSignedRadius, Field(&Torus::GetInnerRadius, &Torus::ChangeInnerRadius),
                Change::Shape);
    form.Number("outer", tr("Outer Radius"), kSignedRadius, Field(&Torus::GetOuterRadius, &Torus::ChangeOuterRadius),
                Change::Shape);
    form.Number("major", tr("Major Radius"), kRadius, Field(&Torus::GetMajorRadius, &Torus::ChangeMajorRadius),
                Change::Shape);
    form.Number("minor", tr("Minor Radius"), kRadius, Field(&Torus::GetMinorRadius, &Torus::ChangeMinorRadius),
                Change::Shape);
    form.Check("sturm", tr("Use Sturm Root Solver"), Field(&Torus::GetSturm, &Torus::SetSturm));
}

CDlgSuperQuadric::CDlgSuperQuadric(const PageContext& context) : CDialogBase(tr("Superquadric Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::Superquadric);
    struct Preset {
        const char* key;
        QString text;
        double northSouth;
        double eastWest;
    };
    const Preset presets[] = {
        {"cube", tr("Cube"), 0.1, 0.1},
        {"cylinder", tr("Cylinder"), 0.1, 1.0},
        {"pillow", tr("Pillow"), 1.0, 0.1},
        {"pinched", tr("Pinche Double Cone"), 3.0, 1.0},
        {"doublePyramid", tr("Double Pyramid"), 2.0, 0.1},
        {"doubleCone", tr("Double Cone"), 2.0, 1.0},
    };

    Form& form = GetForm();
    form.Line({}, [&] {
        form.Number("northSouth", tr("R:"), {0.001, 10, 3, 2},
                    Field(&SuperQuad::GetNorthSouth, &SuperQuad::SetNorthSouth), Change::Shape)
            .Tip(tr("Roundness from north to south"));
        form.Number("eastWest", tr("E:"), {0.002, 10, 3, 2}, Field(&SuperQuad::GetEastWest, &SuperQuad::SetEastWest),
                    Change::Shape)
            .Tip(tr("Roundness from east to west"));
    });
    const auto addPreset = [&](const Preset& preset) {
        form.Button(preset.key, preset.text, [this, preset] {
            GetForm().Commit(Change::Shape, [&] {
                Bound<SuperQuad>().SetNorthSouth(preset.northSouth);
                Bound<SuperQuad>().SetEastWest(preset.eastWest);
            });
        });
    };
    form.Section(tr("Parameter presets"),
                 [&] { form.Grid({}, 2, [&] { std::ranges::for_each(presets, addPreset); }); });
}

} // namespace zelto
