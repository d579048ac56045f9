#pragma once

#include "controls/form/FormDialog.h"
#include "model/objects/Camera.h"

#include <array>

namespace zelto {

class EditSession;

/// Renames and deletes the stored views of a camera, on OK.
class CDlgCameraPresets : public FormDialog {
    Q_OBJECT

public:
    CDlgCameraPresets(EditSession& session, Camera& camera, QWidget* parent = nullptr);

    void done(int result) override;

private:
    struct Preset {
        bool used = false;
        std::string name;

        bool operator==(const Preset&) const = default;
    };
    using Presets = std::array<Preset, Camera::kPresetCount>;

    Presets ReadPresets() const;

    EditSession& m_session;
    Camera& m_camera;
    Presets m_presets;
};

} // namespace zelto
