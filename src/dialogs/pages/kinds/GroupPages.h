#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

class CSelectBrowserDlg;
class CTreeWindow;
class Object;

/// The members of a group as a tree, whose chosen row is the highlighted object, with "Add" and "Ungroup".
class CDlgGroup : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgGroup(const PageContext& context);

protected:
    /// Without rows.
    CDlgGroup(const QString& title, const PageContext& context);

    void AddMemberRows();
    void OnBound() override;
    void OnReleased() override;

private:
    /// Null when there is none, or it is the group itself.
    Object* GetSelectedChild() const;
    void OnAdd();
    void OnUserAddToObject(CSelectBrowserDlg& chooser, Object& object, bool leaveInPlace);
    void ShowMenu(QPoint globalPoint);

    CTreeWindow* m_tree = nullptr;
};

/// The same for a CSG object, with its operation, the order of its members and its evaluation.
class CDlgCSG : public CDlgGroup {
    Q_OBJECT

public:
    explicit CDlgCSG(const PageContext& context);

private:
    void OnEvaluate();
};

/// What a reference shows, and how.
class CDlgRefObj : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgRefObj(const PageContext& context);
};

/// The way up from a member to its group.
class CDlgSelectParent : public CDialogBase {
    Q_OBJECT

public:
    explicit CDlgSelectParent(const PageContext& context);
};

} // namespace zelto
