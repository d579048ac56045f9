/*
 * Puts a kind of object that comes from a plugin through its life in a scene: naming, joining
 * groups, copying, undo, saving, reading, selecting and export to POV-Ray text. The tests rewrite
 * flags and entries in the plugin's table while the program runs, then act through the session or
 * the document and look at what the host made of the answers. The texts in kind.living stand for
 * the data the plugin holds at that moment, so they show when a handle is made and when it is
 * given up. Where creation matters to a count or a record, the entry is replaced after the object
 * exists.
 */
#include "editing/structure/DuplicateOptions.h"
#include "model/file/SceneFile.h"
#include "plugins/objects/KindFixture.h"
#include "povray/export/SceneExport.h"

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

struct OwnObject : KindFixture {
    // Stops at nothing if saving fails: the expectation is recorded and whatever is at the path is
    // still returned, so a caller may see a second failure from the same cause.
    std::string Save()
    {
        EXPECT_TRUE(session.GetFiles().SaveScene(path));
        return ReadFile(path);
    }
    std::string Export()
    {
        // The name given is that of the scene, and the text is then read from a file with the same
        // stem and the ending .pov in the test's folder.
        EXPECT_TRUE(ExportPovScene(Doc(), "a.mdl", false, &host.GetExportListener()));
        return ReadFile(folder.File("a.pov"));
    }
    std::vector<std::string> Names()
    {
        std::vector<std::string> names;
        for (const auto& object : Doc().GetObjectList())
            names.push_back(object->GetName());
        return names;
    }

    // Initialised from a member of the base, which is complete before the members of this struct
    // are built.
    const std::string path = folder.File("a.mdl");
};

TEST_F(OwnObject, ItsNameComesFromAnyFormatAndIsUnique)
{
    // A number in the format counts from 1 at once, so the first Star is Star001. A format without
    // one gives its bare text first and gets a number from the second object on: Plain, then
    // Plain1. Conversions that are not a number are dropped, as Bad%s%n shows, and must not reach
    // a printf call, where they would read or write through missing arguments.
    const std::tuple<const char*, const char*, const char*> kCases[] = {
        {"Star%03d", "Star001", "Star002"},
        {"No. %d here", "No. 1 here", "No. 2 here"},
        {"Plain", "Plain", "Plain1"},
        {"Bad%s%n", "Bad", "Bad1"},
        {"", "Thing", "Thing1"},
    };
    for (const auto& [format, first, second] : kCases) {
        // Objects of earlier rows stay in the scene, which does no harm because the rows share no
        // stem and uniqueness is a matter of the whole name.
        std::strcpy(kind.table->nameFormat, format);
        EXPECT_EQ(CreateThing().GetName(), first);
        EXPECT_EQ(CreateThing().GetName(), second);
    }
    // Fills the array to its last byte and so leaves no terminator. The host has to cut the name
    // at one less than the size instead of reading on into the next field.
    std::memset(kind.table->name, 'x', sizeof kind.table->name);
    EXPECT_EQ(CreateThing().GetTypeName(), std::string(ZELTO_TITLE_SIZE - 1, 'x'));
}

TEST_F(OwnObject, TheKindsFlagsDecideWhereItMayGo)
{
    Object& thing = CreateThing();
    const Group& group = *Create(ObjectType::Group).AsGroup();
    const Group& csg = *Create(ObjectType::CSG).AsGroup();
    const std::tuple<int, JoinAnswer, JoinAnswer> kCases[] = {
        {0, JoinAnswer::PluginNotInGroup, JoinAnswer::PluginNotInCsg},
        {ZELTO_OBJECT_IN_GROUP, JoinAnswer::Yes, JoinAnswer::PluginNotInCsg},
        {ZELTO_OBJECT_IN_CSG, JoinAnswer::Yes, JoinAnswer::Yes},
    };
    // The flags change after the object was made, so the host has to look them up at each question
    // and may not keep a copy from creation. The last row shows that leave to enter a CSG object
    // includes leave to enter a plain group.
    for (const auto& [flags, intoGroup, intoCsg] : kCases) {
        kind.table->flags = flags;
        EXPECT_EQ(Doc().CanJoin(thing, group), intoGroup);
        EXPECT_EQ(Doc().CanJoin(thing, csg), intoCsg);
    }
    // The flags are still those of the last row, without the material flag, so nothing is reported
    // although the object has no material.
    EXPECT_EQ(thing.FindMissingMaterial(), nullptr);
    kind.table->flags = ZELTO_OBJECT_MATERIAL;
    EXPECT_EQ(thing.FindMissingMaterial(), &thing);
    // The group and the CSG object are in the scene too but do not count as primitives.
    EXPECT_EQ(Doc().CountScenePrimitives(), 1);
}

