#pragma once

namespace zelto {

class CTreeModel;
class CTreePosition;

/// Hears what happens to a `CTreeModel`. Either may go first: they let go of each other.
class CTreeViewer {
public:
    CTreeViewer() = default;
    CTreeViewer(const CTreeViewer&) = delete;
    CTreeViewer& operator=(const CTreeViewer&) = delete;
    virtual ~CTreeViewer();

    CTreeModel* GetModel() const { return m_model; }

    /// No model sends these four: they are for whoever holds the viewer.
    virtual void OnShowItem(const CTreePosition&) {}
    virtual void OnHideItem(const CTreePosition&) {}
    virtual void OnShowItemEx(const CTreePosition& position, int) { OnShowItem(position); }
    virtual void OnHideItemEx(const CTreePosition& position) { OnHideItem(position); }

    virtual void OnExpand(const CTreePosition&) {}
    virtual void OnCollapse(const CTreePosition&) {}
    virtual void OnCurrentChanging(const CTreePosition* /*from*/, const CTreePosition& /*to*/) {}
    virtual void OnCurrentChanged(const CTreePosition&) {}
    /// The position is still there during the call.
    virtual void OnCurrentCleared() {}
    /// An item is about to come, go or get other data there.
    virtual void OnItemChanging(const CTreePosition&) {}
    virtual void OnItemInserted(const CTreePosition&) {}
    /// The item is gone, and so is the current position.
    virtual void OnItemRemoved(const CTreePosition&) {}
    virtual void OnDataReplaced(const CTreePosition&) {}
    virtual void OnItemReplaced(const CTreePosition&) {}
    /// The items are still there during the call.
    virtual void OnModelCleared() {}
    /// Anything may have changed.
    virtual void OnRefresh() {}

private:
    friend class CTreeModel;
    CTreeModel* m_model = nullptr;
};

} // namespace zelto
