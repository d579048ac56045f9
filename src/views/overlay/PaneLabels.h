#pragma once

#include "foundation/Colors.h"

#include <QFont>
#include <QRectF>

#include <span>
#include <vector>

class QPainter;

namespace zelto {

class Camera;
class GridOverlay;
struct PaneColors;
struct PaneProjection;
struct RenderRegion;
struct WorldLabel;

/// The texts and frames that lie over a pane's scene. A text that would cover an earlier one is left out.
class PaneLabels {
public:
    PaneLabels(QPainter& painter, const PaneProjection& pane, const PaneColors& colors);

    void DrawWorldLabels(std::span<const WorldLabel> labels);
    /// Marks off, and dims, what the camera's picture does not cover.
    void DrawPictureEdges();
    void DrawRenderRegion(const RenderRegion& region);
    void DrawTitle(const Camera* camera);
    void DrawRulers(const GridOverlay& grid);
    /// At the pane's four edges, inside the rulers.
    void DrawAxisNames();
    void DrawFrameRate(const QString& text);
    void DrawNotice(const QString& text);

private:
    /// Draws on a patch of background, so that it reads over any object; the alignment tells which point of the
    /// patch lies on the anchor. Answers the patch, or nothing when there was no room.
    QRectF DrawText(const QString& text, QPointF anchor, Qt::Alignment alignment, const QColor& color,
                    const QFont& font);

    QPainter& m_painter;
    const PaneProjection& m_pane;
    const PaneColors& m_colors;
    QFont m_small;
    QFont m_smallBold;
    QRectF m_insideRulers;
    std::vector<QRectF> m_taken;
};

} // namespace zelto
