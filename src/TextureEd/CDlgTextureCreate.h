#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

class CTextureModel;
class CZeltoDoc;

/// Asks for the name of a new material, and stays open until it is one that no material and no object has.
class CDlgTextureCreate : public FormDialog {
    Q_OBJECT

public:
    CDlgTextureCreate(const CTextureModel& model, const CZeltoDoc& scene, QWidget* parent);

    std::string GetName() const;

private:
    bool Validate() override;
    QString FindObjection() const;

    const CTextureModel& m_model;
    const CZeltoDoc& m_scene;
    QLineEdit* m_name;
};

} // namespace zelto
