#pragma once

#include "dialogs/pages/CDialogBase.h"
#include "model/ObjectLink.h"

namespace zelto {

/// The page of a triangle mesh: its RAW file, and the angle that picks the edges of its wireframe.
class CDlgTriMesh : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgTriMesh(const PageContext& context);

private:
    void Browse();
    void Read();
    void SetFeatureAngle(double degrees);
    void FindEdges();

    ObjectLink m_awaitsEdges; // its angle has changed; during a drag the search waits for the end
};

} // namespace zelto
