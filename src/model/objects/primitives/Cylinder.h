#pragma once

#include "model/Object.h"

namespace zelto {

/// Radius 1, from z = 0 to z = 1.
class Cylinder final : public Object {
public:
    explicit Cylinder(CZeltoDoc& document);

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
    bool m_open = false;
};

} // namespace zelto
