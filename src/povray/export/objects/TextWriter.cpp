#include "povray/export/objects/TextWriter.h"

#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "model/objects/TrueType.h"
#include "model/text/TtfLayoutText.h"
#include "povray/export/ExportRun.h"

#include <QString>

namespace zelto {

namespace {

/// The most that POV-Ray reads between two quotes.
constexpr size_t kMaxLiteralBytes = 255;

std::optional<int> CodeOf(char16_t character, bool remap, CharacterMapping mapping)
{
    std::optional<int> code;
    if (character < u' ' || (!remap && character > 127))
        code = character;
    for (const auto& [from, to] : mapping) {
        if (remap && from == character)
            code = to & 0xff;
    }
    return code;
}

std::string Escaped(char16_t character)
{
    return (character == u'"' || character == u'\\' ? "\\" : "") + QString(QChar(character)).toStdString();
}

} // namespace

std::string MakePovTextString(const std::string& text, bool remap, CharacterMapping mapping)
{
    std::string parts, run;
    const auto addPart = [&](const std::string& part) { parts += (parts.empty() ? "" : ",") + part; };
    for (const char16_t character : ToSettableCharacters(text)) {
        if (const std::optional<int> code = CodeOf(character, remap, mapping)) {
            addPart(run.empty() ? fmt::format("chr({})", *code) : fmt::format("\"{}\", chr({})", run, *code));
            run.clear();
            continue;
        }
        const std::string escaped = Escaped(character);
        if (run.size() + escaped.size() > kMaxLiteralBytes) {
            addPart(fmt::format("\"{}\"", run));
            run.clear();
        }
        run += escaped;
    }
    if (parts.empty())
        return fmt::format("\"{}\"", run);
    return run.empty() ? fmt::format("concat({})", parts) : fmt::format("concat({}, \"{}\" )", parts, run);
}

bool HasUnusableFont(const TrueType& text)
{
    return text.GetFontState() == TrueType::FontState::Unnamed ||
           text.GetFontState() == TrueType::FontState::Unreadable;
}

void OpenText(ExportRun& run, const TrueType& text)
{
    PovText& out = run.out;
    const CharacterMapping mapping = run.document.GetContext().state.TrueTypeCharMapping;
    out.PovPrintf("text {{   // {}\n", ExportRun::LabelOf(text));
    out.Indent();
    out.PovPrintf("ttf  ");
    out.PovPrintf("{},\n", PovFileName(run.files.Resolve(FileKind::TrueTypeFont, text.GetFontFile())));
    out.PovPrintf("{},\n", MakePovTextString(text.GetText(), text.GetRemap(), mapping));
    out.PovPrintf("{},  // Depth\n", PovNumber(std::abs(text.GetDepth())));
    out.PovPrintf("<{},", PovNumber(text.GetOffset().x));
    out.PovPrintf(" {}, 0.0> // Offset\n", PovNumber(text.GetOffset().y));
    // POV-Ray makes two loose outlines of a negative depth.
    if (text.GetDepth() < 0.0)
        out.PovPrintf("translate {}*z\n", PovNumber(text.GetDepth()));
}

} // namespace zelto
