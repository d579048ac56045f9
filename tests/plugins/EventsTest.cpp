#include "plugins/HostCall.h"
#include "plugins/PluginFixture.h"

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct PluginEventLog : PluginFixture {
    PluginEventLog()
    {
        table.OnEvent = Entry([this](ZeltoObject object, int event) {
            heard.push_back(fmt::format("{}{}", event, NameOf(object)));
            react(object, event);
            return 0;
        });
        table.OnEventEx = Entry([this](ZeltoObject object, int event, const char* first, const char* second) {
            heard.push_back(fmt::format("x{}{}", event, NameOf(object)));
            if (first)
                heard.back() += fmt::format(" {}>{}", first, second);
            return 0;
        });
    }

    std::string NameOf(ZeltoObject handle)
    {
        if (const BaseObject* object = host.GetHandles().FindBaseObject(handle))
            return " " + object->GetName();
        return host.GetHandles().FindItem(handle) ? " item" : handle ? " dead" : "";
    }

    /// What was heard since the last call, without the events that only follow from a change.
    std::vector<std::string> Take(bool withChanges = false)
    {
        Settle();
        if (!withChanges)
            std::erase_if(heard, [](const std::string& it) { return it.starts_with("4 ") || it.starts_with("10 "); });
        return std::exchange(heard, {});
    }

    ZeltoSceneTable& table = LoadScenePlugin();
    std::vector<std::string> heard;
    std::function<void(ZeltoObject, int)> react = [](ZeltoObject, int) {};
};

TEST_F(PluginEventLog, ObjectsAreToldFromTheirComingToTheirGoing)
{
    Object& cube = Create(ObjectType::Cube);
    session.SelectObject(&cube);
    EXPECT_THAT(Take(), ElementsAre("3 Cube001", "2 Cube001"));
    session.Edit(&cube, Change::Transform, [&] { cube.SetTranslate({1, 2, 3}); });
    EXPECT_THAT(Take(true), ElementsAre("4 Cube001", "10 Cube001"));
    session.RenameObject(cube, "Box");
    EXPECT_THAT(Take(true), ElementsAre("10 Box", "11 Box"));
    session.DeleteObject(cube);
    EXPECT_THAT(Take(), ElementsAre("2", "1 Box"));
    session.Undo();
    EXPECT_THAT(Take(), ElementsAre("3 Box", "2 Box"));
}

TEST_F(PluginEventLog, RegroupingIsNeitherGoingNorComing)
{
    Object& cube = Create(ObjectType::Cube);
    Group& group = *Create(ObjectType::Group).AsGroup();
    Take();
    SceneStructure(session).AddObjectToGroup(cube, group);
    session.Undo();
    EXPECT_THAT(Take(), testing::Each(testing::StartsWith("2")));
}

TEST_F(PluginEventLog, AMaterialIsToldByItsLink)
{
    AddMaterial("Red");
    AddMaterial("Blue");
    Object& cube = Create(ObjectType::Cube);
    Take();
    for (const char* material : {"Red", "Red", "Blue", ""})
        session.AssignMaterial(cube, material);
    session.NotifyMaterialChanged("Red");
    EXPECT_THAT(Take(), ElementsAre("3 Red", "1 Red", "3 Blue", "1 Blue", "12 item"));
}

TEST_F(PluginEventLog, ThePathIsToldWhenItChangesAndStandsInTheTable)
{
    const std::string path = folder.File("a.mdl");
    session.GetFiles().SaveScene(path);
    EXPECT_EQ(table.scenePath, path);
    session.Edit(nullptr, Change::Value, [] {});
    session.GetFiles().SaveScene(path);
    session.GetFiles().OpenScene(folder.File("none.mdl"));
    EXPECT_THAT(Take(), ElementsAre("5"));
    session.GetFiles().NewScene();
    EXPECT_STREQ(table.scenePath, "");
    session.GetFiles().OpenScene(path);
    EXPECT_THAT(Take(), ElementsAre("5", "5", "x6"));
}

TEST_F(PluginEventLog, EachVersionHearsPasteAndMergeInItsOwnWay)
{
    const std::pair<int, std::vector<std::string>> cases[] = {
        {201, {"3 Cube002", "6", "2 Cube002", "6"}},
        {202, {"13", "3 Cube002", "17 Cube002", "14", "2 Cube002", "15", "16"}},
        {204, {"x13", "3 Cube002", "x17 Cube002 Cube001>Cube002", "x14", "2 Cube002", "x15", "x16"}},
    };
    for (const auto& [version, expected] : cases) {
        table.version = version;
        session.GetFiles().NewScene();
        const QByteArray copied = session.GetFiles().CopyObject(Create(ObjectType::Cube));
        Take();
        session.GetFiles().PasteObject(copied);
        session.GetFiles().MergeScene(folder.File("none.mdl"));
        EXPECT_EQ(Take(), expected) << version;
    }
}

TEST_F(PluginEventLog, NothingIsRestructuredWhileAnObjectLeaves)
{
    std::map<int, int> answers;
    react = [&](ZeltoObject, int event) { answers[event] = CallHostToRestructure([](PluginHost&) { return 0; }); };
    Object& cube = Create(ObjectType::Cube);
    Settle();
    session.DeleteObject(cube);
    EXPECT_EQ(answers.at(ZELTO_EVENT_ADDED), ZELTO_OK);
    EXPECT_EQ(answers.at(ZELTO_EVENT_REMOVING), ZELTO_ERROR_NOT_NOW);
}

