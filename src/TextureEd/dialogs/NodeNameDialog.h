#pragma once

#include "controls/form/FormDialog.h"

namespace zelto {

class CTextureModel;
class CZeltoDoc;

/// A dialog whose first row is the name of a node.
class NodeNameDialog : public FormDialog {
    Q_OBJECT

public:
    std::string GetName() const;

protected:
    NodeNameDialog(const QString& title, const std::string& name, const CTextureModel& model, const CZeltoDoc& scene,
                   QWidget* parent);

    /// Whether no node and no object has the name; else the user is told.
    bool CheckName(bool mayBeEmpty);

private:
    QString FindObjection(bool mayBeEmpty) const;

    const CTextureModel& m_model;
    const CZeltoDoc& m_scene;
    QLineEdit* m_name;
};

} // namespace zelto
