#pragma once

#include <string_view>

namespace zelto {

/// Hands out the words, numbers, strings and signs of a scene, passing over blanks and comments.
class SceneTokens {
public:
    explicit SceneTokens(std::string_view text) : m_text(text) {}

    /// A string comes with its quotes, a sign alone. Empty at the end.
    std::string_view Next();

private:
    bool Skip(std::string_view mark);
    void SkipNestedComment();

    std::string_view m_text;
    std::size_t m_at = 0;
};

bool IsSign(std::string_view token);
bool IsString(std::string_view token);

} // namespace zelto
