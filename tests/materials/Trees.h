/*
 * Builds small material trees for tests, reads their data, and turns trees and records into text
 * or bytes that a test can compare. Node is the base of the other tree builders: it makes a bare
 * item, and ColorNode, Texture and With then fill in its data or nest such items. As gives typed
 * access to that data. Written and Reading are the two ends of a round trip and agree on
 * kLateVersion, unless Reading is told otherwise.
 */
#pragma once

#include "foundation/files/Stream.h"
#include "materials/CTexFabrik.h"
#include "materials/CTextureDoc.h"
#include "materials/PlainMaterial.h"
#include "materials/nodes/surface/tdFinish.h"
#include "materials/nodes/surface/tdSolidColor.h"
#include "support/MemoryStreams.h"

#include <gmock/gmock.h>

namespace zelto::test {

using enum NodeKind;

/// Without the children that a new item comes with.
inline TreeItemPtr Node(NodeKind kind, std::string_view name = {}, const std::vector<TreeItemPtr>& children = {})
{
    TreeItemPtr item = CTexFabrik::CreateItem(kind, name);
    item->ReleaseAll();
    for (const TreeItemPtr& child : children)
        item->AddChild(child);
    return item;
}

template <class Class>
Class& As(const CTreeItem& item)
{
    // A cast to a reference throws std::bad_cast when the item holds data of another class, so a
    // wrong kind ends the test here and not at a null pointer.
    return dynamic_cast<Class&>(item.GetData());
}

inline TreeItemPtr ColorNode(const RgbftColor& color, NodeKind kind = SolidColor, std::string_view name = {})
{
    TreeItemPtr item = Node(kind, name);
    As<tdSolidColor>(*item).color = CTexColor(color);
    return item;
}

inline TreeItemPtr Texture(const RgbftColor& color, std::string_view name = {})
{
    return Node(StandardTexture, name, {Node(Pigment, "", {ColorNode(color)})});
}

/// A node with these values, and only these children.
template <class Class>
TreeItemPtr With(NodeKind kind, const decltype(Class::values)& values, const std::vector<TreeItemPtr>& children = {})
{
    TreeItemPtr item = Node(kind, {}, children);
    As<Class>(*item).values = values;
    return item;
}

inline TreeItemPtr Entry(double value, const TreeItemPtr& content)
{
    TreeItemPtr entry = CTexFabrik::CreateMapEntry(value);
    entry->AddChild(content);
    return entry;
}

/// Adds the child where its parent wants it, and answers its index.
inline int Insert(CTreeItem& parent, const TreeItemPtr& child, NodeKind parentsParent = None)
{
    // Asked before the child goes in, since kAppend stands for the child count of that moment:
    // with three children it becomes index 3.
    const int wanted = parent.GetData().ChildInsertIndex(child->GetData(), parentsParent);
    const int index = wanted == CTreeData::kAppend ? parent.GetChildCount() : wanted;
    parent.InsertChild(index, child);
    return index;
}

/// The names below an item, as in "a(b c) d".
inline std::string Outline(const CTreeItem& item)
{
    std::string text;
    for (const TreeItemPtr& child : item.GetChildren()) {
        // No space goes before the first name. The recursion starts with its own empty text, so
        // none follows an opening bracket either.
        text += (text.empty() ? "" : " ") + GetItemNode(*child).GetName();
        if (child->GetChildCount() > 0)
            text += "(" + Outline(*child) + ")";
    }
    return text;
}

/// Of scene files to come, which hold every value.
inline constexpr int kLateVersion = 99;

inline std::string Written(const std::function<void(Stream&)>& write)
{
    return BytesWritten([&](Stream& out) {
        out.SetVersion(kLateVersion);
        write(out);
        EXPECT_TRUE(out.IsOK());
    });
}

struct Reading : Stream {
    explicit Reading(std::string record, int version = kLateVersion) : bytes(std::move(record))
    {
        // Opened on the member, as the argument has been moved from by now.
        OpenMemory(StreamMode::ReadBinary, bytes);
        SetVersion(version);
    }
    std::string bytes;
};

} // namespace zelto::test
