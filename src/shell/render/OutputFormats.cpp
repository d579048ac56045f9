#include "shell/render/OutputFormats.h"

#include "foundation/files/Stream.h"
#include "foundation/text/Text.h"

namespace zelto {
namespace {

constexpr char kBuiltInList[] = "|TGA;T|TGA (RLE);C|PNG;N|BMP (POVWin);S|PPM;P|";
constexpr std::size_t kLongestList = 511;
constexpr std::size_t kLongestCode = 31;

std::string ReadList(const std::string& programIniFile)
{
    Stream ini;
    if (!ini.Open(programIniFile, StreamMode::Read) || !ini.FindSection("Settings") || !ini.ReadLine(true))
        return kBuiltInList;
    const std::string line = Trim(ini.GetLine());
    if (!EqualNoCase(GetToken(1, line, " \t").value_or(""), "POVFileFormats"))
        return kBuiltInList;
    const std::size_t start = line.find('|');
    return start == std::string::npos ? line : line.substr(start);
}

} // namespace

std::vector<OutputFormatEntry> ReadOutputFormats(const std::string& programIniFile)
{
    std::vector<OutputFormatEntry> formats;
    for (const std::string& piece : Split(FirstCharacters(ReadList(programIniFile), kLongestList), "|")) {
        if (const std::size_t cut = piece.find(';'); cut != std::string::npos)
            formats.push_back({piece.substr(0, cut), FirstCharacters(piece.substr(cut + 1), kLongestCode)});
    }
    return formats;
}

} // namespace zelto
