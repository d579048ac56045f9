#pragma once

#include "controls/commands/CommandSet.h"
#include "editing/browser/CObjectBrowser.h"
#include "views/input/PopupItemList.h"

#include <QCoreApplication>

namespace zelto {

class CommandRouter;
class EditPrompts;
class ViewController;

/// Owns the object browser, lets it cover a pane, and gives it its menu. Keys reach it while the mouse is over it.
class BrowserCommands : public CommandTarget {
    Q_DECLARE_TR_FUNCTIONS(BrowserCommands)

public:
    /// `window` runs the commands that are not the browser's own.
    BrowserCommands(EditSession& session, ViewController& panes, EditPrompts& prompts, CommandRouter& window);
    ~BrowserCommands() override;

    CObjectBrowser& GetBrowser() { return m_browser; }

    std::optional<CommandState> Query(CommandId id) const override;
    /// Over the browser it also takes Maximize, and the visibility levels as its depth limit.
    bool Execute(CommandId id) override;

private:
    void AddViewCommands();
    void AddObjectCommands();
    void AddFoldCommands();
    void Rename();
    bool IsUnderCursor() const;
    bool OnCommand(CommandId id);
    void AddObjectItems(CPopupItemList& items, const Object& object) const;
    CPopupItemList BuildMenu() const;
    void ShowMenu(QPoint screenPoint);

    EditSession& m_session;
    ViewController& m_panes;
    EditPrompts& m_prompts;
    CommandRouter& m_window;
    CObjectBrowser m_browser;
    CommandSet m_own;
};

} // namespace zelto
