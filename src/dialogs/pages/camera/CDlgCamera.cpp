/*
 * Builds the camera page: the position and look-at points with the objects they follow, the lens,
 * the options and the presets. A `Point` holds the accessors of one of the two points, so the same
 * rows and the same follow logic serve both. Values reach the camera through field bindings or
 * through `Form::Commit`, with flags for what changed. `Follow` also keeps the target of a spot
 * light in step with the camera that follows it.
 */
#include "dialogs/pages/camera/CDlgCamera.h"

#include "controls/ToolTip.h"
#include "controls/color/CCtrlColorButton.h"
#include "controls/number/CNumericEdit.h"
#include "dialogs/pages/camera/CDlgCameraPresets.h"
#include "dialogs/pages/common/TransformPart.h"
#include "dialogs/prompts/CSelectBrowserDlg.h"
#include "editing/EditSession.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "model/objects/lights/SpotLight.h"

#include <QGuiApplication>
#include <QLabel>
#include <QPushButton>

namespace zelto {

namespace {

// Goes with edits of the points, the lens, the roll and the wireframe size. Following an object
// and recalling a preset use `Shape` with `CameraView` instead.
constexpr Changes kUndoableView = Change::Transform | Change::CameraView;
constexpr double kMinAngle = 0.01;
constexpr double kMaxAspectRatio = 200;

struct NamedValue {
    const char* name;
    double value;
};
constexpr NamedValue kLenses[] = {{"28mm", 65.5}, {"35mm", 54.4},  {"50mm", 39.6},
                                  {"85mm", 23.9}, {"135mm", 15.2}, {"210mm", 9.8}};
// One operand of each quotient is a double on purpose: 16 / 9 in integers would be 1.
constexpr NamedValue kFormats[] = {{"PAL", 1.25}, {"4:3", 4.0 / 3}, {"NTSC", 1.5}, {"16:9", 16.0 / 9}};

// Red means nothing is stored, yellow that the stored view is the current one, and green that it
// is stored but not current. Whether the preset exists is asked first, so only a stored one is
// compared with the camera.
QColor LampColor(const Camera& camera, int preset)
{
    if (!camera.HasPreset(preset))
        return {200, 0, 0};
    return camera.IsPresetCurrent(preset) ? QColor(255, 255, 0) : QColor(0, 200, 0);
}

} // namespace

/// The position or the look-at point.
struct CDlgCamera::Point {
    QString key;
    QString text;
    QString chooserTitle;
    CameraEditMode mode;
    // Pointers to members rather than bound functions, so that they can be applied to whichever
    // camera the page shows.
    const Vector3& (Camera::*get)() const;
    void (Camera::*set)(const Vector3&);
    Object* (Camera::*getFollowed)() const;
    void (Camera::*follow)(Object*);
};

CDlgCamera::CDlgCamera(const PageContext& context) : CDialogBase({}, context)
{
    SetHelpTopic(*this, HelpTopic::Camera);
    AddPointRows({"position", tr("Pos&ition"), tr("Set position reference for %1"), CameraEditMode::Position,
                  &Camera::GetPosition, &Camera::SetPosition, &Camera::GetPositionObject, &Camera::SetPositionObject});
    AddPointRows({"lookAt", tr("Loo&k At"), tr("Set lookat reference for %1"), CameraEditMode::LookAt,
                  &Camera::GetLookAt, &Camera::SetLookAt, &Camera::GetLookAtObject, &Camera::SetLookAtObject});
    AddLensRows();

    Form& form = GetForm();
    form.Section(tr("Options"), [&] {
        form.Line(tr("Roll Angle:"), [&] {
            const auto roll =
                form.Number("roll", {}, {-360, 360, 3, 135}, Field(&Camera::GetRoll, &Camera::SetRoll), kUndoableView);
            // Hands 0 to the roll field and does not write to the camera itself.
            form.Button("rollZero", tr("0"), [edit = roll.Get()] { edit->EnterValue(0); }).Narrow();
        });
        form.Number("wireframeSize", tr("Wireframe Size:"), {0.05, 200, 3, 5},
                    Field(&Camera::GetWireframeSize, &Camera::SetWireframeSize), kUndoableView);
        form.Check("hideFrustum", tr("Hide Viewing Frustrum"), Field(&Camera::GetHideFrustum, &Camera::SetHideFrustum),
                   Change::Shape);
        // Which camera is active is set in the document's camera list, so this needs its own
        // setter in place of `Field`. Clearing the check passes null and names no other camera
        // instead.
        form.Check(
            "active", tr("Render Camera"),
            {[this] { return Bound<Camera>().IsActive(); },
             [this](bool on) { Bound().GetDocument().GetCameraList().SetActive(on ? &Bound<Camera>() : nullptr); }},
            Change::CameraView);
        form.Check("excludeUndo", tr("Exclude moves from Undo"),
                   Field(&Camera::GetExcludeUndo, &Camera::SetExcludeUndo));
    });
    form.Section(tr("Presets"), [&] { AddPresetRows(); });
}

// The constructor passes temporaries, so the functions kept by the rows capture with `[=]`, which
// copies the whole `Point`. Capturing `point` by reference would leave them dangling.
void CDlgCamera::AddPointRows(const Point& point)
{
    Form& form = GetForm();
    form.Line({}, [&] {
        // The setter ignores its argument: pressing either toggle selects its mode, and pressing
        // it again keeps it. Each toggle shows whether its own mode is the current one, so the two
        // act like radio buttons.
        form.Toggle(point.key + "Mode", point.text,
                    {[=, this] { return Bound<Camera>().GetEditMode() == point.mode; },
                     [=, this](bool) { Bound<Camera>().SetEditMode(point.mode); }})
            .Tip(tr("The point that dragging in a pane moves"));
        form.Button(point.key + "Clear", tr("Clear"),
                    [=, this] { GetForm().Commit(kUndoableView, [&] { (Bound<Camera>().*point.set)({}); }); })
            .Narrow();
    });
    form.Line({}, [&] {
        for (int axis = 0; axis < 3; ++axis) {
            const auto set = [=, this](double value) {
                // The camera takes only a whole point, so a copy is changed in one coordinate and
                // written back. With (1, 2, 3), entering 5 for axis 1 sets (1, 5, 3).
                Vector3 place = (Bound<Camera>().*point.get)();
                place[axis] = value;
                (Bound<Camera>().*point.set)(place);
            };
            form.Float(point.key + kAxisNames[axis], kAxisNames[axis],
                       {[=, this] { return (Bound<Camera>().*point.get)()[axis]; }, set}, kUndoableView,
                       &GlobalState::FormatFloat);
        }
    });
    const auto followed = [=, this] { return (Bound<Camera>().*point.getFollowed)(); };
    const auto follows = [=] { return followed() != nullptr; };
    form.Line({}, [&] {
        form.Label(point.key + "Object", tr("Follows:"),
                   [=] { return followed() ? ToQString(followed()->GetName()) : tr("None"); })
            .EnabledWhen(follows);
        form.Button(point.key + "ObjectSet", tr("Set"), [=, this] { ChooseFollowed(point); })
            .Tip(tr("Choose an object that this point moves with"))
            .Narrow();
        form.Button(point.key + "ObjectClear", tr("Clear"), [=, this] { Follow(point, nullptr); })
            .EnabledWhen(follows)
            .Narrow();
    });
}

void CDlgCamera::ChooseFollowed(const Point& point)
{
    CSelectBrowserDlg chooser(GetSession(), CSelectBrowserDlg::Mode::Pick, point.chooserTitle, tr("Set"), this);
    // Picking the camera itself counts as picking nothing, so the point does not follow its own
    // camera. Cancelling leaves the followed object as it was.
    if (chooser.exec() == QDialog::Accepted)
        Follow(point, chooser.GetSelection() == &Bound() ? nullptr : chooser.GetSelection());
}

void CDlgCamera::Follow(const Point& point, Object* object)
{
    Camera& camera = Bound<Camera>();
    // The changes to the lights and to another camera are made inside the same commit as the
    // change to this camera.
    GetForm().Commit(Change::Shape | Change::CameraView, [&] {
        // A light drives the camera only while both points follow it, so changing one point ends
        // that. It must happen before the new object is set: if the same light is picked again,
        // the code below would otherwise find this camera as the driven one and release both its
        // points.
        auto* before = dynamic_cast<SpotLight*>((camera.*point.getFollowed)());
        if (before && before->GetTarget() == &camera)
            before->SetTarget(nullptr);
        (camera.*point.follow)(object);

        // A spot light that both points follow drives this camera, and no other.
        auto* light = dynamic_cast<SpotLight*>(object);
        // Compared after `follow`, so the new object counts. If the position follows a light
        // already and the look-at point now gets the same one, both are equal and the light takes
        // this camera as its target. If only one point follows it, the target is left alone.
        if (!light || camera.GetPositionObject() != camera.GetLookAtObject())
            return;
        // The camera that the light drove until now lets go of it with both points, since the
        // light can have only one target.
        if (Camera* driven = light->GetTarget()) {
            driven->SetPositionObject(nullptr);
            driven->SetLookAtObject(nullptr);
        }
        light->SetTarget(&camera);
    });
}

void CDlgCamera::AddLensRows()
{
    Form& form = GetForm();
    // `m_angle` and `m_aspect` are still null here and are set further down, so no reload may run
    // before this method is done. The limits depend on the bound camera, which is why they are
    // renewed on each reload and the fields are created with an empty range.
    form.OnReload([this] { // before the values, which the ranges clamp
        m_angle->SetRange({kMinAngle, Bound<Camera>().GetMaxAngle(), 3, 40, true});
        m_aspect->SetRange({Bound<Camera>().GetMinAspectRatio(), kMaxAspectRatio, 5, 1, true});
    });
    // Takes the field as a pointer by value and each button keeps a copy, so `m_angle` and
    // `m_aspect` must be assigned before this is called for them.
    const auto addButtons = [&](std::span<const NamedValue> values, CNumericEdit* edit) {
        for (const NamedValue& each : values)
            form.Button(each.name, each.name, [edit, value = each.value] { edit->EnterValue(value); });
    };
    form.Section(tr("Aperture"), [&] {
        m_angle = form.Number("angle", tr("Field of View:"), {}, Field(&Camera::GetAngle, &Camera::ChangeAngle),
                              kUndoableView)
                      .Get();
        form.Grid({}, 3, [&] { addButtons(kLenses, m_angle); });
    });
    form.Section(tr("Aspect Ratio"), [&] {
        m_aspect = form.Number("aspect", tr("Manual:"), {}, Field(&Camera::GetAspectRatio, &Camera::ChangeAspectRatio),
                               kUndoableView)
                       .Get();
        form.Line({}, [&] { addButtons(kFormats, m_aspect); });
    });
}

void CDlgCamera::AddPresetRows()
{
    Form& form = GetForm();
    form.Line({}, [&] {
        // The number serves as key, label and preset index, and each function keeps its own copy
        // of it.
        for (int number = 0; number < Camera::kPresetCount; ++number) {
            const QString digit = QString::number(number);
            CCtrlColorButton* lamp = form.Custom("preset" + digit, {}, new CCtrlColorButton(digit)).Get();
            connect(lamp, &QAbstractButton::clicked, this, [this, number] { UsePreset(number); });
            // The color depends on the current view as well as on the stored one, so each reload
            // sets it again, along with the name in the tool tip.
            form.OnReload([this, lamp, number] {
                lamp->SetColor(LampColor(Bound<Camera>(), number));
                lamp->setToolTip(ToolTipOf(ToQString(Bound<Camera>().GetPresetName(number))));
            });
        }
    });
    form.Line({}, [&] {
        form.Label({}, {}, [] { return tr("(Shift to create preset)"); });
        form.Button("editPresets", tr("Edit"),
                    [this] { CDlgCameraPresets(GetSession(), Bound<Camera>(), this).exec(); })
            .Narrow();
    });
}

// With Shift held, the current view is stored under the number and named anew, such as "Preset 3",
// even if that preset had another name. Without Shift a stored preset is recalled, and a click on
// an empty one does nothing. Storing is committed as a plain value change, recalling as a change
// of shape and view.
void CDlgCamera::UsePreset(int number)
{
    Camera& camera = Bound<Camera>();
    if (QGuiApplication::keyboardModifiers() & Qt::ShiftModifier)
        GetForm().Commit(Change::Value,
                         [&] { camera.StorePreset(number).name = tr("Preset %1").arg(number).toStdString(); });
    else if (camera.HasPreset(number))
        GetForm().Commit(Change::Shape | Change::CameraView, [&] { camera.RecallPreset(number); });
}

} // namespace zelto
