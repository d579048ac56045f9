/*
 * Paints a picture with the icon and the program's name on it, and lets its owner lay text lines
 * over it as child labels. The picture is loaded once in the constructor and fixes the size of the
 * widget; if it is missing, a plain area takes its place.
 */
#include "shell/help/Banner.h"

#include "controls/DeviceDIB.h"
#include "controls/Icons.h"
#include "controls/widgets/ElidedLabel.h"
#include "foundation/Product.h"
#include "foundation/log/Log.h"
#include "imaging/dib/CDIBPalette.h"

#include <QPainter>

namespace zelto {
namespace {

constexpr QRect kIconArea(28, 43, 120, 120);
constexpr QRect kNameArea(170, 40, 280, 52);
constexpr int kNamePixels = 44;
constexpr int kSmallPrintPixels = 13;
// A `QColor` made from a `QRgb` ignores the alpha byte, so these values are opaque without one.
constexpr QRgb kPlainColor = 0x1d2636;
constexpr QRgb kSmallPrintColor = 0xc9d4e8;

std::optional<CDIB> LoadPicture(std::string_view name)
{
    CDIB picture;
    if (!picture.LoadResource(name)) {
        ErrorLog("Failed to load DIB file\n");
        return std::nullopt;
    }
    // A failed palette is only logged and the picture is still used, whereas a failed load above
    // leaves none.
    if (CDIBPalette palette; !palette.Create(picture) || !picture.RemapToPalette(&palette))
        ErrorLog("Failed to create palette from dib file\n");
    return picture;
}

} // namespace

Banner::Banner(std::string_view picture, QSize size, QWidget* parent) : QWidget(parent), m_picture(LoadPicture(picture))
{
    setFixedSize(m_picture ? QSize(m_picture->GetWidth(), m_picture->GetHeight()) : size);
    QFont smallPrint = font();
    // Set on the widget itself, so that the labels added later inherit the small print.
    smallPrint.setPixelSize(kSmallPrintPixels);
    setFont(smallPrint);
}

QLabel* Banner::AddLine(const QString& key, const QRect& place, const QString& text)
{
    // The banner owns the label as its Qt parent; callers may adjust the returned pointer but must
    // not delete it.
    QLabel* line = new ElidedLabel(this);
    line->setObjectName(key);
    line->setPalette(QPalette(kSmallPrintColor, kPlainColor, {}, {}, {}, kSmallPrintColor, kPlainColor));
    line->setGeometry(place);
    line->setText(text);
    return line;
}

QLabel* Banner::AddBuildLine(const QRect& place)
{
    return AddLine("build", place, tr("Build %1").arg(kBuildNumber));
}

void Banner::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    // The background has to come first, or it would cover the icon and the name.
    if (m_picture)
        Draw(*m_picture, painter, {});
    else
        painter.fillRect(rect(), kPlainColor);
    Icon("zelto").paint(&painter, kIconArea);

    // Enlarges a copy of the font, which leaves the small print of the labels as it is.
    QFont letters = font();
    letters.setPixelSize(kNamePixels);
    letters.setBold(true);
    painter.setFont(letters);
    painter.setPen(Qt::white);
    painter.drawText(kNameArea, Qt::AlignVCenter, "Zelto");
}

} // namespace zelto