TEST_F(OwnObject, ItsListOfMaterialsComesFromThePlugin)
{
    // Tries both ends of the name buffer. Index 0 writes three letters and no terminator, so the
    // host must pass a cleared buffer; index 1 fills it completely, so the host must cut it. At
    // index 2 the buffer is written as well, but the answer 1 ends the list and that text is
    // dropped.
    kind.table->PluginObjectSubMaterial = [](ZeltoHandle, int index, char* name) {
        std::memset(name, 'a' + index, index == 0 ? 3 : ZELTO_NAME_SIZE);
        return index < 2 ? 0 : 1;
    };
    // The entry is already set here, yet without the flag it has no effect.
    EXPECT_THAT(CreateThing().GetSubTextureNames(), IsEmpty());
    kind.table->flags |= ZELTO_OBJECT_MATERIAL_LIST;
    EXPECT_THAT(CreateThing().GetSubTextureNames(), ElementsAre("aaa", std::string(ZELTO_NAME_SIZE - 1, 'b')));
}

TEST_F(OwnObject, ItsListLosesWhatUndoTakesBack)
{
    kind.table->flags = ZELTO_OBJECT_MATERIAL_LIST;
    Object& thing = CreateThing();
    // With the list flag a second assignment adds a name instead of replacing the first, and each
    // one is an undo step of its own.
    for (const char* name : {"Ash", "Oak"})
        SceneStructure(session).AssignMaterial(thing, name);
    EXPECT_THAT(thing.GetSubTextureNames(), ElementsAre("Ash", "Oak"));
    session.Undo();
    EXPECT_THAT(thing.GetSubTextureNames(), ElementsAre("Ash"));
    session.Undo();
    EXPECT_THAT(thing.GetSubTextureNames(), IsEmpty());
}

TEST_F(OwnObject, CopiesHaveDataOfTheirOwnWhichGoesWithThem)
{
    Object& thing = CreateThing();
    kind.TextOf(thing) = "mine";
    // Duplicating and pasting are both tried because each has to end in a new handle filled with
    // the text of the original. A shared handle would show up as fewer than three living texts.
    const Object* twin = SceneStructure(session).Duplicate(thing, {});
    const Object* pasted = session.GetFiles().PasteObject(session.GetFiles().CopyObject(thing));
    ASSERT_TRUE(twin && pasted);
    EXPECT_THAT(kind.living, ElementsAre("mine", "mine", "mine"));

    // The deleted object is held for Undo, and its data with it; freeing the data here would leave
    // Undo with an object whose handle is dead.
    session.DeleteObject(thing);
    EXPECT_EQ(kind.living.size(), 3u) << "Undo may bring it back";
    // A new scene ends the chance of undoing, so the data of the deleted object has to go together
    // with that of the two copies.
    session.GetFiles().NewScene();
    EXPECT_THAT(kind.living, IsEmpty());
    EXPECT_THAT(manager.GetObjects(), IsEmpty());
}

