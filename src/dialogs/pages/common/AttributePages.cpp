#include "dialogs/pages/common/AttributePages.h"

#include "controls/Icons.h"
#include "controls/color/CColourPicker.h"
#include "dialogs/layers/CDlgLayerMembership.h"
#include "editing/EditSession.h"
#include "editing/structure/SceneStructure.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/objects/groups/BoundingBox.h"
#include "model/walks/Searches.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLabel>
#include <QPushButton>
#include <QToolButton>

#include <algorithm>

namespace zelto {

namespace {

constexpr std::array kTextureSpaces{TextureSpace::Object, TextureSpace::Parent, TextureSpace::World};

bool HasAncestor(const BaseObject& object, bool (*test)(const Object&))
{
    for (const BaseObject* above = object.GetParent(); above; above = above->GetParent()) {
        if (above->AsObject() && test(*above->AsObject()))
            return true;
    }
    return false;
}

bool IsInCsg(const BaseObject& object)
{
    return HasAncestor(object, [](const Object& above) { return above.GetType() == ObjectType::CSG; });
}

bool IsInUnexportedGroup(const BaseObject& object)
{
    return HasAncestor(object, [](const Object& above) { return !above.IsExported(); });
}

QString MaterialText(const Object& object)
{
    const QString name = ToQString(object.GetTextureName());
    if (name.isEmpty())
        return AttributePage::tr("none");
    return object.GetTextureLink() ? name : QStringLiteral("[ %1 ]").arg(name);
}

} // namespace

void AttributePage::AddMaterialRows()
{
    Form& form = GetForm();
    const auto hasMaterial = [this] { return !Bound<Object>().GetTextureName().empty(); };
    form.Line(tr("Material:"), [&] {
        form.Label("material", {}, [this] { return MaterialText(Bound<Object>()); }).EnabledWhen(hasMaterial);
        AddCommandButton("assignMaterial", Icon("material-assign"), CommandId::AssignMaterial);
        AddCommandButton("materialEditor", Icon("material"), CommandId::MaterialEditor);
    });
    const auto getSpace = [this] {
        return static_cast<int>(std::ranges::find(kTextureSpaces, Bound<Object>().GetTextureSpace()) -
                                kTextureSpaces.begin());
    };
    form.Choice("space", tr("Space:"), {tr("Local"), tr("Parent"), tr("World")},
                {getSpace, [this](int index) { Bound<Object>().SetTextureSpace(kTextureSpaces[index]); }},
                Change::Shape)
        .EnabledWhen(hasMaterial)
        .Tip(tr("What the material moves with"));
}

void AttributePage::AddColorRow()
{
    auto* picker = new CColourPicker(GetSession().GetState().PickerColourTable);
    picker->SetTracking(true);
    picker->SetAutomaticEntryText(tr("Use Parent Color"));
    picker->SetCustomEntryText(tr("Pick Custom Color"));
    GetForm().Line(tr("Color:"), [&] {
        GetForm().Custom("color", {}, picker).Tip(tr("The color in the views; it is not rendered"));
        m_layersButton = GetForm()
                             .Button("layers", tr("Layers"), [this] { ChooseLayers(); })
                             .Tip(tr("The layers that the object belongs to"))
                             .Get();
    });
    GetForm().OnReload([this, picker] {
        picker->SetColour(Bound().GetOwnColor());
        picker->setText(Bound().GetOwnColor() == kNoColor ? tr("[Parent]") : tr("Color"));
    });

    connect(picker, &CColourPicker::opened, this, [this] { m_colorBeforePopup = Bound().GetOwnColor(); });
    connect(picker, &CColourPicker::hovered, this, &AttributePage::PreviewColor);
    connect(picker, &CColourPicker::rejected, this, [this] { PreviewColor(m_colorBeforePopup); });
    connect(picker, &CColourPicker::accepted, this, [this](Color color) {
        PreviewColor(m_colorBeforePopup);
        if (color != m_colorBeforePopup)
            GetForm().Commit(Change::Color, [&] { Bound().SetOwnColor(color); });
    });
}

void AttributePage::ChooseLayers()
{
    CDlgLayerMembership dialog(Bound().GetDocument().GetLayers(), Bound().GetLayers(), this);
    dialog.SetPosition(m_layersButton->mapToGlobal(QPoint(0, m_layersButton->height())));
    if (dialog.exec() == QDialog::Accepted)
        SceneStructure(GetSession()).SetLayersOf(Bound(), dialog.GetCheckedLayers());
}

void AttributePage::PreviewColor(Color color)
{
    if (IsBound())
        GetSession().Preview(&Bound(), Change::Color, [&] { Bound().SetOwnColor(color); });
}

void AttributePage::AddVisibilityRow()
{
    Form& form = GetForm();
    form.Line(tr("Visibility:"), [&] {
        form.Integer("visibility", {}, 0, 255, Field(&BaseObject::GetVisibility, &BaseObject::SetVisibility))
            .Tip(tr("The object is drawn while its level is not above the visibility level of the scene"));
        form.Label("effectiveVisibility", {},
                   [this] {
                       const QString level = QString::number(Bound().GetEffectiveVisibility());
                       return Bound().GetVisibility() != 0 ? level : u'[' + level + u']';
                   })
            .Tip(tr("The level that results with those of the parents"))
            ->setAlignment(Qt::AlignCenter);
        form.Check("absolute", tr("Absolute"),
                   {[this] { return Bound().GetVisibilityMode() == VisibilityMode::Absolute; },
                    [this](bool on) {
                        Bound().SetVisibilityMode(on ? VisibilityMode::Absolute : VisibilityMode::Relative);
                    }})
            .Narrow()
            .Tip(tr("A level above 0 holds by itself; off adds it to those of the parents"));
    });
}

void AttributePage::AddFlagRows(FlagSet set)
{
    m_showsExport = true;
    Form& form = GetForm();
    const auto setNoShadow = [this](bool on) {
        Bound<Object>().SetNoShadow(on);
        if (on)
            Bound<Object>().SetPhotonPassThrough(true);
    };
    form.Grid({}, 2, [&] {
        form.Check("noShadow", tr("No Shadow"), {[this] { return Bound<Object>().GetNoShadow(); }, setNoShadow});
        form.Check("hollow", tr("Hollow"), Field(&Object::GetHollow, &Object::SetHollow));
        form.Check("noImage", tr("No Image"), Field(&Object::GetNoImage, &Object::SetNoImage));
        form.Check("doubleIlluminate", tr("Double Illuminate"),
                   Field(&Object::GetDoubleIlluminate, &Object::SetDoubleIlluminate))
            .Tip(tr("Light on one side of a thin surface shows on the other too, as on a paper lampshade"));
        form.Check("noReflection", tr("No Reflection"), Field(&Object::GetNoReflection, &Object::SetNoReflection));
        if (set == FlagSet::Full) {
            form.Check("uvMapped", tr("UV Mapped"), Field(&Object::UsesUVMapping, &Object::SetUVMapping), Change::Shape)
                .EnabledWhen([this] { return Bound().Supports(Capability::UVMapping) != 0; });
        }
        form.Check("export", tr("Export"),
                   {[this] { return Bound<Object>().IsExported() && !IsInUnexportedGroup(Bound()); },
                    [this](bool on) { Bound<Object>().SetExported(on); }},
                   Change::Tree)
            .EnabledWhen(
                [this, set] { return !IsInCsg(Bound()) && (set == FlagSet::Plain || !IsInUnexportedGroup(Bound())); });
    });
}

void AttributePage::AddBoundRow()
{
    Form& form = GetForm();
    const auto addButtons = [&] {
        QPushButton* create =
            form.Button("newBound", tr("New Bounding Box"), [this] { GetSession().CreateBoundingBox(Bound<Object>()); })
                .EnabledWhen([this] { return !IsEndless(Bound<Object>()); })
                .Get();
        form.OnReload([this, create] {
            create->setText(Bound<Object>().GetBound() ? tr("Recalc Bounding Box") : tr("New Bounding Box"));
        });
        form.Button("clearBound", tr("Clear Bounding Box"),
                    [this] { GetSession().DeleteObject(*Bound<Object>().GetBound()); })
            .EnabledWhen([this] { return Bound<Object>().GetBound() != nullptr; });
    };
    form.Grid({}, 1, addButtons).EnabledWhen([this] { return Bound().Supports(Capability::Attributes) != 0; });
}

void AttributePage::OnBound()
{
    // A CSG object is exported as a whole, and the box can't be reached there.
    if (m_showsExport && !Bound<Object>().IsExported() && IsInCsg(Bound()))
        GetForm().Commit(Change::Tree, [this] { Bound<Object>().SetExported(true); });
}

CDlgObjectParam::CDlgObjectParam(const PageContext& context) : AttributePage(tr("Material, Color, Visibility"), context)
{
    SetHelpTopic(*this, HelpTopic::Attributes);
    AddMaterialRows();
    AddColorRow();
    AddVisibilityRow();
}

CDlgObjectFlags::CDlgObjectFlags(const PageContext& context) : AttributePage(tr("Flags, Bounding Box"), context)
{
    SetHelpTopic(*this, HelpTopic::Attributes);
    AddFlagRows(FlagSet::Full);
    AddBoundRow();
}

CDlgObjectTextureOnly::CDlgObjectTextureOnly(const PageContext& context) : AttributePage(tr("Material"), context)
{
    SetHelpTopic(*this, HelpTopic::Attributes);
    AddMaterialRows();
}

CDlgObjectParamColor::CDlgObjectParamColor(const PageContext& context)
    : AttributePage(tr("Color, Flags, Bound"), context)
{
    SetHelpTopic(*this, HelpTopic::Attributes);
    AddColorRow();
    AddVisibilityRow();
    AddFlagRows(FlagSet::Plain);
    AddBoundRow();
}

} // namespace zelto
