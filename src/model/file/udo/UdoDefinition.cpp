/*
 * Turns a read status into the text the user sees, with the line number filled in where the text
 * has a place for it.
 */
#include "model/file/udo/UdoDefinition.h"

#include <fmt/format.h>

namespace zelto {

std::string UdoStatus::GetText() const
{
    // Indexed by the value of `UdoError`, so the order must match the enum: `TooManyVertices` is 6
    // and finds the seventh text.
    constexpr const char* kTexts[] = {
        "None",
        "No filename specified",
        "File not found",
        "No [xx:Vertices] section",
        "Not enough vertices (Line {})",
        "Out of Memory",
        "Too many vertices (Line {})",
        "No [xx:Edges] section",
        "Not enough edges (Line {})",
        "Too many edges (Line {})",
        "No declared name",
        "Vertex out of range (Line {})",
        "Unknown keyword (Line {})",
        "Section not found",
    };
    const auto index = static_cast<size_t>(error);
    return index < std::size(kTexts) ? fmt::format(fmt::runtime(kTexts[index]), line) : "Unknown error!!";
}

} // namespace zelto
