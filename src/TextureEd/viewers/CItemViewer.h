#pragma once

#include "TextureEd/pages/NodePages.h"
#include "controls/form/CDlgCommonObject.h"
#include "materials/tree/CTreeViewer.h"
#include "materials/undo/CTask.h"

#include <functional>
#include <memory>

class QLabel;

namespace zelto {

/// Shows the pages of a model's current node, and turns what they commit into tasks.
/// Where a node has no page, a line says what to do.
class CItemViewer : public CDlgCommonObject, public CTreeViewer {
    Q_OBJECT

public:
    using TaskRunner = std::function<void(std::unique_ptr<CTask>)>;

    CItemViewer(TaskRunner runTask, const SceneContext& context, QWidget* parent = nullptr);

    /// A page hands in the changed copy of the node at that position.
    void OnDataChanged(std::unique_ptr<CTreeData> node, const CTreePosition& position);
    /// Commits what was typed and not yet entered.
    void Flush();

    void OnCurrentChanging(const CTreePosition*, const CTreePosition&) override { Flush(); }
    void OnCurrentChanged(const CTreePosition&) override { OnRefresh(); }
    void OnCurrentCleared() override;
    void OnItemInserted(const CTreePosition&) override { OnRefresh(); }
    void OnItemRemoved(const CTreePosition&) override { OnRefresh(); }
    void OnDataReplaced(const CTreePosition&) override { OnRefresh(); }
    void OnItemReplaced(const CTreePosition&) override { OnRefresh(); }
    void OnModelCleared() override;
    void OnRefresh() override;

private:
    void ShowPages(const CTreePosition& position);
    void ShowNothingSelected();
    void ShowHint(const QString& text);

    TaskRunner m_runTask;
    NodePages m_nodePages;
    QLabel* m_hint;
};

} // namespace zelto
