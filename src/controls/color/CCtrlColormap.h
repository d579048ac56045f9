#pragma once

#include <QWidget>

#include <optional>

namespace zelto {

class ColorMapEntry;
struct ColorMap;
struct RgbftColor;

/// Shows a color map as a ramp above its filter and transmit, with a marker and a swatch for each entry.
/// The inner markers can be dragged, and a click on a swatch makes its entry current.
///
/// It edits the map in place and does not own it. It puts up with any number of entries, in any order.
class CCtrlColormap : public QWidget {
    Q_OBJECT

public:
    static constexpr int kMinEntries = 2;
    static constexpr int kMaxEntries = 25;

    struct Neighbours {
        double previous;
        double next;
    };

    explicit CCtrlColormap(QWidget* parent = nullptr);

    /// Null for none. The current entry keeps its index where it can.
    void SetColorMap(ColorMap* map);
    /// Call it after changing entries.
    void Redraw() { update(); }

    int GetEntryCount() const;
    /// All components of an entry, as RGB and as HLS, are read and set through it.
    ColorMapEntry& GetEntry(int index) const;
    double GetEntryPosition(int index) const;
    /// Nothing for the first and the last entry.
    std::optional<Neighbours> GetNeighbourPositions(int index) const;
    int GetCurrentEntry() const { return m_current; }
    /// An index past the end means the last entry. Sends no signal.
    void SetCurrentEntry(int index);

    /// The index that `AddEntry` would give; nothing when the map is full or no two entries strictly enclose the
    /// position.
    std::optional<int> FindPlace(double position) const;
    std::optional<int> AddEntry(double position, const RgbftColor& color);
    /// False when only two entries are left.
    bool DeleteEntry(int index);

    /// Waits for clicks on two swatches. Escape, a right click or a click elsewhere ends it.
    void PickEntryPair();

    QRect GetRampRect() const;
    QRect GetMarkerRect(int index) const;
    QRect GetSwatchRect(int index) const;
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

signals:
    /// By the user's click.
    void currentEntryChanged(int index);
    void entryPairPicked(int first, int second);
    void dragStarted(int index);
    void entryMoved(int index);
    void dragFinished(int index);

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QRect GetInside() const;
    /// 0 is that of the filter, 1 that of the transmit.
    QRect GetBandRect(int band) const;
    int GetSwatchHeight() const;
    int GetMarkerX(int index) const;
    std::optional<int> SwatchAt(QPoint point) const;
    std::optional<int> MarkerAt(QPoint point) const;

    void PaintGradients(QPainter& painter) const;
    void PaintRuler(QPainter& painter) const;
    void PaintEntry(QPainter& painter, int index) const;

    void Select(int index);
    void Pick(std::optional<int> swatch);
    void EndPick();
    void EndDrag();

    ColorMap* m_map = nullptr;
    int m_current = 0;
    std::optional<int> m_dragged;
    bool m_picking = false;
    std::optional<int> m_firstPick;
};

} // namespace zelto
