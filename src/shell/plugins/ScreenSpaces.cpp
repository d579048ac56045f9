/*
 * Lays out the view by cutting the reserved strips off its rectangle one after another, and gives
 * the panes what is left.
 */
#include "shell/plugins/ScreenSpaces.h"

#include <QWidget>

#include <algorithm>

namespace zelto {
namespace {

/// Takes the strip off `rest`, as far as that reaches.
QRect CutStrip(QRect& rest, int side, int size)
{
    const QRect before = rest;
    // A strip of 300 in a rest 200 wide gets 200, and later ones get no width.
    const int width = std::min(size, rest.width());
    const int height = std::min(size, rest.height());
    switch (side) {
    case ScreenSpaces::Left: rest.adjust(width, 0, 0, 0); return {before.x(), before.y(), width, before.height()};
    // `right()` is the last column inside. From 100 columns starting at 0, a strip of 20 leaves 0
    // to 79 and starts at 80.
    case ScreenSpaces::Right: rest.adjust(0, 0, -width, 0); return {rest.right() + 1, rest.y(), width, rest.height()};
    case ScreenSpaces::Top: rest.adjust(0, height, 0, 0); return {before.x(), before.y(), before.width(), height};
    case ScreenSpaces::Bottom:
        rest.adjust(0, 0, 0, -height);
        return {rest.x(), rest.bottom() + 1, rest.width(), height};
    default: return {};
    }
}

} // namespace

ScreenSpaces::ScreenSpaces(QWidget& view, QWidget& panes) : QVBoxLayout(&view)
{
    setContentsMargins({});
    addWidget(&panes);
}

std::uintptr_t ScreenSpaces::Reserve(int side, int size)
{
    // Counting up before use makes 1 the first number, and released numbers do not come back.
    m_strips.push_back({++m_lastNumber, side, std::max(size, 0)});
    return m_lastNumber;
}

void ScreenSpaces::Release(std::uintptr_t number)
{
    std::erase_if(m_strips, [number](const Strip& strip) { return strip.number == number; });
}

const ScreenSpaces::Strip* ScreenSpaces::Find(std::uintptr_t number) const
{
    const auto found = std::ranges::find(m_strips, number, &Strip::number);
    // Points into the vector, so it holds only until the next `Reserve` or `Release`.
    return found == m_strips.end() ? nullptr : &*found;
}

void ScreenSpaces::LayoutScreenSpaces()
{
    setGeometry(parentWidget()->rect());
}

void ScreenSpaces::setGeometry(const QRect& whole)
{
    QRect rest = whole;
    // Earlier strips take the corners: in 100 by 50, a left strip of 20 followed by a top one
    // leaves the latter 80 wide.
    for (Strip& strip : m_strips)
        strip.place = CutStrip(rest, strip.side, strip.size);
    QVBoxLayout::setGeometry(rest);
}

} // namespace zelto
