#include "editing/browser/BrowserLayout.h"
#include "model/ObjectConstraints.h"
#include "support/window/EditorFixture.h"

namespace zelto::test {
namespace {

struct BrowserTree : EditorFixture {
    /// Every letter is 6 by 10 pixels.
    BrowserLayout LayOut(DetailLevel level, int depthLimit = BrowserStyle::kNoDepthLimit)
    {
        return {Doc(), {level, depthLimit, 10, [](const std::string& text) { return 6 * int(text.size()); }}};
    }

    Object& Add(ObjectType type, Object* group = nullptr, const char* name = "Name")
    {
        std::unique_ptr<Object> object = Doc().MakeObject(type);
        object->SetName(name);
        return group ? *group->AsGroup()->AddObject(std::move(object)) : *Doc().AddTail(std::move(object));
    }
};

TEST_F(BrowserTree, AGroupStandsAtTheMeanOfItsMembers)
{
    Object& group = Add(ObjectType::Group);
    const Object* objects[] = {&Add(ObjectType::Camera),       &group,
                               &Add(ObjectType::Cube, &group), &Add(ObjectType::Cube, &group),
                               &Add(ObjectType::Cube, &group), &Add(ObjectType::Sphere)};
    const QPoint places[] = {{10, 10}, {10, 20}, {44, 15}, {44, 20}, {44, 25}, {10, 30}};

    const BrowserLayout layout = LayOut(DetailLevel::Overview);
    EXPECT_EQ(layout.GetExtent(), QSize(78, 37));
    for (int i = 0; i < 6; ++i) {
        SCOPED_TRACE(i);
        EXPECT_EQ(layout.Find(objects[i])->rect, QRect(places[i], QSize(14, 4)));
        EXPECT_EQ(layout.BrowserHitTest(places[i]).object, objects[i]);
        EXPECT_EQ(layout.BrowserHitTest(places[i] + QPoint(13, 3)).part, BoxPart::Body);
        EXPECT_EQ(layout.BrowserHitTest(places[i] + QPoint(14, 3)).part, BoxPart::None);
        EXPECT_EQ(layout.BrowserHitTest(places[i] + QPoint(13, 4)).part, BoxPart::None);
    }
}

TEST_F(BrowserTree, HiddenMembersAreNotHitAndStandForTheirNearestShownAncestor)
{
    Object& outer = Add(ObjectType::Group);
    Object& inner = Add(ObjectType::CSG, &outer);
    const Object& cube = Add(ObjectType::Cube, &inner);
    const BrowserLayout limited = LayOut(DetailLevel::Overview, 1);
    EXPECT_EQ(limited.Find(&cube)->object, &outer);
    EXPECT_TRUE(limited.Find(&outer)->atDepthLimit);
    EXPECT_EQ(limited.BrowserHitTest({44, 10}).object, nullptr);
    EXPECT_EQ(LayOut(DetailLevel::Overview, 2).Find(&cube)->object, &inner);

    outer.AsGroup()->SetCollapsed(true);
    const BrowserLayout folded = LayOut(DetailLevel::Names);
    EXPECT_EQ(folded.Find(&cube)->rect, QRect(10, 10, 32, 10));
    EXPECT_EQ(folded.GetExtent(), QSize(62, 26));
}

TEST_F(BrowserTree, ADetailedBoxHasARowForEachThingAndRoomForItsMarks)
{
    Object& group = Add(ObjectType::Group);
    Add(ObjectType::Cube, &group);
    EXPECT_EQ(LayOut(DetailLevel::Details).Find(&group)->rect.size(), QSize(24 + 28 + 18, 10));

    session.CreateBoundingBox(group);
    group.GetBound()->SetName("B");
    EXPECT_EQ(LayOut(DetailLevel::Details).BrowserHitTest({10, 20}).part, BoxPart::BoundRow);

    group.SetTexture("Long Material");
    for (const char* name : {"One", "Two"})
        group.AddLayer(Doc().AddLayer({Layer::kNoId, name, kNoColor})->GetId());
    group.SetOwnColor(0);
    ObjectConstraints limits;
    limits.scale[0].limited = limits.rotationJoints[0].used = true;
    group.SetConstraints(&limits);

    const BrowserLayout layout = LayOut(DetailLevel::Details);
    const int column = 82 + 14 + 18 + 18;
    EXPECT_EQ(layout.Find(&group)->rect, QRect(10, 10, 24 + column + 18, 3 * 10 + 2 * 12));
    const std::pair<QPoint, BoxPart> cases[] = {
        {{column - 1, 9}, BoxPart::NameRow}, {{0, 10}, BoxPart::MaterialRow},
        {{0, 20}, BoxPart::BoundRow},        {{0, 30}, BoxPart::Body},
        {{column, 0}, BoxPart::Body},        {{column + 24, 40}, BoxPart::Button}};
    for (const auto& [point, part] : cases)
        EXPECT_EQ(layout.BrowserHitTest(point + QPoint(10, 10)).part, part) << point.x() << ' ' << point.y();
}

TEST_F(BrowserTree, AHugeGroupStillStandsInTheMiddle)
{
    constexpr int kMembers = 20001;
    Object& group = Add(ObjectType::Group);
    for (int i = 0; i < kMembers; ++i)
        Add(ObjectType::Group, &group);
    EXPECT_EQ(LayOut(DetailLevel::Details).Find(&group)->rect.top(), 10 + 13 * (kMembers / 2));
}

} // namespace
} // namespace zelto::test
