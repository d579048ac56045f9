#pragma once

#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

namespace zelto {

class Object;

/// Which object bears which name, and which names are free. Names compare exactly.
class NameTable {
public:
    static constexpr size_t kMaxNameBytes = 250;

    /// The object entered under the name, or null.
    Object* Find(std::string_view name) const;
    /// Enters the object under its present name, in place of an earlier entry of its own. False when another has it.
    bool Add(Object& object);
    /// False when the object has no entry.
    bool Remove(const Object& object);

    /// The base when it is free and `always` is off; else the base with its trailing number counted up until it is.
    std::string MakeUnique(std::string_view base, bool always) const;
    /// The stem with the first number from `first` that gives a free name, padded with zeros to `digits`.
    std::string MakeNumbered(std::string stem, int first, int digits) const;

private:
    /// Numbers from `first` up to, not including, `end`.
    struct Run {
        int first = 0;
        int end = 0;
    };

    std::unordered_map<std::string, Object*> m_objects;
    std::unordered_map<const Object*, const std::string*> m_names;
    /// By stem and digits, numbers known to be taken: naming many copies need not try them all again.
    mutable std::map<std::pair<std::string, int>, Run> m_taken;
};

} // namespace zelto
