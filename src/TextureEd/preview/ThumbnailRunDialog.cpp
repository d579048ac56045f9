/*
 * Holds what the thumbnail dialogs share: the force box, the bar, the count and one button that
 * first starts and then stops. A subclass passes its run to Drive, which connects the button and
 * the signals of the run. The dialog closes itself when the run reports its end, whether it was
 * stopped or came through.
 */
#include "TextureEd/preview/ThumbnailRunDialog.h"

#include "controls/widgets/DialogButtons.h"
#include "povray/preview/ThumbnailRun.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QLabel>
#include <QProgressBar>
#include <QPushButton>

namespace zelto {

ThumbnailRunDialog::ThumbnailRunDialog(const QString& title, const QString& startText, QString stopText,
                                       QWidget* parent)
    : QDialog(parent), m_stopText(std::move(stopText)),
      m_force(new QCheckBox(tr("Force Render (even if thumbnails exist)"))), m_bar(new QProgressBar),
      m_progress(new QLabel), m_buttons(new DialogButtons(QDialogButtonBox::Cancel)),
      m_start(m_buttons->addButton(startText, QDialogButtonBox::AcceptRole))
{
    setWindowTitle(title);
    m_force->setObjectName("force");
    m_bar->setObjectName("bar");
    m_bar->setTextVisible(false);
    m_progress->setObjectName("progress");
    m_start->setObjectName("start");

    auto* layout = new QVBoxLayout(this);
    for (QWidget* row : QWidgetList{m_force, m_bar, m_progress, m_buttons})
        layout->addWidget(row);
    m_start->setDefault(true);
    // reject is virtual, so Cancel follows the rule of a subclass that overrides it.
    connect(m_buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
}

void ThumbnailRunDialog::AddAtTop(QWidget* row)
{
    // The cast holds because the constructor gives the dialog a QVBoxLayout.
    static_cast<QBoxLayout*>(layout())->insertWidget(0, row);
}

void ThumbnailRunDialog::Drive(ThumbnailRun& run, const PreviewSettings& settings)
{
    const auto showProgress = [this, &run](int index) {
        m_progress->setText(tr("%1 of %2").arg(index + 1).arg(run.GetCount()));
    };
    // Passing -1 shows "0 of 12" for twelve materials before the first has started.
    showProgress(-1);
    connect(&run, &ThumbnailRun::materialStarted, this, showProgress);
    connect(&run, &ThumbnailRun::finished, this, &QDialog::accept);
    // Run and settings are kept by reference and used at each click, so both must outlive the
    // dialog.
    connect(m_start, &QPushButton::clicked, this, [this, &run, &settings] { OnStartStop(run, settings); });
}

void ThumbnailRunDialog::SetAutoStart()
{
    m_force->setChecked(true);
    // The queued click is delivered by the event loop, once the dialog is running. Drive must have
    // connected the button by then.
    QMetaObject::invokeMethod(m_start, &QPushButton::click, Qt::QueuedConnection);
}

void ThumbnailRunDialog::OnStartStop(ThumbnailRun& run, const PreviewSettings& settings)
{
    // A second click only asks for the stop. The button is disabled so that it can't be asked
    // twice, and the dialog stays open until the run has finished.
    if (run.IsRunning()) {
        m_start->setText(tr("One moment please.."));
        m_start->setEnabled(false);
        return run.RequestStop();
    }
    m_start->setText(m_stopText);
    m_force->setEnabled(false);
    // From here on the start button is the one that stops.
    m_buttons->button(QDialogButtonBox::Cancel)->hide();
    run.Start(settings, m_force->isChecked());
    emit runStarted();
}

} // namespace zelto
