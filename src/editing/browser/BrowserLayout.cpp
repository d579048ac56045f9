/*
 * Turns a scene into a tree of boxes and finds the box at a point or in a range of rows. The
 * constructor places everything in one depth-first pass, cameras first, while the next free row
 * and the right edge so far carry over from box to box. Only the finished tree is indexed by
 * object. Searches rely on siblings being stored from top to bottom in rows that do not overlap.
 */
#include "editing/browser/BrowserLayout.h"

#include "model/CZeltoDoc.h"
#include "model/ObjectConstraints.h"
#include "model/objects/Camera.h"
#include "model/objects/groups/BoundingBox.h"
#include "model/objects/groups/Group.h"

namespace zelto {

namespace {

constexpr int kMargin = 10;
constexpr QSize kOverviewBox(14, 4);
constexpr int kNamePadding = 8;
constexpr int kRowPadding = 4;

// BrowserPainter::PaintMarks steps over the same marks under the same conditions, so the two must
// change together.
int WidthOfMarks(const Object& object)
{
    int width = object.GetOwnColor() != kNoColor ? BrowserBox::kColorMark : 0;
    if (const ObjectConstraints* limits = object.GetConstraints())
        width +=
            (limits->GetAxisFlags() ? BrowserBox::kJointMark : 0) + (limits->GetFlags() ? BrowserBox::kLimitMark : 0);
    return width;
}

} // namespace

std::vector<std::string> TextRowsOf(const Object& object)
{
    std::vector<std::string> rows{object.GetName()};
    if (std::string material = object.GetOwnTextureName(); !material.empty())
        rows.push_back(std::move(material));
    if (const BoundingBox* bound = object.GetBound())
        rows.push_back(bound->GetName());
    return rows;
}

BrowserLayout::BrowserLayout(const CZeltoDoc& scene, BrowserStyle style)
    : m_style(std::move(style)), m_nextTop(kMargin), m_rightEdge(kMargin)
{
    for (const auto& camera : scene.GetCameraList())
        m_topLevel.push_back(Place(*camera, kMargin, 1));
    for (const auto& object : scene.GetObjectList())
        m_topLevel.push_back(Place(*object, kMargin, 1));
    m_extent = {m_rightEdge + m_style.GetHorizontalGap(), m_nextTop + 2 * m_style.GetVerticalGap()};
    // Has to come last: the index keeps pointers to the boxes, and a push_back on m_topLevel may
    // move them.
    Index(m_topLevel);
}

BrowserBox BrowserLayout::BrowserMeasure(Object& object) const
{
    BrowserBox box;
    box.object = &object;
    if (m_style.level != DetailLevel::Details) {
        box.rect.setSize(m_style.level == DetailLevel::Overview
                             ? kOverviewBox
                             : QSize(m_style.textWidth(object.GetName()) + kNamePadding, m_style.fontHeight));
        return box;
    }

    int height = 0;
    const auto addRow = [&](const std::string& text, int padding = 0) {
        box.textColumn = std::max(box.textColumn, m_style.textWidth(text) + kRowPadding);
        height += m_style.fontHeight + padding;
    };
    for (const std::string& text : TextRowsOf(object))
        addRow(text);
    for (const int id : object.GetLayers()) {
        if (const Layer* layer = object.GetDocument().GetLayer(id))
            addRow(layer->GetName(), BrowserBox::kLayerRowPadding);
    }
    // Added once the widest row is known, since the marks stand beside all rows. A coloured group
    // whose longest text is 60 wide gets a column of 60 + 4 + 18 = 82 and a box of 24 + 82 + 18 =
    // 124.
    box.textColumn += WidthOfMarks(object);
    box.rect.setSize({BrowserBox::kIconColumn + box.textColumn + (object.AsGroup() ? BrowserBox::kButton : 0), height});
    return box;
}

BrowserBox BrowserLayout::Place(Object& object, int x, int depth)
{
    BrowserBox box = BrowserMeasure(object);
    box.top = m_nextTop;
    box.rect.moveTo(x, m_nextTop);
    m_rightEdge = std::max(m_rightEdge, x + box.rect.width());

    const Group* group = object.AsGroup();
    const int membersX = x + box.rect.width() + m_style.GetHorizontalGap();
    box.atDepthLimit = group && depth >= m_style.depthLimit;
    if (box.atDepthLimit) {
        WidenForHidden(object, membersX);
    } else if (group && !group->IsCollapsed() && group->GetChildCount() > 0) {
        // The members take rows from the group's own first row on, and the group then moves to the
        // mean of their tops. With boxes 15 high and a gap of 3, members at 10, 28 and 46 put it
        // at 28, and the next free row is 64.
        int64_t sumOfTops = 0;
        box.members.reserve(group->GetChildCount());
        for (const auto& member : group->GetChildList())
            sumOfTops += box.members.emplace_back(Place(*member, membersX, depth + 1)).rect.top();
        box.rect.moveTop(int(sumOfTops / group->GetChildCount()));
    }
    // A group can reach below its members, so the larger value counts. It is also the next
    // sibling's top.
    m_nextTop = std::max(m_nextTop, box.rect.top() + box.rect.height() + m_style.GetVerticalGap());
    box.bottom = m_nextTop;
    return box;
}

// The tree keeps its width whatever the depth limit, so that it does not slide sideways when the limit changes.
void BrowserLayout::WidenForHidden(const Object& object, int x)
{
    const Group* group = object.AsGroup();
    if (!group || group->IsCollapsed())
        return;
    for (const auto& member : group->GetChildList()) {
        const int right = x + BrowserMeasure(*member).rect.width();
        m_rightEdge = std::max(m_rightEdge, right);
        WidenForHidden(*member, right + m_style.GetHorizontalGap());
    }
}

void BrowserLayout::Index(const std::vector<BrowserBox>& boxes)
{
    for (const BrowserBox& box : boxes) {
        m_boxes.emplace(box.object, &box);
        Index(box.members);
    }
}

const BrowserBox* BrowserLayout::Find(const BaseObject* object) const
{
    for (; object; object = object->GetParent()) {
        if (const auto found = m_boxes.find(object); found != m_boxes.end())
            return found->second;
    }
    return nullptr;
}

bool BrowserLayout::Fits(const BrowserBox& box) const
{
    return BrowserMeasure(*box.object).rect.size() == box.rect.size();
}

std::span<const BrowserBox> BrowserLayout::InRows(std::span<const BrowserBox> siblings, int top, int bottom)
{
    // Both searches are binary. For rows 10 to 28, 28 to 46 and 46 to 64, a query from 28 to 46
    // gives the last two: a box's bottom must lie beyond `top`, but its top may equal `bottom`.
    const auto first = std::ranges::upper_bound(siblings, top, {}, &BrowserBox::bottom);
    return {first, std::ranges::upper_bound(first, siblings.end(), bottom, {}, &BrowserBox::top)};
}

BrowserHit BrowserLayout::BrowserHitTest(QPoint point) const
{
    // For a single row at most one sibling per level qualifies. If its own box misses the point,
    // only its members can hold it.
    for (auto row = InRows(m_topLevel, point.y(), point.y()); !row.empty();
         row = InRows(row.front().members, point.y(), point.y())) {
        if (const BrowserBox& box = row.front(); box.rect.contains(point))
            return {PartAt(box, point - box.rect.topLeft()), box.object};
    }
    return {};
}

BoxPart BrowserLayout::PartAt(const BrowserBox& box, QPoint point) const
{
    // The other levels leave textColumn at 0, so without this return a point 24 or more pixels in
    // would count as a button.
    if (m_style.level != DetailLevel::Details)
        return BoxPart::Body;
    // Only a group's box is wide enough to reach the button, so a caller may treat the object of a
    // Button hit as a group.
    if (point.x() >= box.textColumn)
        return point.x() >= box.textColumn + BrowserBox::kIconColumn ? BoxPart::Button : BoxPart::Body;
    switch (point.y() / m_style.fontHeight) {
    case 0: return BoxPart::NameRow;
    case 1: return box.object->GetTextureLink() ? BoxPart::MaterialRow : BoxPart::BoundRow;
    case 2: return BoxPart::BoundRow;
    default: return BoxPart::Body;
    }
}

} // namespace zelto
