#pragma once

#include "povray/preview/MaterialPreview.h"

#include <QWidget>

class QProgressBar;

namespace zelto {

class CThumbnailViewer;
class MaterialEdits;
class PreviewOptions;

/// The picture of the current material with the options of its preview, and the renders that paint it.
class PreviewPane : public QWidget {
    Q_OBJECT

public:
    PreviewPane(MaterialEdits& edits, SceneRender& link, QWidget* parent = nullptr);

    CThumbnailViewer& GetViewer() const { return *m_viewer; }

    /// Starts on the current material, and returns. The user is told what goes wrong.
    void RenderPreview();
    /// Opens the dialog that renders all materials of the shown document.
    void RenderThumbnails();

private:
    QWidget* MakeNextParentSwitch();
    void OnRenderEnded(const RenderOutcome& outcome);

    MaterialEdits& m_edits;
    MaterialPreview m_preview;
    PreviewOptions* m_options;
    CThumbnailViewer* m_viewer;
    QProgressBar* m_progress;
    /// Keys are handled while POV-Ray is waited for.
    bool m_starting = false;
    /// Such a run tells of its failures itself.
    bool m_rendersThumbnails = false;
};

} // namespace zelto
