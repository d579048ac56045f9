/*
 * Defines the point light and the color, fading, media and shadow settings that the special lights
 * inherit. The setters only store their value; none of them checks it or redraws the wire. A
 * derived light builds on the protected constructor and overrides InitWire with its own shape.
 */
#pragma once

#include "model/Object.h"

namespace zelto {

/// Red, green and blue from 0 to 1, and the factor for all three.
struct LightColor {
    double red = 1.0;
    double green = 1.0;
    double blue = 1.0;
    double multiplier = 1.0;

    // Compares the doubles exactly, so colors that differ by a rounding error are unequal.
    bool operator==(const LightColor&) const = default;
};

/// A point light at its local origin, and what all lights have in common.
class Light : public Object {
public:
    explicit Light(CZeltoDoc& document);

    const LightColor& GetColor() const { return m_color; }
    // Stored as given: 1.5 is not clamped to 1.
    void SetColor(const LightColor& value) { m_color = value; }
    /// 0: no fading.
    double GetFadeDistance() const { return m_fadeDistance; }
    void SetFadeDistance(double value) { m_fadeDistance = value; }
    double GetFadePower() const { return m_fadePower; }
    void SetFadePower(double value) { m_fadePower = value; }
    bool GetMediaInteraction() const { return m_mediaInteraction; }
    void SetMediaInteraction(bool on) { m_mediaInteraction = on; }
    bool GetMediaAttenuation() const { return m_mediaAttenuation; }
    void SetMediaAttenuation(bool on) { m_mediaAttenuation = on; }
    bool GetShadowless() const { return m_shadowless; }
    void SetShadowless(bool on) { m_shadowless = on; }

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    int Supports(Capability capability) const override;
    void InitWire() override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

protected:
    // Makes no wire; the derived constructor calls its own InitWire once its members are set.
    Light(CZeltoDoc& document, ObjectType type);

private:
    LightColor m_color;
    // A new light does not fade.
    double m_fadeDistance = 0.0;
    double m_fadePower = 0.0;
    bool m_mediaInteraction = true;
    bool m_mediaAttenuation = false;
    bool m_shadowless = false;
};

} // namespace zelto
