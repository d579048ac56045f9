/*
 * Holds the components of a blob and gives it one of two wires: a capsule for each component, or
 * the surface of their summed field. `m_evaluated` tells which one is shown, and `EvaluateBlob`
 * switches between them. A change of the threshold or the components goes through `DropMesh`,
 * which returns from the surface to the capsules. While the capsules are shown `DropMesh` does
 * nothing, so a caller that changes components then has to run `InitWire` itself.
 */
#include "model/objects/primitives/Blob.h"

#include "foundation/settings/GlobalState.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/wires/BlobSurface.h"
#include "model/wires/Shapes.h"

#include <algorithm>
#include <utility>

namespace zelto {

namespace {

// A sphere has 1 byte for the kind and five doubles: strength, three coordinates and radius, 41
// bytes in all. A cylinder has its second end besides, so this is the least a component takes.
constexpr int kSphereRecordBytes = 1 + 5 * 8;

} // namespace

Blob::Blob(CZeltoDoc& document) : Object(document, ObjectType::Blob) {}

void Blob::SetThreshold(double value)
{
    // `std::exchange` returns the old threshold, so setting the same value again keeps the
    // evaluated mesh.
    if (std::exchange(m_threshold, value) != value)
        DropMesh();
}

void Blob::AddSphere(double strength, const Vector3& centre, double radius)
{
    // The centre is stored as both ends, so that the wire and the bounds can treat a sphere as a
    // capsule of length 0.
    m_components.push_back({BlobComponent::Kind::Sphere, strength, centre, centre, radius});
    DropMesh();
}

void Blob::AddCylinder(double strength, const Vector3& start, const Vector3& end, double radius)
{
    m_components.push_back({BlobComponent::Kind::Cylinder, strength, start, end, radius});
    DropMesh();
}

void Blob::RemoveAllComponents()
{
    m_components.clear();
    DropMesh();
}

void Blob::DropMesh()
{
    // The flag must be cleared before the call, because `InitWire` returns at once while it is
    // set.
    if (std::exchange(m_evaluated, false))
        InitWire();
}

bool EvaluateBlob(Blob& blob, int resolution)
{
    // The second call in a row goes back to the components; `resolution` plays no part in it.
    if (blob.m_evaluated) {
        blob.DropMesh();
        return true;
    }
    MeshData surface = MakeBlobSurface(blob.m_components, blob.m_threshold, resolution);
    // Checked before the wire is touched, so the components stay visible when there is no surface.
    if (surface.faces.empty())
        return false;
    blob.GetCurrentWire().SetMesh(std::move(surface));
    blob.m_evaluated = true;
    return true;
}

void Blob::InitWire()
{
    if (m_evaluated)
        return;
    MeshData mesh;
    for (const BlobComponent& component : m_components) {
        MeshData part = MakeCapsule(GetSegments(WireDivs::Sphere), component.start, component.end, component.radius);
        for (WireFace& face : part.faces)
            face.material = component.strength < 0 ? -1 : 0;
        mesh.Append(part);
    }
    GetCurrentWire().SetMesh(std::move(mesh));
}

bool Blob::WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const
{
    for (const BlobComponent& component : m_components) {
        // A capsule lies within the hull of the balls around its two ends, so widening by these
        // two is enough. The shift to the end comes before `placement`, which then acts on the
        // ball as well.
        for (const Vector3& centre : {component.start, component.end})
            WidenByRing(min, max, MatCompose(Vector3(1), {}, centre) * placement, 0.0, 0.0, component.radius);
    }
    return !m_components.empty();
}

void Blob::Save(RecordWriter& out) const
{
    // Whether the blob is evaluated is not written, so a loaded one starts with its components.
    Object::Save(out);
    out.Write(m_threshold);
    out.WriteInt16(m_resolution);
    out.Write(m_sturm, GetComponentCount());
    for (const BlobComponent& component : m_components) {
        out.WriteByte(static_cast<int>(component.kind));
        out.Write(component.strength, component.start);
        if (component.kind == BlobComponent::Kind::Cylinder)
            out.Write(component.end);
        out.Write(component.radius);
    }
}

void Blob::Load(RecordReader& in)
{
    Object::Load(in);
    in.Read(m_threshold);
    // The setter takes any number, but a stored one is brought into range: 0 becomes 1, and 500
    // becomes 200.
    m_resolution = std::clamp(in.ReadInt16(), 1, kMaxResolution);
    in.Read(m_sturm);
    m_components.assign(in.CheckCount(in.ReadLong(), kSphereRecordBytes), BlobComponent());
    for (BlobComponent& component : m_components) {
        component.kind = static_cast<BlobComponent::Kind>(in.ReadByte());
        in.Read(component.strength, component.start);
        // A sphere's record has no second end, so it gets the centre; a cylinder overwrites it
        // next.
        component.end = component.start;
        if (component.kind == BlobComponent::Kind::Cylinder)
            in.Read(component.end);
        else if (component.kind != BlobComponent::Kind::Sphere)
            in.Fail();
        in.Read(component.radius);
        // A radius of 0 or less is replaced by the default of 1.
        if (component.radius <= 0.0)
            component.radius = BlobComponent().radius;
    }
}

} // namespace zelto
