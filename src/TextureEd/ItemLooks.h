#pragma once

#include <QIcon>

namespace zelto {

class CTreeItem;
struct RgbftColor;

/// Red, green and blue, cut to what a screen shows.
QColor GetScreenColor(const RgbftColor& color);

/// "Name [description]", with whichever of the two the item's node has.
QString GetItemLabel(const CTreeItem& item);

/// For materials and colours a ball of their colour, else the symbol of the node's kind.
QIcon GetItemImage(const CTreeItem& item);

} // namespace zelto
