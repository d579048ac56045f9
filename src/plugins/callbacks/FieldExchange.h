#pragma once

#include "plugins/callbacks/Records.h"

#include <functional>
#include <limits>

namespace zelto {

/// Carries values between a plugin's record and the program, so that one list of fields serves to get, to check and to
/// set. A field that still holds what getting gave counts as untouched: a text that was cut keeps its tail.
class FieldExchange {
public:
    enum class Direction {
        ToRecord,
        Check, ///< Changes neither side.
        FromRecord,
    };

    /// Of a number that sizes memory, or that a scene file could not hold. Every number has to be finite.
    struct Bounds {
        double min;
        double max;
    };
    static constexpr Bounds kAny{std::numeric_limits<double>::lowest(), std::numeric_limits<double>::max()};
    static constexpr Bounds kNotNegative{0, kAny.max};
    static constexpr Bounds kPositive{std::numeric_limits<double>::min(), kAny.max};
    static constexpr Bounds kInt16{INT16_MIN, INT16_MAX};

    /// `wholeNumbers` holds for those that are exchanged without bounds of their own.
    explicit FieldExchange(Direction direction, Bounds wholeNumbers = kAny)
        : m_direction(direction), m_wholeNumbers(wholeNumbers)
    {
    }

    Direction GetDirection() const { return m_direction; }
    /// These two tell of the fields that were checked or set so far.
    bool IsValid() const { return m_valid; }
    bool HasChanged() const { return m_changed; }

    /// A number, switch, enumeration, point or text.
    template <class Field, class Value>
    void operator()(Field& field, Value& value)
    {
        constexpr bool isWhole = std::is_integral_v<Field> && !std::is_same_v<Value, bool>;
        (*this)(field, value, isWhole ? m_wholeNumbers : kAny);
    }
    template <class Field, class Value>
    void operator()(Field& field, Value& value, Bounds bounds)
    {
        Exchange(field, value, [&](const Value&) { return IsWithin(field, bounds); });
    }
    /// An enumeration that takes only what `offers` answers true for.
    template <class Value, class Offers>
    void Choice(int32_t& field, Value& value, Offers offers)
    {
        Exchange(field, value, offers);
    }

    /// The same through an owner's getter and setter.
    template <class Field, class Owner, class Getter, class Setter>
    void operator()(Field& field, Owner& owner, Getter get, Setter set, Bounds bounds = kAny)
    {
        auto value = std::invoke(get, owner);
        (*this)(field, value, bounds);
        if (value != std::invoke(get, owner))
            std::invoke(set, owner, value);
    }

    /// The same for a switch that is one bit of a field.
    template <class... Value>
    void Bit(int32_t& field, int32_t bit, Value&&... value)
    {
        int32_t on = (field & bit) != 0;
        (*this)(on, std::forward<Value>(value)...);
        if (m_direction == Direction::ToRecord)
            field = on ? field | bit : field & ~bit;
    }

    template <class Color>
    void Rgbft(ZeltoColor& field, Color& color)
    {
        (*this)(field.red, color.red);
        (*this)(field.green, color.green);
        (*this)(field.blue, color.blue);
        (*this)(field.filter, color.filter);
        (*this)(field.transmit, color.transmit);
    }

private:
    template <class Field, class Value, class Accepts>
    void Exchange(Field& field, Value& value, Accepts accepts)
    {
        if (m_direction == Direction::ToRecord)
            return Store(field, value);

        Field present{};
        Store(present, value);
        const Value given = Load<Value>(field);
        if (given == Load<Value>(present))
            return;
        m_changed = true;
        if (!accepts(given))
            m_valid = false;
        else if (m_direction == Direction::FromRecord)
            value = given;
    }

    template <class Field, class Value>
    static void Store(Field& field, const Value& value)
    {
        if constexpr (std::is_same_v<Value, std::string>)
            CopyText(field, value);
        else if constexpr (std::is_same_v<Value, Vector3>)
            CopyVector(field, value);
        else
            field = static_cast<Field>(value);
    }

    template <class Value, class Field>
    static Value Load(const Field& field)
    {
        if constexpr (std::is_same_v<Value, std::string>)
            return PluginText(field);
        else if constexpr (std::is_same_v<Value, Vector3>)
            return ToVector(field);
        else
            return static_cast<Value>(field);
    }

    template <class Field>
    static bool IsWithin(const Field& field, Bounds bounds)
    {
        if constexpr (std::is_arithmetic_v<Field>)
            return field >= bounds.min && field <= bounds.max;
        else if constexpr (std::is_same_v<Field, double[3]>)
            return ToVector(field).IsFinite();
        else
            return true;
    }

    Direction m_direction;
    Bounds m_wholeNumbers;
    bool m_valid = true;
    bool m_changed = false;
};

} // namespace zelto
