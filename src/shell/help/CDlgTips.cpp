/*
 * Shows one tip at a time on a card and keeps the place in the registry between runs. The
 * constructor builds the widgets, lets OpenTips set up the reader and then shows a first tip; the
 * button for the next tip takes further ones from the same reader. When the dialog ends, done
 * stores the check box and the position, from which the next dialog goes on.
 */
#include "shell/help/CDlgTips.h"

#include "controls/Icons.h"
#include "controls/widgets/DialogButtons.h"
#include "foundation/files/HomeFolder.h"
#include "foundation/settings/RegistryKey.h"
#include "foundation/text/QtText.h"

#include <QCheckBox>
#include <QDateTime>
#include <QFileInfo>
#include <QGridLayout>
#include <QLabel>
#include <QPushButton>

namespace zelto {
namespace {

constexpr char kSubKey[] = "Tips";
constexpr char kAtStartup[] = "StartUp";
constexpr char kPosition[] = "FilePos";
constexpr char kFileTime[] = "TimeStamp";
constexpr QSize kBulbSize(48, 48);
constexpr QSize kCardSize(500, 190);
constexpr int kCardMargin = 16;

} // namespace

CDlgTips::CDlgTips(const std::string& homeFolder, QWidget* parent)
    : QDialog(parent), m_heading(new QLabel), m_text(new QLabel),
      m_atStartup(new QCheckBox(tr("&Show Tips on StartUp")))
{
    setWindowTitle(tr("Tip of the Day"));

    auto* bulb = new QLabel;
    bulb->setPixmap(Icon("tip").pixmap(kBulbSize, devicePixelRatioF()));
    QFont large = font();
    large.setBold(true);
    // A font of 10 points gives a heading of 13.
    large.setPointSizeF(large.pointSizeF() * 1.3);
    m_heading->setObjectName("heading");
    m_heading->setFont(large);
    // Plain text keeps an angle bracket or an ampersand in a tip from being read as markup.
    m_heading->setTextFormat(Qt::PlainText);
    m_text->setTextFormat(Qt::PlainText);
    m_text->setWordWrap(true);
    m_text->setAlignment(Qt::AlignTop);

    auto* card = new QFrame;
    card->setFrameShape(QFrame::StyledPanel);
    card->setBackgroundRole(QPalette::Base);
    card->setAutoFillBackground(true);
    card->setMinimumSize(kCardSize);
    auto* cardLayout = new QGridLayout(card);
    cardLayout->setContentsMargins(kCardMargin, kCardMargin, kCardMargin, kCardMargin);
    cardLayout->setHorizontalSpacing(kCardMargin);
    // The picture spans both rows, so the heading and the text stand beside it.
    cardLayout->addWidget(bulb, 0, 0, 2, 1, Qt::AlignTop);
    cardLayout->addWidget(m_heading, 0, 1);
    cardLayout->addWidget(m_text, 1, 1);
    cardLayout->setColumnStretch(1, 1);
    cardLayout->setRowStretch(1, 1);

    auto* buttons = new DialogButtons;
    QPushButton* next = buttons->addButton(tr("&Next Tip"), QDialogButtonBox::ActionRole);
    QPushButton* close = buttons->addButton(tr("&Close"), QDialogButtonBox::AcceptRole);
    connect(next, &QPushButton::clicked, this, &CDlgTips::ShowNextTip);
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);

    auto* layout = new QGridLayout(this);
    layout->addWidget(card, 0, 0, 1, 2);
    layout->addWidget(m_atStartup, 1, 0);
    layout->addWidget(buttons, 1, 1);
    close->setDefault(true);
    close->setFocus();

    m_atStartup->setChecked(IsShownAtStartup());
    // Has to come before the next two lines, which depend on m_tips. Without a file it stays
    // empty: the button is disabled and the card shows a message instead of a tip.
    OpenTips(ToQString(homeFolder + home::kTips));
    next->setEnabled(m_tips.has_value());
    ShowNextTip();
}

// True unless the registry puts another value into `shown`.
bool CDlgTips::IsShownAtStartup()
{
    bool shown = true;
    RegistryKey key;
    key.Open(RegistryKeyPath(kSubKey));
    key.ReadBool(kAtStartup, shown);
    return shown;
}

// The time of the file is left as it is. Whether or not the file has changed since, reading then
// begins at byte 0.
void CDlgTips::StartOver()
{
    RegistryKey key;
    key.Create(RegistryKeyPath(kSubKey));
    key.WriteDword(kPosition, 0);
    key.WriteBool(kAtStartup, true);
}

void CDlgTips::OpenTips(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return;

    // Taken in UTC, so that a move to another time zone does not make the file look changed.
    const std::string fileTime = QFileInfo(file).lastModified().toUTC().toString().toStdString();
    std::string knownTime;
    int position = 0;
    RegistryKey key;
    key.Create(RegistryKeyPath(kSubKey));
    // The position is a byte offset and means nothing in an edited file. It is read only when the
    // stored time equals that of the file; otherwise it stays 0.
    if (key.ReadString(kFileTime, knownTime) && knownTime == fileTime)
        key.ReadDword(kPosition, position);
    key.WriteString(kFileTime, fileTime);
    m_tips.emplace(file.readAll(), position);
}

void CDlgTips::ShowNextTip()
{
    const Tip tip = m_tips ? m_tips->Next() : Tip{{}, tr("Tips file does not exist in the prescribed directory")};
    m_heading->setText(tip.heading.isEmpty() ? tr("Did you know...") : tip.heading);
    m_text->setText(tip.text);
}

// Accepting, rejecting and closing the window all end here, so the state is saved whichever way
// the user leaves. Without a tips file the stored position is not touched.
void CDlgTips::done(int result)
{
    RegistryKey key;
    key.Create(RegistryKeyPath(kSubKey));
    key.WriteBool(kAtStartup, m_atStartup->isChecked());
    if (m_tips)
        key.WriteDword(kPosition, static_cast<int>(m_tips->GetPosition()));
    QDialog::done(result);
}

} // namespace zelto
