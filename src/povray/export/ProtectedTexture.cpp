#include "povray/export/ProtectedTexture.h"

#include <QRegularExpression>
#include <fmt/format.h>

namespace zelto {

namespace {

/// The text with blanks in the place of its comments and strings, whose braces don't count.
QString BareCodeOf(std::string_view text)
{
    static const QRegularExpression noCode(R"(//[^\n]*|"(?:\\.|[^"\\])*+"|(/\*(?:(?1)|[^*]|\*(?!/))*+\*/))");
    const QString whole = QString::fromLatin1(text.data(), std::ssize(text));
    QString code = whole;
    for (const QRegularExpressionMatch& match : noCode.globalMatch(whole))
        code.replace(match.capturedStart(), match.capturedLength(), QString(match.capturedLength(), ' '));
    return code;
}

} // namespace

std::optional<std::string> DeclareTextureOf(std::string_view text, std::string_view material, std::string_view texture)
{
    static const QString blockPattern = R"((?<block>\{(?:[^{}]++|(?&block))*+\}))";
    static const QRegularExpression parts(R"(\b(?<keyword>texture|interior|interior_texture)\s*)" + blockPattern);
    const QRegularExpression declaration(R"(#\s*declare\s+)" +
                                         QString::fromLatin1(material.data(), std::ssize(material)) +
                                         R"(\s*=\s*material\s*)" + blockPattern);
    const QString code = BareCodeOf(text);
    const QRegularExpressionMatch found = declaration.match(code);
    if (!found.hasMatch())
        return std::nullopt;

    const qsizetype end = found.capturedEnd("block") - 1;
    qsizetype at = found.capturedStart("block") + 1;
    std::string layers, transformations;
    for (const QRegularExpressionMatch& part : parts.globalMatch(code.left(end), at)) {
        // What stands before the first layer does not move it.
        if (!layers.empty())
            transformations += text.substr(at, part.capturedStart() - at);
        if (part.captured("keyword") == "texture")
            layers += fmt::format("{}\n", text.substr(part.capturedStart(), part.capturedLength()));
        at = part.capturedEnd();
    }
    if (layers.empty())
        return std::nullopt;
    transformations += text.substr(at, end - at);
    return fmt::format("#declare {0} = {1}#declare {0} = texture {{\n  {0}\n{2}\n}}\n", texture, layers,
                       transformations);
}

} // namespace zelto
