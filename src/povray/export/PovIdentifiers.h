#pragma once

#include <string>
#include <unordered_map>
#include <unordered_set>

namespace zelto {

class Object;

/// The identifiers of one export. None is a keyword, and no two things share one: whoever asks second gets a number.
class PovIdentifiers {
public:
    /// For a material or one of its nodes.
    const std::string& OfMaterial(const std::string& name);
    const std::string& OfObject(const Object& object);
    /// For something that belongs to what has the given identifier: "Teapot" and "_Raw".
    const std::string& OfPart(const std::string& owner, std::string_view suffix);

private:
    std::string Claim(const std::string& name);

    std::unordered_map<std::string, std::string> m_materials;
    std::unordered_map<const Object*, std::string> m_objects;
    std::unordered_map<std::string, std::string> m_parts;
    std::unordered_set<std::string> m_taken;
};

} // namespace zelto
