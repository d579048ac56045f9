#include "foundation/UserInterface.h"

#include "foundation/log/Log.h"

namespace zelto {

MessageAnswer UserInterface::ShowMessage(MessageIcon, MessageButtons buttons, std::string_view text)
{
    ErrorLog("{}", text);
    fmt::print(stderr, "{}\n", text);
    switch (buttons) {
    case MessageButtons::YesNo:
    case MessageButtons::YesNoCancel: return MessageAnswer::No;
    case MessageButtons::Ok:
    case MessageButtons::OkCancel: return MessageAnswer::Ok;
    default: return MessageAnswer::Cancel;
    }
}

std::optional<int> UserInterface::ChoosePath(std::string_view, const std::vector<std::string>& paths)
{
    return paths.empty() ? std::nullopt : std::optional(0);
}

std::optional<std::string> UserInterface::AskFile(std::string_view, const FileSelectorType&, std::string_view,
                                                  FileFlags)
{
    return std::nullopt;
}

} // namespace zelto
