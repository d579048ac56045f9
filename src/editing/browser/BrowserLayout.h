#pragma once

#include <QRect>

#include <functional>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

namespace zelto {

class BaseObject;
class CZeltoDoc;
class Object;

enum class DetailLevel { Overview = 1, Names, Details };

/// How the tree is to be laid out.
struct BrowserStyle {
    static constexpr int kNoDepthLimit = 32000;

    DetailLevel level = DetailLevel::Details;
    int depthLimit = kNoDepthLimit; ///< The top level is 1.
    int fontHeight = 0;
    std::function<int(const std::string&)> textWidth{};

    /// Between a group and its members.
    int GetHorizontalGap() const { return level == DetailLevel::Details ? 24 : 20; }
    int GetVerticalGap() const { return static_cast<int>(level); }
};

/// The place of one object in the tree.
struct BrowserBox {
    // The parts of a box in Details, from the left: the icon, the text column with the marks in it, a group's button.
    static constexpr int kIconColumn = 24;
    static constexpr int kJointMark = 14;
    static constexpr int kLimitMark = 18;
    static constexpr int kColorMark = 18;
    static constexpr int kButton = 18;
    static constexpr int kLayerRowPadding = 2;

    Object* object = nullptr;
    QRect rect;
    int textColumn = 0;
    bool atDepthLimit = false;       ///< Only for groups.
    std::vector<BrowserBox> members; ///< Those that are shown.
    // The rows that it takes with all its members, without `bottom`. Those of its siblings lie wholly above or below.
    int top = 0;
    int bottom = 0;
};

/// What a box in Details says above its layers, row by row: the name, the material and the bounding box.
std::vector<std::string> TextRowsOf(const Object& object);

enum class BoxPart { None, NameRow, MaterialRow, BoundRow, Body, Button };

struct BrowserHit {
    BoxPart part = BoxPart::None;
    Object* object = nullptr;
};

/// A scene as a tree of boxes: cameras and top-level objects at the left, each group's members to the right of it.
/// It points at the objects, so it is good only while none leaves the scene.
class BrowserLayout {
public:
    BrowserLayout(const CZeltoDoc& scene, BrowserStyle style);
    BrowserLayout(const BrowserLayout&) = delete;

    const BrowserStyle& GetStyle() const { return m_style; }
    QSize GetExtent() const { return m_extent; }
    const std::vector<BrowserBox>& GetTopLevel() const { return m_topLevel; }

    /// The box of the object or else of its nearest ancestor that is shown; null when there is neither.
    const BrowserBox* Find(const BaseObject* object) const;
    BrowserHit BrowserHitTest(QPoint point) const;
    /// The box has the size that its object needs now.
    bool Fits(const BrowserBox& box) const;

    /// Those of these siblings that, with their members, reach into the rows from `top` to `bottom`.
    static std::span<const BrowserBox> InRows(std::span<const BrowserBox> siblings, int top, int bottom);

private:
    BrowserBox BrowserMeasure(Object& object) const;
    BrowserBox Place(Object& object, int x, int depth);
    void WidenForHidden(const Object& object, int x);
    void Index(const std::vector<BrowserBox>& boxes);
    BoxPart PartAt(const BrowserBox& box, QPoint point) const;

    BrowserStyle m_style;
    std::vector<BrowserBox> m_topLevel;
    std::unordered_map<const BaseObject*, const BrowserBox*> m_boxes;
    int m_nextTop;
    int m_rightEdge;
    QSize m_extent;
};

} // namespace zelto
