#pragma once

#include "TextureEd/dialogs/NodeNameDialog.h"

namespace zelto {

class CTreeItem;

/// Asks for the name of a node, and whether a material is one for meshes. OK without a change is Cancel.
class CDlgTextureChangeName : public NodeNameDialog {
    Q_OBJECT

public:
    CDlgTextureChangeName(const CTextureModel& model, const CTreeItem& item, const CZeltoDoc& scene, QWidget* parent);

    /// For a caller that takes only the name.
    void LockMesh2() { m_mesh2Locked = true; }
    bool IsMesh2() const { return m_mesh2; }

    void done(int result) override;

private:
    bool Validate() override;
    bool IsRenamed() const;

    const CTreeItem& m_item;
    bool m_mesh2;
    bool m_mesh2Locked = false;
};

} // namespace zelto
