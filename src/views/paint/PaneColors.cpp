/*
 * Copies the colors of a pane out of the state's "Viewports" and "Wireframe" sections into plain
 * members, which have no initial values, so a color added to the struct needs its lookup here too.
 */
#include "views/paint/PaneColors.h"

#include "foundation/settings/GlobalState.h"

namespace zelto {

PaneColors::PaneColors(const GlobalState& state)
{
    const auto viewports = [&](std::string_view entry) { return state.GetColor("Viewports", entry); };
    background = viewports("Background");
    labels = viewports("Labels");
    gridMajor = viewports("GridMajor");
    gridMinor = viewports("GridMinor");
    gridAxis = viewports("GridAxis");
    gridLabels = viewports("GridLabels");
    renderRegion = viewports("RenderRegion");
    // The order must stay X, Y, Z, since the code that draws axes takes the color by axis number,
    // 0 to 2.
    axes = {viewports("XAxis"), viewports("YAxis"), viewports("ZAxis")};

    const auto wireframe = [&](std::string_view entry) { return state.GetColor("Wireframe", entry); };
    object = wireframe("Default");
    texture = wireframe("Texture");
    bound = wireframe("BoundingBox");
    light = wireframe("Light");
    ikChain = wireframe("IKChain");
    camera = wireframe("Camera");
    cameraSelected = wireframe("CameraSelected");
    selected = wireframe("Selected");
    highlighted = wireframe("Highlighted");
    blobPositive = wireframe("BlobPositive");
    blobPositiveSelected = wireframe("BlobPositiveSelected");
    blobNegative = wireframe("BlobNegative");
    blobNegativeSelected = wireframe("BlobNegativeSelected");
}

} // namespace zelto
