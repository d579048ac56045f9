#pragma once

#include "foundation/UserInterface.h"

class QFileDialog;

namespace zelto::test {

class Dice;

/// Answers messages and file dialogs by chance. Every path that it gives lies below the home folder.
class WalkUser : public UserInterface {
public:
    WalkUser(Dice& dice, std::string home);

    MessageAnswer ShowMessage(MessageIcon icon, MessageButtons buttons, std::string_view text) override;
    std::optional<std::string> AskFile(std::string_view title, const FileSelectorType& kind, std::string_view startPath,
                                       FileFlags flags) override;
    /// For the file dialogs that the program opens by itself.
    void Answer(QFileDialog& dialog);

private:
    std::string PickFileToWrite(const std::string& extension);
    /// Mostly one that fits the filter; empty when there is none.
    std::string PickFileToRead(const std::string& filter);

    Dice& m_dice;
    std::string m_home;
};

} // namespace zelto::test
