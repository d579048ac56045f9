/*
 * Reports errors where the user can see them, without waiting on a box that nobody could close.
 */
#include "extension/menu/ShowError.h"

#include "extension/relay/Library.h"

#include <QApplication>
#include <QMessageBox>

#include <cstdio>

namespace zelto {

void ShowError(const std::string& text)
{
    if (HasWindows() && QApplication::platformName() != "offscreen") // where nobody could close a box
        QMessageBox::critical(nullptr, kExtensionName, QString::fromStdString(text));
    else
        std::fprintf(stderr, "%s: %s\n", kExtensionName, text.c_str());
}

bool HasWindows()
{
    // Null both without any application object and with one that has no widgets.
    return qobject_cast<QApplication*>(QCoreApplication::instance()) != nullptr;
}

} // namespace zelto
