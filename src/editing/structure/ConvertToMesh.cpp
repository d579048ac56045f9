#include "editing/structure/ConvertToMesh.h"

#include "editing/EditSession.h"
#include "editing/undo/StructureRecords.h"
#include "foundation/UserInterface.h"
#include "model/CZeltoDoc.h"
#include "model/objects/TextureLink.h"
#include "model/objects/groups/Group.h"
#include "model/objects/meshes/Mesh.h"
#include "model/objects/meshes/TriangleMesh.h"
#include "model/subdivision/MeshSubdivider.h"
#include "model/walks/WireCollectVisitor.h"

namespace zelto {

namespace {

/// It gets all attributes of the source, and is then filled in.
Mesh* CreateMeshLike(EditSession& session, const Object& source, const std::function<void(Mesh&)>& fill)
{
    const auto prepare = [&](Object& mesh) {
        mesh.CopyAttributes(source);
        fill(static_cast<Mesh&>(mesh));
        return true;
    };
    return static_cast<Mesh*>(session.CreateNewObject(ObjectType::Mesh, {.prepare = prepare}));
}

void FillFrom(Mesh& mesh, const Object& source)
{
    WireCollectVisitor collector;
    if (const auto* triangles = dynamic_cast<const TriangleMesh*>(&source)) {
        mesh.SetFromTriangleMesh(*triangles);
    } else {
        collector.Collect(source, {});
        mesh.SetControlMesh(std::move(collector.GetMesh()));
    }
    std::vector<std::string> materials = collector.GetMaterialNames();
    if (materials.empty() && source.GetTextureLink())
        materials.push_back(source.GetTextureLink()->GetName());
    mesh.SetSubTextureNames(materials);
    mesh.SetUseUVMapping(source.UsesUVMapping() && !mesh.GetControlMesh().texCoords.empty());
}

} // namespace

bool CanConvertToMesh(const Object& object)
{
    return object.GetType() == ObjectType::TriangleMesh ||
           (!object.AsReference() && WireCollectVisitor::ShowsFaces(object));
}

Mesh* ConvertToMesh(EditSession& session, Object& object)
{
    if (!object.CanDelete()) {
        session.DeleteObject(object); // refuses, and lists the references
        return nullptr;
    }
    Mesh* mesh = CreateMeshLike(session, object, [&](Mesh& made) { FillFrom(made, object); });
    if (!mesh)
        return nullptr;

    // Among the members of a difference, the place decides what is cut from what.
    const ObjectPlace place{object.GetParentGroup(), session.GetDocument().IndexOf(object)};
    session.DeleteObject(object);
    if (place.parent) {
        session.Restructure([&](UndoContext& scene) {
            auto record = std::make_unique<UndoAddToGroup>(*mesh);
            scene.MoveObject(*mesh, place);
            return record;
        });
    }
    return mesh;
}

Mesh* CreateSubdividedMesh(EditSession& session, const Mesh& source, int levels)
{
    const std::shared_ptr<const WireMesh> control = source.GetFirstWire().GetSharedMesh(); // events may pass meanwhile
    MeshData surface;
    UserInterface& user = session.GetContext().user;
    if (const SubdivisionResult result =
            MeshSubdivider::Subdivide(control->GetData(), surface, levels, &user.GetProgress());
        !result) {
        if (!result.cancelled)
            user.Tell(result.GetMessage(), MessageIcon::Warning);
        return nullptr;
    }
    return CreateMeshLike(session, source, [&](Mesh& mesh) {
        mesh.SetExported(true); // the coarse source may be left out of the picture for its sake
        if (source.GetParent()) {
            mesh.SetConstraints(nullptr); // they count in the frame of the group
            mesh.SetOwnMatrix(source.GetMatrix());
        }
        mesh.SetControlMesh(std::move(surface));
        mesh.SetSubTextureNames(source.GetSubTextureNames());
        mesh.SetExportAsMesh2(source.GetExportAsMesh2());
        mesh.SetUseUVMapping(source.GetUseUVMapping());
    });
}

} // namespace zelto
