#pragma once

// Numbers that POV-Ray refuses, with a message that does not say whose they are.

#include <string>
#include <string_view>

namespace zelto {

/// The text has a number of more digits than POV-Ray reads.
bool HoldsOverlongNumber(std::string_view text);

/// It has such a number, or "inf" or "nan" outside strings and line comments. For statements that the program has
/// written itself: the user's own may use those words.
bool HoldsNumberOutOfRange(std::string_view text);

/// Remembers whose numbers these are.
class NumberCheck {
public:
    /// Looks through the text of an object; false for such a number.
    bool Check(std::string_view objectName, std::string_view text);
    /// The owner in the user's words: "The object 'Cube001'". The first one counts.
    void NoteOutOfRange(const std::string& owner);
    /// Empty while all numbers are in range. Otherwise the text is not fit to be written.
    const std::string& GetOutOfRange() const { return m_outOfRange; }

private:
    std::string m_outOfRange;
};

} // namespace zelto
