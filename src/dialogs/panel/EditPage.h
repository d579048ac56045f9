#pragma once

#include "controls/form/CDlgCommonObject.h"
#include "dialogs/pages/PageContext.h"

#include <functional>
#include <memory>
#include <vector>

namespace zelto {

class BaseObject;
class CDialogBase;
class CSubController;

/// What the Edit tab shows for some kinds of object: an edit mode and its stacked dialogs. The tool panel makes the
/// mode current while the page is shown. The dialogs are bound to the mode's object, and reload when it or the scene
/// changes. Their rows write through the mode and pass `Changes{}`; their buttons run the mode's commands.
class EditPage : public CDlgCommonObject {
    Q_OBJECT

public:
    EditPage(const PageContext& context, std::unique_ptr<CSubController> mode);
    /// For a mode that outlives the page.
    EditPage(const PageContext& context, CSubController& mode);
    /// Leaves the mode first.
    ~EditPage() override;

    template <class Mode = CSubController>
    Mode& GetMode() const
    {
        return static_cast<Mode&>(*m_mode);
    }
    /// Takes the dialog over, below the earlier ones. With `suits` it is shown only while that holds, which is asked
    /// at every reload.
    void AddDialog(CDialogBase* dialog, std::function<bool(const BaseObject&)> suits = {});

private:
    struct Dialog {
        CDialogBase* dialog;
        std::function<bool(const BaseObject&)> suits;
        const BaseObject* bound = nullptr;
    };

    void Reload();

    std::unique_ptr<CSubController> m_ownMode;
    CSubController* m_mode;
    std::vector<Dialog> m_dialogs;
};

/// One row of the table of edit pages.
struct EditPageKind {
    std::function<bool(const BaseObject&)> takes;
    /// Called once, when the page is first shown.
    std::function<EditPage*(const PageContext&)> make;
};

/// The table, in EditPages.cpp. The first row that takes the selected object gives the Edit tab its page.
std::vector<EditPageKind> GetEditPages();

} // namespace zelto
