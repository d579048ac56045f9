#pragma once

#include <QDialog>

class QListWidget;

namespace zelto {

class CTextureModel;

/// Lets the user choose the material of an object.
class CDlgTSelectTexture : public QDialog {
    Q_OBJECT

public:
    CDlgTSelectTexture(const CTextureModel& model, const std::string& preselected, QWidget* parent);

    /// Empty when the user pressed Clear.
    std::string GetName() const;

private:
    QListWidget* m_list;
};

} // namespace zelto
