#include "enginehost/render/SceneTokens.h"

#include <array>

namespace zelto {
namespace {

/// By the character. Large scenes hold a hundred million of them.
constexpr std::array<bool, 256> kIsWord = [] {
    std::array<bool, 256> isWord{};
    for (const char c : std::string_view("0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ_."))
        isWord[static_cast<unsigned char>(c)] = true;
    return isWord;
}();

bool IsWordCharacter(char c)
{
    return kIsWord[static_cast<unsigned char>(c)];
}

} // namespace

std::string_view SceneTokens::Next()
{
    while (m_at < m_text.size()) {
        const std::size_t start = m_at++;
        const char first = m_text[start];
        if (first == ' ' || first == '\n')
            continue;
        if (IsWordCharacter(first)) {
            while (m_at < m_text.size() && IsWordCharacter(m_text[m_at]))
                ++m_at;
        } else if (first == '"') {
            while (m_at < m_text.size() && m_text[m_at] != '"')
                m_at += m_text[m_at] == '\\' ? 2 : 1;
            ++m_at;
        } else if (first == '/' && Skip("/")) {
            m_at = m_text.find('\n', m_at);
            continue;
        } else if (first == '/' && Skip("*")) {
            SkipNestedComment();
            continue;
        } else if (first == '\t' || first == '\r') {
            continue;
        }
        return m_text.substr(start, m_at - start);
    }
    return {};
}

bool SceneTokens::Skip(std::string_view mark)
{
    const bool found = m_text.substr(m_at).starts_with(mark);
    m_at += found ? mark.size() : 0;
    return found;
}

void SceneTokens::SkipNestedComment()
{
    for (int depth = 1; depth > 0 && m_at < m_text.size();) {
        if (Skip("/*"))
            ++depth;
        else if (Skip("*/"))
            --depth;
        else
            ++m_at;
    }
}

bool IsSign(std::string_view token)
{
    return token.size() == 1 && !IsWordCharacter(token[0]);
}

bool IsString(std::string_view token)
{
    return token.size() >= 2 && token.front() == '"' && token.back() == '"';
}

} // namespace zelto
