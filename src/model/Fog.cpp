/*
 * Writes a fog to a record and reads it back, so both functions must keep the same order of
 * fields.
 */
#include "model/Fog.h"

#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"

namespace zelto {

void Fog::Save(RecordWriter& out) const
{
    out.Write(static_cast<int32_t>(type), distance);
    out.Write(color.red, color.green, color.blue, color.filter, color.transmit);
    out.Write(turbulence, turbDepth, omega, lambda, octaves, fogOffset, fogAlt, up);
}

void Fog::Load(RecordReader& in)
{
    int32_t number = 0;
    in.Read(number, distance);
    // Every number ends as a valid type: 2 and above give Ground, 1 and below Constant.
    type = number >= static_cast<int32_t>(FogType::Ground) ? FogType::Ground : FogType::Constant;
    in.Read(color.red, color.green, color.blue, color.filter, color.transmit);
    in.Read(turbulence, turbDepth, omega, lambda, octaves, fogOffset, fogAlt, up);
}

} // namespace zelto
