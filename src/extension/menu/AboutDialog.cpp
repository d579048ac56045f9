/*
 * Lays out the About box in a grid and places it over its owner. The logo is painted by code, so
 * it needs no image file. The constructor reads the shared counters once, and an open box does not
 * follow later changes.
 */
#include "extension/menu/AboutDialog.h"

#include "extension/relay/Library.h"
#include "foundation/WindowPlacement.h"

#include <QDialogButtonBox>
#include <QGridLayout>
#include <QLabel>
#include <QPainter>
#include <QScreen>

namespace zelto {
namespace {

QString ConnectionStatus(const ZeltoCtrlShared& shared)
{
    // Zelto is tested first, so it is the one named when both counts are zero.
    const QString text = shared.ZeltoCount == 0 ? QDialog::tr("Zelto is not running. (%1)")
                         : shared.PovCount == 0 ? QDialog::tr("POV-Ray is not running. (%1)")
                                                : QDialog::tr("POV-Ray and Zelto are connected. (%1)");
    return text.arg(shared.AttachCount.load());
}

QPixmap DrawLogo(QFont font, qreal pixelRatio)
{
    const QRect plate(0, 0, 100, 35);
    // The plate is measured in logical units and the pixmap in device pixels. At a ratio of 2 it
    // has 200 by 70 pixels, while painting still uses 100 by 35.
    QPixmap logo(plate.size() * pixelRatio);
    logo.setDevicePixelRatio(pixelRatio);
    // A new pixmap holds undefined pixels, which would show at the rounded corners.
    logo.fill(Qt::transparent);

    QPainter painter(&logo);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(0x25, 0x32, 0x46));
    painter.drawRoundedRect(plate, 6, 6);

    // The bright centre lies above and left of the ball's own, (19, 17.5). The ball's far edge is
    // about 17 away, just beyond the radius, where the last colour simply continues.
    QRadialGradient shading(QPointF(15, 13), 16);
    shading.setColorAt(0, QColor(0xFF, 0xE6, 0xA8));
    shading.setColorAt(1, QColor(0xD9, 0x6F, 0x10));
    painter.setBrush(shading);
    painter.drawEllipse(QPointF(19, 17.5), 11, 11);

    font.setPixelSize(19);
    font.setBold(true);
    painter.setFont(font);
    painter.setPen(Qt::white);
    // The ball ends at x = 30, so the text's area starts at 32.
    painter.drawText(plate.adjusted(32, 0, -2, 0), Qt::AlignCenter, "Zelto");
    return logo;
}

} // namespace

AboutDialog::AboutDialog(const ZeltoCtrlShared& shared, QWidget* owner) : QDialog(owner)
{
    setWindowTitle(tr("About Zelto Communications DLL"));

    auto* logo = new QLabel;
    logo->setPixmap(DrawLogo(font(), devicePixelRatio()));

    auto* heading = new QLabel(kExtensionName);
    QFont headingFont = font();
    headingFont.setPixelSize(16);
    headingFont.setWeight(QFont::DemiBold);
    headingFont.setUnderline(true);
    heading->setFont(headingFont);

    auto* status = new QLabel(ConnectionStatus(shared));
    status->setObjectName("status");

    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok);
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);

    auto* grid = new QGridLayout(this);
    grid->setHorizontalSpacing(20);
    grid->setVerticalSpacing(12);
    grid->addWidget(logo, 0, 0);
    grid->addWidget(new QLabel("V1.3"), 1, 0, Qt::AlignHCenter | Qt::AlignTop);
    grid->addWidget(heading, 0, 1);
    grid->addWidget(
        new QLabel(tr("This GUI Extension is used by Zelto For Windows\nto communicate with POV-Ray for Windows.")), 1,
        1);
    grid->addWidget(status, 2, 1);
    grid->addWidget(new QLabel(tr("Made by %1\n%2").arg(kAuthor, kWebPage)), 3, 1);
    grid->addWidget(buttons, 4, 0, 1, 2);

    const QRect desktop = screen()->availableGeometry();
    // Clamping comes last, since centring over an owner near the screen's edge could put part of
    // the box outside.
    setGeometry(ClampWindowToScreen(desktop, CenterWindowOver(owner ? owner->geometry() : desktop, {{}, sizeHint()})));
}

} // namespace zelto
