#pragma once

#include "views/projection/ViewType.h"

#include <string_view>

namespace zelto {

/// The settings store keeps these numbers.
enum class RenderMode {
    Solid = 1,
    Wireframe = 2,
    HiddenLine = 3,
    SmoothWireframe = 4,
    Textured = 5,
    Points = 6,
};

/// How a pane draws.
struct ViewSettings {
    static constexpr int kOpaque = 255;

    RenderMode renderMode = RenderMode::Textured;
    int alpha = kOpaque;
    int alphaSelected = 192; ///< of the object in its edit mode
    double nearClipping = -1000.0;
    double farClipping = 1000.0;
    double lightFactor = 1.0;
    double gridSize = 10.0;  ///< half the side of the perspective view's grid
    double lightScale = 1.0; ///< only carried through scene files; see `SceneLights`
    bool doBackFaceCull = true;
    bool doBackFaceSolid = true;
    bool doDepthTest = true;
    bool useSceneLights = true;
    bool doGrid = true;
    bool autoClipping = true; ///< the clipping distances follow the camera
    float polyFact = 1.0F;    ///< polygon offsets of faces, edges and points
    float polyUnit = 1.0F;
    float edgeFact = 0.0F;
    float edgeUnit = 0.0F;
    float pointFact = -1.0F;
    float pointUnit = -1.0F;

    bool IsLit() const { return renderMode == RenderMode::Solid || renderMode == RenderMode::Textured; }
    /// Near faces cover far ones.
    bool HasSolidFaces() const { return IsLit() || renderMode == RenderMode::HiddenLine; }
    bool IsWireframe() const
    {
        return renderMode == RenderMode::Wireframe || renderMode == RenderMode::SmoothWireframe;
    }

    /// Everything but the render mode as in a new pane of that type, with the overrides of the settings store.
    void LoadDefaultSettings(ViewType type);
    /// The settings that the edit mode of an object type keeps for panes of a view type.
    void LoadViewSettings(std::string_view typeName, ViewType type);
    void SaveViewSettings(std::string_view typeName, ViewType type) const;
    /// Takes every value that cannot be right from `fallback`.
    void Repair(const ViewSettings& fallback);

    bool operator==(const ViewSettings&) const = default;
};

} // namespace zelto
