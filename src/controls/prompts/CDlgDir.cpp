#include "controls/prompts/CDlgDir.h"

namespace zelto {

CDlgDir::CDlgDir(const QString& title, const QString& startFolder, QWidget* parent)
    : QFileDialog(parent, title, QDir::cleanPath(startFolder))
{
    setFileMode(Directory);
    setOption(ShowDirsOnly);
}

QString CDlgDir::Ask()
{
    const QString folder = exec() == Accepted ? selectedFiles().value(0) : QString();
    return folder.isEmpty() || folder.endsWith(u'/') ? folder : folder + u'/';
}

} // namespace zelto
