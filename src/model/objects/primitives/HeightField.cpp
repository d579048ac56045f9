/*
 * Turns a picture of heights into terrain. LoadImage finds and holds the picture, and InitWire
 * then makes the wire from it, or a box outline when there is none. The step asked for may differ
 * from the one shown, so DrawLines and MakeBlock work with the step that InitWire last stored.
 */
#include "model/objects/primitives/HeightField.h"

#include "foundation/files/FileSelector.h"
#include "foundation/log/Log.h"
#include "model/CZeltoDoc.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/wires/Shapes.h"
#include "model/wires/Terrain.h"
#include "model/wires/TerrainPicture.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int kFullWaterLevel = 10000;

} // namespace

HeightField::HeightField(CZeltoDoc& document) : Object(document, ObjectType::HeightField)
{
    InitWire();
}

void HeightField::SetImageFile(std::string name)
{
    m_imageFile = std::move(name);
    m_picture.reset();
    // The wish belonged to the old file; a successful LoadImage sets it again.
    m_wantsImage = false;
}

double HeightField::GetWaterLevel() const
{
    return static_cast<double>(m_waterLevel) / kFullWaterLevel;
}

void HeightField::SetWaterLevel(double level)
{
    // Rounded to whole ten-thousandths, the form the file stores: 0.25 becomes 2500, and 1.2 is
    // first cut to 1 and becomes 10000.
    m_waterLevel = static_cast<int>(std::lround(std::clamp(level, 0.0, 1.0) * kFullWaterLevel));
}

bool HeightField::LoadImage(bool triesAgain)
{
    m_picture.reset();
    if (m_imageFile.empty())
        return false;
    const std::string path = GetDocument().GetContext().files.ResolveFile(FileKind::HeightField, m_imageFile);
    m_picture = GetDocument().GetTerrainPictures().Get(path, triesAgain);
    // Only ever set here, so a failed load does not clear a wish that came from the scene file,
    // and Save writes it back.
    m_wantsImage |= IsLoaded();
    return IsLoaded();
}

int HeightField::GetImageWidth() const
{
    return m_picture ? m_picture->GetGrid().width : 0;
}

int HeightField::GetImageHeight() const
{
    return m_picture ? m_picture->GetGrid().height : 0;
}

void HeightField::DrawLines(const std::function<void(const Vector3&, const Vector3&)>& line) const
{
    if (m_picture)
        Terrain(m_picture->GetGrid(), m_shownStep, GetWaterLevel()).DrawLines(line);
}

MeshData HeightField::MakeBlock(double bottom) const
{
    // Needs a loaded picture. With the shown step, the block starts from the same samples as the
    // wire.
    return Terrain(m_picture->GetGrid(), m_shownStep, GetWaterLevel()).MakeBlock(bottom, m_smooth);
}

void HeightField::InitWire()
{
    if (!m_picture)
        return ShareWire({}, MakeBoxOutline);
    GetCurrentWire().Clear(); // so that its faces are free again
    TerrainPicture::Look look{m_step, GetWaterLevel(), m_smooth};
    GetCurrentWire().ShareMesh(m_picture->GetWire(look, GetDocument().GetFaceBudget()));
    // GetWire may have raised the step in `look` to keep within the face budget, so it is read
    // back after the call.
    m_shownStep = look.step;
}

bool HeightField::WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const
{
    Vector3 low, high;
    if (!GetCurrentWire().GetLocalBounds(low, high))
        return false;
    // The wire can step over a peak, so the picture's highest value counts too. It maps 0 to -1
    // and 65535 to 1; the 2.0 keeps the division from being one of integers.
    if (m_picture)
        high.z = std::max(high.z, 2.0 * m_picture->GetPeak() / UINT16_MAX - 1.0);
    TransformBounds(low, high, placement);
    min = ComponentMin(min, low);
    max = ComponentMax(max, high);
    return true;
}

void HeightField::ResolveLinks()
{
    Object::ResolveLinks();
    if (m_wantsImage && !LoadImage(false))
        ErrorLog("SCENE: Terrain [{}] is shown as a box: its picture cannot be read, or is too large", GetName());
}

void HeightField::CollectResources(ResourceTable& resources) const
{
    Object::CollectResources(resources);
    if (!m_imageFile.empty())
        resources.emplace(m_imageFile, FileKind::HeightField);
}

void HeightField::Save(RecordWriter& out) const
{
    Object::Save(out);
    out.WriteFileName(m_imageFile);
    out.WriteInt16(m_waterLevel);
    out.WriteInt16(m_step);
    out.WriteBits(m_smooth, m_wantsImage);
}

void HeightField::Load(RecordReader& in)
{
    Object::Load(in);
    in.Read(m_imageFile);
    m_waterLevel = std::clamp(in.ReadInt16(), 0, kFullWaterLevel);
    // A step below 1 could not advance through the pixels.
    m_step = std::clamp(in.ReadInt16(), 1, kMaxStep);
    in.ReadBits(m_smooth, m_wantsImage);
}

} // namespace zelto
