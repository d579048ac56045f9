/*
 * Builds the window that edits how one pane draws. Each row pairs a getter with a setter: most
 * setters change the pane's settings through ChangeSettings, while the clipping distances are read
 * from the pane's projection and written with SetClippingPlane. No setting is cached here, so a
 * reload asks the pane anew, and title, ranges and conditions follow its view type, camera and
 * render mode.
 */
#include "views/settings/CDlgOpenGLSettings.h"

#include "controls/Icons.h"
#include "controls/number/CNumericEdit.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "foundation/text/QtText.h"
#include "model/objects/Camera.h"
#include "views/BaseView.h"
#include "views/PaneEditor.h"
#include "views/ViewController.h"
#include "views/settings/CDlgOpenGLInfo.h"

#include <cmath>

namespace zelto {
namespace {

// In perspective the distances run forward from the eye and must stay above 0; in a flat pane they
// may lie on either side of the origin.
constexpr Range kNearClipping{0.1, 1'000'000, 2, 200, true};
constexpr Range kFarClipping{0.2, 1'000'000, 2, 200, true};
constexpr Range kFlatClipping{-100'000, 100'000, 1, 200, true};

// One bit for each field, so that FieldsOf can return a whole set and Matters can test one of
// them.
enum : unsigned { kAlpha = 1, kLightFactor = 2, kCulling = 4, kDepthTest = 8, kSceneLights = 16 };

unsigned FieldsOf(RenderMode mode, bool perspective)
{
    switch (mode) {
    case RenderMode::Solid:
    case RenderMode::Textured: return kAlpha | kLightFactor | kCulling | kDepthTest | kSceneLights;
    case RenderMode::HiddenLine: return perspective ? kCulling | kDepthTest : kCulling;
    case RenderMode::SmoothWireframe: return kAlpha;
    default: return 0;
    }
}

} // namespace

CDlgOpenGLSettings::CDlgOpenGLSettings(BaseView& pane) : PaneWindow({}, pane)
{
    Form& form = GetForm();
    // The constructor passes an empty title because the name can change with the view type or the
    // camera; it is put together at each reload.
    form.OnReload([this] { setWindowTitle(tr("OpenGL Settings (%1)").arg(GetPaneName())); });
    form.Section(tr("Clipping"), [this] { AddClippingRows(); });
    form.Section(tr("Drawing"), [this] { AddDrawingRows(); });
    form.Section(tr("Grid"), [this] { AddGridRows(); });

    form.Gap();
    auto* information = new CCtrlBitmapButton(Icon("driver-information"), tr("What the graphics driver offers"));
    information->SetCaption(tr("Driver &Information"));
    connect(information, &QAbstractButton::clicked, this, [this] { CDlgOpenGLInfo(m_pane, this).exec(); });
    form.Custom("driverInformation", {}, information);
}

void CDlgOpenGLSettings::AddClippingRows()
{
    // A flat pane counts as manual whatever autoClipping says, so its two distances can be edited
    // at any time.
    const auto isManual = [this] { return !IsPerspective() || !GetSettings().autoClipping; };
    const auto setManual = [this](bool manual) {
        // Both distances are taken from the projection before the switch and stored along with it,
        // so manual clipping starts from what the pane shows now: automatic planes at 0.4 and 1000
        // become the manual ones.
        const PaneProjection shown = m_pane.GetProjection();
        ChangeSettings([&](ViewSettings& settings) {
            settings.autoClipping = !manual;
            settings.nearClipping = shown.nearClipping;
            settings.farClipping = shown.farClipping;
        });
    };
    GetForm()
        .Check("manualClipping", tr("&Manual Clipping Settings"), {isManual, setManual})
        .Tip(tr("Off lets the two distances follow the camera"))
        .EnabledWhen([this] { return IsPerspective(); });
    AddClippingLine(ClippingPlane::Near, "near", tr("&Near Clipping:"), tr("In front of the whole scene"))
        .EnabledWhen(isManual);
    AddClippingLine(ClippingPlane::Far, "far", tr("&Far Clipping:"), tr("Behind the whole scene"))
        .EnabledWhen(isManual);
}

Form::Row<QWidget> CDlgOpenGLSettings::AddClippingLine(ClippingPlane plane, const QString& key, const QString& caption,
                                                       const QString& buttonTip)
{
    const bool isNear = plane == ClippingPlane::Near;
    // Reads the projection instead of the settings, so that the row also shows distances found by
    // automatic clipping.
    const auto get = [this, isNear] {
        const PaneProjection shown = m_pane.GetProjection();
        return isNear ? shown.nearClipping : shown.farClipping;
    };
    const auto set = [this, plane](double distance) { m_pane.SetClippingPlane(plane, distance); };
    auto* button = new CCtrlBitmapButton(Icon(isNear ? "clip-near" : "clip-far"), buttonTip);
    connect(button, &QAbstractButton::clicked, this, [this, plane, set] {
        const CZeltoDoc& document = m_pane.GetController().GetPaneEditor().GetDocument();
        // No distance comes back for an empty scene or a perspective pane without a camera; the
        // plane then stays where it is.
        if (const auto distance = ClippingForScene(document, m_pane.GetProjection(), plane))
            set(*distance);
    });

    Form& form = GetForm();
    return form.Line(caption, [&] {
        CNumericEdit* edit = form.Number(key, {}, kFlatClipping, {get, set})
                                 .Tip(isNear ? tr("What is nearer is not drawn") : tr("What is farther is not drawn"))
                                 .Get();
        form.OnReload([this, edit, isNear, get] {
            // The pane can change its type while the window is open, so the range is chosen at
            // each reload, ahead of the value: -50 suits a flat pane but lies outside both
            // perspective ranges.
            edit->SetRange(!IsPerspective() ? kFlatClipping : isNear ? kNearClipping : kFarClipping);
            edit->SetValue(get());
        });
        form.Custom(key + "FromScene", {}, button).Narrow();
    });
}

void CDlgOpenGLSettings::AddDrawingRows()
{
    using V = ViewSettings;
    const auto setAlpha = [this](double alpha) {
        ChangeSettings([&](V& settings) { settings.alpha = static_cast<int>(alpha * V::kOpaque); });
    };
    Form& form = GetForm();
    // The pane holds alpha as a whole number up to kOpaque; the row shows it as a fraction of
    // that, so kOpaque reads as 1.
    form.Number("alpha", tr("&Alpha Blending:"), {0, 1, 2, 2, true},
                {[this] { return double(GetSettings().alpha) / V::kOpaque; }, setAlpha})
        .Tip(tr("Below 1 the objects are see-through"))
        .EnabledWhen(Matters(kAlpha));
    form.Number("lightFactor", tr("&Light Factor:"), {0, 2, 2, 2, true}, Setting<double>(&V::lightFactor))
        .Tip(tr("Makes the light in this pane brighter or dimmer"))
        .EnabledWhen(Matters(kLightFactor));
    form.Check("sceneLights", tr("&Use Scene Lighting"), Setting<bool>(&V::useSceneLights))
        .Tip(tr("Lights the pane with the scene's lights, in their colors"))
        .EnabledWhen(Matters(kSceneLights));
    form.Check("depthTest", tr("&Z-Buffer Depth Testing"), Setting<bool>(&V::doDepthTest))
        .Tip(tr("Lets near faces hide far ones"))
        .EnabledWhen(Matters(kDepthTest));
    form.Line({}, [&] {
        form.Check("culling", tr("&Backface Culling"), Setting<bool>(&V::doBackFaceCull))
            .Tip(tr("Leaves out the faces that are seen from behind"))
            .EnabledWhen(Matters(kCulling));
        // With culling on, no back faces are left to fill, so this choice is open only while
        // culling is off.
        form.Check("solid", tr("S&olid"), Setting<bool>(&V::doBackFaceSolid))
            .Tip(tr("Fills the faces that are seen from behind; off draws their edges"))
            .EnabledWhen([this] { return !GetSettings().doBackFaceCull; });
    });
}

void CDlgOpenGLSettings::AddGridRows()
{
    const auto setSize = [this](double size) {
        // The size is a double but is kept whole: 49.6 is stored as 50.
        ChangeSettings([&](ViewSettings& settings) { settings.gridSize = std::round(size); });
    };
    Form& form = GetForm();
    form.Check("showGrid", tr("Show &Grid"), Setting<bool>(&ViewSettings::doGrid)).EnabledWhen([this] {
        return IsPerspective();
    });
    form.Number("gridSize", tr("&Size:"), {2, 200, 0, 50, true}, {[this] { return GetSettings().gridSize; }, setSize})
        .Tip(tr("How far the grid on the ground reaches from the origin"))
        .EnabledWhen([this] { return IsPerspective(); });
}

bool CDlgOpenGLSettings::IsPerspective() const
{
    return m_pane.GetViewType() == ViewType::Perspective;
}

Form::Condition CDlgOpenGLSettings::Matters(unsigned field) const
{
    // The condition captures the bit, not the answer: mode and view type are looked up at each
    // call, so a row follows the pane without being rebuilt.
    return [this, field] { return (FieldsOf(GetSettings().renderMode, IsPerspective()) & field) != 0; };
}

QString CDlgOpenGLSettings::GetPaneName() const
{
    switch (m_pane.GetViewType()) {
    case ViewType::Top: return tr("TOP");
    case ViewType::Front: return tr("FRONT");
    case ViewType::Side: return tr("SIDE");
    // A perspective pane is called after its camera, or 3D when it has none; a UV pane gets an
    // empty name.
    case ViewType::Perspective: return m_pane.GetCamera() ? ToQString(m_pane.GetCamera()->GetName()) : tr("3D");
    default: return {};
    }
}

} // namespace zelto
