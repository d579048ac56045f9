/*
 * Draws the visible part of a laid-out object tree. Paint walks down from the top-level boxes and
 * enters only siblings whose rows, members included, come near the clip rectangle. For each it
 * draws the connecting lines, then the members, then the box itself in the form that the detail
 * level asks for. Colours depend on the object's kind, on whether it is exported and on the
 * selection, which is read once on construction. Texts, marks and layers must be stepped through
 * just as BrowserLayout measured them.
 */
#include "editing/browser/BrowserPainter.h"

#include "controls/Icons.h"
#include "editing/EditSession.h"
#include "editing/ObjectKinds.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/ObjectConstraints.h"
#include "model/objects/groups/CSG.h"

#include <QPainter>

namespace zelto {

namespace {

constexpr int kIconSize = 16;
constexpr int kBoxIndent = 5;
constexpr QPoint kConnectorStub(4, 0);

const char* FillEntryOf(const Object& object)
{
    if (const auto* csg = dynamic_cast<const CSG*>(&object)) {
        const CsgOperation operation = csg->GetOperation();
        return operation == CsgOperation::Intersection ? "CSGIntersection"
               : operation == CsgOperation::Difference ? "CSGDifference"
                                                       : "CSGUnion";
    }
    switch (object.GetType()) {
    case ObjectType::Camera: return "Camera";
    case ObjectType::Group: return "Group";
    case ObjectType::BoundingBox: return "BoundingBox";
    default: return object.AsLight() ? "Light" : "Object";
    }
}

// The topmost group decides for everything below it; groups in between are not asked.
bool IsLeftOut(const Object& object)
{
    const Object* top = &object;
    while (top->GetParentGroup())
        top = top->GetParentGroup();
    return !object.IsExported() || !top->IsExported();
}

QColor InkOn(const QColor& background)
{
    return qBlue(GreyOf(background.rgb())) >= 127 ? Qt::black : Qt::white;
}

int MiddleOf(const QRect& rect)
{
    return rect.top() + rect.height() / 2;
}

// A box 15 high at row 28 has its middle at 35, so its icon starts at 27, one pixel above the box.
QRect IconPlace(int left, int middle)
{
    return {left, middle - kIconSize / 2, kIconSize, kIconSize};
}

} // namespace

BrowserPainter::BrowserPainter(QPainter& painter, const BrowserLayout& layout, const EditSession& session,
                               const QRect& clip)
    : m_painter(painter), m_layout(layout), m_session(session), m_selected(session.GetSelectedObject()), m_clip(clip)
{
}

void BrowserPainter::Paint()
{
    BrowserDraw(m_layout.GetTopLevel());
}

QColor BrowserPainter::SchemeColor(const char* entry) const
{
    return QColor::fromRgb(m_session.GetState().GetColor("Browser", entry));
}

BrowserPainter::Look BrowserPainter::GetLook(const Object& object) const
{
    const bool leftOut = IsLeftOut(object);
    const bool belowSelected = m_selected && &object != m_selected && object.IsWithin(*m_selected);
    const char* fill = leftOut ? "Disabled" : FillEntryOf(object);
    const char* text = leftOut ? "DisabledText" : object.GetType() == ObjectType::CSG ? "CSGText" : "Text";
    // The selection's colours replace those chosen above. Overview keeps the object's own fill,
    // because BrowserDrawNode shows the tint beside it there.
    if (belowSelected) {
        text = "ParentSelectedText";
        if (m_layout.GetStyle().level != DetailLevel::Overview)
            fill = "ParentSelected";
    } else if (&object == m_selected) {
        fill = leftOut ? "DisabledSelected" : "SelectedObject";
        text = leftOut ? "DisabledTextSelected" : "SelectedText";
    }
    return {SchemeColor(fill), SchemeColor(text), belowSelected};
}

void BrowserPainter::BrowserDraw(const std::vector<BrowserBox>& siblings)
{
    // An icon may be a little higher than its box.
    for (const BrowserBox& box :
         BrowserLayout::InRows(siblings, m_clip.top() - kIconSize, m_clip.bottom() + kIconSize)) {
        // Lines come before the members, so that the boxes are painted over the line ends that run
        // into them.
        BrowserDrawConnector(box);
        BrowserDraw(box.members);
        // A box can be out of sight while its members are not, so it has a test of its own. The
        // margin on the right takes in the strip that Overview paints beyond the box.
        if (box.rect.adjusted(0, -kIconSize, kIconSize, kIconSize).intersects(m_clip))
            BrowserDrawNode(box);
    }
}

void BrowserPainter::BrowserDrawConnector(const BrowserBox& group)
{
    if (group.members.empty() && !group.atDepthLimit)
        return;
    const QPoint from(group.rect.right() + 1, MiddleOf(group.rect));
    m_painter.setPen(QPen(SchemeColor("Connector"), 0));
    if (group.atDepthLimit)
        return m_painter.drawLine(from, from + QPoint(m_layout.GetStyle().GetHorizontalGap() / 2, 0));

    const auto connectTo = [&](std::ptrdiff_t member) {
        const QRect& box = group.members[member].rect;
        const QPoint to(box.left(), MiddleOf(box));
        // The last stretch runs 4 pixels into the member's box, across the 5 pixel indent that
        // Names and Details leave at its left.
        const QPoint points[] = {from, from + kConnectorStub, to, to + kConnectorStub};
        m_painter.drawPolyline(points, std::size(points));
    };
    const auto inSight = BrowserLayout::InRows(group.members, m_clip.top(), m_clip.bottom());
    // Even an empty span keeps its position in the member list, so the two loops below still know
    // which members lie above the clip and which below.
    const std::ptrdiff_t first = inSight.data() - group.members.data();
    const std::ptrdiff_t end = first + std::ssize(inSight);
    for (auto member = first; member < end; ++member)
        connectTo(member);

    // The lines to far members cross the picture so close together that a few stand for them all.
    const auto further = [](std::ptrdiff_t distance) { return distance + 1 + distance / 4; };
    // Lines to members above the clip can cross it only if the group's middle is not above it too.
    // With 20 members above, they go to indexes 19, 18, 17, 16, 15, 13, 11, 8, 5 and 1; the steps
    // widen with the distance.
    for (std::ptrdiff_t distance = 0; from.y() >= m_clip.top() && distance < first; distance = further(distance))
        connectTo(first - 1 - distance);
    for (std::ptrdiff_t distance = 0; from.y() <= m_clip.bottom() && end + distance < std::ssize(group.members);
         distance = further(distance))
        connectTo(end + distance);
}

void BrowserPainter::BrowserDrawNode(const BrowserBox& box)
{
    const Look look = GetLook(*box.object);
    QRect rect = box.rect;
    switch (m_layout.GetStyle().level) {
    case DetailLevel::Overview:
        // Below the selection, a box of 14 by 4 shrinks to a mark 6 wide in its own colour,
        // followed by a tint 14 wide.
        if (look.belowSelected) {
            rect.setWidth(rect.height() + 2);
            m_painter.fillRect(box.rect.translated(rect.width(), 0), SchemeColor("ParentSelected"));
        }
        return m_painter.fillRect(rect, look.fill);
    case DetailLevel::Names:
        rect.setLeft(rect.left() + kBoxIndent);
        m_painter.fillRect(rect, look.fill);
        m_painter.setPen(look.text);
        return PaintText(rect, box.object->GetName());
    case DetailLevel::Details: return PaintDetails(box, look);
    }
}

void BrowserPainter::PaintDetails(const BrowserBox& box, const Look& look)
{
    const Object& object = *box.object;
    const int middle = MiddleOf(box.rect);
    const QRect column(box.rect.left() + BrowserBox::kIconColumn, box.rect.top(), box.textColumn, box.rect.height());
    // The icon and the button stand outside the filled column, on the browser's background, so the
    // pen is matched to that.
    m_painter.setPen(InkOn(SchemeColor("Background")));
    PaintIcon(m_painter, m_session.GetKinds().IconOf(object), IconPlace(box.rect.left() + kBoxIndent, middle));
    if (const Group* group = object.AsGroup())
        PaintIcon(m_painter, Icon(group->IsCollapsed() ? "browser-plus" : "browser-minus"),
                  IconPlace(column.right() + 2, middle));
    // One pixel wider on both sides, so that the fill laid over it leaves a black edge left and
    // right but none above or below.
    m_painter.fillRect(column.adjusted(-1, 0, 1, 0), Qt::black);
    m_painter.fillRect(column, look.fill);

    m_painter.setPen(look.text);
    QRect row = column;
    row.setLeft(PaintMarks(object, column.left(), middle));
    row.setHeight(m_layout.GetStyle().fontHeight);
    for (const std::string& text : TextRowsOf(object)) {
        PaintText(row, text);
        row.translate(0, row.height());
    }
    PaintLayers(object, row);
}

// Each step of `left` must match WidthOfMarks, or the texts no longer fit the measured column.
// Joint and colour together move it by 14 + 18 = 32.
int BrowserPainter::PaintMarks(const Object& object, int left, int middle)
{
    const auto addMark = [&](const char* icon, int width) {
        PaintIcon(m_painter, Icon(icon), IconPlace(left + 1, middle));
        left += width;
    };
    if (const ObjectConstraints* limits = object.GetConstraints()) {
        if (limits->GetAxisFlags())
            addMark("browser-joint", BrowserBox::kJointMark);
        if (limits->GetFlags())
            addMark(limits->GetFlags() == ObjectConstraints::kFrozen ? "browser-frozen" : "browser-limited",
                    BrowserBox::kLimitMark);
    }
    if (object.GetOwnColor() != kNoColor) {
        PaintFramed({left + 2, middle - 6, 13, 13}, QColor::fromRgb(object.GetOwnColor()));
        left += BrowserBox::kColorMark;
    }
    return left;
}

void BrowserPainter::PaintLayers(const Object& object, QRect row)
{
    std::vector<const Layer*> layers;
    for (const int id : object.GetLayers()) {
        if (const Layer* layer = object.GetDocument().GetLayer(id))
            layers.push_back(layer);
    }
    // One colour serves all rows: that of the first visible layer that has one, or else black.
    const auto colored = std::ranges::find_if(
        layers, [](const Layer* layer) { return layer->IsVisible() && layer->GetColor() != kNoColor; });
    const QColor fill = QColor::fromRgb(colored == layers.end() ? 0 : (*colored)->GetColor());

    // BrowserMeasure counted the same 2 extra pixels. The frame is inset by 1 on each side, which
    // keeps neighbouring layers apart.
    row.setHeight(row.height() + BrowserBox::kLayerRowPadding);
    for (const Layer* layer : layers) {
        PaintFramed(row.adjusted(1, 1, -1, -1), fill);
        m_painter.setPen(InkOn(fill));
        PaintText(row, layer->GetName());
        row.translate(0, row.height());
    }
}

void BrowserPainter::PaintText(const QRect& row, const std::string& text)
{
    m_painter.drawText(row, Qt::AlignCenter | Qt::TextSingleLine | Qt::TextDontClip, ToQString(text));
}

void BrowserPainter::PaintFramed(const QRect& rect, const QColor& fill)
{
    m_painter.fillRect(rect, Qt::black);
    m_painter.fillRect(rect.adjusted(1, 1, -1, -1), fill);
}

} // namespace zelto
