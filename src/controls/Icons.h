#pragma once

#include <QIcon>
#include <string_view>

namespace zelto {

/// The icon assets/icons/<name>.svg, sharp at every size; a null icon when there is none.
/// What the file draws in "currentColor" follows the palette's text color, so one file serves light and dark themes.
QIcon Icon(std::string_view name);

/// Paints an icon with the painter's pen color as "currentColor", for grounds that do not follow the palette.
void PaintIcon(QPainter& painter, const QIcon& icon, const QRect& place);

} // namespace zelto
