#pragma once

#include <QDialog>

#include <functional>
#include <optional>

namespace zelto {

class CNewListCtrl;
class EditSession;
class Object;

/// Lists the objects that use a material, and takes it off them or gives them another.
/// It is accepted only by a double click, which selects that object.
class CDlgTextureUsedBy : public QDialog {
    Q_OBJECT

public:
    using MaterialPicker = std::function<std::optional<std::string>(QWidget& parent)>;

    CDlgTextureUsedBy(EditSession& session, std::string material, MaterialPicker pick, QWidget* parent);

private:
    void FillList();
    void Apply(const std::string& newMaterial);

    EditSession& m_session;
    std::string m_material;
    CNewListCtrl* m_list;
    /// By the data of the rows.
    std::vector<Object*> m_users;
};

} // namespace zelto
