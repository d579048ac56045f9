#pragma once

#include "model/file/PluginSections.h"

#include <string>

namespace zelto {

/// What is wrong with a plugin that was found at the start.
struct PluginWarning {
    enum class Kind { Incompatible, UnknownInterface, DuplicateInterface };

    Kind kind;
    PluginTexts plugin;
    std::string reason{}; ///< Why it is incompatible.
    PluginTexts holder{}; ///< Of a duplicate: the plugin that had the interface first.
};

/// What the host has to tell the user about plugins. This class prints it on the console, for running without a
/// user; the shell derives the one with dialogs.
class PluginPrompts {
public:
    virtual ~PluginPrompts() = default;

    /// What the start is busy with.
    virtual void ShowStatus(const std::string& /*text*/) {}
    virtual void ShowWarning(const PluginWarning& warning);
    /// A file needs the plugin, which is not loaded.
    virtual void TellMissing(const PluginTexts& plugin);
    /// It wrote another amount of data than it announced.
    virtual void TellWrongAmountWritten(const PluginTexts& plugin);
    /// It read another amount than is stored. True reads on behind its data, false where it stopped.
    virtual bool AskToCorrectPosition(const PluginTexts& plugin);
};

} // namespace zelto
