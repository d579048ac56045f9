#pragma once

#include "foundation/UserInterface.h"

#include <string>
#include <vector>

namespace zelto::test {

/// Keeps the messages that a user would have seen, and answers as if there were none.
class RecordingUser : public UserInterface {
public:
    MessageAnswer ShowMessage(MessageIcon, MessageButtons buttons, std::string_view text) override
    {
        messages.emplace_back(text);
        const bool asks = buttons == MessageButtons::YesNo || buttons == MessageButtons::YesNoCancel;
        return asks ? answer : MessageAnswer::Ok;
    }
    std::optional<std::string> AskFile(std::string_view, const FileSelectorType&, std::string_view, FileFlags) override
    {
        return chosenFile;
    }

    std::vector<std::string> messages;
    std::optional<std::string> chosenFile;
    MessageAnswer answer = MessageAnswer::No; ///< To a question for yes or no.
};

} // namespace zelto::test
