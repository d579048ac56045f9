/*
 * Keeps a flat pane's window at 4 to 3, whichever two vector components the view type uses; both
 * sizing methods reach them through the member pointers from GetWindowAxes.
 */
#include "views/projection/WorldWindow.h"

namespace zelto {

WindowAxes GetWindowAxes(ViewType type)
{
    switch (type) {
    case ViewType::Front: return {&Vector3::x, &Vector3::z, 1.0};
    case ViewType::Side: return {&Vector3::y, &Vector3::z, -1.0};
    default: return {&Vector3::x, &Vector3::y, 1.0};
    }
}

void WorldWindow::SetWindowSize(const Vector3& newSize, ViewType type)
{
    size = newSize;
    if (type == ViewType::Perspective)
        return;
    const WindowAxes axes = GetWindowAxes(type);
    double& width = size.*axes.horizontal;
    double& height = size.*axes.vertical;
    // One side grows and neither shrinks: 40 by 60 becomes 80 by 60, and 80 by 10 becomes 80 by
    // 60.
    if (height > width * 3.0 / 4.0)
        width = height * 4.0 / 3.0;
    else
        height = width * 3.0 / 4.0;
}

void WorldWindow::CarryOver(ViewType from, ViewType to)
{
    constexpr double kInPlaceOfNothing = 10.0;

    const WindowAxes target = GetWindowAxes(to);
    const double width = size.*GetWindowAxes(from).horizontal;
    Vector3 carried = size;
    carried.*target.horizontal = NearlyEqual(width, 0.0) ? kInPlaceOfNothing : width;
    // With a height of 0, SetWindowSize derives the height from the carried width.
    carried.*target.vertical = 0.0;
    SetWindowSize(carried, to);
}

} // namespace zelto
