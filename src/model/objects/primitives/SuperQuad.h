#pragma once

#include "model/Object.h"

namespace zelto {

/// A superellipsoid in the box from -1 to 1.
class SuperQuad final : public Object {
public:
    explicit SuperQuad(CZeltoDoc& document);

    /// The exponent "R"; 0.001 to 10.
    double GetNorthSouth() const { return m_northSouth; }
    void SetNorthSouth(double value) { m_northSouth = value; }
    /// The exponent "E"; 0.002 to 10.
    double GetEastWest() const { return m_eastWest; }
    void SetEastWest(double value) { m_eastWest = value; }

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void InitWire() override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

private:
    double m_northSouth = 1.0;
    double m_eastWest = 1.0;
};

} // namespace zelto