TEST_F(OwnObject, WithoutAFreeHandleThereIsNeitherObjectNorCopy)
{
    Group& group = *Create(ObjectType::Group).AsGroup();
    Object& thing = CreateThing();
    SceneStructure(session).AddObjectToGroup(thing, group);
    SceneStructure(session).AddObjectToGroup(Create(ObjectType::Cube), group);

    // Two answers count as no handle: null, and the address of data that already belongs to the
    // existing object. Accepting the second would make one handle stand for two objects, and the
    // host finds objects by handle.
    for (ZeltoHandle given : {ZeltoHandle(), ZeltoHandle(&kind.living.front())}) {
        kind.table->PluginObjectCreate = Entry([given](ZeltoObjectTable*) { return given; });
        // Emptied so that the failing Undo below proves that neither refused attempt left a
        // record.
        session.GetUndoStack().Clear();
        EXPECT_EQ(TryCreate(), nullptr);
        EXPECT_EQ(SceneStructure(session).Duplicate(thing, {}), nullptr);
        EXPECT_FALSE(session.Undo());
        // The group holds the plugin's object and a cube. Its copy is still made, with the cube as
        // the one child, as a part that gets no handle is left out.
        EXPECT_EQ(SceneStructure(session).Duplicate(group, {})->AsGroup()->GetChildCount(), 1);
        // Refusing the handle that is in use must not destroy it, since the data behind it is that
        // of the original.
        EXPECT_THAT(kind.living, ElementsAre("data"));
    }
}

TEST_F(OwnObject, ItIsReadAgainUnderTheLoadingMark)
{
    Object& thing = CreateThing();
    kind.TextOf(thing) = "mine";
    thing.SetTranslate(1, 2, 3);
    Create(ObjectType::Cube);
    const std::string bytes = Save();
    // The identifier is followed by the length of the data in four bytes, lowest first: 4 for
    // "mine". The explicit 13 is 1 + 8 + 4; without it the string would end at the first zero
    // byte.
    EXPECT_THAT(bytes, HasSubstr(std::string("\x1dthing-id\x04\0\0\0", 13)));

    // Kept before the entry is replaced, so that the new one can check the circumstances and then
    // hand the work on.
    const auto load = kind.table->PluginObjectLoad;
    kind.table->PluginObjectLoad = Entry([&](ZeltoHandle handle, auto read, ZeltoStream stream, int version) {
        EXPECT_TRUE(kind.table->flags & ZELTO_OBJECT_LOADING);
        EXPECT_EQ(version, kSceneFileVersion);
        return load(handle, read, stream, version);
    });
    ASSERT_EQ(session.GetFiles().OpenScene(path), OpenResult::Opened);
    // The loading mark has to be gone again afterwards, leaving the flags exactly as the plugin
    // set them.
    EXPECT_EQ(kind.table->flags, ScriptedKind::kUsualFlags);
    EXPECT_THAT(kind.living, ElementsAre("mine"));
    EXPECT_THAT(Doc().FindObjectByName("Thing01")->GetTranslate(), IsAt(1, 2, 3));
    // After reading, the cube comes ahead of the plugin's object although it was created later.
    EXPECT_THAT(Names(), ElementsAre("Cube001", "Thing01"));
}

TEST_F(OwnObject, TheTrueLengthIsStoredAndReadingMoreOrLessIsDamage)
{
    kind.TextOf(CreateThing()) = "six ch";
    Create(ObjectType::Cube);
    EXPECT_THAT(Save(), HasSubstr("thing-id\x06"));

    // Six characters are stored. Asking for 5 leaves one unread and asking for 7 wants one too
    // many; both make the opening fail, and 6 alone succeeds.
    for (const int asked : {5, 6, 7}) {
        kind.table->PluginObjectLoad = Entry([asked](ZeltoHandle handle, auto read, ZeltoStream stream, int) {
            char buffer[8] = {};
            read(stream, buffer, asked);
            ScriptedKind::TextOf(handle) = buffer;
            // With 7 asked for, the seventh byte must remain zero: the read function stops at the
            // end of the stored data and does not hand out the bytes after it.
            EXPECT_EQ(buffer[6], 0) << "what follows in the file is not the plugin's";
            return 0;
        });
        EXPECT_EQ(session.GetFiles().OpenScene(path) == OpenResult::Opened, asked == 6) << asked;
        // After a failed opening no data is left at all, neither that of the half-read scene nor
        // that of the scene open before.
        EXPECT_EQ(kind.living.size(), asked == 6 ? 1u : 0u);
    }
}

TEST_F(OwnObject, APluginThatCannotSaveLeavesTheFileAsItWas)
{
    CreateThing();
    // A good save comes first, so there is a file to lose. The failing one must leave it identical
    // byte for byte, which rules out writing over it before the plugin has answered.
    const std::string before = Save();
    kind.table->PluginObjectSave = [](ZeltoHandle, ZeltoWriteFunction, ZeltoStream) -> int {
        return ZELTO_ERROR_FAILED;
    };
    EXPECT_FALSE(session.GetFiles().SaveScene(path));
    EXPECT_EQ(ReadFile(path), before);
}

