#pragma once

#include "controls/commands/CommandTarget.h"
#include "dialogs/panel/EditPage.h"

#include <QTabWidget>

class QStackedWidget;

namespace zelto {

class CMainViewController;
class CPropertyPageMainModify;

/// The tool panel beside the panes, with its tabs Create, Modify and Select, and Edit while an edit page takes the
/// selected object. That page's mode is current exactly while its tab is. As a target it carries out the commands
/// that show a tab, and declines the one of the tab that is shown.
class CPropertySheetMain : public QTabWidget, public CommandTarget {
    Q_OBJECT

public:
    /// The buttons on the pages run their commands through `commands`.
    CPropertySheetMain(CMainViewController& panes, CommandTarget& commands, QWidget* parent = nullptr);
    ~CPropertySheetMain() override;

    const PageContext& GetPageContext() const { return m_context; }
    CPropertyPageMainModify& GetModifyTab() const { return *m_modifyTab; }
    /// Goes before the rows of `GetEditPages`.
    void AddEditPage(EditPageKind kind);

    std::optional<CommandState> Query(CommandId id) const override;
    bool Execute(CommandId id) override;

private:
    struct EditRow {
        EditPageKind kind;
        EditPage* page = nullptr;
    };

    /// -1 when no tab belongs to the command.
    int IndexOfCommand(CommandId id) const;
    void AddPanelTab(QWidget* page, const QString& title, CommandId command);
    /// Makes tab, page and mode fit the selection and the tab that is shown.
    void UpdateEditTab();
    void ShowEditPage(EditPage* page);
    void OnModeChanged();

    CMainViewController& m_panes;
    PageContext m_context;
    std::vector<EditRow> m_editRows;
    CPropertyPageMainModify* m_modifyTab = nullptr;
    QStackedWidget* m_editTab;
    EditPage* m_editPage = nullptr;       // the one that is shown
    const BaseObject* m_edited = nullptr; // and what for; only compared
    bool m_updating = false;
};

} // namespace zelto
