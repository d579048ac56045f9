#pragma once

#include <QDialog>

namespace zelto {

class ThumbnailRun;
struct PreviewSettings;

/// Starts and stops a run over the editor's materials, and closes at its end. It can't be closed before.
class CDlgRenderEditorThumbnails : public QDialog {
    Q_OBJECT

public:
    CDlgRenderEditorThumbnails(ThumbnailRun& run, const PreviewSettings& settings, QWidget* parent);

    void reject() override;

private:
    ThumbnailRun& m_run;
};

} // namespace zelto
