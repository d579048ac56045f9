/*
 * Shows a height field's image file and the settings that go with it. Choosing a file stores its
 * name; the image is loaded when the user presses Read, and the same button then unloads it. Step
 * and scale adjustment wait for a loaded image, whereas water level and smoothing can be set
 * without one. The labels and enabled states are computed from the height field, so the page keeps
 * no state of its own.
 */
#include "dialogs/pages/kinds/CDlgHeightField.h"

#include "controls/Icons.h"
#include "controls/user/ApplicationCursors.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "editing/EditSession.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "foundation/text/QtText.h"
#include "model/SceneContext.h"
#include "model/objects/primitives/HeightField.h"

#include <QLabel>
#include <QPushButton>

namespace zelto {

CDlgHeightField::CDlgHeightField(const PageContext& context) : CDialogBase(tr("Heightfield Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::HeightField);
    Form& form = GetForm();
    // These small tests are copied into the callbacks below, which run long after the constructor
    // has ended.
    const auto isLoaded = [this] { return Bound<HeightField>().IsLoaded(); };
    const auto hasFile = [this] { return !Bound<HeightField>().GetImageFile().empty(); };

    form.Line(tr("File:"), [&] {
        form.Label("file", {},
                   [=, this] { return hasFile() ? ToQString(FileNameOf(Bound<HeightField>().GetImageFile())) : "-"; });
        const auto browse = form.Custom("browse", {}, new CCtrlBitmapButton(Icon("file-open"), tr("Choose the image")));
        connect(browse.Get(), &QToolButton::clicked, this, &CDlgHeightField::Browse);
    });
    form.Label("size", tr("Size:"),
               [this] {
                   const HeightField& field = Bound<HeightField>();
                   return field.IsLoaded() ? tr("%1 x %2").arg(field.GetImageWidth()).arg(field.GetImageHeight()) : "-";
               })
        .EnabledWhen(isLoaded);
    form.Line({}, [&] {
        QPushButton* read = form.Button("read", tr("Read"), [this] { ToggleImage(); }).EnabledWhen(hasFile).Get();
        form.OnReload([read, isLoaded] { read->setText(isLoaded() ? tr("Unload") : tr("Read")); });
        // A loaded image also gives AdjustScale a width to divide by, and a locked object must
        // keep its scale.
        form.Button("adjustScale", tr("Ad&just Scale"), [this] { AdjustScale(); })
            .EnabledWhen([=, this] { return isLoaded() && !Bound().IsLocked(); })
            .Tip(tr("Give the ground the proportions of the image"));
    });
    form.Slider("waterLevel", tr("Waterlevel:"), {0, 1}, {1, 0.1},
                Field(&HeightField::GetWaterLevel, &HeightField::SetWaterLevel), Change::Shape);
    form.Integer("step", tr("Step:"), 1, HeightField::kMaxStep, Field(&HeightField::GetStep, &HeightField::SetStep),
                 Change::Shape)
        .EnabledWhen(isLoaded);
    form.Label("shownStep", {},
               [this] { return tr("The panes show step %1").arg(Bound<HeightField>().GetShownStep()); })
        .Tip(tr("A smaller one would take too much memory. The render does not depend on it."))
        .ShownWhen([this] {
            const HeightField& field = Bound<HeightField>();
            return field.IsLoaded() && field.GetShownStep() != field.GetStep();
        });
    form.Check("smooth", tr("Smooth"), Field(&HeightField::GetSmooth, &HeightField::SetSmooth), Change::Shape);
}

void CDlgHeightField::Browse()
{
    // The prompt starts from the current name, and the object changes only once a file is chosen.
    std::string name = Bound<HeightField>().GetImageFile();
    if (GetSession().GetContext().files.PromptForFilename(name, prompts::kSetHeightField, FileMustExist))
        GetForm().Commit(Change::Shape, [&] { Bound<HeightField>().SetImageFile(name); });
}

void CDlgHeightField::ToggleImage()
{
    const WaitCursor wait;
    HeightField& field = Bound<HeightField>();
    // Unloading works by setting the same file name again: the name stays, the image goes, and
    // Read can fetch it anew.
    if (field.IsLoaded())
        GetForm().Commit(Change::Shape, [&] { field.SetImageFile(field.GetImageFile()); });
    else if (!TryEdit(Change::Shape, [&] { return field.LoadImage(); }))
        GetUser().Tell(tr("The image file cannot be read, or is too large.").toStdString(), MessageIcon::Error);
}

// Y follows X in the ratio of image height to width, and Z stays: with X at 2, an image 400 wide
// and 200 high gives Y = 2 * 200 / 400 = 1.
void CDlgHeightField::AdjustScale()
{
    HeightField& field = Bound<HeightField>();
    Vector3 scale = field.GetScale();
    scale.y = scale.x * field.GetImageHeight() / field.GetImageWidth();
    GetForm().Commit(Change::Transform, [&] { field.SetScale(scale); });
}

} // namespace zelto
