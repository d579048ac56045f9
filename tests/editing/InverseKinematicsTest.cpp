#include "DragFixture.h"

#include "editing/drags/InverseKinematics.h"

namespace zelto::test {
namespace {

/// An arm of two links, each 2 long, stretched along x.
struct InverseKinematics : DragFixture {
    InverseKinematics()
    {
        Place(elbow, {2, 0, 0});
        Place(hand, {2, 0, 0});
        ForgetHistory();
    }

    /// It may turn, but not move.
    static void MakeJoint(Group& group, double dampening = 360)
    {
        ObjectConstraints limits;
        limits.FreezeFrom(group);
        limits.rotation = {};
        limits.rotationJoints.fill({true, dampening});
        group.SetConstraints(&limits);
    }
    IKResult Solve(Vector3 target, int passes = 10) { return SolveTargetPoint({hand, target, passes, 0.02}); }

    Group& shoulder = CreateGroup();
    Group& elbow = CreateGroup(&shoulder);
    Object& hand = CreateCube(&elbow);
};

TEST_F(InverseKinematics, ReachesWhatIsInReach)
{
    MakeJoint(shoulder);
    MakeJoint(elbow);
    for (const Vector3& target : {Vector3(1, 2, 0), Vector3(-2, 1, 1.5), Vector3(0, -1, -2.5)}) {
        EXPECT_EQ(Solve(target, 100), IKResult::Reached);
        EXPECT_LE((WorldPosition(hand) - target).Length(), 0.02);
    }
    EXPECT_EQ(hand.GetTranslate(), Vector3(2, 0, 0));
}

TEST_F(InverseKinematics, AMirroredArmTurnsTowardsTheTargetToo)
{
    Place(shoulder, {}, {}, {-1, 1, 1});
    MakeJoint(elbow);
    EXPECT_EQ(Solve({-3, std::sqrt(3.0), 0}), IKResult::Reached);
}

TEST_F(InverseKinematics, TellsWhyItStopped)
{
    EXPECT_EQ(Solve({0, 3, 0}, 100), IKResult::NoChange) << "no joint takes part";
    MakeJoint(elbow, 5);
    EXPECT_EQ(Solve({4.01, 0.01, 0}), IKResult::Reached);
    EXPECT_EQ(elbow.GetRotate(), Vector3());

    EXPECT_EQ(Solve({2, 2, 0}, 4), IKResult::Missed);
    EXPECT_THAT(elbow.GetRotate(), IsAt(0, 0, -25)) << "5 degrees in each of five passes";

    EXPECT_EQ(SolveTargetPoint({shoulder, {1, 2, 3}, 10, 0.02}), IKResult::Translated);
    EXPECT_THAT(WorldPosition(shoulder), IsAt(1, 2, 3));
}

TEST_F(InverseKinematics, AJointThatMayMoveDoesNotTurn)
{
    ObjectConstraints limits;
    limits.translationJoints[0].used = true;
    elbow.SetConstraints(&limits);
    Place(shoulder, {}, {0, 0, 90}, Vector3(2.0));
    EXPECT_EQ(Solve({1, 2, 3}), IKResult::Reached);
    EXPECT_EQ(elbow.GetRotate(), Vector3());
}

TEST_F(InverseKinematics, SurvivesATargetOnTheJointOrStraightBehindIt)
{
    MakeJoint(elbow);
    EXPECT_EQ(Solve({2, 0, 0}), IKResult::NoChange);
    EXPECT_EQ(elbow.GetRotate(), Vector3());
    EXPECT_EQ(Solve({0, 0, 0}), IKResult::Reached);
    EXPECT_TRUE(elbow.GetRotate().IsFinite());
}

TEST_F(InverseKinematics, ADragBendsTheChainAndLeavesARecordForEachEnd)
{
    MakeJoint(elbow);
    Object& reference = CreateReference(hand);
    Selected(hand);
    session.GetTools().UseInverseKinematics();
    ForgetHistory();

    DragBy(ViewType::Top, {-20, -20});
    EXPECT_THAT(WorldPosition(hand), IsAt(2, 2, 0));
    EXPECT_THAT(WorldPosition(reference), IsAt(2, 2, 0));

    EXPECT_EQ(Stack().GetMenuText(), "Undo Transform Reference001\tCtrl-Z");
    session.Undo();
    EXPECT_EQ(Stack().GetMenuText(), "Undo IK Transforms\tCtrl-Z");
    session.Undo();
    EXPECT_THAT(WorldPosition(hand), IsAt(4, 0, 0));
    EXPECT_THAT(WorldPosition(reference), IsAt(0, 0, 0));
}

} // namespace
} // namespace zelto::test
