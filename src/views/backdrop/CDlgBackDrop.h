#pragma once

#include "controls/form/FormDialog.h"
#include "views/backdrop/BackdropSettings.h"

namespace zelto {

class Backdrop;
class FileSelector;

/// Asks which picture stands behind a pane's scene, and how large. The caller applies the answer.
class CDlgBackDrop : public FormDialog {
    Q_OBJECT

public:
    CDlgBackDrop(const Backdrop& backdrop, bool perspective, FileSelector& files, QWidget* parent);

    const BackdropSettings& GetSettings() const { return m_settings; }

private:
    void AddRows();
    void Browse();
    bool HasImage() const { return !m_settings.fileName.empty(); }
    void SetHalfWidth(double halfWidth);
    void SetFixedInView(bool fixed);

    FileSelector& m_files;
    bool m_perspective;
    BackdropSettings m_settings;
    QSize m_imageSize; ///< empty when the file is no image
};

} // namespace zelto
