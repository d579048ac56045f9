#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

class EditSession;
class Object;

/// Offers the materials that a mesh does not list yet, and adds them one by one.
class CDlgMeshTextures : public FormDialog {
    Q_OBJECT

public:
    CDlgMeshTextures(EditSession& session, Object& mesh, QWidget* parent);

private:
    QStringList GetAvailable() const;
    void AddSelected();

    EditSession& m_session;
    Object& m_mesh;
    QPushButton* m_add;
    int m_current = -1;
};

} // namespace zelto
