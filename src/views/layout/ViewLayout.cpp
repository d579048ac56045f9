/*
 * Turns a text of layouts into rectangles for panes and dividers. ReadLayout fills a ViewLayout
 * from one section, in which an edge is either a fixed percentage or the index of a divider.
 * GetValue looks such a divider up at each call, so SetValue changes a single position, and the
 * panes, lines and limits that refer to it follow. Rectangles are worked out on demand for a given
 * window size and are not stored.
 */
#include "views/layout/ViewLayout.h"

#include "foundation/files/Stream.h"

#include <algorithm>
#include <cstdlib>

namespace zelto {
namespace {

constexpr int kFull = 100;
constexpr int kCustomaryStartLayout = 8;

// Behind a divider's name stand its position, its lowest and highest position, and where the line
// starts and ends. Behind a view stand its left, top, right and bottom edges.
constexpr std::string_view kQuadView = "[Quad]\n"
                                       "default\n"
                                       "Name 'Quad View'\n"
                                       "Divider V1 50  10  90\t0  100\n"
                                       "Divider H1 50  10  90\t0  100\n"
                                       "View1 L T V1 H1\n"
                                       "View2 L H1 V1 B\n"
                                       "View3 V1 T R H1\n"
                                       "View4 V1 H1 R B\n";

/// The words of a line behind its keyword: names can be resolved only when all dividers are known.
using Words = std::vector<std::string>;

Words ReadWords(Stream& stream, size_t count)
{
    Words words(count);
    for (std::string& word : words)
        stream.ReadUpperStr(word);
    return words;
}

bool NamesDivider(const std::string& word)
{
    return word.starts_with('V') || word.starts_with('H');
}

// Text that is no number gives 0, and "120" is cut to 100.
int ToPercent(const std::string& word)
{
    return int(std::clamp(std::strtol(word.c_str(), nullptr, 10), 0L, long{kFull}));
}

LayoutEdge FindDivider(const std::vector<ViewDivider>& dividers, const std::string& name)
{
    const auto found = std::ranges::find(dividers, name, &ViewDivider::name);
    if (found == dividers.end())
        return {};
    return {0, int(found - dividers.begin())};
}

std::vector<ViewLayout> ReadSections(Stream& stream)
{
    std::vector<ViewLayout> layouts;
    std::string section;
    while (stream.NextSection(section)) {
        stream.ReadLine(true);
        ViewLayout layout;
        // ReadLayout stops at the next section's heading, where NextSection goes on. A section
        // that places no pane is dropped.
        if (layout.ReadLayout(stream) > 0)
            layouts.push_back(std::move(layout));
    }
    return layouts;
}

} // namespace

// Works in two passes: the first only collects the words for the edges, since a limit may name a
// divider that a later line defines, and the second resolves them. The word lists run parallel to
// m_dividers and m_placements, so an entry added to one needs its partner in the other.
int ViewLayout::ReadLayout(Stream& stream)
{
    *this = {};
    std::vector<Words> dividerWords;
    std::vector<Words> placementWords;
    for (; !stream.AtSection(); stream.ReadLine(true)) {
        const std::string keyword = ReadWords(stream, 1).front();
        if (keyword == "DIVIDER") {
            const Words head = ReadWords(stream, 2);
            if (!NamesDivider(head[0]))
                continue;
            m_dividers.push_back({head[0], head[0].starts_with('V'), ToPercent(head[1]), {}, {}, {}, {}});
            dividerWords.push_back(ReadWords(stream, 4));
        } else if (keyword.starts_with("VIEW") && keyword[4] >= '1' && keyword[4] <= '4') {
            // The file counts views from 1 and the window from 0, so VIEW1 becomes index 0. For
            // the bare word VIEW, keyword[4] is the null behind the text, which fails the test
            // above.
            m_placements.push_back({keyword[4] - '1', {}, {}, {}, {}});
            placementWords.push_back(ReadWords(stream, 4));
        } else if (keyword == "NAME") {
            m_name = stream.GetQuotedString();
        } else if (keyword == "DEFAULT") {
            m_default = true;
        }
    }

    const auto dividerEdge = [&](const std::string& word) {
        return NamesDivider(word) ? FindDivider(m_dividers, word) : LayoutEdge{ToPercent(word), {}};
    };
    for (size_t i = 0; i < m_dividers.size(); ++i) {
        m_dividers[i].minimum = dividerEdge(dividerWords[i][0]);
        m_dividers[i].maximum = dividerEdge(dividerWords[i][1]);
        m_dividers[i].start = dividerEdge(dividerWords[i][2]);
        m_dividers[i].end = dividerEdge(dividerWords[i][3]);
    }
    // "L" and "T" name no divider, which makes them 0.
    const auto paneEdge = [&](const std::string& word) {
        return word.starts_with('R') || word.starts_with('B') ? LayoutEdge{kFull, {}} : FindDivider(m_dividers, word);
    };
    for (size_t i = 0; i < m_placements.size(); ++i) {
        m_placements[i].left = paneEdge(placementWords[i][0]);
        m_placements[i].top = paneEdge(placementWords[i][1]);
        m_placements[i].right = paneEdge(placementWords[i][2]);
        m_placements[i].bottom = paneEdge(placementWords[i][3]);
    }
    return int(m_placements.size());
}

int ViewLayout::GetValue(const LayoutEdge& edge) const
{
    return edge.divider ? m_dividers[*edge.divider].position : edge.value;
}

bool ViewLayout::SetValue(int divider, int percent)
{
    ViewDivider& moved = m_dividers[divider];
    // A place outside the limits is refused, not clamped. Where a limit is itself a divider, its
    // present position counts.
    if (percent < GetValue(moved.minimum) || percent > GetValue(moved.maximum))
        return false;
    moved.position = percent;
    return true;
}

bool ViewLayout::IsMovable(int divider) const
{
    return GetValue(m_dividers[divider].minimum) < GetValue(m_dividers[divider].maximum);
}

QRect ViewLayout::GetPaneRect(int viewIndex, QSize window) const
{
    const auto behind = [&](const LayoutEdge& edge, int size) {
        // The pixel at a divider belongs to its line: at 50 percent of 800 the line is column 400,
        // the pane before it has columns 0 to 399, and the pane behind it starts at 401. An edge
        // at 0 is the window's border and leaves no pixel free.
        return GetValue(edge) == 0 ? 0 : size * GetValue(edge) / kFull + 1;
    };
    QRect rectangle;
    for (const ViewPlacement& placement : m_placements) {
        if (placement.viewIndex != viewIndex)
            continue;
        const int left = behind(placement.left, window.width());
        const int top = behind(placement.top, window.height());
        rectangle = QRect(left, top, window.width() * GetValue(placement.right) / kFull - left,
                          window.height() * GetValue(placement.bottom) / kFull - top);
    }
    // Edges that meet or cross, as when dividers lie on top of each other, give no width or height
    // and end as the same null rectangle as an unplaced view.
    return rectangle.isEmpty() ? QRect() : rectangle;
}

QRect ViewLayout::GetDividerRect(int divider, QSize window) const
{
    const ViewDivider& line = m_dividers[divider];
    // For a horizontal line the size is swapped, so that width is the direction in which the
    // divider moves: in a window of 800 by 600, 50 percent gives row 300.
    const QSize size = line.vertical ? window : window.transposed();
    const int at = size.width() * line.position / kFull;
    const int from = size.height() * GetValue(line.start) / kFull;
    const int length = size.height() * GetValue(line.end) / kFull - from;
    return line.vertical ? QRect(at, from, 1, length) : QRect(from, at, length, 1);
}

std::vector<ViewLayout> ReadViewLayouts(const std::string& path)
{
    if (Stream file; file.Open(path, StreamMode::Read)) {
        if (std::vector<ViewLayout> layouts = ReadSections(file); !layouts.empty())
            return layouts;
    }
    // Reached both when the file does not open and when none of its sections places a pane, so
    // callers get at least one layout.
    Stream builtIn;
    builtIn.OpenMemory(StreamMode::Read | StreamMode::Memory, kQuadView);
    return ReadSections(builtIn);
}

int FindStartLayout(const std::vector<ViewLayout>& layouts)
{
    const auto marked = std::ranges::find_if(layouts, &ViewLayout::IsDefault);
    if (marked != layouts.end())
        return int(marked - layouts.begin());
    // Of 12 layouts this picks index 8, of 4 the last, index 3. An empty list gives -1, which
    // SelectViewSet turns away.
    return std::min(kCustomaryStartLayout, int(layouts.size()) - 1);
}

} // namespace zelto
