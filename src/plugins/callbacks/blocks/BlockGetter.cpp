/*
 * Fills a plugin's block with the state of one object, and supplies the functions that the plugin
 * later calls to read the object's lists. GetTypeBlock sends two visitors over the object:
 * BlockFields copies the plain values, then the getter adds counts, handles, file names and
 * function pointers. The block carries no list itself, only its count and a function, so the
 * plugin comes back with a handle and an index. Such a call finds the object anew from its handle
 * and checks the index against the list as it is at that moment, not against the count given
 * earlier.
 */
#include "materials/CTextureDoc.h"
#include "model/AllObjects.h"
#include "plugins/callbacks/CallWithObject.h"
#include "plugins/callbacks/MeshCallbacks.h"
#include "plugins/callbacks/ObjectAccess.h"
#include "plugins/callbacks/blocks/BlockFields.h"
#include "plugins/callbacks/blocks/TypeBlocks.h"
#include "plugins/objects/CPluginObj.h"

namespace zelto {

namespace {

// ---- The functions that a block offers

/// Hands `fill` the element at the index of the list that `getList` gives for the object.
template <class Kind, class GetList, class Fill>
int ReadElement(ZeltoObject handle, int index, const void* record, GetList getList, Fill fill)
{
    // The record is only tested here, since `fill` has captured it and does the writing. A null
    // one is refused before the object is looked up.
    if (!record)
        return ZELTO_ERROR_NULL;
    return CallWithObject<Kind>(handle, [&](PluginHost&, const Kind& object) {
        // The list may be a span made on the spot. The const reference keeps such a temporary
        // alive until `fill` has run.
        const auto& list = getList(object);
        // A list of 4 elements takes the indices 0 to 3; both -1 and 4 answer ZELTO_ERROR_RANGE.
        // `std::ssize` is signed, so the comparison with a negative index stays a signed one.
        if (index < 0 || index >= std::ssize(list))
            return ZELTO_ERROR_RANGE;
        fill(list[index], object);
        return ZELTO_OK;
    });
}

int GetSectionNode(ZeltoObject handle, int index, ZeltoSectionNode* record)
{
    // Cleared before the index is checked, so a plugin that ignores the result code reads zeros
    // and not an earlier node.
    if (record)
        *record = {};
    return ReadElement<Sweep>(
        handle, index, record, [](const Sweep& sweep) { return std::span(sweep.GetNodeList()); },
        [&](const SweepNode& node, const Sweep&) {
            *record = {node.x, node.y, node.flags};
        });
}

int GetPatchPoint(ZeltoObject handle, int index, ZeltoPatchPoint* record)
{
    return ReadElement<Patch>(
        handle, index, record, [](const Patch& patch) { return patch.GetPointArray(); },
        [&](const PatchPoint& point, const Patch&) {
            *record = {};
            CopyVector(record->position, point.position);
            record->dependent = point.kind == PatchPoint::Kind::Dependent;
            // For a point that is not dependent, the neighbours stay at the zeros set above and
            // mean nothing.
            if (record->dependent)
                std::copy_n(point.neighbours.begin(), 2, record->neighbours);
        });
}

int GetSubPatch(ZeltoObject handle, int index, ZeltoSubPatch* record)
{
    return ReadElement<Patch>(handle, index, record, std::mem_fn(&Patch::GetSubPatches),
                              [&](const SubPatch& subPatch, const Patch&) {
                                  for (int i = 0; i < SubPatch::kSide; ++i) {
                                      for (int j = 0; j < SubPatch::kSide; ++j)
                                          record->points[i][j] = subPatch.GetIndex(i, j);
                                  }
                              });
}

std::span<const IndexTriangle> GetTrianglesOf(const TriangleMesh& mesh)
{
    return mesh.GetTriangleArray().GetAll();
}

int GetTriangle(ZeltoObject handle, int index, int32_t* points)
{
    // The caller's array must have room for a whole triangle, as no size is passed that could be
    // checked. The numbers are positions in the vertex array, the same that GetTrianglePoint takes
    // as its index.
    return ReadElement<TriangleMesh>(
        handle, index, points, GetTrianglesOf,
        [&](const IndexTriangle& triangle, const TriangleMesh&) { std::ranges::copy(triangle, points); });
}

int GetTrianglePoint(ZeltoObject handle, int index, double* point)
{
    return ReadElement<TriangleMesh>(
        handle, index, point, [](const TriangleMesh& mesh) { return std::span(mesh.GetVertexArray().GetAll()); },
        [&](const Vector3& vertex, const TriangleMesh&) { CopyVector(point, vertex); });
}

int GetTriangleCorners(ZeltoObject handle, int index, double* corners)
{
    return ReadElement<TriangleMesh>(handle, index, corners, GetTrianglesOf,
                                     [&](const IndexTriangle& triangle, const TriangleMesh& mesh) {
                                         // Corner k starts at 3 * k, so the third one fills the
                                         // places 6 to 8 and the caller's array must hold nine
                                         // doubles.
                                         for (int k = 0; k < 3; ++k)
                                             CopyVector(corners + 3 * k, mesh.GetVertexArray().GetVertex(triangle[k]));
                                     });
}

int GetBlobComponent(ZeltoObject handle, int index, ZeltoBlobComponent* record)
{
    return ReadElement<Blob>(handle, index, record, std::mem_fn(&Blob::GetComponents),
                             [&](const BlobComponent& component, const Blob&) {
                                 *record = {};
                                 // The number goes out as it is and GatherComponents casts it
                                 // back, so the values of BlobComponent::Kind have to agree with
                                 // the ZELTO_BLOB constants.
                                 record->kind = static_cast<int32_t>(component.kind);
                                 record->strength = component.strength;
                                 CopyVector(record->start, component.start);
                                 // The record has a radius field for each kind. Only the one that
                                 // belongs to the kind is written; the other, and the end of a
                                 // sphere, stay zero from the clearing above.
                                 if (component.kind == BlobComponent::Kind::Sphere) {
                                     record->sphereRadius = component.radius;
                                 } else {
                                     CopyVector(record->end, component.end);
                                     record->cylinderRadius = component.radius;
                                 }
                             });
}

int CallWithMesh(ZeltoObject handle, const std::function<int(PluginHost&, Mesh&)>& work)
{
    return CallWithObject<Mesh>(handle, work, ZELTO_ERROR_HANDLE);
}

int AddMeshMaterial(ZeltoObject handle, const char* name)
{
    if (!name)
        return ZELTO_ERROR_NULL;
    // All the refusals come before the edit, so a refused name leaves the mesh untouched. The
    // state of the scene is asked last, which means that a bad name gets its own error code even
    // when no change would be possible just now.
    return CallWithMesh(handle, [&](PluginHost& host, Mesh& mesh) {
        const CTextureDoc* materials = host.GetHandles().GetSceneMaterials();
        // Without a list of scene materials the answer is the same as for an unknown name.
        if (!materials || !materials->HasMaterial(name))
            return ZELTO_ERROR_NO_MATERIAL;
        if (std::ranges::count(mesh.GetSubTextureNames(), name) > 0)
            return ZELTO_ERROR_MATERIAL_LISTED;
        if (!IsSceneAtRest())
            return ZELTO_ERROR_NOT_NOW;
        EditForPlugin(host, mesh, Change::Value, [&] { mesh.AddSubTextureName(name); });
        return ZELTO_OK;
    });
}

int RemoveMeshMaterial(ZeltoObject handle, const char* name)
{
    // A null name stands for all the materials. It skips the test for being listed, so clearing a
    // list that is already empty succeeds.
    return CallWithMesh(handle, [&](PluginHost& host, Mesh& mesh) {
        if (name && std::ranges::count(mesh.GetSubTextureNames(), name) == 0)
            return ZELTO_ERROR_MATERIAL_NOT_LISTED;
        if (!IsSceneAtRest())
            return ZELTO_ERROR_NOT_NOW;
        EditForPlugin(host, mesh, Change::Value, [&] {
            if (name)
                return mesh.RemoveSubTextureName(name);
            // Taking the last one each time keeps the remaining indices steady: three names go in
            // the order 2, 1, 0.
            while (!mesh.GetSubTextureNames().empty()) // one by one, so that the faces hear of it
                mesh.RemoveSubTextureAt(static_cast<int>(mesh.GetSubTextureNames().size()) - 1);
        });
        return ZELTO_OK;
    });
}

int GetMeshMaterial(ZeltoObject handle, int index, char** buffer)
{
    // The plugin brings the memory: `*buffer` is written to, never replaced, and must have room
    // for ZELTO_NAME_SIZE bytes.
    if (!buffer || !*buffer)
        return ZELTO_ERROR_NULL;
    return CallWithMesh(handle, [&](PluginHost&, Mesh& mesh) {
        std::string name;
        // A negative index never reaches the mesh. The text is copied even when nothing was found,
        // and ZELTO_ERROR_END lets a plugin count up from 0 until the names run out.
        const bool found = index >= 0 && mesh.GetSubTextureName(index, name);
        CopyText(*buffer, ZELTO_NAME_SIZE, name);
        return found ? ZELTO_OK : ZELTO_ERROR_END;
    });
}

/// Fills what `BlockFields` leaves: counts, files, other objects and the functions above.
class BlockGetter final : public BlockVisitor {
public:
    BlockGetter(PluginHost& host, void* block) : BlockVisitor(block), m_host(host) {}

