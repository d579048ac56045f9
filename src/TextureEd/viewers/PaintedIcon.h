#pragma once

#include <QIcon>

#include <functional>

namespace zelto {

using IconPainter = std::function<void(QPainter& painter, const QRect& place, QIcon::Mode mode)>;

/// An icon that costs nothing until it is shown: of the thousands in a tree, few ever are.
QIcon MakePaintedIcon(IconPainter paint);

} // namespace zelto
