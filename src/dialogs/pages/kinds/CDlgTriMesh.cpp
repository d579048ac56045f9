/*
 * Edits a triangle mesh's file and the angle that decides which edges its wireframe shows. A new
 * angle is stored at once, but the edge search may wait: SetFeatureAngle records the mesh in
 * m_awaitsEdges, and FindEdges clears it and does the work, either directly or when the session's
 * liveChangeEnded arrives. Browse stores the file name, and Read loads the triangles from that
 * file.
 */
#include "dialogs/pages/kinds/CDlgTriMesh.h"

#include "controls/Icons.h"
#include "controls/user/ApplicationCursors.h"
#include "controls/widgets/CCtrlBitmapButton.h"
#include "editing/EditSession.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "foundation/text/QtText.h"
#include "model/objects/meshes/TriangleMesh.h"

#include <QPushButton>

namespace zelto {

CDlgTriMesh::CDlgTriMesh(const PageContext& context) : CDialogBase(tr("Triangle Mesh Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::TriangleMesh);
    Form& form = GetForm();
    form.Line(tr("File:"), [&] {
        form.Label("file", {}, [this] { return ToQString(FileNameOf(Bound<TriangleMesh>().GetFileName())); });
        const auto browse =
            form.Custom("browse", {}, new CCtrlBitmapButton(Icon("file-open"), tr("Choose the RAW file")));
        connect(browse.Get(), &QToolButton::clicked, this, &CDlgTriMesh::Browse);
    });
    form.Button("read", tr("Read"), [this] { Read(); })
        .EnabledWhen([this] { return !Bound<TriangleMesh>().GetFileName().empty(); })
        .Tip(tr("Read the triangles from the file again"));
    form.Number("featureAngle", tr("Feature Angle:"), {0, 90, 1, 10},
                {[this] { return Bound<TriangleMesh>().GetFeatureAngle(); },
                 [this](double degrees) { SetFeatureAngle(degrees); }})
        .EnabledWhen([this] { return Bound<TriangleMesh>().GetVertexCount() > 0; })
        .Tip(tr("The wireframe shows the edges at which the surface bends by more than this"));
    // The signal is the session's and not tied to this field, so FindEdges has to do nothing when
    // no mesh waits.
    connect(&GetSession(), &EditSession::liveChangeEnded, this, &CDlgTriMesh::FindEdges);
}

void CDlgTriMesh::Browse()
{
    std::string name = Bound<TriangleMesh>().GetFileName();
    if (GetSession().GetContext().files.PromptForFilename(name, prompts::kLoadTriangles, FileMustExist))
        GetForm().Commit(Change::Value, [&] { Bound<TriangleMesh>().SetFileName(name); });
}

void CDlgTriMesh::Read()
{
    const WaitCursor wait;
    if (!TryEdit(Change::Shape, [this] { return Bound<TriangleMesh>().ReadOwnFile(); }))
        GetUser().Tell(tr("Cannot import RAW file.").toStdString(), MessageIcon::Warning);
}

void CDlgTriMesh::SetFeatureAngle(double degrees)
{
    Bound<TriangleMesh>().SetFeatureAngle(degrees);
    m_awaitsEdges.Set(&Bound<TriangleMesh>());
    // Outside a live change there is no end signal to wait for, so the search has to run now.
    if (!GetSession().IsLiveChange())
        FindEdges();
}

void CDlgTriMesh::FindEdges()
{
    // The link names the mesh whose angle changed, which need not be the bound one by now. The
    // cast holds because SetFeatureAngle stores nothing but a TriangleMesh.
    auto* mesh = static_cast<TriangleMesh*>(m_awaitsEdges.Get());
    if (!mesh)
        return;
    m_awaitsEdges.Set(nullptr);
    const WaitCursor wait;
    GetSession().Preview(mesh, Change::Shape, [mesh] { mesh->FindFeatureEdges(true); });
}

} // namespace zelto
