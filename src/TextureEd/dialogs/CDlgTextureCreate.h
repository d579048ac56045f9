#pragma once

#include "TextureEd/dialogs/NodeNameDialog.h"

namespace zelto {

/// Asks for the name of a new material, and stays open until it is one that no material and no object has.
class CDlgTextureCreate : public NodeNameDialog {
    Q_OBJECT

public:
    CDlgTextureCreate(const CTextureModel& model, const CZeltoDoc& scene, QWidget* parent);

private:
    bool Validate() override { return CheckName(false); }
};

} // namespace zelto
