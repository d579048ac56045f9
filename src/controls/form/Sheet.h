#pragma once

#include "controls/HelpTopic.h"
#include "controls/form/Form.h"

#include <QDialog>

class QDialogButtonBox;
class QTabWidget;

namespace zelto {

/// One page of a `Sheet`. Its rows edit a copy of the values.
class SheetPage : public Form {
    Q_OBJECT

public:
    /// At OK and Apply: what the page has to do beyond what its rows have written.
    virtual void Apply() {}
    /// At Cancel: takes back what the page has put into force at once.
    virtual void Cancel() {}
    /// When another page comes to the front.
    virtual void Leave() {}
    /// Whether an entry on this page makes the Apply button available.
    virtual bool OffersApply() const { return true; }

signals:
    /// The page did something that Cancel can't take back.
    void actedForGood();
    /// The user was told that an entry won't do. The key or click that ended the entry applies nothing.
    void entryRefused();

protected:
    /// Lets the row of this editor, or of the `Line` that it is, grow with the page.
    void GiveSpareHeight(QWidget& editor);
};

/// A dialog of tabbed pages with OK, Cancel and Apply. A page is made when it is first shown, and only those that
/// were made are applied or cancelled.
class Sheet : public QDialog {
    Q_OBJECT

public:
    int GetCurrentPage() const;
    /// An index that has no page means the first.
    void SetCurrentPage(int index);

    void setVisible(bool visible) override;
    void accept() override;
    void reject() override;

signals:
    /// OK or Apply has committed the values, changed or not.
    void applied();

protected:
    /// `pageSize` is the room for a page, in characters and lines: what the largest needs, so that the dialog keeps
    /// its size when that one is made.
    Sheet(const QString& title, QSize pageSize, QWidget* parent);

    void AddPage(const QString& title, HelpTopic topic, std::function<SheetPage*()> make);
    /// Once for each OK or Apply, after the pages' own steps: puts the edited copy into force.
    virtual void Commit() = 0;
    void CancelToClose();

private:
    struct Tab {
        HelpTopic topic;
        std::function<SheetPage*()> make;
        SheetPage* page = nullptr;
    };

    void OpenCurrentPage();
    /// False when the last entry was refused.
    bool Apply();
    void HoldForThisEvent();
    void ForEachOpenedPage(void (SheetPage::*step)());

    QSize m_pageSize;
    QTabWidget* m_tabWidget;
    QDialogButtonBox* m_buttons;
    std::vector<Tab> m_tabs;
    SheetPage* m_frontPage = nullptr;
    bool m_held = false;
};

} // namespace zelto
