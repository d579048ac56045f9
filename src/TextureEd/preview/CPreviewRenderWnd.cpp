/*
 * Ties a preview to the display it is drawn on. A placeholder fills the picture at first; the
 * start of a render sets up the back buffer, and each line is drawn as it arrives.
 */
#include "TextureEd/preview/CPreviewRenderWnd.h"

#include "TextureEd/viewers/ThumbnailPictures.h"
#include "editing/EditSession.h"

namespace zelto {

CPreviewRenderWnd::CPreviewRenderWnd(const EditSession& session, SceneRender& link, QWidget* parent)
    : ThumbnailDisplay(parent), m_preview(link, session.GetState(), ResolveAlongSearchPaths(session.GetContext().files))
{
    DrawPicture(MakePlaceholder(Placeholder::Render));
    connect(&m_preview, &RenderAudience::started, this, &CCtrlBitmapDisplay::CreateBackBuffer);
    connect(&m_preview, &RenderAudience::lineRendered, this, &ThumbnailDisplay::DrawLine);
}

} // namespace zelto
