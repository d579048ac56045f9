#pragma once

#include "foundation/files/PlainFile.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace zelto {

/// Walks the lines of a description file that are neither empty nor comments. It starts before the first.
class UdoLines {
public:
    /// Where a line starts.
    struct Place {
        int64_t offset = 0;
        int number = 0;
    };

    /// "[name:kind]"
    struct Section {
        std::string name; ///< Empty without the colon.
        std::string kind; ///< In upper case, with whatever follows it.
    };

    explicit UdoLines(const std::string& path);

    bool IsOpen() const { return m_file.isOpen(); }
    /// False at the end of the file.
    bool Next();
    /// The same, and false when the line opens a section.
    bool NextInSection() { return Next() && !AtSection(); }
    /// Stays on a section's line, else moves to the next one. Nothing at the end of the file.
    std::optional<Section> FindSection();
    void MoveTo(const Place& place);
    const Place& GetPlace() const { return m_place; }

    // These take from the front of the line.

    /// As many as there are and as fit; gives their count.
    size_t TakeNumbers(std::span<double> numbers);
    /// A word, or what stands in single or double quotes.
    std::string TakeWord();
    /// Takes nothing unless the line goes on with it, in any case.
    bool TakeKeyword(std::string_view keyword);

private:
    static constexpr int kMaxLineLength = 511;

    bool AtSection() const { return m_rest.starts_with('['); }
    void Skip(std::string_view characters);

    PlainFile m_file;
    Place m_place;
    char m_line[kMaxLineLength + 1] = {};
    std::string_view m_rest;
};

} // namespace zelto
