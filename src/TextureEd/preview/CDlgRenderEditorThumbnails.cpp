#include "TextureEd/preview/CDlgRenderEditorThumbnails.h"

#include "povray/preview/ThumbnailRun.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QDialogButtonBox>
#include <QLabel>
#include <QProgressBar>
#include <QPushButton>

namespace zelto {

CDlgRenderEditorThumbnails::CDlgRenderEditorThumbnails(ThumbnailRun& run, const PreviewSettings& settings,
                                                       QWidget* parent)
    : QDialog(parent), m_run(run)
{
    setWindowTitle(tr("Render Thumbnails"));
    auto* force = new QCheckBox(tr("Force Render (even if thumbnails exist)"));
    force->setObjectName("force");
    auto* bar = new QProgressBar;
    bar->setRange(0, std::max(run.GetCount(), 1));
    bar->setTextVisible(false);
    auto* progress = new QLabel;
    progress->setObjectName("progress");
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Cancel);
    QPushButton* start = buttons->addButton(tr("Start Rendering"), QDialogButtonBox::AcceptRole);
    start->setObjectName("start");

    auto* layout = new QVBoxLayout(this);
    for (QWidget* row : QWidgetList{force, bar, progress, buttons})
        layout->addWidget(row);

    const auto showProgress = [bar, progress, &run](int index) {
        bar->setValue(index + 1);
        progress->setText(tr("%1 of %2").arg(index + 1).arg(run.GetCount()));
    };
    showProgress(-1);
    connect(&run, &ThumbnailRun::materialStarted, this, showProgress);
    connect(&run, &ThumbnailRun::finished, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connect(start, &QPushButton::clicked, this, [start, force, buttons, settings, &run] {
        if (run.IsRunning()) {
            start->setText(tr("One moment please.."));
            start->setEnabled(false);
            return run.RequestStop();
        }
        start->setText(tr("Stop"));
        force->setEnabled(false);
        buttons->button(QDialogButtonBox::Cancel)->hide();
        run.Start(settings, force->isChecked());
    });
}

void CDlgRenderEditorThumbnails::reject()
{
    if (!m_run.IsRunning())
        QDialog::reject();
}

} // namespace zelto
