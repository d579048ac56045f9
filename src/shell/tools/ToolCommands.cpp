#include "shell/tools/ToolCommands.h"

#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "foundation/settings/RegistryKey.h"
#include "foundation/text/QtText.h"

#include <QObject>

#include <algorithm>

namespace zelto {
namespace {

constexpr char ConverterWord[] = "Converter";
constexpr char ConverterKeyPath[] = "Converter";

/// The model converter that has left its folder in the settings.
std::optional<CustomTool> FindConverter()
{
    RegistryKey key;
    if (!key.Open(RegistryKeyPath(ConverterKeyPath)))
        return std::nullopt;
    std::string home;
    if (!key.ReadString("Home_Dir", home) && key.ReadString("Plugin_Path", home)) {
        if (const std::size_t plugins = std::min(home.find("/plugin/"), home.find("\\plugin\\")); plugins > 0)
            home = home.substr(0, plugins);
    }
    home = AddBackslash(home);
    return CustomTool{
        .name = std::string(ConverterWord) + " Converter", .executable = home + ConverterWord, .homeFolder = home};
}

} // namespace

ToolCommands::ToolCommands(UserInterface& user) : m_user(user)
{
    RegistryKey key;
    key.Open(RegistryKeyPath("Tools"));
    for (std::string name; key.EnumKey(name);)
        m_tools.emplace_back(CustomTool{name}).Load();

    const auto runsConverter = [](const CustomTool& tool) {
        return tool.executable.find(ConverterWord) != std::string::npos;
    };
    if (const auto converter = std::ranges::any_of(m_tools, runsConverter) ? std::nullopt : FindConverter()) {
        converter->Save();
        m_tools.push_back(*converter);
    }
}

const CustomTool* ToolCommands::Find(CommandId id) const
{
    const int index = id - CommandId::FirstCustomTool;
    return index >= 0 && index < kMostTools && index < std::ssize(m_tools) ? &m_tools[index] : nullptr;
}

std::optional<CommandState> ToolCommands::Query(CommandId id) const
{
    const CustomTool* tool = Find(id);
    if (!tool)
        return std::nullopt;
    return CommandState{.enabled = tool->CanRun(), .text = ToQString(tool->name)};
}

bool ToolCommands::Execute(CommandId id)
{
    const CustomTool* tool = Find(id);
    if (tool && !tool->Run())
        m_user.Tell(QObject::tr("Cannot start the executable.").toStdString(), MessageIcon::Error);
    return tool != nullptr;
}

} // namespace zelto
