/*
 * Declares a flat ring whose only own state is the radius of its hole.
 */
#pragma once

#include "model/Object.h"

namespace zelto {

/// Radius 1, in the plane z = 0.
class Disc final : public Object {
public:
    explicit Disc(CZeltoDoc& document);

    /// Of the hole; 0 to 1.
    double GetInnerRadius() const { return m_innerRadius; }
    // Stores the value as given. The wire keeps its old hole until InitWire runs.
    void SetInnerRadius(double value) { m_innerRadius = value; }

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void InitWire() override;
    bool WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

private:
    double m_innerRadius = 0.0;
};

} // namespace zelto
