#pragma once

#include <string>
#include <unordered_map>
#include <unordered_set>

namespace zelto {

class Object;

/// The identifiers of one export. None is a keyword, and no two things share one: whoever asks second gets a number.
class PovIdentifiers {
public:
    /// What a name gives before any number is added.
    static std::string StemOf(const std::string& name);

    /// Keeps the identifier, unless it is given out, for the material whose name reads like this in a comment.
    void Reserve(const std::string& shownName, const std::string& identifier);
    /// Nothing gets this identifier from now on: an include file declares it.
    void KeepFree(const std::string& identifier) { m_taken.insert(identifier); }
    const std::string& OfMaterial(const std::string& name);
    /// For a node inside a material.
    const std::string& OfNode(const std::string& name);
    const std::string& OfObject(const Object& object);
    /// For something that belongs to what has the given identifier: "Teapot" and "_Raw".
    const std::string& OfPart(const std::string& owner, std::string_view suffix);

private:
    std::string Claim(const std::string& name);

    std::unordered_map<std::string, std::string> m_reserved;
    std::unordered_map<std::string, std::string> m_materials;
    std::unordered_map<std::string, std::string> m_nodes;
    std::unordered_map<const Object*, std::string> m_objects;
    std::unordered_map<std::string, std::string> m_parts;
    std::unordered_set<std::string> m_taken;
};

} // namespace zelto
