#include "povray/export/IncludeName.h"

#include "foundation/files/Paths.h"
#include "foundation/files/PlainFile.h"
#include "foundation/files/PovIncludeFolder.h"
#include "foundation/text/QtText.h"
#include "povray/export/MaterialInclude.h"

#include <QDir>

#include <cstdio>

namespace zelto {
namespace {

/// True unless materials that may be protected have to stay under povray's name.
bool GiveUpName(const std::string& path, const std::string& ownPath)
{
    const QByteArray text = ReadWholeFile(path, kMostIncludeBytes);
    const std::string newPath = FileExists(ownPath) ? path + ".bak" : ownPath; // an older program may leave more
    return !IsMaterialInclude({text.data(), std::size_t(text.size())}) ||
           std::rename(path.c_str(), newPath.c_str()) == 0;
}

} // namespace

std::string ChooseIncludeName(const std::string& folder, std::string_view sceneName)
{
    std::string name = ToLowerDos(SetExtension(sceneName, "inc"));
    const std::string povrayFolder = FindPovIncludeFolder();
    if (povrayFolder.empty() || QDir(ToQString(povrayFolder)) == QDir(ToQString(folder)))
        return name;
    for (const QString& file : QDir(ToQString(povrayFolder)).entryList({"*.inc"}, QDir::Files)) {
        const std::string povrayName = file.toStdString();
        // No scene's own, as those are in lower case.
        const std::string ownName = file.chopped(4).toStdString() + "_Materials.inc";
        if (GiveUpName(folder + povrayName, folder + ownName) && name == povrayName)
            name = ownName;
    }
    return name;
}

} // namespace zelto
