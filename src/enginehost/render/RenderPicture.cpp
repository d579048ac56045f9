#include "enginehost/render/RenderPicture.h"

#include "enginehost/render/RowAssembler.h"

#include <algorithm>

namespace zelto {
namespace {

constexpr QSize kLargestShown(2048, 2048);

QSize SizeOnScreen(const QSize& size)
{
    if (size.isEmpty() || size.boundedTo(kLargestShown) == size)
        return size;
    return size.scaled(kLargestShown, Qt::KeepAspectRatio).expandedTo({1, 1});
}

} // namespace

RenderPicture::RenderPicture(const QSize& size) : m_size(size), m_image(SizeOnScreen(size), QImage::Format_RGB888)
{
    m_image.fill(Qt::black);
}

void RenderPicture::PutRow(const PixelRow& row)
{
    if (m_image.isNull() || row.y < 0 || row.y >= m_size.height())
        return;
    uchar* target = m_image.scanLine(int(qint64(row.y) * m_image.height() / m_size.height()));
    for (int x = 0; x < m_image.width(); ++x, target += 3) {
        const qint64 source = qint64(x) * m_size.width() / m_image.width() - row.left;
        if (source >= 0 && source < std::ssize(row.pixels))
            std::ranges::copy(row.pixels[std::size_t(source)], target);
    }
}

} // namespace zelto
