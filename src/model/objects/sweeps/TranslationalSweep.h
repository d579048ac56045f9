#pragma once

#include "model/objects/sweeps/Sweep.h"

namespace zelto {

/// A closed section, extruded along z.
class TranslationalSweep : public Sweep {
public:
    explicit TranslationalSweep(CZeltoDoc& document);

    double GetTopZ() const { return m_topZ; }
    void SetTopZ(double z) { m_topZ = z; }
    double GetBottomZ() const { return m_bottomZ; }
    void SetBottomZ(double z) { m_bottomZ = z; }
    /// Width and height of the bevel at both caps; 0 or less is none.
    double GetBevelWidth() const { return m_bevelWidth; }
    void SetBevelWidth(double width) { m_bevelWidth = width; }
    /// Exported triangles are smoothed across corners that turn by fewer degrees.
    double GetSmoothingAngle() const { return m_smoothingAngle; }
    void SetSmoothingAngle(double degrees) { m_smoothingAngle = degrees; }

    bool IsClosed() const final { return true; }
    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void Save(RecordWriter& out) const final;
    /// With Shift held the bevel is dropped.
    void Load(RecordReader& in) final;

protected:
    /// Leaves the wire to the derived class.
    TranslationalSweep(CZeltoDoc& document, ObjectType type);

private:
    MeshData MakeMesh() const override;
    void SweepBox(Vector3& min, Vector3& max) const override;

    double m_topZ = 1.0;
    double m_bottomZ = 0.0;
    double m_bevelWidth = 0.0;
    double m_smoothingAngle = 15.0;
};

} // namespace zelto
