/*
 * Writes a plugin's block back into an object. SetTypeBlock first tests size and version, then
 * runs BlockFields in the Check direction to learn whether the plain values are valid and whether
 * they differ from the object's. BlockSetter then looks up references and gathers supplied
 * elements, and passes what is left to do to Apply, which writes the plain fields and runs that
 * rest inside a single edit. Files are read within the edit, as loading fills the object directly.
 * The outcome travels in `m_result`.
 */
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "imaging/HeightImage.h"
#include "model/AllObjects.h"
#include "model/CZeltoDoc.h"
#include "model/file/BlobFile.h"
#include "model/file/SceneFormat.h"
#include "model/walks/ReferenceCopies.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/ObjectAccess.h"
#include "plugins/callbacks/blocks/BlockFields.h"
#include "plugins/callbacks/blocks/SuppliedElements.h"
#include "plugins/callbacks/blocks/TypeBlocks.h"

namespace zelto {

namespace {

/// Gathers and checks what a block holds beside its plain fields, and only then changes the object.
class BlockSetter final : public BlockVisitor {
public:
    BlockSetter(PluginHost& host, void* block, bool fieldsDiffer)
        : BlockVisitor(block), m_host(host), m_fieldsDiffer(fieldsDiffer)
    {
    }

    int GetResult() const { return m_result; }

    void VisitObject(Object& object) override { Apply(object); }

    // Nothing is written from the block here; the object is merely brought up to date in the
    // scene.
    void VisitPluginObject(PluginObject& object) override { UpdateSceneObject(m_host, object, ZELTO_UPDATE_WIRE); }

    void VisitMesh(Mesh& mesh) override
    {
        // Apply makes an edit whenever it is given a rest, so the test for a difference has to be
        // made here. The same holds for VisitCSG.
        if (m_fieldsDiffer)
            Apply(mesh, [&] { mesh.Subdivide(); });
    }

    void VisitLight(Light& light) override
    {
        // All parts of the color must lie on one side of zero. A color of -0.2, 0, 0.5 is refused,
        // while -0.2, -0.1, 0 passes because its greatest part is not above zero.
        const auto [least, most] = std::ranges::minmax(As<ZeltoLightBlock>().color);
        if (least < 0 && most > 0)
            m_result = ZELTO_ERROR_RANGE;
        else
            Apply(light);
    }

    void VisitCSG(CSG& csg) override
    {
        if (m_fieldsDiffer)
            Apply(
                csg,
                [&] {
                    UnevaluateAround(csg);
                    UnevaluateUsersOf(csg);
                },
                Change::Value | Change::Tree);
        const auto isPointLight = [](const auto& member) { return member->GetType() == ObjectType::Light; };
        // Read after the edit, so the new operation is the one judged. This is a warning only: the
        // change stands, and the code is also answered when the block changed nothing.
        if (csg.GetOperation() != CsgOperation::Union && std::ranges::any_of(csg.GetChildList(), isPointLight))
            m_result = ZELTO_WARNING_LIGHT_IN_CSG;
    }

    void VisitCamera(Camera& camera) override
    {
        const auto& block = As<ZeltoCameraBlock>();
        Object* eye = FindOther(block.positionReference, camera);
        Object* aim = FindOther(block.lookAtReference, camera);
        // The flag can only switch a camera on. Clearing it in the block of the active camera has
        // no effect here, since some other camera has to be activated instead.
        const bool activates = block.isRenderCamera && !camera.IsActive();
        const bool differs = eye != camera.GetPositionObject() || aim != camera.GetLookAtObject();
        // Tested after both lookups, so one bad handle of the two is enough to leave the camera
        // alone.
        if (m_result != ZELTO_OK || !(m_fieldsDiffer || differs || activates))
            return;
        const auto write = [&] {
            camera.SetPositionObject(eye);
            camera.SetLookAtObject(aim);
            if (activates)
                camera.GetDocument().GetCameraList().SetActive(&camera);
        };
        Apply(camera, write, Change::CameraView | Change::Tree);
    }

