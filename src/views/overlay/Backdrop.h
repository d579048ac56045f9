#pragma once

#include "views/settings/BackdropSettings.h"

#include <QImage>

#include <span>

class QPainter;

namespace zelto {

struct PaneProjection;
struct RenderRegion;
struct SceneContext;

/// The picture behind a pane's scene: an image file, or the render that POV-Ray is working on.
class Backdrop {
public:
    static constexpr char kRenderedName[] = "-= Rendered =-";

    enum class LineResult { Rejected, Taken, Shown };

    explicit Backdrop(const SceneContext& context) : m_context(context) {}

    bool HasBackdrop() const { return !m_picture.isNull(); }
    const QImage& GetPicture() const { return m_picture; }
    /// The name is empty while there is no picture.
    const BackdropSettings& GetSettings() const { return m_settings; }

    /// Takes the user's choice: another name is looked for along the backdrops' search path, and with `keepAspect`
    /// the height follows from the width. A picture that cannot be loaded is reported to the user.
    void Choose(const BackdropSettings& settings);
    /// Takes what a scene file holds. A picture that cannot be loaded is reported to the error log.
    void Restore(const BackdropSettings& settings);
    /// Replaces the picture; by none when the file cannot be read.
    bool LoadBackdropImage(const std::string& path);
    void ReleaseBackdrop();

    /// Drops the picture and, unless renders are not to be shown, starts an empty one.
    void CreateRenderBackdrop(int width, int height);
    bool IsRender() const { return m_settings.fileName == kRenderedName; }
    /// Three bytes a pixel; lines count from the top of the region. Every so many of them the picture is `Shown`.
    LineResult LineRendered(int line, std::span<const uint8_t> pixels, const RenderRegion& region);
    void PixelRendered(int x, int y, QRgb color);
    /// Makes all that was rendered show; a render that gave nothing leaves no picture.
    void FinishRenderBackdrop();

    void Draw(QPainter& painter, const PaneProjection& pane) const;

private:
    void RefreshBackdropTexture(bool antialias);
    bool LoadAlongSearchPath(const std::string& name, std::string& path);

    const SceneContext& m_context;
    BackdropSettings m_settings;
    QImage m_picture;
    bool m_anythingRendered = false;
    QImage m_texture; ///< the picture as last refreshed, no larger than the preferences allow
};

} // namespace zelto
