#include "TextureEd/viewers/CThumbnailViewer.h"

#include "TextureEd/viewers/ThumbnailPictures.h"
#include "materials/CTextureModel.h"

namespace zelto {

// The back buffer is a pixel larger than the size that it is given.
CThumbnailViewer::CThumbnailViewer(QWidget* parent)
    : CCtrlBitmapDisplay({kThumbnailSize - 1, kThumbnailSize - 1}, nullptr, parent)
{
    setFixedSize(QSize(kThumbnailSize, kThumbnailSize).grownBy(contentsMargins()));
    ShowFile({});
}

void CThumbnailViewer::ShowFile(const std::string& path)
{
    if (path == m_shownFile)
        return;
    m_shownFile = path;
    m_showsRender = false;
    const QImage picture = LoadThumbnailImage(path);
    for (int y = 0; y < kThumbnailSize; ++y) {
        for (int x = 0; x < kThumbnailSize; ++x) {
            const QRgb pixel = picture.pixel(x, y);
            SetPixel(x, y, qRed(pixel), qGreen(pixel), qBlue(pixel));
        }
    }
    update();
}

void CThumbnailViewer::BeginRender()
{
    m_showsRender = true;
    CreateBackBuffer();
}

void CThumbnailViewer::ShowLine(int line, std::span<const std::uint8_t> pixels)
{
    if (!m_showsRender)
        return;
    for (size_t x = 0; x < pixels.size() / 3; ++x)
        SetPixel(int(x), line, pixels[3 * x], pixels[3 * x + 1], pixels[3 * x + 2]);
    UpdateRow(line);
}

void CThumbnailViewer::EndRender(bool keep)
{
    if (!std::exchange(m_showsRender, false) || !keep)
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
