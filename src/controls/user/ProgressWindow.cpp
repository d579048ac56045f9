/*
 * Shows how far a long operation has got and passes on the user's wish to stop it. SetProgress
 * keeps the bar and the title in step, while reject, reached by the button, Escape or the close
 * box, reports the wish but leaves the window open. The position is read from the registry on
 * construction and written back on destruction.
 */
#include "controls/user/ProgressWindow.h"

#include "controls/widgets/ElidedLabel.h"
#include "foundation/settings/RegistryKey.h"

#include <QGridLayout>
#include <QGuiApplication>
#include <QProgressBar>
#include <QPushButton>

#include <algorithm>

namespace zelto {

namespace {

constexpr int kTextWidth = 390;
constexpr std::string_view kSettingsKey = "Settings";

} // namespace

ProgressWindow::ProgressWindow(const QString& title, QWidget* parent)
    : QDialog(parent), m_title(title), m_text(new ElidedLabel), m_bar(new QProgressBar),
      m_cancel(new QPushButton(tr("Cancel")))
{
    setModal(true);
    setCursor(Qt::BusyCursor);
    m_text->setFixedWidth(kTextWidth);
    m_bar->setTextVisible(false);
    connect(m_cancel, &QPushButton::clicked, this, &QDialog::reject);

    auto* layout = new QGridLayout(this);
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->setSpacing(10);
    layout->addWidget(m_text, 0, 0, 1, 2);
    layout->addWidget(m_bar, 1, 0);
    layout->addWidget(m_cancel, 1, 1);
    SetProgress(0, 0);

    // The place is that of the inside: the frame is not known before the window is shown.
    RegistryKey key;
    // A place that lies on no present screen is ignored, so the window cannot come up out of reach
    // after a monitor is gone.
    QPoint place;
    if (key.Open(RegistryKeyPath(kSettingsKey)) && key.ReadDword("X", place.rx()) && key.ReadDword("Y", place.ry()) &&
        QGuiApplication::screenAt(place))
        setGeometry({place, sizeHint()});
}

ProgressWindow::~ProgressWindow()
{
    if (RegistryKey key; key.Create(RegistryKeyPath(kSettingsKey))) {
        key.WriteDword("X", geometry().x());
        key.WriteDword("Y", geometry().y());
    }
}

void ProgressWindow::reject()
{
    // The disabled button doubles as the mark that cancelling was asked for, so a second Escape
    // sends no second signal.
    if (!m_cancel->isEnabled())
        return;
    m_cancel->setEnabled(false);
    SetText(tr("Please wait ..."));
    repaint(); // the operation lets no more events through
    // QDialog::reject would hide the window, so the signal is sent by hand instead.
    emit rejected();
}

void ProgressWindow::SetText(const QString& text)
{
    m_text->setText(text);
}

void ProgressWindow::SetProgress(int done, int steps)
{
    // Widened to 64 bits because 100 times a large count overflows an int. 3 of 8 steps give 37,
    // and 9 of 8 are held at 100.
    const int percent = steps > 0 ? static_cast<int>(qint64{100} * std::clamp(done, 0, steps) / steps) : 0;
    setWindowTitle(QStringLiteral("%1 [%2%]").arg(m_title, QString::number(percent)));
    m_bar->setValue(percent);
}

} // namespace zelto
