#pragma once

#include <QDialog>

#include <optional>

class QCheckBox;

namespace zelto {

class CTextureDoc;
class MaterialList;
class UserInterface;

/// Lets the user choose a material, by name or by thumbnail.
class CDlgTSelectTexture : public QDialog {
    Q_OBJECT

public:
    /// To assign is to an object, which may also be left without one.
    enum class Mode { Assign, Select };

    CDlgTSelectTexture(const CTextureDoc& doc, Mode mode, const std::string& preselected, UserInterface& user,
                       QWidget* parent);

    /// Runs the dialog. None when it is cancelled, and an empty name when the user pressed Clear.
    std::optional<std::string> Pick();

    void done(int result) override;

private:
    void FillList(const std::string& selected);
    std::string GetName() const;
    void OnAssign();

    const CTextureDoc& m_doc;
    UserInterface& m_user;
    MaterialList* m_list;
    QCheckBox* m_showThumbnails;
};

} // namespace zelto
