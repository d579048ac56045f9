#pragma once

#include <QSize>
#include <QString>

#include <optional>
#include <vector>

class QPainter;

namespace zelto {

struct PaneColors;
struct PaneProjection;

struct GridSpacing {
    /// The round step that suits the width which a flat pane shows.
    static GridSpacing For(const PaneProjection& pane);

    double step = 1.0;
    int exponent = 0; ///< -floor(log10(step))

    bool operator==(const GridSpacing&) const = default;
};

/// The grid of a flat pane; a perspective pane's has no lines.
class GridOverlay {
public:
    enum class Weight { Minor, Major, Axis };
    struct Line {
        double pixel;
        double value; ///< the world coordinate
        Weight weight;
    };

    /// Without a locked spacing the grid follows the zoom.
    GridOverlay(const PaneProjection& pane, std::optional<GridSpacing> locked);

    /// The lines inside the pane; none of a family that would come closer than two pixels.
    const std::vector<Line>& GetColumns() const { return m_columns; }
    const std::vector<Line>& GetRows() const { return m_rows; }
    /// Not when a locked grid is too dense for them.
    bool HasNumbers() const { return m_numbers; }
    QString GetNumber(const Line& line) const;

    void DrawLines(QPainter& painter, const PaneColors& colors, double opacity) const;

private:
    std::vector<Line> MakeLines(double start, double pixelSize, int pixels, double sign) const;

    QSize m_size;
    GridSpacing m_spacing;
    std::vector<Line> m_columns;
    std::vector<Line> m_rows;
    bool m_numbers = true;
};

} // namespace zelto
