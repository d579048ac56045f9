#pragma once

#include "views/backdrop/BackdropSettings.h"

#include <QImage>

#include <future>
#include <optional>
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
    const QImage& GetPicture() const
    {
        WaitUntilFilled();
        return m_picture;
    }
    /// The name is empty while there is no picture, except for a scene's that was not found.
    const BackdropSettings& GetSettings() const { return m_settings; }

    /// Takes the user's choice: another name is looked for along the backdrops' search path, and with `keepAspect`
    /// the height follows from the width. A picture that cannot be loaded is reported to the user.
    void Choose(const BackdropSettings& settings);
    /// Takes what a scene file holds. A picture that has left its folder is looked for beside the scene, then along the
    /// search path; older scenes keep no folder, and theirs along the search path, beside the scene, and where the user
    /// last chose a backdrop. A picture that cannot be loaded is reported to the error log.
    void Restore(const BackdropSettings& settings, const std::string& scenePath);
    void ReleaseBackdrop();

    /// Drops the picture and, unless renders are not to be shown, starts an empty one for that region's lines.
    void CreateRenderBackdrop(int width, int height, const RenderRegion& region);
    /// The same for POV-Ray's own render: one of a region goes into the picture of an earlier one of the same size.
    void BeginRender(int width, int height, const RenderRegion& region);
    bool IsRender() const { return m_settings.fileName == kRenderedName; }
    /// Three bytes a pixel, from the picture's left edge; those left of the region are not taken. Lines count from
    /// the top of the region, and every so many of them the picture is `Shown`.
    LineResult LineRendered(int line, std::span<const uint8_t> pixels);
    void PixelRendered(int x, int y, QRgb color);
    /// Makes the lines and pixels so far show.
    void ShowRendered();
    /// Makes all that was rendered show; a render that gave nothing leaves no picture.
    void FinishRenderBackdrop();

    void Draw(QPainter& painter, const PaneProjection& pane) const;
    /// Grows with every change of the picture that `Draw` draws. Where that lies follows from the settings.
    int GetRevision() const { return m_revision; }

private:
    /// Replaces the picture; by none when the file cannot be read.
    bool LoadBackdropImage(const std::string& path);
    QRgb GetBackground() const;
    QSize GetTextureSize() const;
    void WaitUntilFilled() const;
    void SetRegion(const RenderRegion& region);
    void RefreshBackdropTexture(bool antialias);
    void RefreshRowsAbove(int end);

    const SceneContext& m_context;
    BackdropSettings m_settings;
    QImage m_picture;
    std::optional<QPoint> m_regionCorner; ///< of a render, top left; none when it is of the whole picture
    bool m_anythingRendered = false;
    bool m_textureIsStale = false;
    int m_revision = 0;
    int m_refreshedRows = 0;     ///< of a render, those at the top that the texture shows
    QImage m_texture;            ///< the picture as last refreshed, no larger than the preferences allow
    std::future<void> m_filling; ///< The images of a new render get their background in another thread.
};

} // namespace zelto
