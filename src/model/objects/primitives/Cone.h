#pragma once

#include "model/Object.h"

namespace zelto {

/// From z = 0 to z = 1.
class Cone final : public Object {
public:
    explicit Cone(CZeltoDoc& document);

    /// At z = 0; 0 to 100000.
    double GetLowerRadius() const { return m_lowerRadius; }
    void SetLowerRadius(double value) { m_lowerRadius = value; }
    /// At z = 1; 0 to 100000.
    double GetUpperRadius() const { return m_upperRadius; }
    void SetUpperRadius(double value) { m_upperRadius = value; }
    /// Without caps. It acts in the render only; the wire stays closed.
    bool GetOpen() const { return m_open; }
    void SetOpen(bool on) { m_open = on; }

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void InitWire() override;
    bool WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

private:
    double m_lowerRadius = 1.0;
    double m_upperRadius = 0.0;
    bool m_open = false;
};

} // namespace zelto
