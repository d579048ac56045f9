#pragma once

#include <QImage>
#include <QTimer>
#include <QWidget>

#include <array>
#include <optional>
#include <vector>

namespace zelto {

/// Lines of text that rise a pixel at a time. The last character of a line may be a marker that makes it a title
/// (tab, line feed, carriage return) or the name of a bitmap resource (backspace).
///
/// Scrolling ends just before the last line would come into view. Until it starts, the lines stand still.
class CCreditStatic : public QWidget {
    Q_OBJECT

public:
    enum LineStyle { FirstTitle, SecondTitle, ThirdTitle, NormalText };

    explicit CCreditStatic(QWidget* parent = nullptr);

    void SetCredits(const QString& text, QChar separator);
    /// Chooses one of three speeds; an interval other than 0, in milliseconds, replaces that speed's own.
    void SetSpeed(int index, int interval = 0);
    void SetBackgroundColor(const QColor& color);
    void SetColor(LineStyle style, const QColor& color);
    void SetTextHeight(LineStyle style, int height);

    /// From the first line; false when there are no lines.
    bool StartScrolling();
    bool IsScrolling() const { return m_timer.isActive(); }
    /// What each tick of the timer does.
    void Step();

    // ---- Called by no program so far.

    /// That of `NormalText` marks the name of a bitmap.
    void SetMarker(LineStyle style, QChar marker);
    /// A resource to tile the background with; false when there is none of that name.
    bool SetBackgroundBitmap(const QString& name);
    void StopScrolling();

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    struct Line {
        QString text;
        LineStyle style;
        QImage bitmap;
        int top; ///< Below that of the first line.
        int height;
    };

    void LayOutLines();
    void PaintLine(QPainter& painter, const Line& line, int top) const;

    QColor m_backgroundColor = Qt::black;
    std::array<QColor, 4> m_colors{Qt::red, Qt::yellow, Qt::cyan, Qt::white};
    std::array<int, 4> m_heights{21, 19, 17, 15};
    std::array<QChar, 4> m_markers{u'\t', u'\n', u'\r', u'\b'};
    std::array<int, 3> m_intervals{70, 40, 10};
    int m_speed = 1;
    QStringList m_credits;
    std::vector<Line> m_lines;
    QImage m_background;
    std::optional<int> m_risen; ///< How far the first line's top is above the bottom edge; none while they stand still.
    QTimer m_timer;
};

} // namespace zelto
