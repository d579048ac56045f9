#pragma once

#include "model/Object.h"
#include "model/curves/SectionCurve.h"

namespace zelto {

/// A surface that a flat curve, the section, leaves as it is moved.
class Sweep : public Object {
public:
    /// A scene file counts them in a word.
    static constexpr int kMaxNodes = 0xffff;
    /// x, y, width and height. Only stored.
    using Frame = std::array<double, 4>;

    std::vector<SweepNode>& GetNodeList() { return m_nodes; }
    const std::vector<SweepNode>& GetNodeList() const { return m_nodes; }
    int GetNodeCount() const { return static_cast<int>(m_nodes.size()); }
    /// Whether the section runs from its last node back to the first.
    virtual bool IsClosed() const = 0;
    SectionCurve MakeCurve() const { return MakeSectionCurve(m_nodes, m_splineType, IsClosed()); }

    SplineType GetSplineType() const { return m_splineType; }
    /// Glyph also puts the first node on the curve.
    void SetSplineType(SplineType type);
    /// The samples of each piece of the curve.
    int GetDivisions() const { return m_divisions; }
    void SetDivisions(int count) { m_divisions = static_cast<uint16_t>(count); }
    /// The steps round the axis of a rotational sweep.
    int GetRotationalDivisions() const { return m_rotationalDivisions; }
    void SetRotationalDivisions(int count) { m_rotationalDivisions = static_cast<uint16_t>(count); }
    bool GetSmoothing() const { return m_smoothing; }
    void SetSmoothing(bool on) { m_smoothing = on; }

    // ---- Editing. Points have a z of 0.

    int CountMarkedNodes() const;
    /// The origin when none is marked.
    Vector3 GetMarkedCentroid() const;
    /// Axis 1 negates every x, 2 every y. The nodes change their order, so the section keeps its sense.
    void Mirror(int axis);
    /// A step of 0 or less leaves that coordinate.
    void SnapMarkedNodes(double gridX, double gridY);

    int Supports(Capability capability) const override;
    void InitWire() final;
    bool WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

    // ---- Called by no program so far.

    const Frame& GetFrame() const { return m_frame; }
    void SetFrame(const Frame& frame) { m_frame = frame; }
    void MarkAllNodes();
    void UnmarkAllNodes();
    void ToggleNodeMarks();
    /// Null when there are no nodes.
    SweepNode* FindNearestNode(const Vector3& point);
    /// A new node on the curve, near the point; for Glyph on the lines between the nodes. All end unmarked.
    void InsertNodeNear(const Vector3& point);

protected:
    Sweep(CZeltoDoc& document, ObjectType type, std::vector<SweepNode> nodes);

    virtual MeshData MakeMesh() const = 0;
    /// Turns the box of the curve into that of the surface.
    virtual void SweepBox(Vector3& min, Vector3& max) const = 0;

private:
    void MeasureSurface();

    std::vector<SweepNode> m_nodes;
    SplineType m_splineType = SplineType::Linear;
    uint16_t m_divisions = 4;
    uint16_t m_rotationalDivisions = 16;
    bool m_smoothing = true;
    Frame m_frame{-2.5, -2.5, 5.0, 5.0};
    Vector3 m_min, m_max; // of the true surface, as of the last InitWire
};

} // namespace zelto
