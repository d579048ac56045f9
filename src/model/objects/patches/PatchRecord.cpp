// A patch in the scene file.

#include "foundation/log/Log.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/file/SceneFormat.h"
#include "model/objects/patches/Patch.h"

namespace zelto {

namespace {

constexpr int kLastVersionWithoutEditorVectors = 64;
// The least a point takes: 1 byte for its kind and 3 coordinates of 8 bytes. Two neighbour words
// may follow.
constexpr int kPointBytes = 25;
// 16 indices of 2 bytes each. The header and the steps of a sub-patch come on top, so this too is
// a lower bound.
constexpr int kIndexBytes = 32;
constexpr int kNoNeighbour = mdl::kMaxWord;

/// The record of a sub-patch begins like that of an object, with fields that mean nothing for it.
class SubPatchHeader final : public Object {
public:
    explicit SubPatchHeader(CZeltoDoc& document) : Object(document, ObjectType::Patch, WithoutId()) {}

    void Accept(Visitor&) override {}
    // The class serves only to write and read the header fields, so there is nothing to visit or
    // copy.
    std::unique_ptr<Object> Copy() const override { return nullptr; }
};

// Decides for saving and loading alike whether two neighbour words follow the position. Both must
// agree, or all that comes after is read from the wrong place.
bool StoresNeighbours(const PatchPoint& point)
{
    using enum PatchPoint::Kind;
    return point.kind == Handle || point.kind == Anchor || point.kind == Dependent;
}

void SavePoint(RecordWriter& out, const PatchPoint& point, int pointCount)
{
    out.WriteByte(static_cast<int>(point.kind));
    out.Write(point.position);
    // A neighbour that names no point is written as the marker: of 16 points, 15 is kept, while -1
    // and 16 become `kNoNeighbour`.
    for (const int neighbour : std::span(point.neighbours).first(StoresNeighbours(point) ? 2 : 0))
        out.WriteWord(neighbour >= 0 && neighbour < pointCount ? neighbour : kNoNeighbour);
}

void LoadPoint(RecordReader& in, PatchPoint& point, int pointCount)
{
    point.kind = static_cast<PatchPoint::Kind>(in.ReadByte());
    in.Read(point.position);
    // The kind has to be read before this, as it tells whether there are words to read. The marker
    // leaves the neighbour at its initial value; any other number that is no point index makes the
    // load fail.
    for (int& neighbour : std::span(point.neighbours).first(StoresNeighbours(point) ? 2 : 0)) {
        const int stored = in.ReadWord();
        if (stored < pointCount)
            neighbour = stored;
        else if (stored != kNoNeighbour)
            in.Fail();
    }
}

void SaveNumbers(RecordWriter& out, std::span<const double> numbers)
{
    for (const double number : numbers)
        out.Write(number);
}

void LoadNumbers(RecordReader& in, std::span<double> numbers)
{
    for (double& number : numbers)
        in.Read(number);
}

} // namespace

void Patch::Save(RecordWriter& out) const
{
    Object::Save(out);
    out.WriteCount(m_net.points.size());
    // `Load` subtracts this second count from the first. Here it is 0, since all points written
    // are in use.
    out.WriteWord(0);
    SaveNumbers(out, m_reserved);
    out.Write(m_reservedFlag);
    SaveNumbers(out, m_editorWindows);
    out.WriteInt16(m_uSteps);
    out.WriteInt16(m_vSteps);
    out.Write(m_flatness);
    SaveNumbers(out, m_editorVectors);
    for (const PatchPoint& point : m_net.points)
        SavePoint(out, point, GetPointCount());

    // Without points no index would be a valid one.
    const auto subPatches = m_net.points.empty() ? std::span<const SubPatch>() : GetSubPatches();
    out.WriteCount(subPatches.size());
    out.WriteWord(m_net.columns);
    out.WriteWord(m_net.rows);
    const SubPatchHeader header(GetDocument());
    for (const SubPatch& subPatch : subPatches) {
        header.Save(out);
        // The indices are written row by row: place 6 is i = 1, j = 2.
        for (int place = 0; place < SubPatch::kSide * SubPatch::kSide; ++place)
            out.WriteWord(subPatch.GetIndex(place / SubPatch::kSide, place % SubPatch::kSide));
        // The patch has one step count, but each sub-patch record carries it. Without sub-patches
        // it is not stored, and a loaded patch has its default of 8.
        out.WriteWord(m_steps);
    }
}

void Patch::Load(RecordReader& in)
{
    Object::Load(in);
    TraceLog("Patch::Load");
    // The two declarators are evaluated one after the other, so the words are read in file order.
    // With 20 stored and 4 dropped, 16 points follow.
    const int stored = in.ReadWord(), dropped = in.ReadWord();
    TraceLog("Patch has {} ({}) points", dropped, stored);
    LoadSettings(in);

    TraceLog("Allocating point array with {} points", stored - dropped);
    m_net.points.assign(in.CheckCount(stored - dropped, kPointBytes), {});
    TraceLog("Loading Points");
    // The array already has its full size, so a neighbour may name a point that is read later.
    for (PatchPoint& point : m_net.points)
        LoadPoint(in, point, GetPointCount());
    // Has to come after the points, because `SetIndex` refuses an index that is not below their
    // count.
    LoadSubPatches(in);
    TraceLog("Patch Ctor done.");
}

void Patch::LoadSettings(RecordReader& in)
{
    LoadNumbers(in, m_reserved);
    in.Read(m_reservedFlag);
    LoadNumbers(in, m_editorWindows);
    SetUSteps(in.ReadInt16());
    SetVSteps(in.ReadInt16());
    in.Read(m_flatness);
    // Earlier records have the points right after the flatness; the seven numbers then stay 0.
    if (in.GetVersion() > kLastVersionWithoutEditorVectors)
        LoadNumbers(in, m_editorVectors);
}

void Patch::LoadSubPatches(RecordReader& in)
{
    const int count = in.CheckCount(in.ReadWord(), kIndexBytes);
    TraceLog("Loading {} m_pcSubPatches", count);
    // After a refused count the error keeps the loop below from running, so no index is read for a
    // sub-patch that was not made.
    if (!SetSubPatchCount(count))
        in.Fail();
    m_net.columns = in.ReadWord();
    m_net.rows = in.ReadWord();

    for (int subPatch = 0; subPatch < count && !in.HasError(); ++subPatch) {
        TraceLog("Loading m_pcSubPatches");
        // A temporary object takes the header fields and is dropped; what matters is that the
        // reader gets past them.
        SubPatchHeader(GetDocument()).Load(in);
        for (int place = 0; place < SubPatch::kSide * SubPatch::kSide; ++place) {
            if (!SetIndex(subPatch, place / SubPatch::kSide, place % SubPatch::kSide, in.ReadWord()))
                in.Fail();
        }
        // Each sub-patch overwrites the steps, so the last one read decides for the whole patch.
        SetSteps(in.ReadWord());
    }
}

} // namespace zelto