TEST_F(PluginEventLog, APluginMayDeleteWhatItHearsOf)
{
    const QByteArray copied = session.GetFiles().CopyObject(Create(ObjectType::Cube));
    Take();
    session.GetUndoStack().SetCapacity(1);
    react = [&](ZeltoObject handle, int event) {
        if (event == ZELTO_EVENT_ADDED) {
            session.DeleteObject(*host.GetHandles().FindObject(handle));
            session.GetUndoStack().Clear();
        }
    };
    EXPECT_EQ(session.GetFiles().PasteObject(copied), nullptr);
    Create(ObjectType::Sphere);
    Settle();
    EXPECT_EQ(Doc().CountTopLevelObjects(), 1);
}

TEST_F(PluginEventLog, AnObjectThatIsBeingDeletedCannotBeDeletedOnLosingTheSelection)
{
    Object& cube = Create(ObjectType::Cube);
    session.SelectObject(&cube);
    int answer = ZELTO_OK;
    react = [&](ZeltoObject, int event) {
        if (event == ZELTO_EVENT_SELECTED)
            answer = CallHostToRestructure([&](PluginHost&) { return session.DeleteObject(cube); });
    };
    session.DeleteObject(cube);
    EXPECT_EQ(answer, ZELTO_ERROR_NOT_NOW);
}

TEST_F(PluginEventLog, AnObjectThatIsSelectedAgainWhileItLeavesDoesNotStaySelected)
{
    Object& cube = Create(ObjectType::Cube);
    session.SelectObject(&cube);
    react = [&](ZeltoObject object, int event) {
        if (event == ZELTO_EVENT_REMOVING) {
            EXPECT_EQ(table.SelectSceneObject(object), ZELTO_OK);
        }
    };
    session.DeleteObject(cube);
    EXPECT_EQ(session.GetSelectedObject(), nullptr);
}

TEST_F(PluginEventLog, AnAnswerToAChangeIsNotToldAgain)
{
    Object& cube = Create(ObjectType::Cube);
    Take();
    react = [&](ZeltoObject, int event) {
        if (event == ZELTO_EVENT_TRANSFORMED && heard.size() < 100)
            session.Edit(&cube, Change::Transform, [&] { cube.SetTranslate({}); });
    };
    session.Edit(&cube, Change::Transform, [&] { cube.SetTranslate({1, 0, 0}); });
    EXPECT_THAT(Take(true), ElementsAre("4 Cube001", "10 Cube001"));
}

TEST_F(PluginEventLog, TheShutDownIsTheLastEventAndEndsTheCallbacks)
{
    const auto call = [] { return CallHost([](PluginHost&) { return 0; }); };
    react = [&](ZeltoObject, int) { EXPECT_EQ(call(), ZELTO_OK); };
    host.FinishStartup();
    host.ShutDown();
    session.GetFiles().NewScene();
    host.ShutDown();
    EXPECT_THAT(Take(), ElementsAre("7", "8"));
    EXPECT_EQ(call(), ZELTO_ERROR_NOT_NOW);
}

TEST_F(PluginEventLog, AnUndoRecordGoesBackToItsPluginOnceItsTimeIsOver)
{
    ZeltoPluginUndoRecord records[] = {{100, {}, "Cut & Dry"}, {100, {}, "Second"}, {100, {}, "Third"}};
    table.Undo = Entry([&](int code, ZeltoPluginUndoRecord* record) {
        heard.push_back(fmt::format("{} {}", code == ZELTO_UNDO_APPLY ? "undo" : "release", record->text));
        return 0;
    });
    for (ZeltoPluginUndoRecord& record : records)
        std::memcpy(record.id, table.id, sizeof record.id);
    session.GetUndoStack().SetCapacity(2);

    host.PushPluginUndo(records[0]);
    EXPECT_EQ(session.GetUndoStack().GetMenuText(), "Undo Cut && Dry\tCtrl-Z");
    EXPECT_TRUE(Doc().IsModified());
    host.PushPluginUndo(records[1]);
    EXPECT_THAT(heard, IsEmpty());
    host.PushPluginUndo(records[2]);
    session.Undo();
    session.GetFiles().NewScene();
    EXPECT_THAT(heard, ElementsAre("release Cut & Dry", "undo Third", "release Third", "release Second", "5"));
}

TEST_F(PluginEventLog, NothingOfALeavingSceneIsSelectedWhenItsUndoRecordsGo)
{
    const ZeltoObject cube = host.GetHandles().HandleOf(&Create(ObjectType::Cube));
    ZeltoPluginUndoRecord record{100, {}, "Step"};
    std::memcpy(record.id, table.id, sizeof record.id);
    int answer = ZELTO_OK;
    table.Undo = Entry([&](int, ZeltoPluginUndoRecord*) {
        answer = table.SelectSceneObject(cube);
        return 0;
    });
    host.PushPluginUndo(record);
    session.GetFiles().NewScene();
    EXPECT_EQ(answer, ZELTO_ERROR_NOT_AN_OBJECT);
}

} // namespace
} // namespace zelto::test
