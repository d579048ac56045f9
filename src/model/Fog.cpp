#include "model/Fog.h"

#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"

namespace zelto {

void Fog::Save(RecordWriter& out) const
{
    out.Write(static_cast<int32_t>(m_type), m_distance);
    out.Write(m_color.red, m_color.green, m_color.blue, m_color.filter, m_color.transmit);
    out.Write(m_turbulence, m_turbDepth, m_omega, m_lambda, m_octaves, m_fogOffset, m_fogAlt, m_up);
}

void Fog::Load(RecordReader& in)
{
    int32_t type = 0;
    in.Read(type, m_distance);
    m_type = type >= static_cast<int32_t>(FogType::Ground) ? FogType::Ground : FogType::Constant;
    in.Read(m_color.red, m_color.green, m_color.blue, m_color.filter, m_color.transmit);
    in.Read(m_turbulence, m_turbDepth, m_omega, m_lambda, m_octaves, m_fogOffset, m_fogAlt, m_up);
}

} // namespace zelto
