#include "shell/help/Banner.h"

#include "controls/Icons.h"
#include "shell/Product.h"

#include <QPainter>

namespace zelto {
namespace {

constexpr QSize kSize(472, 206);
constexpr QRect kIconArea(28, 43, 120, 120);
constexpr QRect kNameArea(170, 40, 280, 52);
constexpr QRect kBuildArea(172, 92, 280, 20);
constexpr QRect kStatusArea(172, 131, 274, 20);
constexpr QRgb kTopColour = 0x2b3a55;
constexpr QRgb kBottomColour = 0x141b2a;
constexpr QRgb kSmallPrintColour = 0xb8c4da;

} // namespace

Banner::Banner(QWidget* parent) : QWidget(parent)
{
    setFixedSize(kSize);
}

void Banner::SetStatus(const QString& text)
{
    m_status = text;
    update();
}

void Banner::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    QLinearGradient sky(0, 0, 0, height());
    sky.setColorAt(0, kTopColour);
    sky.setColorAt(1, kBottomColour);
    painter.fillRect(rect(), sky);
    Icon("zelto").paint(&painter, kIconArea);

    QFont letters = font();
    letters.setPixelSize(44);
    letters.setBold(true);
    painter.setFont(letters);
    painter.setPen(Qt::white);
    painter.drawText(kNameArea, Qt::AlignVCenter, "Zelto");

    letters.setPixelSize(13);
    letters.setBold(false);
    painter.setFont(letters);
    painter.setPen(kSmallPrintColour);
    painter.drawText(kBuildArea, Qt::AlignVCenter, tr("Build %1").arg(kBuildNumber));
    painter.drawText(kStatusArea, Qt::AlignVCenter,
                     painter.fontMetrics().elidedText(m_status, Qt::ElideMiddle, kStatusArea.width()));
}

} // namespace zelto
