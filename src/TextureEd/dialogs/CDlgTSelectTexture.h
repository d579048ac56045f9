#pragma once

#include <QDialog>

class QCheckBox;

namespace zelto {

class CTextureDoc;
class MaterialList;

/// Lets the user choose a material, by name or by thumbnail.
class CDlgTSelectTexture : public QDialog {
    Q_OBJECT

public:
    /// To assign is to an object, which may also be left without one.
    enum class Mode { Assign, Select };

    CDlgTSelectTexture(const CTextureDoc& doc, Mode mode, const std::string& preselected, QWidget* parent);

    /// Empty when the user pressed Clear.
    std::string GetName() const;

    void done(int result) override;

private:
    void FillList(const std::string& selected);

    const CTextureDoc& m_doc;
    MaterialList* m_list;
    QCheckBox* m_showThumbnails;
};

} // namespace zelto
