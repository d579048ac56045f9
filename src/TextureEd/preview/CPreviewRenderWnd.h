#pragma once

#include "TextureEd/viewers/ThumbnailDisplay.h"
#include "povray/preview/MaterialPreview.h"

namespace zelto {

class EditSession;

/// A preview of its own, and the picture in which its renders appear. A render ends with it.
class CPreviewRenderWnd : public ThumbnailDisplay {
    Q_OBJECT

public:
    CPreviewRenderWnd(const EditSession& session, SceneRender& link, QWidget* parent = nullptr);

    MaterialPreview& GetPreview() { return m_preview; }

private:
    MaterialPreview m_preview;
};

} // namespace zelto
