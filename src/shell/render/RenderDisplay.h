#pragma once

#include <QSize>
#include <QTimer>

#include <span>
#include <vector>

namespace zelto {

class ViewController;

/// Lets the picture of one render after another grow in the panes. Lines go there in batches:
/// painting the window for each would take the processors away from POV-Ray.
class RenderDisplay : public QObject {
    Q_OBJECT

public:
    explicit RenderDisplay(ViewController& panes);

    /// The lines of the next render are wanted.
    void Expect(QSize size);
    /// The rest of this render is not, as when its scene is closed.
    void Abandon();

    // Of a render that is not wanted they only tell the progress.
    void Begin();
    void AddLine(int line, std::span<const std::uint8_t> pixels);
    void End();

    bool IsReceiving() const { return m_receiving; }
    bool HasLines() const { return m_hasLines; }

signals:
    void progressed(int lines, int total);

private:
    struct Line {
        int number;
        std::vector<std::uint8_t> pixels;
    };

    void ShowBatch();

    ViewController& m_panes;
    QSize m_size;
    bool m_receiving = false;
    bool m_hasLines = false;
    std::vector<Line> m_batch;
    QTimer m_batchTimer;
};

} // namespace zelto
