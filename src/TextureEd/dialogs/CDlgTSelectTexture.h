#pragma once

#include <QDialog>

class QListWidget;

namespace zelto {

class CTextureModel;

/// Lets the user choose a material.
class CDlgTSelectTexture : public QDialog {
    Q_OBJECT

public:
    /// To assign is to an object, which may also be left without one.
    enum class Mode { Assign, Select };

    CDlgTSelectTexture(const CTextureModel& model, Mode mode, const std::string& preselected, QWidget* parent);

    /// Empty when the user pressed Clear.
    std::string GetName() const;

private:
    QListWidget* m_list;
};

} // namespace zelto
