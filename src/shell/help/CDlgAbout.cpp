/*
 * Builds the About box as one banner that fills the dialog, with text, a link and two buttons
 * placed on it at fixed positions. All of these are children of the banner, which is a child of
 * the dialog, so Qt deletes them together. The help page is opened by a function from the caller,
 * so the dialog need not know how that is done.
 */
#include "shell/help/CDlgAbout.h"

#include "controls/widgets/CHyperLink.h"
#include "shell/help/Banner.h"
#include "shell/help/CDlgCredits.h"

#include <QPushButton>

namespace zelto {
namespace {

// Only used when the banner has no bitmap. The areas below are in banner coordinates and do not
// move with its size.
constexpr QSize kAboutSize(468, 281);
constexpr QRect kBuildArea(370, 76, 90, 20);
constexpr QRect kNoticeArea(171, 104, 291, 30);
constexpr QRect kLinkArea(15, 250, 250, 20);
constexpr QRect kCloseArea(321, 249, 45, 26);
constexpr QRect kCreditsArea(397, 249, 67, 26);
constexpr int kLinkPixels = 10;
constexpr QRgb kLinkColor = 0x8fc4ff;
constexpr QRgb kVisitedColor = 0xd0b4ff;

constexpr char kButtonStyle[] = R"(
    QPushButton { color: white; background: #31446a; border: 1px solid #5b74a3; border-radius: 4px; font-size: 12px; outline: none; }
    QPushButton:hover { background: #405888; }
    QPushButton:pressed { background: #243350; }
    QPushButton:focus { border-color: #ffb238; })";

QPushButton* AddButton(Banner& banner, const char* key, const QString& text, const QRect& place)
{
    auto* button = new QPushButton(text, &banner);
    button->setObjectName(key);
    button->setStyleSheet(kButtonStyle);
    button->setCursor(Qt::PointingHandCursor);
    button->setGeometry(place);
    return button;
}

void AddLink(Banner& banner, const QString& text, std::function<void()> open)
{
    auto* link = new CHyperLink(text, &banner);
    link->setObjectName("link");
    QFont letters = link->font();
    letters.setPixelSize(kLinkPixels);
    link->setFont(letters);
    link->setGeometry(kLinkArea);
    // Takes over the function, which the link keeps for later clicks.
    link->SetAction(std::move(open));
    link->SetLinkColours(kLinkColor, kVisitedColor);
    link->SetLinkCursor(Qt::PointingHandCursor);
}

} // namespace

CDlgAbout::CDlgAbout(std::function<void()> openHelp, QWidget* parent) : QDialog(parent)
{
    setWindowTitle(tr("About Zelto For Windows"));
    auto& banner = *new Banner("about", kAboutSize, this);
    // Follows the banner and not `kAboutSize`, since a loaded bitmap brings its own size.
    setFixedSize(banner.size());
    // The line comes back as a label, so the build number can be set flush right here.
    banner.AddBuildLine(kBuildArea)->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    banner.AddLine("notice", kNoticeArea, tr("A modeller for the POV-Ray ray tracer"));
    AddLink(banner, tr("Open the help page"), std::move(openHelp));

    QPushButton* close = AddButton(banner, "close", tr("Close"), kCloseArea);
    connect(close, &QPushButton::clicked, this, &QDialog::accept);
    // The credits open as a modal dialog on top of this one, which is still there when they close.
    connect(AddButton(banner, "credits", tr("Credits"), kCreditsArea), &QPushButton::clicked, this,
            [this] { CDlgCredits(this).exec(); });
    // Gives Close the focus, so that the space bar dismisses the box at once.
    close->setFocus();
}

} // namespace zelto
