/*
 * Moves the bar on by one for each material that the given run starts, and turns down closing
 * while the run lasts.
 */
#include "TextureEd/preview/CDlgRenderEditorThumbnails.h"

#include "povray/preview/ThumbnailRun.h"

#include <QProgressBar>

namespace zelto {

CDlgRenderEditorThumbnails::CDlgRenderEditorThumbnails(ThumbnailRun& run, const PreviewSettings& settings,
                                                       QWidget* parent)
    : ThumbnailRunDialog(tr("Render Thumbnails"), tr("Start Rendering"), tr("Stop"), parent), m_run(run)
{
    // At least 1, because a QProgressBar with the range 0 to 0 shows a busy animation.
    GetBar().setRange(0, std::max(run.GetCount(), 1));
    Drive(run, settings);
    connect(&run, &ThumbnailRun::materialStarted, this, [this](int index) { GetBar().setValue(index + 1); });
}

void CDlgRenderEditorThumbnails::reject()
{
    // Escape and the close button of the window come through here. The end of a run calls accept
    // and isn't held up.
    if (!m_run.IsRunning())
        QDialog::reject();
}

} // namespace zelto
