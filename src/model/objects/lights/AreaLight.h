#pragma once

#include "model/objects/lights/Light.h"

namespace zelto {

/// Lights spread over the square from -1 to 1 in the local x-y plane.
class AreaLight final : public Light {
public:
    static constexpr double kSingleColumnWidth = 0.1;
    // What plugins may set; the pages offer less.
    static constexpr int kMaxSize = 1000;
    static constexpr int kMaxAdaptive = 127;

    explicit AreaLight(CZeltoDoc& document);

    /// Lights along x, 1 to 50. With 1 the square is 0.1 wide.
    int GetSize1() const { return m_size1; }
    void SetSize1(int value) { m_size1 = value; }
    /// Lights along y, 2 to 50.
    int GetSize2() const { return m_size2; }
    void SetSize2(int value) { m_size2 = value; }
    /// 0 to 5.
    int GetAdaptive() const { return m_adaptive; }
    void SetAdaptive(int value) { m_adaptive = value; }
    bool GetJitter() const { return m_jitter; }
    void SetJitter(bool on) { m_jitter = on; }
    bool GetOrient() const { return m_orient; }
    void SetOrient(bool on) { m_orient = on; }
    bool GetCircular() const { return m_circular; }
    void SetCircular(bool on) { m_circular = on; }

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    void InitWire() override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

private:
    int m_size1 = 5;
    int m_size2 = 5;
    int m_adaptive = 1;
    bool m_jitter = true;
    bool m_orient = false;
    bool m_circular = false;
};

} // namespace zelto