    void VisitGroup(Group& group) override { As<ZeltoGroupBlock>().childCount = group.GetChildCount(); }
    void VisitCSG(CSG& csg) override { As<ZeltoCsgBlock>().childCount = csg.GetChildCount(); }

    void VisitCamera(Camera& camera) override
    {
        auto& block = As<ZeltoCameraBlock>();
        block.positionReference = m_host.GetHandles().HandleOf(camera.GetPositionObject());
        block.lookAtReference = m_host.GetHandles().HandleOf(camera.GetLookAtObject());
        // The z axis turned by the camera's roll. With no roll the matrix is the identity and the
        // plugin gets 0, 0, 1.
        CopyVector(block.sky, Vector3(0, 0, 1) * camera.GetRollMatrix());
        block.isRenderCamera = camera.IsActive();
        block.isSpotLightView = IsSpotLightView(camera);
    }

    void VisitSweep(Sweep& sweep) override
    {
        auto& block = As<ZeltoSweepBlock>();
        block.type = static_cast<int32_t>(sweep.GetType());
        block.nodeCount = sweep.GetNodeCount();
        block.GetNode = GetSectionNode;
    }

    void VisitPatch(Patch& patch) override
    {
        auto& block = As<ZeltoPatchBlock>();
        block.pointCount = patch.GetPointCount();
        block.subPatchCount = static_cast<int32_t>(patch.GetSubPatches().size());
        block.GetPoint = GetPatchPoint;
        block.GetSubPatch = GetSubPatch;
    }

