#pragma once

// The five folding dialogs of a mesh's Edit tab.

#include "dialogs/pages/points/PointEditDialog.h"

namespace zelto {

class CMeshSubController;

class CDlgMeshPointOps final : public PointEditDialog {
    Q_OBJECT

public:
    CDlgMeshPointOps(const PageContext& context, CMeshSubController& mode);
};

class CDlgMeshEdgeOps final : public PointEditDialog {
    Q_OBJECT

public:
    CDlgMeshEdgeOps(const PageContext& context, CMeshSubController& mode);
};

class CDlgMeshFaceOps final : public PointEditDialog {
    Q_OBJECT

public:
    CDlgMeshFaceOps(const PageContext& context, CMeshSubController& mode);

private:
    void AddMaterials(CMeshSubController& mode);
    /// The chosen one, else the mesh's first; empty when it has none.
    std::string GetMaterial() const;

    std::string m_material;
};

class CDlgMeshUVOps final : public PointEditDialog {
    Q_OBJECT

public:
    CDlgMeshUVOps(const PageContext& context, CMeshSubController& mode);

private:
    int m_mapping = -1; // a `UVMapping`, once one is chosen
};

class CDlgMeshMeshOps final : public PointEditDialog {
    Q_OBJECT

public:
    CDlgMeshMeshOps(const PageContext& context, CMeshSubController& mode);
};

} // namespace zelto
