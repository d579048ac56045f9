#pragma once

#include "TextureEd/preview/ThumbnailRunDialog.h"

namespace zelto {

/// The editor's run over its materials. It can't be closed while that lasts.
class CDlgRenderEditorThumbnails : public ThumbnailRunDialog {
    Q_OBJECT

public:
    CDlgRenderEditorThumbnails(ThumbnailRun& run, const PreviewSettings& settings, QWidget* parent);

    void reject() override;

private:
    ThumbnailRun& m_run;
};

} // namespace zelto
