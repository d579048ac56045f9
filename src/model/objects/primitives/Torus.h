#pragma once

#include "model/Object.h"

#include <algorithm>
#include <cmath>

namespace zelto {

/// A ring about the z axis.
class Torus final : public Object {
public:
    explicit Torus(CZeltoDoc& document);

    /// Never larger in magnitude than the outer radius.
    double GetInnerRadius() const { return m_innerRadius; }
    void SetInnerRadius(double value) { m_innerRadius = value; }
    double GetOuterRadius() const { return m_outerRadius; }
    void SetOuterRadius(double value) { m_outerRadius = value; }
    bool GetSturm() const { return m_sturm; }
    void SetSturm(bool on) { m_sturm = on; }

    /// From the axis to the middle of the tube.
    double GetMajorRadius() const { return (m_outerRadius + m_innerRadius) / 2.0; }
    /// Of the tube.
    double GetMinorRadius() const { return (m_outerRadius - m_innerRadius) / 2.0; }

    // For the user's entries: each keeps the ring valid, and its partner as it is.
    void ChangeInnerRadius(double value) { m_innerRadius = std::max(std::min(value, m_outerRadius), -m_outerRadius); }
    void ChangeOuterRadius(double value) { m_outerRadius = std::max(value, std::abs(m_innerRadius)); }
    void ChangeMajorRadius(double value) { SetRing(value, GetMinorRadius()); }
    void ChangeMinorRadius(double value) { SetRing(GetMajorRadius(), value); }

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void InitWire() override;
    bool WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

private:
    void SetRing(double major, double minor)
    {
        m_innerRadius = std::max(major, 0.0) - minor;
        m_outerRadius = std::max(major, 0.0) + minor;
    }

    double m_innerRadius = 0.5;
    double m_outerRadius = 1.0;
    bool m_sturm = false;
};

} // namespace zelto
