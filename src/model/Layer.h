#pragma once

#include "foundation/Colors.h"

#include <cstdint>
#include <string>
#include <utility>

namespace zelto {

/// A named set of objects that are shown, hidden, locked and colored together. Objects keep its id.
class Layer {
public:
    static constexpr int kNoId = -1;
    static constexpr uint32_t kLocked = 1;
    static constexpr uint32_t kVisible = 2;

    Layer(int id, std::string name, Color color, uint32_t flags = kVisible)
        : m_id(id), m_name(std::move(name)), m_color(color), m_flags(flags)
    {
    }

    int GetId() const { return m_id; }
    void SetId(int id) { m_id = id; }
    const std::string& GetName() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    /// 0x00RRGGBB, or `kNoColor` for a layer that leaves its objects' color alone.
    Color GetColor() const { return m_color; }
    void SetColor(Color color) { m_color = color; }
    uint32_t GetFlags() const { return m_flags; }
    bool IsVisible() const { return m_flags & kVisible; }
    void SetVisible(bool on) { m_flags = on ? m_flags | kVisible : m_flags & ~kVisible; }
    bool IsLocked() const { return m_flags & kLocked; }
    void SetLocked(bool on) { m_flags = on ? m_flags | kLocked : m_flags & ~kLocked; }

    bool operator==(const Layer&) const = default;

private:
    int m_id;
    std::string m_name;
    Color m_color;
    uint32_t m_flags;
};

} // namespace zelto
