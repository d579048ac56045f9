/*
 * Puts together the Edit tab from six dialogs that share one `CMeshSubController`, and folds the
 * three for points, edges and faces to match its select mode.
 */
#include "dialogs/mesh/CPropertyPageMainMeshEdit.h"

#include "dialogs/mesh/CDlgMeshEdit.h"
#include "dialogs/mesh/MeshOperationDialogs.h"
#include "editing/mesh/CMeshSubController.h"

namespace zelto {

CPropertyPageMainMeshEdit::CPropertyPageMainMeshEdit(const PageContext& context)
    : EditPage(context, std::make_unique<CMeshSubController>(context.session))
{
    SetHelpTopic(*this, HelpTopic::MeshEditing);
    auto& mode = GetMode<CMeshSubController>();
    // The lambda below keeps a copy of this table, as it runs long after the constructor has
    // returned.
    const std::array<std::pair<SelectMode, CDialogBase*>, 3> operations{{
        {SelectMode::Points, new CDlgMeshPointOps(context, mode)},
        {SelectMode::Edges, new CDlgMeshEdgeOps(context, mode)},
        {SelectMode::Faces, new CDlgMeshFaceOps(context, mode)},
    }};
    AddDialog(new CDlgMeshEdit(context, mode));
    for (const auto& each : operations)
        AddDialog(each.second);
    AddDialog(new CDlgMeshUVOps(context, mode));
    AddDialog(new CDlgMeshMeshOps(context, mode));

    const auto unfold = [&mode, operations] {
        for (const auto& [selectMode, dialog] : operations)
            selectMode == mode.GetSelectMode() ? dialog->Expand() : dialog->Collapse();
    };
    // An explicit choice of a mode unfolds its dialog each time, even if that mode was current
    // already and the user had folded the dialog.
    connect(&mode, &CMeshSubController::selectModeChosen, this, unfold);
    // `changed` also comes for other reasons, so the last mode seen is remembered and the folding
    // is left alone while it stays the same. Having no object counts as a value of its own:
    // points, no object, points unfolds again, while points followed by points does nothing.
    connect(&mode, &CSubController::changed, this, [&mode, unfold, unfolded = std::optional<SelectMode>()]() mutable {
        const auto current = mode.GetObject() ? std::optional(mode.GetSelectMode()) : std::nullopt;
        if (std::exchange(unfolded, current) != current && current)
            unfold();
    });
}

} // namespace zelto
