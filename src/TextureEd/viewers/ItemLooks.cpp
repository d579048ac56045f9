/*
 * Makes the text and the picture for an item's row. `GetItemIcon` draws a ball for an item that
 * has a color to show, with a small badge in the corner for special kinds of color, and otherwise
 * falls back on the numbered symbols. A ball is painted when it is shown, but from a copy of the
 * color, so a changed color needs a new icon.
 */
#include "TextureEd/viewers/ItemLooks.h"

#include "TextureEd/viewers/PaintedIcon.h"
#include "controls/color/Swatch.h"
#include "foundation/text/QtText.h"
#include "materials/PlainMaterial.h"
#include "materials/nodes/surface/tdSolidColor.h"

#include <QPainter>

#include <algorithm>

namespace zelto {

namespace {

float Unit(double value)
{
    return value > 0 ? float(std::min(value, 1.0)) : 0;
}

void PaintBall(QPainter& painter, const QRect& place, const RgbftColor& color)
{
    constexpr int kSize = 64;
    constexpr float kClearestBall = 0.35F;
    QColor body = SwatchColor(color);
    // Filter and transmit add up and are limited to 0..1: a sum of 0.5 gives 1 - 0.65 * 0.5 =
    // 0.675, and 1 or more gives 0.35, so a fully clear ball can still be seen.
    body.setAlphaF(1 - (1 - kClearestBall) * Unit(color.filter + color.transmit));
    QRadialGradient shading(kSize * 0.36, kSize * 0.32, kSize * 0.68);
    shading.setStops({{0, Qt::white}, {0.22, body}, {0.6, body}, {1, body.darker(190)}});

    painter.save();
    painter.translate(place.topLeft());
    painter.scale(place.width() / double(kSize), place.height() / double(kSize));
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(QColor(70, 70, 70, 160), 2));
    painter.setBrush(shading);
    painter.drawEllipse(3, 3, kSize - 6, kSize - 6);
    painter.restore();
}

QIcon MakeBall(const RgbftColor& color, const QIcon& badge)
{
    return MakePaintedIcon([color, badge](QPainter& painter, const QRect& place, QIcon::Mode mode) {
        constexpr double kBadgeShare = 0.65;
        constexpr double kDisabledOpacity = 0.4;
        if (mode == QIcon::Disabled)
            painter.setOpacity(kDisabledOpacity);
        PaintBall(painter, place, color);
        QRect corner({}, place.size() * kBadgeShare);
        corner.moveBottomRight(place.bottomRight());
        badge.paint(&painter, corner);
    });
}

/// The symbol of a color that has a special use.
QIcon GetBadge(const CTreeItem& item)
{
    using enum NodeKind;
    constexpr NodeKind kSpecial[] = {AmbientColor, ReflectionColor, AbsorptionColor, EmissionColor, ScatteringColor};
    // An ordinary color gets a null icon, which paints nothing.
    return std::ranges::count(kSpecial, item.GetKind()) ? GetImageIcon(GetItemImage(item)) : QIcon();
}

} // namespace

QString GetItemLabel(const CTreeItem& item)
{
    const QString name = ToQString(GetItemNode(item).GetLabel()).trimmed();
    // A map entry named "a" reads just "a"; an item without a name keeps the brackets, even around
    // nothing.
    const QString description =
        item.GetKind() == NodeKind::MapEntry ? QString() : ToQString(GetItemNode(item).GetDescription());
    if (name.isEmpty())
        return "[" + description + "]";
    return description.isEmpty() ? name : name + " [" + description + "]";
}

QIcon GetItemIcon(const CTreeItem& item)
{
    std::optional<RgbftColor> color;
    if (const auto* node = dynamic_cast<const tdSolidColor*>(&item.GetData()))
        color = node->color;
    else if (item.GetKind() == NodeKind::Material)
        color = GetDisplayColor(item);
    // An item with two or more parents gets no ball, so that `GetItemImage` can give it the shared
    // symbol.
    return color && item.GetParentCount() < 2 ? MakeBall(*color, GetBadge(item)) : GetImageIcon(GetItemImage(item));
}

} // namespace zelto