    void VisitObjectRef(ObjectRef& reference) override
    {
        // The new target is tried out before the edit: SetTarget may refuse it, and the copies can
        // be counted only while it is in place. The old one is put back in either case, so that
        // the edit starts from the state the object had, and the target is set again inside it.
        Object* before = reference.GetTarget();
        Object* target = FindOther(As<ZeltoReferenceBlock>().target, reference);
        if (m_result != ZELTO_OK)
            return;
        // A null handle does not clear the reference. It keeps its target and only the plain
        // fields are applied.
        if (!target || target == before)
            return Apply(reference);

        if (!reference.SetTarget(target))
            m_result = ZELTO_ERROR_NOT_AN_OBJECT;
        else if (CountReferenceCopies(reference.GetDocument()) > mdl::kMaxReferenceCopies)
            m_result = ZELTO_ERROR_FAILED;
        reference.SetTarget(before);
        if (m_result == ZELTO_OK)
            Apply(
                reference, [&] { reference.SetTarget(target); }, Change::Shape | Change::Tree);
    }

    void VisitSweep(Sweep& sweep) override
    {
        const auto& block = As<ZeltoSweepBlock>();
        if (!block.SupplyNode)
            return Apply(sweep);
        std::vector<SweepNode> nodes;
        if (Succeeds(GatherSection(block, HandleOf(sweep), nodes))) {
            Apply(sweep, [&] {
                sweep.GetNodeList() = std::move(nodes);
                sweep.SetSplineType(sweep.GetSplineType());
            });
        }
    }

    void VisitPatch(Patch& patch) override
    {
        const auto& block = As<ZeltoPatchBlock>();
        // Points and sub-patches refer to each other by index, so supplying only one of the two
        // counts as supplying none.
        if (!block.SupplyPoint || !block.SupplySubPatch)
            return Apply(patch);
        PatchNet net;
        if (!Succeeds(GatherPatchNet(block, HandleOf(patch), net)))
            return;
        Apply(patch, [&] {
            // The array must have its new size before the copy, which writes over existing points
            // and adds none.
            patch.SetPointCount(static_cast<int>(net.points.size()));
            std::ranges::copy(net.points, patch.GetPointArray().begin());
            patch.SetSubPatchCount(static_cast<int>(net.subPatches.size()));
            for (int index = 0; index < std::ssize(net.subPatches); ++index) {
                for (int i = 0; i < SubPatch::kSide; ++i) {
                    for (int j = 0; j < SubPatch::kSide; ++j)
                        patch.SetIndex(index, i, j, net.subPatches[index].GetIndex(i, j));
                }
            }
        });
    }

    void VisitHeightField(HeightField& field) override
    {
        const auto& block = As<ZeltoHeightFieldBlock>();
        if (!block.load)
            return Apply(field);
        Apply(field, [&] {
            const std::string before = field.GetImageFile();
            field.SetImageFile(PluginText(block.file));
            const std::string path = Resolve(FileKind::HeightField, field.GetImageFile());
            // A load that fails is still accepted if IsReadOnlyByPovRay holds for the path and the
            // file exists. Otherwise the former name returns and its image is loaded again.
            if (field.LoadImage() || (IsReadOnlyByPovRay(path) && FileExists(path)))
                return;
            m_result = ZELTO_ERROR_IMAGE_FILE;
            field.SetImageFile(before);
            field.LoadImage();
        });
    }

    void VisitTriangleMesh(TriangleMesh& mesh) override
    {
        const auto& block = As<ZeltoTriangleMeshBlock>();
        std::optional<TriangleTable> triangles;
        // Three cases follow: a file to load, supplied triangles, or neither. A block that asks
        // for a load is never asked for its triangles.
        if (!block.load && !Succeeds(GatherTriangles(block, HandleOf(mesh), triangles)))
            return;
        // With neither source and equal fields there is nothing to do, and Apply would make an
        // edit regardless because of the rest.
        if (!block.load && !triangles && !m_fieldsDiffer)
            return;
        Apply(mesh, [&] {
            const std::string file = PluginText(block.file);
            // Success leaves at once with the file name recorded. A failed read sets the result
            // and goes on to the feature edges.
            if (block.load && mesh.ReadRaw(Resolve(FileKind::TriangleMesh, file)))
                return mesh.SetFileName(file);
            if (block.load)
                m_result = ZELTO_ERROR_MESH_FILE;
            if (triangles) {
                mesh.Allocate(0, 0); // it no longer stands for its file
                mesh.GetTriangleArray() = std::move(*triangles);
            }
            mesh.FindFeatureEdges(false);
        });
    }

