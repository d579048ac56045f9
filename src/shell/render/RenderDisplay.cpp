#include "shell/render/RenderDisplay.h"

#include "views/ViewController.h"

namespace zelto {
namespace {

constexpr std::chrono::milliseconds kFirstBatchTime(20);
constexpr std::chrono::milliseconds kBatchTime(200);

} // namespace

RenderDisplay::RenderDisplay(ViewController& panes) : m_panes(panes)
{
    m_batchTimer.setSingleShot(true);
    connect(&m_batchTimer, &QTimer::timeout, this, &RenderDisplay::ShowBatch);
}

void RenderDisplay::Expect(QSize size)
{
    m_size = size;
    m_receiving = true;
    m_hasLines = false;
}

void RenderDisplay::Abandon()
{
    m_receiving = false;
    m_batch.clear();
    m_batchTimer.stop();
}

void RenderDisplay::Begin()
{
    if (m_receiving)
        m_panes.OnRenderStarted(m_size.width(), m_size.height());
}

void RenderDisplay::AddLine(int line, std::span<const std::uint8_t> pixels)
{
    if (!m_receiving)
        pixels = {}; // the panes show another scene, but its progress is still told
    m_batch.push_back({line, {pixels.begin(), pixels.end()}});
    if (!m_batchTimer.isActive())
        m_batchTimer.start(m_hasLines ? kBatchTime : kFirstBatchTime);
    m_hasLines = true;
}

void RenderDisplay::End()
{
    ShowBatch();
    if (std::exchange(m_receiving, false))
        m_panes.OnRenderStopped();
}

void RenderDisplay::ShowBatch()
{
    const std::vector<Line> batch = std::exchange(m_batch, {});
    for (const Line& line : batch) {
        if (!line.pixels.empty())
            m_panes.OnRenderLine(line.number, int(line.pixels.size() / 3), line.pixels.data());
    }
    if (!batch.empty())
        emit progressed(batch.back().number + 1, m_size.height());
}

} // namespace zelto
