#pragma once

#include "TextureEd/pages/CDlgTexData.h"

#include <map>

namespace zelto {

/// Knows which pages a kind of node shows, and makes each when it is first needed.
class NodePages {
public:
    /// The pages become children of the host's widget.
    explicit NodePages(PageHost host) : m_host(std::move(host)) {}
    ~NodePages();
    NodePages(const NodePages&) = delete;
    NodePages& operator=(const NodePages&) = delete;

    /// Loads the pages of the node at that position and clears all others. Answers them from top to bottom; many
    /// kinds have none.
    QWidgetList SetData(const CTreeModel& model, const CTreePosition& position);
    void ClearData();
    /// Commits what was typed and not yet entered.
    void Flush();

    /// Room for the widest page, so that the viewer keeps its width as pages are made.
    int GetLeastWidth() const;

private:
    PageHost m_host;
    /// By their rows in the table.
    std::map<int, CDlgTexData*> m_pages;
};

} // namespace zelto
