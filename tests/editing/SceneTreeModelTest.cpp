/*
 * Turns the rows of a scene tree model into text and compares that with a literal or with the text
 * of a model built afresh from the same session. Edits go through the session while the model is
 * alive, so the tests check that it follows by itself. One test runs random edits without a reset,
 * and another reads the model while a batch holds its updates back.
 */
#include "support/window/EditorFixture.h"

#include "editing/browser/SceneTreeModel.h"
#include "editing/structure/DuplicateOptions.h"

#include <QSignalSpy>

#include <random>

namespace zelto::test {
namespace {

using SceneTree = EditorFixture;

// Writes each row's label and then its children in brackets, depth first, so a group with one cube
// gives "Group001(Cube001())". On the way it checks that parent() and IndexOf() lead back to where
// index() and GetObject() came from.
std::string Describe(const SceneTreeModel& model, const QModelIndex& parent = {})
{
    std::string text;
    for (int row = 0; row < model.rowCount(parent); ++row) {
        const QModelIndex index = model.index(row, 0, parent);
        EXPECT_EQ(index.parent(), parent);
        EXPECT_EQ(model.IndexOf(model.GetObject(index)), index);
        text += index.data().toString().toStdString() + "(" + Describe(model, index) + ")";
    }
    return text;
}

TEST_F(SceneTree, ShowsCamerasThenObjectsWithTheirMembers)
{
    SceneTreeModel model(session);
    session.CreateBoundingBox(CreateCube(&CreateGroup()));
    Create(ObjectType::SpotLight);
    // The camera came with the spotlight. The newer light stands before the group, and the cube's
    // bounding box gets no row.
    EXPECT_EQ(Describe(model), "SpotCam001()SpotLight001()Group001(Cube001())");

    // Flushed before the spy exists, so that nothing left over from the creations is counted with
    // the rename.
    session.Flush();
    const QSignalSpy changed(&model, &SceneTreeModel::dataChanged);
    session.RenameObject(*Doc().FindObjectByName("Cube001"), "Table");
    session.Flush();
    EXPECT_EQ(changed.size(), 1);

    session.GetFiles().NewScene();
    EXPECT_EQ(Describe(model), "");
}

TEST_F(SceneTree, FollowsAnyRunOfEditsWithoutBeingReset)
{
    SceneTreeModel model(session);
    const QSignalSpy resets(&model, &SceneTreeModel::modelReset);
    SceneTreeModel part(session, SceneTreeModel::Scope::OneObject);
    QPersistentModelIndex watched;
    Stack().SetCapacity(8);
    std::mt19937 random(6);
    // Goes down from the top level and stops at a childless row or, at each parent, with even
    // odds. An empty model would mean a modulo by zero, which is why the switch below forces a
    // creation then.
    const auto pick = [&] {
        QModelIndex index;
        do
            index = model.index(static_cast<int>(random() % model.rowCount(index)), 0, index);
        while (model.rowCount(index) > 0 && random() % 2);
        return model.GetObject(index);
    };

    for (int step = 0; step < 1500; ++step) {
        constexpr ObjectType kTypes[] = {ObjectType::Cube, ObjectType::Group, ObjectType::Group, ObjectType::Camera,
                                         ObjectType::SpotLight};
        switch (model.rowCount() == 0 ? 0 : random() % 15) {
        case 0:
        case 1: Create(kTypes[random() % std::size(kTypes)]); break;
        case 2:
        case 3: session.DeleteObject(*pick()); break;
        case 4:
            if (Group* group = pick()->AsGroup())
                SceneStructure(session).AddObjectToGroup(*pick(), *group);
            break;
        case 5: {
            const QByteArray bytes = session.GetFiles().CopyObject(*pick());
            session.GetFiles().PasteObject(bytes, pick()->AsGroup());
            break;
        }
        case 6: session.CreateNewObject(ObjectType::ObjectRef, {.target = pick()}); break;
        case 7: session.CreateBoundingBox(*pick()); break;
        case 8: session.SelectObject(pick()); break;
        case 9: SceneStructure(session).RemoveObjectFromGroup(*pick()); break;
        case 10:
            if (Group* group = pick()->AsGroup())
                SceneStructure(session).CycleOrder(*group);
            break;
        case 11:
            if (Object* object = pick(); !object->AsGroup())
                SceneStructure(session).Duplicate(*object, {.copies = 2, .attach = true});
            break;
        case 12:
            part.SetRootObject(pick());
            watched = model.IndexOf(part.GetObject(part.index(0, 0)));
            break;
        default: session.Undo();
        }
        // The model must already be right here, before any flush; up to seven edits may be
        // pending.
        ASSERT_EQ(Describe(model), Describe(SceneTreeModel(session))) << step;
        // Both sides must also agree on null, before a root is chosen and after it has gone.
        ASSERT_EQ(model.GetObject(watched), part.GetObject(part.index(0, 0))) << step;
        if (watched.isValid()) {
            ASSERT_EQ(Describe(part, part.index(0, 0)), Describe(model, watched)) << step;
        }
        ASSERT_TRUE(!session.GetSelectedObject() || Doc().IsInScene(*session.GetSelectedObject()));
        if (step % 7 == 0)
            session.Flush();
    }
    EXPECT_EQ(resets.size(), 0);
}

TEST_F(SceneTree, IsSafeToPaintInABatchAndCatchesUpOnce)
{
    CreateCube(&CreateGroup());
    Stack().Clear();
    Create(ObjectType::Sphere);
    SceneTreeModel model(session);
    const QSignalSpy layouts(&model, &SceneTreeModel::layoutChanged);
    {
        const EditSession::Batch batch(session);
        session.Undo(); // destroys the sphere
        Create(ObjectType::Cone);
        // The model still has its old two rows, and the one whose object is destroyed must yield
        // an invalid value.
        EXPECT_EQ(model.rowCount(), 2);
        EXPECT_FALSE(model.index(0, 0).data().isValid());
    }
    EXPECT_EQ(Describe(model), "Cone001()Group001(Cube001())");
    EXPECT_EQ(layouts.size(), 1);
}

} // namespace
} // namespace zelto::test
