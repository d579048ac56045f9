#pragma once

#include <QIcon>

namespace zelto {

class CTreeItem;

/// "Name [description]", with whichever of the two the item's node has.
QString GetItemLabel(const CTreeItem& item);

/// For materials and colours a ball of their colour, else the symbol of the node's kind.
QIcon GetItemImage(const CTreeItem& item);

} // namespace zelto
