#include "editing/undo/UndoRecord.h"

#include "foundation/text/QtText.h"
#include "model/BaseObject.h"

#include <QCoreApplication>

namespace zelto {

std::string UndoRecord::MenuText(const char* text, const BaseObject* object)
{
    return MenuText(text, object ? object->GetName() : QCoreApplication::translate("Undo", "Object").toStdString());
}

std::string UndoRecord::MenuText(const char* text, const std::string& name)
{
    const QString shown = ToQString(name).replace('&', "&&").replace('\t', ' ');
    return QCoreApplication::translate("Undo", text).replace("%1", shown).toStdString() + "\tCtrl-Z";
}

} // namespace zelto
