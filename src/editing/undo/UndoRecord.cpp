#include "editing/undo/UndoRecord.h"

#include "foundation/text/QtText.h"
#include "model/BaseObject.h"

#include <QCoreApplication>

namespace zelto {

std::string UndoRecord::MenuText(const char* text, const BaseObject* object)
{
    QString name = object ? ToQString(object->GetName()) : QCoreApplication::translate("Undo", "Object");
    name.replace('&', "&&").replace('\t', ' ');
    return QCoreApplication::translate("Undo", text).replace("%1", name).toStdString() + "\tCtrl-Z";
}

} // namespace zelto
