#include "shell/tools/CustomTool.h"

#include "foundation/settings/RegistryKey.h"
#include "foundation/text/QtText.h"

#include <QFileInfo>
#include <QProcess>

namespace zelto {
namespace {

std::string KeyPathOf(const std::string& name)
{
    return RegistryKeyPath("Tools\\" + name);
}

} // namespace

void CustomTool::Load()
{
    RegistryKey key;
    key.Open(KeyPathOf(name));
    key.ReadString("Executable", executable);
    key.ReadString("Commandline", commandLine);
    key.ReadString("HomeDir", homeFolder);
    key.ReadBool("Is16BitApp", is16BitApp);
}

void CustomTool::Save() const
{
    RegistryKey key;
    key.Create(KeyPathOf(name));
    key.WriteString("Executable", executable);
    key.WriteString("CommandLine", commandLine);
    key.WriteString("HomeDir", homeFolder);
    key.WriteBool("Is16BitApp", is16BitApp);
}

bool CustomTool::CanRun() const
{
    const QFileInfo program(ToQString(executable));
    return program.isFile() && program.isExecutable() &&
           (homeFolder.empty() || QFileInfo(ToQString(homeFolder)).isDir());
}

bool CustomTool::Run() const
{
    return QProcess::startDetached(QFileInfo(ToQString(executable)).absoluteFilePath(),
                                   QProcess::splitCommand(ToQString(commandLine)), ToQString(homeFolder));
}

} // namespace zelto
