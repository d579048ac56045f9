/*
 * Fills the five folding dialogs with their buttons and choices. Rows with a `CommandId` go
 * through the commands, while the weld, material, UV and normal buttons call the sub-controller
 * directly. What the user has chosen but not yet applied stays in the dialog: a material name for
 * the faces and a mapping for the UVs. Both are used only when a button is pressed.
 */
#include "dialogs/mesh/MeshOperationDialogs.h"

#include "dialogs/mesh/CDlgWeldDistance.h"
#include "editing/mesh/CMeshSubController.h"
#include "foundation/text/QtText.h"
#include "model/objects/meshes/Mesh.h"

#include <algorithm>

namespace zelto {
namespace {

using enum CommandId;

// Used for points and for UVs, which differ only in the target. The button keeps references to the
// form and the sub-controller, so both must outlive it.
void AddWeldButton(Form& form, const QString& key, CMeshSubController& mode, WeldTarget target)
{
    const auto weld = [&form, &mode, target] {
        // The dialog starts a preview as soon as it is built, so `EndWeld` has to be called after
        // a cancel as well, with false. The dialog is a temporary of this statement and is
        // destroyed only after `EndWeld` has returned.
        mode.EndWeld(CDlgWeldDistance(mode, target, form.window()).exec() == QDialog::Accepted);
    };
    form.Button(key, CDlgWeldDistance::tr("Weld ..."), weld).EnabledWhen([&mode, target] {
        return mode.CanWeld(target);
    });
}

} // namespace

CDlgMeshPointOps::CDlgMeshPointOps(const PageContext& context, CMeshSubController& mode)
    : PointEditDialog(tr("Points Operations"), context, mode)
{
    GetForm().Line({}, [&] {
        AddButton("collapsePoints", tr("Collapse"), MeshCollapsePoints);
        AddWeldButton(GetForm(), "weldPoints", mode, WeldTarget::Points);
        AddButton("createFace", tr("Create Face"), MeshCreateFaces);
    });
}

CDlgMeshEdgeOps::CDlgMeshEdgeOps(const PageContext& context, CMeshSubController& mode)
    : PointEditDialog(tr("Edge Operations"), context, mode)
{
    AddButton("split", tr("Split"), MeshSplitEdge);
}

CDlgMeshFaceOps::CDlgMeshFaceOps(const PageContext& context, CMeshSubController& mode)
    : PointEditDialog(tr("Face Operations"), context, mode)
{
    Form& form = GetForm();
    form.Line({}, [this] {
        AddToggle("moveAlongNormal", tr("N-Move"), MeshMoveAlongNormal);
        AddToggle("extrude", tr("Extrude"), MeshExtrude);
        AddToggle("scaleFaces", tr("N-Scale"), MeshScaleFaces);
        AddToggle("inset", tr("Inset"), MeshInset);
    });
    AddCheck("keepTogether", tr("Keep Faces together"), MeshKeepFacesTogether);
    form.Line({}, [this] {
        AddButton("merge", tr("Merge"), MeshMergeTriangles);
        AddButton("flip", tr("Flip"), MeshFlipFaces);
        AddButton("flatten", tr("Flatten"), MeshFlattenFaces);
        AddButton("deleteFaces", tr("Delete"), MeshDeleteFaces);
    });
    form.Line({}, [this] {
        AddButton("mirrorX", tr("Mirror X"), MeshMirrorX);
        AddButton("mirrorY", tr("Mirror Y"), MeshMirrorY);
        AddButton("mirrorZ", tr("Mirror Z"), MeshMirrorZ);
    });
    AddMaterials(mode);
}

void CDlgMeshFaceOps::AddMaterials(CMeshSubController& mode)
{
    Form& form = GetForm();
    // Asks the bound mesh each time, so the list follows when the page is bound to another mesh or
    // materials are added.
    const auto names = [this] {
        QStringList list;
        for (const std::string& name : Bound<Mesh>().GetSubTextureNames())
            list << ToQString(name);
        return list;
    };
    // Choosing a name only remembers it in `m_material`. The faces change when `setMaterial` is
    // pressed.
    form.NameChoice("faceMaterial", {}, names,
                    {[this] { return GetMaterial(); }, [this](const std::string& name) { m_material = name; }}, {})
        .Tip(tr("The materials of the mesh. Add some on its Modify tab."));
    form.Line({}, [&] {
        // The material is looked up at the click and not when the button is built, so it fits the
        // mesh bound at that moment. A mesh without materials yields an empty name, which disables
        // the button.
        form.Button("selectByMaterial", tr("Select By Mat"), [&mode, this] { mode.SelectByMaterial(GetMaterial()); })
            .EnabledWhen([this] { return !GetMaterial().empty(); });
        form.Button("setMaterial", tr("Set To Mat"), [&mode, this] { mode.SetMaterialOfMarked(GetMaterial()); })
            .EnabledWhen(AnyMarked());
    });
}

// `m_material` outlives a change of mesh, so it is checked against the names of the bound one at
// each call. With "Wood" chosen, a mesh that has only "Glass" and "Steel" gives "Glass".
// `m_material` itself stays "Wood", so the choice is back once a mesh with that name is bound
// again.
std::string CDlgMeshFaceOps::GetMaterial() const
{
    const std::vector<std::string>& names = Bound<Mesh>().GetSubTextureNames();
    if (std::ranges::count(names, m_material))
        return m_material;
    return names.empty() ? std::string() : names.front();
}

CDlgMeshUVOps::CDlgMeshUVOps(const PageContext& context, CMeshSubController& mode)
    : PointEditDialog(tr("UV Coordinates"), context, mode)
{
    SetHelpTopic(*this, HelpTopic::MeshUV);
    Form& form = GetForm();
    form.Label("markedUVs", tr("Selected UV Coords:"),
               [&mode] { return QString::number(mode.GetSelection().CountMarkedUVs()); });
    form.Line({}, [&] {
        form.Button("collapseUVs", tr("Collapse"), [&mode] { mode.CollapseUVs(); }).EnabledWhen([&mode] {
            return mode.CanCollapseUVs();
        });
        AddWeldButton(form, "weldUVs", mode, WeldTarget::UVs);
        form.Button("detachUVs", tr("Detach"), [&mode] { mode.DetachUVs(); }).EnabledWhen([&mode] {
            return mode.CanDetachUVs();
        });
    });
    // The two buttons share a line so that one condition can enable both. The argument is the axis
    // to mirror: 0 for U, 1 for V.
    const auto addMirrors = [&] {
        form.Button("mirrorU", tr("Mirror U"), [&mode] { mode.MirrorUVs(0); });
        form.Button("mirrorV", tr("Mirror V"), [&mode] { mode.MirrorUVs(1); });
    };
    form.Line({}, addMirrors).EnabledWhen([&mode] { return mode.CanMirrorUVs(); });
    form.Section(tr("Create New Mapping"), [&] {
        // The index of the chosen button is cast to `UVMapping` below, so these texts must stay in
        // the order of its enumerators.
        form.Radio("mapping", {}, 3, {tr("XY"), tr("XZ"), tr("YZ"), tr("Spherical"), tr("Cylindrical"), tr("Box")},
                   m_mapping, {});
        // `m_mapping` is -1 until the user picks a mapping, and the condition keeps that value
        // from reaching the cast.
        form.Button("generate", tr("Generate"), [&mode, this] { mode.GenerateUVs(UVMapping(m_mapping)); })
            .EnabledWhen([&mode, this] { return m_mapping >= 0 && mode.CanGenerateUVs(); });
    });
}

CDlgMeshMeshOps::CDlgMeshMeshOps(const PageContext& context, CMeshSubController& mode)
    : PointEditDialog(tr("Mesh Operations"), context, mode)
{
    GetForm().Line({}, [this] {
        AddButton("invert", tr("Invert Mesh"), MeshInvert);
        AddButton("unify", tr("Unify Mesh"), MeshUnify);
    });
    // Sets no condition of its own, so it does not depend on what is marked.
    GetForm()
        .Button("regenerateNormals", tr("Regenerate Normals"), [&mode] { mode.RegenerateNormals(); })
        .Tip(tr("Shades each face flat. Edit | Smooth Mesh makes them round again; Undo does not."));
}

} // namespace zelto
