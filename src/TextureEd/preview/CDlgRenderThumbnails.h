#pragma once

#include "TextureEd/preview/ThumbnailRunDialog.h"
#include "povray/preview/ThumbnailRun.h"

namespace zelto {

class CPreviewRenderWnd;
class EditSession;
class SceneRender;

/// The library manager's run over materials, with options and a picture of its own. Closing it ends the run.
class CDlgRenderThumbnails : public ThumbnailRunDialog {
    Q_OBJECT

public:
    CDlgRenderThumbnails(const EditSession& session, SceneRender& link, const std::vector<const CTreeItem*>& materials,
                         ThumbnailFolder folder, QWidget* parent);

    const ThumbnailRun& GetRun() const { return m_run; }

private:
    void OnMaterialStarted(int index);
    void OnRenderLine(int line);

    CPreviewRenderWnd* m_display;
    ThumbnailRun m_run;
    QLabel* m_name;
    int m_current = 0;
};

} // namespace zelto
