/*
 * Keeps a plugin's object in the scene's records and gives it a name. The plugin handles only its
 * own bytes, through SaveData and LoadData, and this class frames them. Save writes the kind's id,
 * the length of the data, the common object part and then the data. Load expects the same order
 * but begins after the id, so its caller must have consumed that.
 */
#include "model/objects/PluginObject.h"

#include "foundation/text/Numbers.h"
#include "model/CZeltoDoc.h"
#include "model/Visitor.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"

#include <fmt/format.h>

namespace zelto {

PluginObject::PluginObject(CZeltoDoc& document, const PluginId& kindId, std::string kindName, std::string nameFormat)
    : Object(document, ObjectType::PluginObject), m_kindId(kindId), m_kindName(std::move(kindName)),
      m_nameFormat(std::move(nameFormat))
{
    if (m_kindName.empty())
        m_kindName = GetTypeInfo(GetType()).name;
}

std::string PluginObject::MakeDefaultName() const
{
    const CZeltoDoc& document = GetDocument();
    const std::optional<std::string> format = TranslatePrintf(m_nameFormat, NumberKind::Integer);
    if (!format) {
        // Without a percent sign find gives npos and the whole format is the stem. A format that
        // starts with one leaves an empty stem, and the kind's name steps in.
        const std::string stem = m_nameFormat.substr(0, m_nameFormat.find('%'));
        return document.MakeUniqueName(stem.empty() ? m_kindName : stem);
    }
    for (int number = 1;; ++number) {
        const std::string name = fmt::format(fmt::runtime(*format), number);
        // A number at the end is counted up by the document, which need not try each.
        if (m_nameFormat.ends_with('d') && format->ends_with('}'))
            return document.MakeUniqueName(name);
        if (document.IsNameFree(name))
            return name;
    }
}

void PluginObject::Accept(Visitor& visitor)
{
    visitor.VisitPluginObject(*this);
}

void PluginObject::CollectResources(ResourceTable& resources) const
{
    Object::CollectResources(resources);
    resources.emplace(m_kindId.ToString(), FileKind::PluginInterface);
}

void PluginObject::Save(RecordWriter& out) const
{
    // The data is fetched before anything is written, so a plugin that fails, or a size beyond 32
    // bits, ends the method with no part of the record begun.
    const std::optional<std::string> data = SaveData();
    if (!data || !std::in_range<int32_t>(data->size()))
        return out.Fail();
    for (const uint8_t byte : m_kindId.bytes)
        out.WriteByte(byte);
    out.Write(static_cast<int32_t>(data->size()));
    Object::Save(out);
    out.WriteBytes(*data);
}

void PluginObject::Load(RecordReader& in)
{
    // The length stands before the common part and the data after it, so it has to be held across
    // Object::Load.
    const int32_t length = in.ReadLong();
    Object::Load(in);
    const std::string_view data = in.ReadBytes(length);
    // After a failed read the plugin is not asked at all, so it never sees incomplete data.
    if (!in.HasError() && !LoadData(data, in.GetVersion()))
        in.Fail();
}

bool IsOfPluginKind(const BaseObject& object, const PluginId& kindId)
{
    // The type is compared first, since the cast is valid only for plugin objects.
    return object.GetType() == ObjectType::PluginObject &&
           static_cast<const PluginObject&>(object).GetKindId() == kindId;
}

} // namespace zelto
