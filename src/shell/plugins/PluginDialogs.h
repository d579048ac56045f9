#pragma once

#include "plugins/PluginPrompts.h"
#include "shell/notices/PluginCredits.h"

#include <functional>

class QWidget;

namespace zelto {

PluginCredits ToCredits(const PluginTexts& plugin);

/// Tells the user about plugins in dialogs, and on the splash window while there is one.
class PluginDialogs : public PluginPrompts {
public:
    struct Splash {
        std::function<void(const QString&)> showStatus{};
        std::function<void()> close{};
    };

    PluginDialogs() = default;
    explicit PluginDialogs(Splash splash) : m_splash(std::move(splash)) {}

    void ShowStatus(const std::string& text) override;
    void ShowWarning(const PluginWarning& warning) override;
    void TellMissing(const PluginTexts& plugin) override;
    void TellWrongAmountWritten(const PluginTexts& plugin) override;
    bool AskToCorrectPosition(const PluginTexts& plugin) override;

private:
    /// Closes the splash window, which would cover the dialog, and answers the dialog's parent.
    QWidget* MakeRoom() const;

    Splash m_splash;
};

} // namespace zelto
