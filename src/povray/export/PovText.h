#pragma once

#include "foundation/Maths.h"
#include "materials/text/ValueText.h"

#include <fmt/format.h>
#include <iterator>
#include <string>
#include <string_view>

namespace zelto {

/// A growing POV-Ray text with its indentation.
class PovText {
public:
    static constexpr int kIndentStep = 2;

    /// The indentation, once, then the text.
    template <class... Args>
    void PovPrintf(fmt::format_string<Args...> format, Args&&... args)
    {
        m_text.append(m_povIndent, ' ');
        Plain(format, std::forward<Args>(args)...);
    }

    /// Without indentation.
    template <class... Args>
    void Plain(fmt::format_string<Args...> format, Args&&... args)
    {
        fmt::format_to(std::back_inserter(m_text), format, std::forward<Args>(args)...);
    }

    /// As it is: for the many small pieces of large meshes, where formatting would take most of the time.
    void Append(std::string_view text) { m_text += text; }

    void Indent() { m_povIndent += kIndentStep; }
    void Outdent() { m_povIndent -= kIndentStep; }

    const std::string& GetText() const { return m_text; }
    /// Its memory serves what comes next.
    void Clear() { m_text.clear(); }

private:
    std::string m_text;
    int m_povIndent = 0;
};

/// With up to six decimals: "2.0", "0.003922".
std::string PovNumber(double value);
/// "<1.0, 2.0, 3.0>"
std::string PovVector(const Vector3& vector, std::string_view separator = ", ");

} // namespace zelto
