#pragma once

#include "controls/form/CDialogBaseNoObject.h"
#include "controls/form/EditTarget.h"
#include "materials/nodes/CTexData.h"
#include "materials/tree/CTreePosition.h"

namespace zelto {

class CTreeModel;
struct FilePrompt;
struct SceneContext;
struct Vector3;

/// What the pages need of the viewer that shows them.
struct PageHost {
    QWidget& widget;
    const SceneContext& context;
    /// Takes the changed copy of the node at that position.
    std::function<void(std::unique_ptr<CTreeData>, const CTreePosition&)> onDataChanged;
};

/// A page of a material node. Its rows edit a working copy, and each entry, or each whole drag, goes to the host
/// as one undoable step. Any change that saving would keep counts as one.
class CDlgTexData : public CDialogBaseNoObject, private EditTarget {
    Q_OBJECT

public:
    /// Shows a copy of the node at that position.
    void SetData(const CTreeModel& model, const CTreePosition& position);
    /// Drops the copy, and with it whatever was not committed.
    void ClearData();
    /// Commits what was typed and not yet entered.
    void Flush();

protected:
    CDlgTexData(const QString& title, const PageHost& host);

    /// There is one whenever the form reads or writes. It stands in no item.
    CTexData& GetWorkingCopy() const { return static_cast<CTexData&>(*m_workingCopy); }
    bool HasWorkingCopy() const { return m_workingCopy != nullptr; }
    /// The item of the node itself, with its children, and the one above it.
    const CTreeItem& GetItem() const { return *m_item; }
    const CTreeItem& GetParentItem() const { return *m_parentItem; }
    /// Runs when the working copy has been replaced or dropped, before the rows are loaded.
    virtual void OnWorkingCopyChanged() {}

    const SceneContext& GetContext() const { return m_host.context; }
    /// Tells the user why an entry is not taken.
    void Refuse(const QString& reason) const;

    /// Three fields, whose keys end in X, Y and Z; with `count` 2, the first two.
    Form::Row<QWidget> AddVector(const QString& key, const QString& caption, Range range, Binding<Vector3> vector,
                                 int count = 3);
    /// A file's name, and a button "browse" that asks for another.
    Form::Row<QWidget> AddFile(const FilePrompt& prompt, Binding<std::string> path);

private:
    void Edit(Changes changes, const std::function<void()>& write) override;
    void BeginLiveChange() override { m_dragging = true; }
    void EndLiveChange() override;
    void ApplyNow();
    void Browse(const FilePrompt& prompt, const Binding<std::string>& path);

    const PageHost& m_host;
    std::unique_ptr<CTreeData> m_workingCopy;
    CTreePosition m_position;
    const CTreeItem* m_item = nullptr;
    const CTreeItem* m_parentItem = nullptr;
    bool m_dragging = false;
};

} // namespace zelto
