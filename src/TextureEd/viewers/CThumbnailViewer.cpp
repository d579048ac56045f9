/*
 * Picture files and the lines of a running render share one display. `ShowFile` ends a render's
 * claim on it, so lines that still arrive after another material is shown are dropped by
 * `ShowLine`.
 */
#include "TextureEd/viewers/CThumbnailViewer.h"

#include "TextureEd/viewers/ThumbnailPictures.h"
#include "materials/CTextureModel.h"

namespace zelto {

CThumbnailViewer::CThumbnailViewer(QWidget* parent) : ThumbnailDisplay(parent)
{
    ShowFile({});
}

void CThumbnailViewer::ShowFile(const std::string& path)
{
    if (path == m_shownFile)
        return;
    m_shownFile = path;
    m_showsRender = false;
    DrawPicture(LoadThumbnailImage(path));
}

void CThumbnailViewer::BeginRender()
{
    m_showsRender = true;
    CreateBackBuffer();
}

void CThumbnailViewer::ShowLine(int line, std::span<const std::uint8_t> pixels)
{
    if (m_showsRender)
        DrawLine(line, pixels);
}

void CThumbnailViewer::EndRender(bool keep)
{
    if (!std::exchange(m_showsRender, false) || !keep)
        ReadAgain();
}

void CThumbnailViewer::ReadAgain()
{
    // Emptying `m_shownFile` makes the same path count as new, so `ShowFile` reads it again. The
    // constructor's `ShowFile` gives it a value first, which the dereference needs.
    ShowFile(*std::exchange(m_shownFile, std::nullopt));
}

void CThumbnailViewer::OnItemRemoved(const CTreePosition& position)
{
    if (position.IsTopLevel())
        ShowFile({});
}

void CThumbnailViewer::OnRefresh()
{
    ShowFile(GetCurrentMaterialThumbnailPath(static_cast<const CTextureModel&>(*GetModel()), m_folder));
}

} // namespace zelto
