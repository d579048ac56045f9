#pragma once

#include "materials/NodeKind.h"

#include <memory>

namespace zelto {

class CTreeItem;
class Stream;

/// The payload of a `CTreeItem`.
class CTreeData {
public:
    /// As a child index: behind the last child.
    static constexpr int kAppend = -1;

    virtual ~CTreeData() = default;
    CTreeData& operator=(const CTreeData&) = delete;

    /// The same values, in no item.
    virtual std::unique_ptr<CTreeData> Clone() const = 0;
    virtual NodeKind GetKind() const = 0;
    /// `other` is of the same kind.
    virtual bool Equals(const CTreeData& other) const = 0;
    virtual void Read(Stream& stream) = 0;
    virtual void Write(Stream& stream) const = 0;
    /// Where a new child goes among the children of this data's item, whose own parent is of `parentKind`.
    virtual int ChildInsertIndex(const CTreeData& /*child*/, NodeKind /*parentKind*/) const { return kAppend; }

    /// The item that holds this data, or null.
    CTreeItem* GetItem() const { return m_item; }

protected:
    CTreeData() = default;
    CTreeData(const CTreeData&) {}

private:
    friend class CTreeItem;
    CTreeItem* m_item = nullptr;
};

} // namespace zelto
