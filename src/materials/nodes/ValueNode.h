/*
 * Supplies a node class with copying, comparing, storing and plugin access for its one struct of
 * values. Reading and writing both put the base's part before the values, and must keep to the
 * same order.
 */
#pragma once

#include "materials/nodes/CTexData.h"
#include "materials/nodes/PluginParamRecord.h"

namespace zelto {

/// The node class `Self`, which holds one struct of values; plugins find it in `recordMember`.
template <class Self, class Values, Values PluginParamRecord::*recordMember>
class ValueNode : public CTexData {
public:
    Values values;

    std::unique_ptr<CTreeData> Clone() const override
    {
        // The cast makes this a copy of the whole `Self`, with members that it adds to the values,
        // such as a halo's color map.
        return std::make_unique<Self>(static_cast<const Self&>(*this));
    }

    bool IsEqual(const CTexData& other) const override
    {
        return CTexData::IsEqual(other) && AreEqual(values, static_cast<const ValueNode&>(other).values);
    }

    void Read(Stream& stream) override
    {
        CTexData::Read(stream);
        ReadValues(stream, values);
    }

    void Write(Stream& stream) const override
    {
        CTexData::Write(stream);
        WriteValues(stream, values);
    }

    void GetParams(PluginParamRecord& record) const override
    {
        CTexData::GetParams(record);
        record.*recordMember = values;
    }

    // Replaces the whole struct, without a call to the base.
    void SetParams(PluginParamRecord& record) override { values = record.*recordMember; }
};

} // namespace zelto
