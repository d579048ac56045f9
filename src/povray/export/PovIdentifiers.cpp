#include "povray/export/PovIdentifiers.h"

#include "foundation/text/PovKeywords.h"
#include "foundation/text/Text.h"
#include "materials/text/ValueText.h"
#include "model/Object.h"

#include <fmt/format.h>

namespace zelto {

namespace {

// POV-Ray reads 255 characters; the rest is room for a number.
constexpr size_t kMaxStemLength = 240;

} // namespace

std::string PovIdentifiers::StemOf(const std::string& name)
{
    std::string stem = MakePOVIdentifier(name).substr(0, kMaxStemLength);
    if (stem.empty() || IsPOVKeyword(stem) || stem == "inf" || stem == "nan") // those would pass for numbers
        stem += '_';
    // Unnamed nodes of materials are declared under such names.
    return stem.starts_with("_auto_name_no_") ? "_" + stem : stem;
}

void PovIdentifiers::Reserve(const std::string& shownName, const std::string& identifier)
{
    if (m_taken.insert(identifier).second)
        m_reserved[shownName] = identifier;
}

const std::string& PovIdentifiers::OfMaterial(const std::string& name)
{
    std::string& identifier = m_materials[name];
    if (identifier.empty()) {
        const auto reserved = m_reserved.extract(CommentText(name));
        identifier = reserved ? reserved.mapped() : Claim(name);
    }
    return identifier;
}

const std::string& PovIdentifiers::OfNode(const std::string& name)
{
    std::string& identifier = m_nodes[name];
    if (identifier.empty())
        identifier = Claim(name);
    return identifier;
}

const std::string& PovIdentifiers::OfObject(const Object& object)
{
    std::string& identifier = m_objects[&object];
    if (identifier.empty())
        identifier = Claim(object.GetName() + (object.GetType() == ObjectType::UserObject ? "_Ref" : ""));
    return identifier;
}

const std::string& PovIdentifiers::OfPart(const std::string& owner, std::string_view suffix)
{
    const std::string name = owner + std::string(suffix);
    std::string& identifier = m_parts[name];
    if (identifier.empty())
        identifier = Claim(name);
    return identifier;
}

std::string PovIdentifiers::Claim(const std::string& name)
{
    const std::string stem = StemOf(name);
    std::string identifier = stem;
    for (int number = 2; !m_taken.insert(identifier).second; ++number)
        identifier = fmt::format("{}_{}", stem, number);
    return identifier;
}

} // namespace zelto
