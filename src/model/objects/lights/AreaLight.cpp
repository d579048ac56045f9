/*
 * Draws a light of rows and columns as a wire grid and stores its settings. The constructor and
 * InitWire share the grid under the two sizes, the only values it depends on.
 */
#include "model/objects/lights/AreaLight.h"

#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/wires/Shapes.h"

#include <algorithm>

namespace zelto {

namespace {

MeshData MakeLightGrid(int columns, int rows)
{
    // Spreads the lines evenly: five lie at -1, -0.5, 0, 0.5 and 1. A single one lies at 0, which
    // also avoids dividing by zero.
    const auto place = [](int index, int count) { return count > 1 ? 2.0 * index / (count - 1) - 1.0 : 0.0; };
    // With one column the rows reach only 0.05 to each side.
    const double halfWidth = columns > 1 ? 1.0 : AreaLight::kSingleColumnWidth / 2.0;
    MeshData mesh;
    for (int column = 0; column < columns; ++column)
        AddLine(mesh, {place(column, columns), -1.0, 0.0}, {place(column, columns), 1.0, 0.0});
    for (int row = 0; row < rows; ++row)
        AddLine(mesh, {-halfWidth, place(row, rows), 0.0}, {halfWidth, place(row, rows), 0.0});
    return mesh;
}

} // namespace

AreaLight::AreaLight(CZeltoDoc& document) : Light(document, ObjectType::AreaLight)
{
    InitWire();
}

void AreaLight::InitWire()
{
    ShareWire({static_cast<double>(m_size1), static_cast<double>(m_size2)},
              [this] { return MakeLightGrid(m_size1, m_size2); });
}

void AreaLight::Save(RecordWriter& out) const
{
    Light::Save(out);
    out.WriteInt16(m_size1);
    out.WriteInt16(m_size2);
    out.WriteInt16(m_adaptive);
    out.WriteBits(m_jitter, m_orient, m_circular);
}

void AreaLight::Load(RecordReader& in)
{
    Light::Load(in);
    // A size below 1 would leave the grid without lines in that direction.
    m_size1 = std::clamp(in.ReadInt16(), 1, kMaxSize);
    m_size2 = std::clamp(in.ReadInt16(), 1, kMaxSize);
    m_adaptive = std::clamp(in.ReadInt16(), 0, kMaxAdaptive);
    in.ReadBits(m_jitter, m_orient, m_circular);
}

} // namespace zelto
