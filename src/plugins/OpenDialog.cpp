#include "plugins/OpenDialog.h"

#include <QApplication>
#include <QWidget>

#include <string_view>
#include <typeinfo>

namespace zelto {

bool IsOurDialogOpen()
{
    const bool hasWindows = qobject_cast<QApplication*>(QCoreApplication::instance());
    const QWidget* dialog = hasWindows ? QApplication::activeModalWidget() : nullptr;
    return dialog &&
           (std::string_view(typeid(*dialog).name()).starts_with("N5zelto") || dialog->inherits("QMessageBox") ||
            dialog->inherits("QFileDialog") || dialog->inherits("QColorDialog"));
}

} // namespace zelto
