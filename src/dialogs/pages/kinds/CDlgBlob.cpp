/*
 * Edits a blob's parameters and keeps its mesh, if it has one, in step with them. Threshold and
 * resolution go through ChangeSurface, which rebuilds the mesh of an evaluated blob, while the
 * Sturm setting is tied directly to its getter and setter. ToggleEvaluation makes or drops the
 * mesh as a preview, and Import reads blob data from a file as an edit that can fail.
 */
#include "dialogs/pages/kinds/CDlgBlob.h"

#include "controls/user/ApplicationCursors.h"
#include "editing/EditSession.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "model/SceneContext.h"
#include "model/file/BlobFile.h"
#include "model/objects/primitives/Blob.h"

#include <QApplication>
#include <QPushButton>

namespace zelto {

namespace {

constexpr int kFewestCells = 10, kMostCells = 60;

} // namespace

CDlgBlob::CDlgBlob(const PageContext& context) : CDialogBase(tr("Blob Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::Blob);
    Form& form = GetForm();
    form.Number("threshold", tr("Threshold:"), {0, 100, 3, 2},
                {[this] { return Bound<Blob>().GetThreshold(); },
                 [this](double value) { ChangeSurface([value](Blob& blob) { blob.SetThreshold(value); }); }},
                Change::Shape);
    form.Integer("resolution", tr("Resolution:"), kFewestCells, kMostCells,
                 {[this] { return Bound<Blob>().GetResolution(); },
                  [this](int cells) { ChangeSurface([cells](Blob& blob) { blob.SetResolution(cells); }); }},
                 Change::Shape);
    form.Check("sturm", tr("Use Sturm Root Solver"), Field(&Blob::GetSturm, &Blob::SetSturm));
    form.Line({}, [&] {
        QPushButton* evaluate = form.Button("evaluate", tr("Evaluate"), [this] { ToggleEvaluation(); }).Get();
        form.OnReload(
            [this, evaluate] { evaluate->setText(Bound<Blob>().IsEvaluated() ? tr("Unevaluate") : tr("Evaluate")); });
        form.Button("import", tr("Import"), [this] { Import(); });
    });
}

// Brings the stored resolution into the range of the field as soon as the page shows the blob: 80
// becomes 60 and 5 becomes 10.
void CDlgBlob::OnBound()
{
    Blob& blob = Bound<Blob>();
    blob.SetResolution(std::clamp(blob.GetResolution(), kFewestCells, kMostCells));
}

void CDlgBlob::ChangeSurface(const std::function<void(Blob&)>& change)
{
    Blob& blob = Bound<Blob>();
    // Asked before the change, since a setter may itself drop the mesh.
    const bool wasEvaluated = blob.IsEvaluated();
    change(blob);
    if (!wasEvaluated)
        return;
    const WaitCursor wait;
    // EvaluateBlob toggles, so a mesh that outlived the change must go first; otherwise the next
    // call would remove it instead of building the new one.
    if (blob.IsEvaluated())
        EvaluateBlob(blob, blob.GetResolution()); // drops the old mesh
    if (!EvaluateBlob(blob, blob.GetResolution()))
        QApplication::beep();
}

void CDlgBlob::ToggleEvaluation()
{
    const WaitCursor wait;
    Blob& blob = Bound<Blob>();
    // The mesh is never saved, so the scene stays unmodified.
    GetSession().Preview(&blob, Change::Shape, [&] {
        if (!EvaluateBlob(blob, blob.GetResolution()))
            QApplication::beep();
    });
}

void CDlgBlob::Import()
{
    FileSelector& files = GetSession().GetContext().files;
    std::string name;
    if (!files.PromptForFilename(name, prompts::kImportBlob, FileMustExist))
        return;
    const std::string path = files.ResolveFile(FileKind::Blob, name);
    std::string problem;
    // A failed read can leave its reason in problem, which is shown below the general message.
    if (!TryEdit(Change::Shape, [&] { return ReadBlobSection(Bound<Blob>(), path, &problem); }))
        GetUser().Tell(tr("Blob Import failed.").toStdString() + "\n\n" + problem, MessageIcon::Warning);
}

} // namespace zelto