TEST_F(OwnObject, OneThatGetsNoHandleIsSkippedAndTheSceneIsUntitled)
{
    Create(ObjectType::Cube);
    CreateThing();
    Save();
    // Replaced after saving: the file does contain the object, and just the attempt to build it
    // again fails.
    kind.table->PluginObjectCreate = [](ZeltoObjectTable*) { return ZeltoHandle(); };
    session.GetFiles().OpenScene(path);
    EXPECT_THAT(Names(), ElementsAre("Cube001"));
    // With its path gone the scene is no longer tied to the file that still holds the skipped
    // object.
    EXPECT_EQ(Doc().GetScenePath(), "");
}

TEST_F(OwnObject, ItsPluginHearsOfSelectingAroundTheEvent)
{
    Object &one = CreateThing(), &other = CreateThing();
    kind.TextOf(other) = "other";
    // Lets the events of creating both objects pass before anything is recorded.
    Settle();
    std::vector<std::string> heard;
    kind.table->PluginObjectNotify = Entry([&](ZeltoHandle handle, int code) {
        return heard.push_back(fmt::format("{} {}", kind.TextOf(handle), code)), 0;
    });
    scene->OnEvent = Entry([&](ZeltoObject, int event) { return heard.push_back(fmt::format("event {}", event)), 0; });
    session.SelectObject(&one);
    session.SelectObject(&other);
    session.SelectObject(nullptr);
    Settle();
    // Code 1 is sent on selecting and comes after the event, code 2 on deselecting and comes
    // before it. Going from the first object to the second therefore gives "data 2", "event 2",
    // "other 1".
    EXPECT_THAT(heard, ElementsAre("event 2", "data 1", "data 2", "event 2", "other 1", "other 2", "event 2"));
}

TEST_F(OwnObject, ItDoesNotStaySelectedWhenItLeavesHoweverItsPluginInsists)
{
    Object& thing = CreateThing();
    session.SelectObject(&thing);
    // The handle is taken while the object is still in the scene. From within the deselection that
    // deleting causes, the plugin asks for the same object to be selected again, and the deletion
    // has to win.
    kind.table->PluginObjectNotify = Entry([&, handle = HandleOf(thing)](ZeltoHandle, int code) {
        return code == ZELTO_OBJECT_DESELECTED ? scene->SelectSceneObject(handle) : 0;
    });
    session.DeleteObject(thing);
    EXPECT_EQ(session.GetSelectedObject(), nullptr);
}

TEST_F(OwnObject, ItsBlockNamesHandleAndTableAndSettingItBuildsTheWireAgain)
{
    Object& thing = CreateThing();
    ZeltoPluginObjectBlock block{sizeof block, ZELTO_BLOCK_VERSION, nullptr, nullptr};
    ZeltoObjectInfo info{};
    info.size = sizeof info, info.block = &block;
    ASSERT_EQ(scene->GetObjectInfo(HandleOf(thing), &info), ZELTO_OK);
    EXPECT_EQ(block.handle, &kind.TextOf(thing));
    EXPECT_EQ(block.table, kind.table);

    // The counter is installed after the object was made, so it sees nothing but the build caused
    // by setting the block, even though the block's contents are unchanged.
    int wires = 0;
    kind.table->PluginObjectWireSize = Entry([&](ZeltoHandle, int*, int*) { return ++wires; });
    EXPECT_EQ(kind.table->SetObjectInfo(block.handle, &info, ZELTO_SET_BLOCK), ZELTO_OK);
    EXPECT_EQ(wires, 1);
}

