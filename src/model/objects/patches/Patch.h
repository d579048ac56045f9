#pragma once

#include "model/Object.h"
#include "model/curves/PatchNet.h"

#include <optional>

namespace zelto {

/// A surface of bicubic Bezier sub-patches that share their control points. A new one is empty.
class Patch final : public Object {
public:
    explicit Patch(CZeltoDoc& document);
    /// The copy is tessellated with the default steps.
    Patch(const Patch& other);

    // ---- The net. What would pass the limits of `PatchNet` is refused with false, and changes nothing.

    bool CreateFlatSheet(int columns, int rows) { return TakeNet(MakeFlatSheet(columns, rows)); }
    bool CreateCylinder2(int segments) { return TakeNet(MakeCylinder2(segments)); }
    bool CreateCylinder4(int segments) { return TakeNet(MakeCylinder4(segments)); }
    /// So many new points at the origin. Indices beyond them become 0.
    bool SetPointCount(int count);
    /// Drops the last ones, or appends some whose indices are all 0.
    bool SetSubPatchCount(int count);
    /// False when there is no such sub-patch, place or point.
    bool SetIndex(int subPatch, int i, int j, int point);

    int GetPointCount() const { return static_cast<int>(m_net.points.size()); }
    PatchPoint& GetPoint(int index) { return m_net.points.at(index); }
    std::span<PatchPoint> GetPointArray() { return m_net.points; }
    std::span<const PatchPoint> GetPointArray() const { return m_net.points; }
    std::span<const SubPatch> GetSubPatches() const { return m_net.subPatches; }

    // ---- Editing

    /// Leaves the dependent points to the caller.
    void SetMarkedCoordinates(std::optional<double> x, std::optional<double> y, std::optional<double> z);
    /// A step of 0 or less leaves that coordinate.
    void SnapMarkedToGrid(double gridX, double gridY, double gridZ);
    /// All points; axis 1, 2 or 3.
    void Mirror(int axis);
    void UpdateDependentPoints();

    // ---- Settings

    /// The cells of the wire along each side of a sub-patch.
    int GetSteps() const { return m_steps; }
    void SetSteps(int steps) { m_steps = static_cast<uint16_t>(steps); }
    // How finely POV-Ray divides it.
    double GetFlatness() const { return m_flatness; }
    void SetFlatness(double flatness) { m_flatness = flatness; }
    int GetUSteps() const { return m_uSteps; }
    void SetUSteps(int steps) { m_uSteps = static_cast<int16_t>(steps); }
    int GetVSteps() const { return m_vSteps; }
    void SetVSteps(int steps) { m_vSteps = static_cast<int16_t>(steps); }
    // What the edit mode shows; neither saved nor copied.
    bool GetShowControlMesh() const { return m_showControlMesh; }
    void SetShowControlMesh(bool on) { m_showControlMesh = on; }
    bool GetDepthTest() const { return m_depthTest; }
    void SetDepthTest(bool on) { m_depthTest = on; }

    int Supports(Capability capability) const override;
    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void InitWire() override;
    bool WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

    // ---- Called by no program so far.

    int CountMarkedPoints() const;
    void MarkAll();
    void UnmarkAll();
    void InvertMarks();
    /// False, and `centre` as it was, when none is marked.
    bool GetMarkedCentre(Vector3& centre) const;

private:
    bool TakeNet(PatchNet net);
    void LoadSettings(RecordReader& in);
    void LoadSubPatches(RecordReader& in);

    PatchNet m_net;
    uint16_t m_steps = 8;
    int16_t m_uSteps = 3;
    int16_t m_vSteps = 3;
    double m_flatness = 0.01;
    bool m_showControlMesh = true;
    bool m_depthTest = true;

    // Scene files hold these; nothing uses them.
    std::array<double, 2> m_reserved{0.1, 0.1};
    bool m_reservedFlag = true;
    std::array<double, 12> m_editorWindows{-10, -10, 20, 20, -10, -10, 20, 20, -10, -10, 20, 20};
    std::array<double, 7> m_editorVectors{};
};

} // namespace zelto
