/*
 * Gives a point light its star-shaped wire and reads and writes the settings that all lights
 * share. Derived lights call Save and Load here before handling their own values, so the order of
 * the fields is part of each light's record.
 */
#include "model/objects/lights/Light.h"

#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/wires/Shapes.h"

namespace zelto {

namespace {

// Three axis lines of length 1 and four diagonals of length 0.6. Normalizing first puts the end of
// (1, 1, 1) at 0.3 from the origin, not 0.52.
MeshData MakeStar()
{
    MeshData mesh;
    for (const Vector3& axis : {Vector3(1, 0, 0), Vector3(0, 1, 0), Vector3(0, 0, 1)})
        AddLine(mesh, axis * -0.5, axis * 0.5);
    for (const Vector3& diagonal : {Vector3(1, 1, 1), Vector3(-1, 1, 1), Vector3(1, -1, 1), Vector3(-1, -1, 1)})
        AddLine(mesh, diagonal.Normalized() * -0.3, diagonal.Normalized() * 0.3);
    return mesh;
}

} // namespace

Light::Light(CZeltoDoc& document) : Light(document, ObjectType::Light)
{
    Light::InitWire();
}

Light::Light(CZeltoDoc& document, ObjectType type) : Object(document, type) {}

int Light::Supports(Capability capability) const
{
    // Whatever is not listed is 0, without asking Object.
    switch (capability) {
    case Capability::Transform:
    case Capability::Referable:
    case Capability::Grouping:
    case Capability::Primitives:
    case Capability::Lights:
    case Capability::Photons: return 1;
    default: return 0;
    }
}

void Light::InitWire()
{
    // The key is empty because the star depends on no setting.
    ShareWire({}, MakeStar);
}

void Light::Save(RecordWriter& out) const
{
    Object::Save(out);
    out.Write(m_color.red, m_color.green, m_color.blue, m_color.multiplier, m_fadeDistance, m_fadePower);
    out.WriteBits(m_mediaInteraction, m_mediaAttenuation, m_shadowless);
}

void Light::Load(RecordReader& in)
{
    Object::Load(in);
    in.Read(m_color.red, m_color.green, m_color.blue, m_color.multiplier, m_fadeDistance, m_fadePower);
    in.ReadBits(m_mediaInteraction, m_mediaAttenuation, m_shadowless);
}

} // namespace zelto
