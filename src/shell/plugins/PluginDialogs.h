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
    explicit PluginDialogs(std::function<void(const QString&)> showStatus = {}) : m_showStatus(std::move(showStatus)) {}

    void ShowStatus(const std::string& text) override;
    void ShowWarning(const PluginWarning& warning) override;
    void TellMissing(const PluginTexts& plugin) override;
    void TellWrongAmountWritten(const PluginTexts& plugin) override;
    bool AskToCorrectPosition(const PluginTexts& plugin) override;

private:
    std::function<void(const QString&)> m_showStatus;
};

} // namespace zelto
