#include "views/backdrop/Backdrop.h"

#include "controls/user/ApplicationCursors.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "foundation/log/Log.h"
#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "views/overlay/Pictures.h"
#include "views/projection/PaneProjection.h"

#include <QPainter>

#include <algorithm>
#include <array>

namespace zelto {
namespace {

QRectF GetPlace(const BackdropSettings& settings, const PaneProjection& pane)
{
    const QRectF whole(0, 0, pane.width, pane.height);
    if (pane.IsPerspective())
        return settings.keepAspect ? pane.GetPictureRect() : whole;
    if (pane.type != ViewType::UV && settings.fixedInView)
        return whole;
    const std::optional<QPointF> origin = pane.Project({});
    if (!origin)
        return {};
    const double unit = 1.0 / pane.GetPixelSize();
    if (pane.type == ViewType::UV)
        return {*origin - QPointF(0.0, unit), QSizeF(unit, unit)};
    const QPointF half = QPointF(settings.halfWidth, settings.halfHeight) * unit;
    return {*origin - half, *origin + half};
}

/// Rounds as POV-Ray does, which keeps the fraction in single precision.
int PixelAt(int thousandths, int side)
{
    const float fraction = float(std::clamp(thousandths, 0, RenderRegion::kFull)) / RenderRegion::kFull;
    return int(double{fraction} * side);
}

std::span<QRgb> GetPixels(QImage& image)
{
    return {reinterpret_cast<QRgb*>(image.bits()), size_t(image.width()) * size_t(image.height())};
}

/// Empty when it lies in none of the folders.
std::string FindInFolders(const std::string& name, std::initializer_list<std::string> folders)
{
    for (const std::string& folder : folders) {
        if (std::string path = folder.empty() ? "" : FindFileNoCase(folder, name); !path.empty())
            return path;
    }
    return {};
}

std::string FindPicture(const std::string& stored, const FileSelector& files, const std::string& scenePath)
{
    const std::string name = FileNameOf(stored), folder = GetFolder(stored), sceneFolder = GetFolder(scenePath);
    if (!folder.empty()) {
        if (std::string path = FindInFolders(name, {folder, sceneFolder}); !path.empty())
            return path;
    }
    if (std::string path = files.ResolveFile(FileKind::Backdrop, name); path != name)
        return path;
    const std::string path =
        folder.empty() ? FindInFolders(name, {sceneFolder, files.GetType(FileKind::Backdrop)->lastFolder}) : "";
    return path.empty() ? stored : path;
}

} // namespace

void Backdrop::Choose(const BackdropSettings& settings)
{
    const std::string shown = std::exchange(m_settings, settings).fileName;
    if (settings.fileName.empty()) {
        ReleaseBackdrop();
    } else if (settings.fileName != shown || !HasBackdrop()) {
        const std::string path = m_context.files.ResolveFile(FileKind::Backdrop, settings.fileName);
        if (!LoadBackdropImage(path))
            m_context.user.Tell(fmt::format("Cannot load {}. Is it a valid image file?", path), MessageIcon::Warning);
    }
    m_settings.FitHeightTo(m_picture.size());
}

void Backdrop::Restore(const BackdropSettings& settings, const std::string& scenePath)
{
    m_settings = settings;
    ReleaseBackdrop();
    if (settings.fileName.empty() || EqualNoCase(settings.fileName, kRenderedName))
        return;
    if (!LoadBackdropImage(FindPicture(settings.fileName, m_context.files, scenePath))) {
        ErrorLog("VIEW: Cannot open backdrop file [{}]", settings.fileName);
        m_settings.fileName = settings.fileName; // for the next save
    }
}

bool Backdrop::LoadBackdropImage(const std::string& path)
{
    const WaitCursor wait;
    ReleaseBackdrop();
    m_picture = LoadPicture(path);
    if (!HasBackdrop())
        return false;
    m_settings.fileName = path;
    RefreshBackdropTexture(true);
    return true;
}

void Backdrop::ReleaseBackdrop()
{
    m_filling = {};
    m_picture = m_texture = {};
    m_anythingRendered = m_textureIsStale = false;
    ++m_revision;
    m_settings.fileName.clear();
}

void Backdrop::CreateRenderBackdrop(int width, int height, const RenderRegion& region)
{
    ReleaseBackdrop();
    if (!m_context.state.RaytraceToOpenGLBackdrop)
        return;
    m_picture = QImage(width, height, QImage::Format_RGB32);
    if (!HasBackdrop()) {
        ErrorLog("Backdrop : Cannot allocate backdrop.");
        return;
    }
    m_texture = QImage(GetTextureSize(), QImage::Format_RGB32);
    // The first touch of so much memory would hold up the window.
    m_filling = std::async(std::launch::async,
                           [images = std::array{GetPixels(m_picture), GetPixels(m_texture)}, color = GetBackground()] {
                               for (const std::span<QRgb> pixels : images)
                                   std::ranges::fill(pixels, color);
                           });
    m_settings.fileName = kRenderedName;
    SetRegion(region);
}

void Backdrop::BeginRender(int width, int height, const RenderRegion& region)
{
    const bool isPartOfThis = region != RenderRegion{} && IsRender() && m_picture.size() == QSize(width, height);
    if (isPartOfThis && m_context.state.RaytraceToOpenGLBackdrop)
        SetRegion(region);
    else
        CreateRenderBackdrop(width, height, region);
}

void Backdrop::SetRegion(const RenderRegion& region)
{
    m_refreshedRows = 0;
    m_regionCorner.reset();
    if (region != RenderRegion{}) {
        m_regionCorner = QPoint(PixelAt(region.left, m_picture.width()),
                                PixelAt(RenderRegion::kFull - region.top, m_picture.height()));
    }
}

Backdrop::LineResult Backdrop::LineRendered(int line, std::span<const uint8_t> pixels)
{
    if (!IsRender())
        return LineResult::Taken;
    const int count = int(pixels.size() / 3);
    const QPoint corner = m_regionCorner.value_or(QPoint());
    const int64_t row = int64_t(line) + corner.y();
    if ((!m_regionCorner && count != m_picture.width()) || row < 0 || row >= m_picture.height())
        return LineResult::Rejected;

    WaitUntilFilled();
    auto* target = reinterpret_cast<QRgb*>(m_picture.scanLine(int(row)));
    for (int x = corner.x(); x < std::min(count, m_picture.width()); ++x)
        target[x] = qRgb(pixels[3 * x], pixels[3 * x + 1], pixels[3 * x + 2]);
    m_anythingRendered = m_textureIsStale = true;
    ++m_revision;

    const int rate = m_context.state.RefreshRateOpenGLBackdrop;
    if (rate <= 0 || (row + 1) % rate != 0)
        return LineResult::Taken;
    RefreshRowsAbove(int(row) + 1);
    return LineResult::Shown;
}

void Backdrop::PixelRendered(int x, int y, QRgb color)
{
    if (!m_picture.valid(x, y))
        return;
    WaitUntilFilled();
    m_picture.setPixel(x, y, color);
    m_anythingRendered = m_textureIsStale = true;
    ++m_revision;
}

void Backdrop::ShowRendered()
{
    if (m_textureIsStale)
        RefreshBackdropTexture(false);
}

void Backdrop::FinishRenderBackdrop()
{
    m_anythingRendered ? RefreshBackdropTexture(true) : ReleaseBackdrop();
}

QRgb Backdrop::GetBackground() const
{
    return QColor::fromRgb(m_context.state.GetColor("Viewports", "Background")).rgb();
}

QSize Backdrop::GetTextureSize() const
{
    const int side = m_context.state.OpenGLBackdropSize;
    return m_picture.size().boundedTo({side, side});
}

void Backdrop::WaitUntilFilled() const
{
    if (m_filling.valid())
        m_filling.wait();
}

void Backdrop::RefreshBackdropTexture(bool antialias)
{
    m_textureIsStale = false;
    ++m_revision;
    if (HasBackdrop())
        m_texture = m_picture.scaled(GetTextureSize(), Qt::IgnoreAspectRatio,
                                     antialias ? Qt::SmoothTransformation : Qt::FastTransformation);
}

// Scaling the whole of a large picture every few lines would hold up the window.
void Backdrop::RefreshRowsAbove(int end)
{
    const int first = std::exchange(m_refreshedRows, end);
    if (m_texture.isNull() || end <= first) {
        RefreshBackdropTexture(false);
        return;
    }
    ++m_revision;
    QPainter painter(&m_texture);
    painter.scale(double(m_texture.width()) / m_picture.width(), double(m_texture.height()) / m_picture.height());
    painter.setClipRect(0, first, m_picture.width(), end - first);
    painter.drawImage(0, 0, m_picture);
}

void Backdrop::Draw(QPainter& painter, const PaneProjection& pane) const
{
    if (m_texture.isNull())
        return;
    // A negative scale mirrors the picture, which a target rectangle would not.
    const QRectF place = GetPlace(m_settings, pane);
    if (IsRender() && !m_anythingRendered) {
        painter.fillRect(place, GetBackground());
        return;
    }
    painter.save();
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.translate(place.topLeft());
    painter.scale(place.width() / m_texture.width(), place.height() / m_texture.height());
    painter.drawImage(0, 0, m_texture);
    painter.restore();
}

} // namespace zelto