    void VisitHeightField(HeightField& field) override
    {
        auto& block = As<ZeltoHeightFieldBlock>();
        // A set `load` makes BlockSetter read the file again. Cleared here, it lets a plugin hand
        // the block back without causing that.
        block.load = 0;
        CopyText(block.file, field.GetImageFile());
    }

    void VisitTriangleMesh(TriangleMesh& mesh) override
    {
        auto& block = As<ZeltoTriangleMeshBlock>();
        block.load = 0;
        CopyText(block.file, mesh.GetFileName());
        block.triangleCount = mesh.GetTriangleCount();
        block.pointCount = mesh.GetVertexCount();
        // A plugin can read the triangles as indices into the points, or take the three corner
        // positions of each with one call and leave the points alone.
        block.GetTriangle = GetTriangle;
        block.GetPoint = GetTrianglePoint;
        block.GetCorners = GetTriangleCorners;
    }

    void VisitUserObject(UserObject& object) override
    {
        auto& block = As<ZeltoUserObjectBlock>();
        CopyText(block.includeFile, object.GetIncludeFile());
        CopyText(block.definition, object.GetDefinitionName());
    }

    void VisitObjectRef(ObjectRef& reference) override
    {
        As<ZeltoReferenceBlock>().target = m_host.GetHandles().HandleOf(reference.GetTarget());
    }

    void VisitBlob(Blob& blob) override
    {
        auto& block = As<ZeltoBlobBlock>();
        block.load = 0;
        block.componentCount = blob.GetComponentCount();
        block.GetComponent = GetBlobComponent;
    }

    void VisitPluginObject(PluginObject& object) override
    {
        // The cast is unchecked and relies on plugin objects in the scene being CPluginObj.
        const auto& own = static_cast<const CPluginObj&>(object);
        As<ZeltoPluginObjectBlock>().handle = own.GetPluginHandle();
        // This is the address of the interface's own table, not a copy, so it is good only as long
        // as that interface lives.
        As<ZeltoPluginObjectBlock>().table = &own.GetInterface().GetTable();
    }

    void VisitMesh(Mesh& mesh) override
    {
        auto& block = As<ZeltoMeshBlock>();
        // A block of version 105 or below ends before the fields that follow, and writing them
        // would run past the plugin's memory.
        if (block.version < kWithMeshFields)
            return;
        block.AddMaterial = AddMeshMaterial;
        block.RemoveMaterial = RemoveMeshMaterial;
        block.GetMaterial = GetMeshMaterial;
        // A small number stands for no table, as null does.
        if (reinterpret_cast<std::uintptr_t>(block.builder) > 256) {
            // The table lies in the plugin's memory and is filled in place, for the handle of this
            // mesh alone.
            block.builder->version = ZELTO_MESH_BUILDER_VERSION;
            FillMeshBuilderTable(*block.builder, m_host.GetHandles().HandleOf(&mesh));
        }
    }

private:
    PluginHost& m_host;
};

} // namespace

void GetTypeBlock(PluginHost& host, Object& object, void* block)
{
    // The block must already be the one for the object's kind, because `As` casts the bare pointer
    // without a test.
    FieldExchange exchange(FieldExchange::Direction::ToRecord);
    BlockFields fields(block, exchange);
    object.Accept(fields);
    BlockGetter getter(host, block);
    object.Accept(getter);
}

} // namespace zelto
