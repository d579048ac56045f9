#pragma once

#include "foundation/Progress.h"
#include "foundation/files/FilePrompt.h"

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace zelto {

class FileSelectorType;

enum class MessageIcon { None, Information, Question, Warning, Error };
enum class MessageButtons { Ok, OkCancel, YesNo, YesNoCancel, RetryCancel, AbortRetryIgnore };
enum class MessageAnswer { Ok, Cancel, Yes, No, Retry, Abort, Ignore };

/// What code without widgets may ask of the user. This class gives the answers for when there is no user.
class UserInterface {
public:
    virtual ~UserInterface() = default;

    /// Without a user: logs the text and answers No, else OK, else Cancel.
    virtual MessageAnswer ShowMessage(MessageIcon icon, MessageButtons buttons, std::string_view text);
    /// A message with nothing to decide.
    void Tell(std::string_view text, MessageIcon icon = MessageIcon::None)
    {
        ShowMessage(icon, MessageButtons::Ok, text);
    }
    /// The same under a caption of its own.
    void TellWithCaption(std::string_view caption, std::string_view text, MessageIcon icon)
    {
        m_caption = caption;
        Tell(text, icon);
        m_caption.clear();
    }

    /// The index of the chosen path. Without a user: the first.
    virtual std::optional<int> ChoosePath(std::string_view question, const std::vector<std::string>& paths);

    /// `flags` are `FileFlag`s; `SaveDialog` is among them when a file is to be written. Without a user: none.
    virtual std::optional<std::string> AskFile(std::string_view title, const FileSelectorType& kind,
                                               std::string_view startPath, FileFlags flags);

    virtual Progress& GetProgress() { return m_progress; }

protected:
    /// For `ShowMessage`; empty unless the message has its own.
    std::string TakeCaption() { return std::exchange(m_caption, {}); }

private:
    Progress m_progress;
    std::string m_caption;
};

} // namespace zelto
