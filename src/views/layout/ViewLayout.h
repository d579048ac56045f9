#pragma once

#include <QRect>

#include <optional>
#include <string>
#include <vector>

namespace zelto {

class Stream;

/// A position in percent of the window: a fixed one, or that of one of the layout's dividers.
struct LayoutEdge {
    int value = 0;
    std::optional<int> divider;
};

/// A line between panes that the user can drag.
struct ViewDivider {
    std::string name;
    bool vertical = true;
    int position = 0;
    LayoutEdge minimum, maximum; ///< limits of a drag, both allowed
    LayoutEdge start, end;       ///< where the line runs
};

struct ViewPlacement {
    int viewIndex = 0;
    LayoutEdge left, top, right, bottom;
};

/// Where the panes lie in the window.
class ViewLayout {
public:
    /// Reads from the stream's current line up to the next section; answers the number of placements.
    int ReadLayout(Stream& stream);

    const std::string& GetName() const { return m_name; }
    bool IsDefault() const { return m_default; }
    const std::vector<ViewDivider>& GetDividers() const { return m_dividers; }
    const std::vector<ViewPlacement>& GetPlacements() const { return m_placements; }

    int GetValue(const LayoutEdge& edge) const;
    /// Moves a divider; false outside its limits.
    bool SetValue(int divider, int percent);
    /// Its limits leave it somewhere to go.
    bool IsMovable(int divider) const;

    /// A pane's pixels in a window of that size; empty when the layout gives it no room.
    QRect GetPaneRect(int viewIndex, QSize window) const;
    /// The divider's line, one pixel wide.
    QRect GetDividerRect(int divider, QSize window) const;

private:
    std::string m_name;
    std::vector<ViewDivider> m_dividers;
    std::vector<ViewPlacement> m_placements;
    bool m_default = false;
};

/// The layouts of a file, in order; the built-in quad view when it has none that places a pane.
std::vector<ViewLayout> ReadViewLayouts(const std::string& path);
/// The index of the layout to start with.
int FindStartLayout(const std::vector<ViewLayout>& layouts);

} // namespace zelto
