#pragma once

#include <QIcon>

namespace zelto {

class CTreeItem;

/// "Name [description]", with whichever of the two the item's node has.
QString GetItemLabel(const CTreeItem& item);

/// The number of the item's symbol, 0 to 100.
int GetItemImage(const CTreeItem& item);
QIcon GetImageIcon(int image);
/// For materials and colors a ball of their color, else the item's symbol.
QIcon GetItemIcon(const CTreeItem& item);

} // namespace zelto
