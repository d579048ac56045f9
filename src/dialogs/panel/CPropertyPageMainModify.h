#pragma once

#include <QWidget>

#include <functional>
#include <vector>

namespace zelto {

class BaseObject;
class CDialogBase;
class CDlgCommonObject;
class CommandTarget;
class EditSession;
struct PageContext;

/// The Modify tab of the tool panel: the pages of the selected object. It follows the selection and every change by
/// itself.
class CPropertyPageMainModify : public QWidget {
    Q_OBJECT

public:
    CPropertyPageMainModify(EditSession& session, CommandTarget& commands, QWidget* parent = nullptr);

    /// Takes over the page of a kind that comes at run time. It stands where those of the program's own kinds do.
    void AddKindPage(CDialogBase* page, std::function<bool(const BaseObject&)> suits);

protected:
    void showEvent(QShowEvent* event) override;

private:
    struct Page {
        CDialogBase* page;
        std::function<bool(const BaseObject&)> suits;
    };

    void MakePages(const PageContext& context);
    void UpdateObjectDialogs(BaseObject* object);
    void UpdateSelectedDialogs();

    std::vector<Page> m_pages;               ///< In the order in which they are stacked.
    std::ptrdiff_t m_attributePageCount = 0; ///< They come last.
    EditSession& m_session;
    CDialogBase* m_description;
    CDlgCommonObject* m_stack;
    QWidget* m_hint;
};

} // namespace zelto
