#pragma once

#include "controls/form/Sheet.h"
#include "foundation/settings/GlobalState.h"
#include "shell/render/OutputFormats.h"

namespace zelto {

/// Edits a copy of the render options.
class COptPOVRayPage : public SheetPage {
    Q_OBJECT

public:
    /// `cameraAspect` is the active camera's width by its height; 0 without one.
    COptPOVRayPage(const GlobalState& options, double cameraAspect);

    /// Writes the values of this page, and no others.
    void ApplyTo(GlobalState& options) const;

private:
    void AddPictureRows();
    void AddAntialiasingRows();
    void AddProgressRows();
    void AddPathRows();
    void AddMosaicSize(const QString& key, const QString& caption, int& size);
    void FollowCameraAspect();

    GlobalState m_options;
    double m_cameraAspect;
    std::vector<OutputFormatEntry> m_formats;
    int m_format = 0;
};

} // namespace zelto