    void VisitBlob(Blob& blob) override
    {
        const auto& block = As<ZeltoBlobBlock>();
        if (block.load) {
            return Apply(blob, [&] {
                if (!ReadBlobSection(blob, Resolve(FileKind::Blob, PluginText(block.file))))
                    m_result = ZELTO_ERROR_BLOB_FILE;
            });
        }
        if (!block.SupplyComponent)
            return Apply(blob);
        // Gathered into a list of its own, so that a component that is refused leaves the blob's
        // present ones in place.
        std::vector<BlobComponent> components;
        if (!Succeeds(GatherComponents(block, HandleOf(blob), components)))
            return;
        Apply(blob, [&] {
            blob.RemoveAllComponents();
            for (const auto& [kind, strength, start, end, radius] : components) {
                if (kind == BlobComponent::Kind::Sphere)
                    blob.AddSphere(strength, start, radius);
                else
                    blob.AddCylinder(strength, start, end, radius);
            }
        });
    }

private:
    /// Sets the plain fields, then the rest. Without a rest, a block that differs in nothing changes nothing.
    void Apply(Object& object, const std::function<void()>& rest = {}, Changes changes = Change::Shape)
    {
        if (!m_fieldsDiffer && !rest)
            return;
        EditForPlugin(m_host, object, changes, [&] {
            // The plain fields go first, so `rest` works with the new values, as Subdivide does
            // for a mesh.
            FieldExchange exchange(FieldExchange::Direction::FromRecord);
            BlockFields fields(GetBlock(), exchange);
            object.Accept(fields);
            if (rest)
                rest();
        });
    }

    // Keeps the code as the visitor's result as well as testing it; the single equals sign is
    // meant.
    bool Succeeds(int result) { return (m_result = result) == ZELTO_OK; }
    ZeltoObject HandleOf(Object& object) { return m_host.GetHandles().HandleOf(&object); }
    std::string Resolve(int kind, const std::string& file) const
    {
        return m_host.GetSession().GetContext().files.ResolveFile(kind, file);
    }

    /// Null for no handle. One that is not of another object of the scene sets the result.
    Object* FindOther(ZeltoObject handle, const Object& object)
    {
        // The object itself is returned too when the handle names it, so callers must look at
        // `m_result` before using the answer. A good lookup does not reset the result, which lets
        // an earlier failure survive.
        Object* other = m_host.GetHandles().FindObject(handle);
        if (handle && (!other || other == &object))
            m_result = ZELTO_ERROR_NOT_AN_OBJECT;
        return other;
    }

    PluginHost& m_host;
    bool m_fieldsDiffer;
    int m_result = ZELTO_OK;
};

} // namespace

int SetTypeBlock(PluginHost& host, Object& object, void* block)
{
    if (!FitsBlock(object, block))
        return ZELTO_ERROR_SIZE;
    if (!CheckVersion(static_cast<ZeltoBlockHeader*>(block)->version, ZELTO_BLOCK_VERSION))
        return ZELTO_ERROR_VERSION;

    // This pass writes nothing. It goes over the same fields as the later one in Apply, and its
    // finding of a difference decides whether an equal block causes an edit.
    FieldExchange check(FieldExchange::Direction::Check);
    BlockFields fields(block, check);
    object.Accept(fields);
    if (!check.IsValid())
        return ZELTO_ERROR_RANGE;

    BlockSetter setter(host, block, check.HasChanged());
    object.Accept(setter);
    return setter.GetResult();
}

} // namespace zelto
