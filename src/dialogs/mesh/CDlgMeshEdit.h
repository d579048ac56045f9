#pragma once

#include "dialogs/pages/points/PointEditDialog.h"

namespace zelto {

class CMeshSubController;
class MeshSelection;
enum class TagState;
struct MeshData;

/// The first dialog of a mesh's Edit tab: what is marked, what is shown, and how finely it is subdivided.
class CDlgMeshEdit final : public PointEditDialog {
    Q_OBJECT

public:
    CDlgMeshEdit(const PageContext& context, CMeshSubController& mode);

private:
    void AddSelection();
    void AddDisplay();
    void AddSubdivision();
    /// A check box that shows whether none, some or all of what is marked have a tag.
    void AddTag(const QString& key, const QString& text, CommandId command,
                TagState (*getState)(const MeshData&, const MeshSelection&));

    CMeshSubController& m_mode;
};

} // namespace zelto
