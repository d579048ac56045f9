/*
 * Tells from Qt's active modal widget whether a dialog of the program is open. It counts when its
 * class belongs to this namespace or is one of three standard Qt dialogs, unless
 * `LetThreadsWorkBehind` has marked it.
 */
#include "plugins/OpenDialog.h"

#include <QApplication>
#include <QVariant>
#include <QWidget>

#include <string_view>
#include <typeinfo>

namespace zelto {

namespace {

constexpr char kLetsThreadsWork[] = "letsThreadsWork";

} // namespace

bool IsOurDialogOpen()
{
    const bool hasWindows = qobject_cast<QApplication*>(QCoreApplication::instance());
    const QWidget* dialog = hasWindows ? QApplication::activeModalWidget() : nullptr;
    // `typeid` gives the dynamic type here, and the Itanium ABI writes the length before each
    // name: a class `zelto::AboutBox` would read "N5zelto8AboutBoxE".
    return dialog && !dialog->property(kLetsThreadsWork).toBool() &&
           (std::string_view(typeid(*dialog).name()).starts_with("N5zelto") || dialog->inherits("QMessageBox") ||
            dialog->inherits("QFileDialog") || dialog->inherits("QColorDialog"));
}

void LetThreadsWorkBehind(QWidget& dialog)
{
    dialog.setProperty(kLetsThreadsWork, true);
}

} // namespace zelto
