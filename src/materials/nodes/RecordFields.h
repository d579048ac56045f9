/*
 * Moves single fields between a stream and memory, with the overload chosen by the field's type,
 * and lists of fields through two templates on top. No name or tag goes with a field, so reader
 * and writer must list the same fields in the same order and with the same types.
 */
#pragma once

#include "foundation/Maths.h"
#include "foundation/files/Stream.h"

namespace zelto {

// The fields of node records: reals are doubles, switches and whole numbers 16 bits.

inline void ReadField(Stream& stream, double& value)
{
    stream.ReadDouble(value);
}

inline void ReadField(Stream& stream, int& value)
{
    stream.ReadInt16(value);
}

inline void ReadField(Stream& stream, bool& value)
{
    int stored = 0;
    stream.ReadInt16(stored);
    // Any number but 0 counts as on.
    value = stored != 0;
}

inline void ReadField(Stream& stream, Vector3& value)
{
    stream.ReadVector(value);
}

inline void ReadField(Stream& stream, std::string& value)
{
    stream.ReadCString(value);
}

template <class Enum>
requires std::is_enum_v<Enum>
void ReadField(Stream& stream, Enum& value)
{
    int stored = 0;
    stream.ReadInt16(stored);
    // The number is not checked against the enumerators, so code that uses the value must cope
    // with unknown ones.
    value = Enum(stored);
}

inline void WriteField(Stream& stream, double value)
{
    stream.WriteDouble(value);
}

// Takes switches as well: a bool promotes to int, which beats the conversion to double, and is
// stored as 0 or 1.
inline void WriteField(Stream& stream, int value)
{
    stream.WriteInt16(value);
}

inline void WriteField(Stream& stream, const Vector3& value)
{
    stream.WriteVector(value);
}

inline void WriteField(Stream& stream, const std::string& value)
{
    stream.WriteCString(value);
}

template <class Enum>
requires std::is_enum_v<Enum>
void WriteField(Stream& stream, Enum value)
{
    stream.WriteInt16(int(value));
}

// The fold over the comma runs from left to right, so the order of the arguments is the order in
// the stream.
template <typename... Fields>
void ReadFields(Stream& stream, Fields&... fields)
{
    (ReadField(stream, fields), ...);
}

template <typename... Fields>
void WriteFields(Stream& stream, const Fields&... fields)
{
    (WriteField(stream, fields), ...);
}

} // namespace zelto
