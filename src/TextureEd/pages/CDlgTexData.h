#pragma once

#include "controls/form/CDialogBaseNoObject.h"
#include "controls/form/EditTarget.h"
#include "materials/nodes/CTexData.h"
#include "materials/tree/CTreePosition.h"

namespace zelto {

class CItemViewer;

/// A page of a material node. Its rows edit a working copy, and each entry, or each whole drag, goes to the host
/// as one undoable step.
class CDlgTexData : public CDialogBaseNoObject, private EditTarget {
    Q_OBJECT

public:
    CDlgTexData(const QString& title, CItemViewer& host);

    virtual bool Edits(NodeKind kind) const = 0;

    /// Shows a copy of the node, which stands at that position.
    void SetData(const CTexData& node, const CTreePosition& position);
    /// Drops the copy, and with it whatever was not committed.
    void ClearData();
    /// Commits what was typed and not yet entered.
    void Flush();

protected:
    /// There is one whenever the form reads or writes.
    CTexData& GetWorkingCopy() const { return static_cast<CTexData&>(*m_workingCopy); }
    /// Runs when a new working copy has come, before the rows are loaded.
    virtual void OnSetData() {}

private:
    void Edit(Changes changes, const std::function<void()>& write) override;
    void BeginLiveChange() override { m_dragging = true; }
    void EndLiveChange() override;
    void ApplyNow();

    CItemViewer& m_host;
    std::unique_ptr<CTreeData> m_workingCopy;
    CTreePosition m_position;
    bool m_dragging = false;
};

} // namespace zelto