TEST_F(OwnObject, ThePluginReachesItByItsOwnHandle)
{
    ZeltoObjectTransform transform{};
    transform.version = ZELTO_TRANSFORM_VERSION;
    std::vector<int> whileBuilding;
    // Calls back into the host in the middle of a build. Two builds are expected over the whole
    // test, so the update requested from inside one adds none.
    kind.table->PluginObjectWireSize = Entry([&](ZeltoHandle handle, int*, int*) {
        whileBuilding.push_back(kind.table->GetObjectTransform(handle, &transform));
        return kind.table->UpdateSceneObject(handle, ZELTO_UPDATE_WIRE); // must not go round in circles
    });
    Object& thing = CreateThing();
    const ZeltoHandle handle = &kind.TextOf(thing);
    transform.translation[1] = 5;
    EXPECT_EQ(kind.table->SetObjectTransform(handle, &transform, ZELTO_SET_TRANSLATION), ZELTO_OK);
    EXPECT_THAT(thing.GetTranslate(), IsAt(0, 5, 0));
    EXPECT_EQ(kind.table->UpdateSceneObject(handle, ZELTO_UPDATE_WIRE), ZELTO_OK);
    EXPECT_THAT(whileBuilding, ElementsAre(ZELTO_OK, ZELTO_OK));

    // Two kinds of failure are told apart. An address that is no handle is not found, whereas the
    // handle of a deleted object is still known, because Undo may restore it, but does not stand
    // for an object in the scene.
    EXPECT_EQ(kind.table->GetObjectTransform(&transform, &transform), ZELTO_ERROR_NOT_FOUND);
    session.DeleteObject(thing);
    EXPECT_EQ(kind.table->SetObjectTransform(handle, &transform, 0), ZELTO_ERROR_NOT_AN_OBJECT);
    EXPECT_EQ(kind.table->GetObjectTransform(handle, &transform), ZELTO_ERROR_NOT_AN_OBJECT);
}

TEST_F(OwnObject, ThePluginWritesItAndTheHostClosesWhatIsLeftOpen)
{
    std::string told;
    // This answer says that the statement has no closing brace yet. The host then adds its own
    // lines, here no_shadow, closes the brace and calls for the trailer after it.
    int answer = ZELTO_STATEMENT_OPEN;
    kind.table->PluginObjectMessage =
        Entry([&](ZeltoHandle, int code, intptr_t value) { return told += fmt::format("{}={} ", code, value), 0; });
    kind.table->WritePovObject = Entry([&](ZeltoHandle, ZeltoFile file, const char* identifier, auto print) {
        print(file, fmt::format("open {}\n", identifier).c_str());
        return answer;
    });
    kind.table->WritePovTrailer = [](ZeltoHandle, ZeltoFile file, ZeltoPrintFunction print) {
        return print(file, "trailer\n"), 0;
    };
    Object& thing = CreateThing();
    thing.SetNoShadow(true);
    EXPECT_THAT(Export(), testing::AllOf(HasSubstr("open Thing01\n  no_shadow\n"), HasSubstr("\n}\ntrailer\n")));
    // Taking the text out empties it, so the second export is compared on its own.
    EXPECT_EQ(std::exchange(told, ""), "-9=0 -2=0 -3=0 -5=0 ");

    answer = 0;
    AddMaterial("Red");
    session.AssignMaterial(thing, "Red");
    session.CreateBoundingBox(thing);
    SceneStructure(session).AddObjectToGroup(thing, *Create(ObjectType::Group).AsGroup());
    // With the answer 0 the host puts nothing into the statement, so the no_shadow set earlier is
    // missing and the trailer follows at once. The group then refers to the object by its
    // identifier, which is why the plugin's text has to stand ahead of the union.
    EXPECT_THAT(Export(), HasSubstr("open Thing01\ntrailer\nunion { // Group001\n  object { Thing01 }\n"));
    EXPECT_EQ(told, "-9=0 -2=1 -3=2 -5=4 ");
}

TEST_F(OwnObject, AKindWithoutAWriterIsLeftOutWithAComment)
{
    Object& thing = CreateThing();
    // A reference would normally be written as an object statement naming its target. As the
    // target has no text, that name would be undeclared, so the reference has to stay out too.
    session.CreateNewObject(ObjectType::ObjectRef, {.target = &thing});
    const std::string text = Export();
    EXPECT_THAT(text, HasSubstr("// Error: The plugin of 'Thing01' writes no POV-Ray text!\n"));
    EXPECT_THAT(text, Not(HasSubstr("object {")));
}

} // namespace
} // namespace zelto::test
