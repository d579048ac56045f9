#include "editing/undo/UndoRecord.h"

#include "controls/commands/CommandMenu.h"
#include "model/BaseObject.h"

#include <QCoreApplication>

namespace zelto {

std::string UndoRecord::MenuText(const char* text, const BaseObject* object)
{
    return MenuText(text, object ? object->GetName() : QCoreApplication::translate("Undo", "Object").toStdString());
}

std::string UndoRecord::MenuText(const char* text, const std::string& name)
{
    return QCoreApplication::translate("Undo", text).replace("%1", MenuTextOfName(name)).toStdString() + "\tCtrl-Z";
}

} // namespace zelto
