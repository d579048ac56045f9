/*
 * Starts the application with plugins that offer menu items, import functions and kinds of files,
 * and checks where the items land, what they show and what choosing them does. The fixture keeps
 * the records, the state and the work of its menu plugin in members that the callbacks read on
 * each call, so a test can change them after the start. Menu items are run by ids counted from
 * 28200 and import items by ids counted from 28100. Chosen commands gather in one list, which
 * therefore shows both the order and the numbers the plugin received.
 */
#include "shell/plugins/PluginMenus.h"
#include "plugins/windows/PluginsInWindow.h"
#include "shell/plugins/LoadedPlugins.h"

#include <QMenuBar>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

// string_view::copy writes no terminator; a text shorter than the array ends properly because the
// record is zeroed first.
ZeltoMenuItemRecord MenuRecord(int command, int flags, std::string_view text, int key = 0, int modifiers = 0)
{
    ZeltoMenuItemRecord record{};
    record.command = command;
    record.flags = flags;
    text.copy(record.text, sizeof record.text);
    record.key = static_cast<int16_t>(key);
    record.modifiers = static_cast<uint8_t>(modifiers);
    return record;
}

// Only the pointer to the items is stored, so the array must outlive the record's use. It ends
// with an empty record.
ZeltoMenuItemRecord SubmenuRecord(int flags, std::string_view text, const ZeltoMenuItemRecord* items)
{
    ZeltoMenuItemRecord record = MenuRecord(0, flags | ZELTO_MENU_SUBMENU, text);
    record.submenu = items;
    return record;
}

/// A separator is "-".
std::vector<std::string> ItemsOf(const QWidget& menu)
{
    std::vector<std::string> texts;
    for (const QAction* item : menu.actions())
        texts.push_back(item->isSeparator() ? "-" : item->text().toStdString());
    return texts;
}

struct PluginMenus : PluginsInWindow {
    // Searches by object name at any depth. The menu must exist, since the result is dereferenced
    // at once.
    QMenu& Menu(const char* name) { return *app.Frame().menuBar()->findChild<QMenu*>(name); }

    void StartWith(std::vector<ZeltoMenuItemRecord> records)
    {
        items = std::move(records);
        AddPlugin().Add<ZeltoMenuTable>(ZELTO_INTERFACE_MENU, 102, "menu", [this](ZeltoMenuTable& table) {
            // The host asks for index 0, 1, 2 and so on; 0 means that an item was filled in, and 1
            // ends the list.
            table.GetItemEx = Entry([this](int index, ZeltoMenuItemRecord* item) {
                return index < std::ssize(items) ? (*item = items[index], 0) : 1;
            });
            // The command is noted before work runs, so the list is right even while work is still
            // going on.
            table.Command = Entry([this](int command) { return chosen.push_back(command), work(command), 0; });
            table.GetItemState = Entry([this](int, ZeltoMenuItemState* state) { return *state = itemState, 0; });
        });
        app.Restart();
    }

    std::vector<ZeltoMenuItemRecord> items;
    // The first number enables the item and the second checks it.
    ZeltoMenuItemState itemState{1, 0, ""};
    std::vector<int> chosen;
    std::function<void(int command)> work = [](int) {};
};

TEST_F(PluginMenus, ImportItemsReplaceThePlaceholderInTheOrderOfLoading)
{
    EXPECT_THAT(ItemsOf(Menu(menus::kImport)), ElementsAre("(Empty)"));
    int runs = 0;
    // The plugin b is added first but listed second: the order follows the loading, not the calls
    // to AddPlugin. So 28100 belongs to a and 28101 to b.
    AddPlugin("b").Add<ZeltoImportTable>(ZELTO_INTERFACE_IMPORT, 100, "second", [&](ZeltoImportTable& table) {
        std::strcpy(table.name, "Second");
        table.Command = Entry([&] {
            EXPECT_TRUE(QGuiApplication::overrideCursor());
            // The command asks for itself while it is still running. If the inner call were
            // carried out, it would recurse without end; runs stays at 1 instead.
            app.Run(CommandId{28101}); // dropped
            return ++runs;
        });
    });
    // The whole array is filled, without a terminator, and the host shows just 31 characters of
    // it.
    AddPlugin("a").Add<ZeltoImportTable>(ZELTO_INTERFACE_IMPORT, 100, "first",
                                         [](ZeltoImportTable& table) { std::ranges::fill(table.name, 'x'); });
    app.Restart();

    EXPECT_THAT(ItemsOf(Menu(menus::kImport)), ElementsAre(std::string(31, 'x') + "   ", "Second   "));
    EXPECT_THAT(ItemsOf(Menu(menus::kExport)), ElementsAre("(Empty)"));
    EXPECT_TRUE(app.Run(CommandId{28100})); // it has no function
    EXPECT_TRUE(app.Run(CommandId{28101}));
    EXPECT_EQ(runs, 1);
}

TEST_F(PluginMenus, ItemsGoWhereTheirFlagsSay)
{
    const ZeltoMenuItemRecord inner[] = {
        MenuRecord(21, 0, "One"), MenuRecord(0, ZELTO_MENU_SEPARATOR, "-"), MenuRecord(22, 0, "Two"), {}};
    // Expected in the Plugins menu are only Plain, the separator and Odd, whose flags name no
    // other place. Hidden has a key but no entry, Scenic goes to the Scene menu, Mine becomes a
    // menu of the bar, and the item without text and the submenu without records are left out.
    StartWith({MenuRecord(1, 0, "Plain"), MenuRecord(0, ZELTO_MENU_SEPARATOR, ""), MenuRecord(2, 0x2050000, "Odd"),
               MenuRecord(3, ZELTO_MENU_KEY_ONLY, "Hidden"), MenuRecord(4, ZELTO_MENU_SCENE, "Scenic"),
               MenuRecord(5, 0, ""), SubmenuRecord(ZELTO_MENU_BAR, "Mine", inner), SubmenuRecord(0, "Null", nullptr)});

    EXPECT_THAT(ItemsOf(Menu(menus::kPlugins)), ElementsAre("Plain ", "-", "Odd ", "-", "&Loaded Plugins"));
    EXPECT_EQ(ItemsOf(Menu(menus::kScene)).back(), "Scenic ");
    const QList<QAction*> bar = app.Frame().menuBar()->actions();
    // The plugin's menu is put before the last menu of the bar.
    const QMenu& mine = *bar.at(bar.size() - 2)->menu();
    EXPECT_EQ(mine.title(), "Mine  ");
    EXPECT_THAT(ItemsOf(mine), ElementsAre("One ", "-", "Two "));

    // Runs through the ids until one is not taken. Separators and the item without text get none,
    // while the key-only item does. Within the submenu the ids are dealt from the last item to the
    // first, so 28204 is Two (22) and 28205 is One (21).
    for (int offset = 0; app.Run(CommandId{28200} + offset); ++offset) {
    }
    EXPECT_THAT(chosen, ElementsAre(1, 2, 3, 4, 22, 21));
}

TEST_F(PluginMenus, AnItemShowsItsStateAndItsKeyComesBeforeOurs)
{
    // R alone is the host's key for the rotate mode, which must stay off while the plugin's item
    // holds that key.
    StartWith({MenuRecord(7, 0, "Delete", 'R'), MenuRecord(8, ZELTO_MENU_KEY_ONLY, "Other", 'R', ZELTO_KEY_CTRL)});
    const QAction& item = *Menu(menus::kPlugins).actions().at(0);
    EXPECT_EQ(item.text(), "Delete \tR");
    app.PressKey(Qt::Key_R);
    app.PressKey(Qt::Key_R, Qt::ControlModifier);
    EXPECT_THAT(chosen, ElementsAre(7, 8));
    EXPECT_FALSE(app.State(CommandId::ModeRotate).checked);

    itemState = {0, 1, "Changed"};
    // The state is asked for when the menu is about to open, so the signal is sent by hand.
    emit Menu(menus::kPlugins).aboutToShow();
    EXPECT_EQ(item.text(), "Changed\tR");
    EXPECT_TRUE(item.isChecked() && !item.isEnabled());
    // A disabled item gives its key up, and R reaches the rotate mode again.
    app.PressKey(Qt::Key_R);
    EXPECT_TRUE(app.State(CommandId::ModeRotate).checked);

    app.Create(CommandId::CreateCube);
    app.PressKey(Qt::Key_Delete); // the item's name took nothing from our command
    EXPECT_EQ(app.Document().CountTopLevelObjects(), 0);
}

TEST_F(PluginMenus, OneCallOfACommandIsOneStepToUndo)
{
    // The numbers start at 1, so run() below subtracts 1 to reach the item's id: CreateFive is
    // 28200 and Nothing is 28203.
    enum { CreateFive = 1, CreateAndPush, OpenScene, Nothing };
    ZeltoSceneTable* scene = nullptr;
    ZeltoPluginUndoRecord record{ZELTO_UNDO_VERSION, {}, "Own Work"};
    AddPlugin("scene").AddScene("scene-id", [&](ZeltoSceneTable& table) {
        scene = &table;
        // The record gets the id of the scene interface through which it is pushed later.
        std::ranges::copy(table.id, record.id);
    });
    StartWith({MenuRecord(CreateFive, 0, "a"), MenuRecord(CreateAndPush, 0, "b"), MenuRecord(OpenScene, 0, "c"),
               MenuRecord(Nothing, 0, "d")});
    ZeltoObject made = nullptr;
    const auto create = [&](int count) {
        while (count-- > 0)
            EXPECT_EQ(scene->CreateSceneObject(ZELTO_TYPE_CUBE, nullptr, &made), ZELTO_OK);
    };
    work = [&](int command) {
        if (command == Nothing)
            return;
        create(command == CreateFive ? 5 : 1);
        if (command == CreateAndPush) {
            EXPECT_EQ(scene->PushUndoRecord(&record), ZELTO_OK);
        }
        if (command == OpenScene) {
            app.Editor().GetFiles().NewScene();
            create(2);
        }
    };
    const auto run = [&](int command) { app.Run(CommandId{28200} + (command - 1)); };
    const auto undo = [&] {
        app.Run(CommandId::Undo);
        return app.Document().CountTopLevelObjects();
    };
    // Three steps are just enough for the ball and two plugin commands. If the five cubes took a
    // step each, the ball's creation would fall out of the buffer and the last undo below could
    // not remove it.
    app.ChangeOptions([](GlobalState& options) { options.UndoBufferSize = 3; });
    Object& ball = app.Create(CommandId::CreateSphere);

    run(CreateFive);
    // The step is named after the first object made in the call.
    EXPECT_THAT(app.Editor().GetUndoStack().GetMenuText(), StartsWith("Undo Create Cube001"));
    run(CreateAndPush);
    // A command that changes nothing leaves no step, so the plugin's own record stays on top.
    run(Nothing);
    EXPECT_THAT(app.Editor().GetUndoStack().GetMenuText(), StartsWith("Undo Own Work"));
    // The scene holds 1 ball, 5 cubes and 1 more cube, 7 in all. The undos take back 1, then 5,
    // then 1, leaving 6, 1 and 0.
    EXPECT_EQ(undo(), 6);
    EXPECT_EQ(undo(), 1);
    EXPECT_TRUE(app.Document().IsInScene(ball));
    EXPECT_EQ(undo(), 0);

    // The command makes one cube, replaces the scene and makes two more, which form one step in
    // the new scene. The cube made afterwards, outside a command, is a step of its own: 3 objects
    // become 2 and then 0.
    run(OpenScene);
    create(1); // as from a thread of the plugin's
    EXPECT_EQ(undo(), 2);
    EXPECT_EQ(undo(), 0);
}

TEST_F(PluginMenus, AKeyOfAnEditModeStartsItOnAnObjectOfItsKind)
{
    CopyPlugin("examples/plugins/pipe.so");
    app.Restart();
    CMainViewController& panes = app.Frame().GetView().GetMainViewController();
    // The panes are in an edit mode when the current controller is another object than the default
    // one.
    const auto isEditing = [&] { return &panes.GetCurrentSubController() != &panes.GetDefaultSubController(); };
    app.Create(CommandId::CreateCube);
    // The cube is not of the plugin's kind, so the key does not start its mode.
    app.PressKey(Qt::Key_Insert);
    EXPECT_FALSE(isEditing());

    const Object& pipe = app.Create(CommandId::FirstPluginCreate);
    const size_t edges = pipe.GetCurrentWire().GetMesh().edges.size();
    // The first press only starts the mode and leaves the mesh alone; the second is handled within
    // the mode and adds edges.
    app.PressKey(Qt::Key_Insert);
    EXPECT_TRUE(isEditing());
    EXPECT_EQ(pipe.GetCurrentWire().GetMesh().edges.size(), edges);
    app.PressKey(Qt::Key_Insert);
    EXPECT_GT(pipe.GetCurrentWire().GetMesh().edges.size(), edges);
}

TEST_F(PluginMenus, TheOldestTablesAreReadToo)
{
    const ZeltoMenuItemRecord inner[] = {MenuRecord(2, 0, "Inner"), {}};
    AddPlugin().Add<ZeltoMenuTable>(ZELTO_INTERFACE_MENU, 100, "menu", [&](ZeltoMenuTable& table) {
        // In this old form one value of pointer size carries either the command's number or the
        // address of the submenu's records, and the flags tell which.
        table.GetItem = Entry([&](int32_t* flags, int index, int32_t*, const char** text, intptr_t* command) {
            *flags = index == 1 ? ZELTO_MENU_SUBMENU_100 : 2;
            *text = index == 1 ? "More" : "Old";
            *command = index == 1 ? reinterpret_cast<intptr_t>(inner) : 1;
            return index > 1;
        });
        table.Command = Entry([&](int command) { return chosen.push_back(command), 0; });
    });
    app.Restart();
    const QList<QAction*> shown = Menu(menus::kPlugins).actions();
    shown.at(0)->trigger();
    shown.at(1)->menu()->actions().at(0)->trigger();
    EXPECT_THAT(chosen, ElementsAre(1, 2));
}

TEST_F(PluginMenus, CommandsEndWithTheirIdsAndAMenuInItselfEnds)
{
    ZeltoMenuItemRecord circle[2] = {};
    // The record points at the array that contains it; circle[1] stays empty and ends the list.
    // Following the pointer without a limit would never finish.
    circle[0] = SubmenuRecord(ZELTO_MENU_HELP, "Circle", circle);
    std::vector<ZeltoMenuItemRecord> many(310, MenuRecord(1, 0, "Item"));
    many.insert(many.begin(), circle[0]);
    StartWith(many);
    // The ids reach from 28200 to 28499, so 300 of the 310 items are shown and 28500 is not taken.
    // The circle is placed in the Help menu and does not count here.
    EXPECT_EQ(std::ranges::count(ItemsOf(Menu(menus::kPlugins)), "Item "), 300);
    EXPECT_FALSE(app.Run(CommandId{28500}));
}

TEST_F(PluginMenus, AFilesInterfaceGetsAKindOfFileThatIsRememberedAndListed)
{
    ZeltoFilesTable* files = nullptr;
    // The length is given because the id has a zero byte in third place, where a plain C string
    // would end.
    const std::string id("\x01\xAB\x00\xFF\x10\x20\x30\x40", 8);
    AddPlugin("gears")
        .Add<ZeltoFilesTable>(ZELTO_INTERFACE_FILES, 100, id,
                              [&](ZeltoFilesTable& table) {
                                  std::strcpy(table.description, "Gears|*.gear");
                                  std::strcpy(table.extension, ".gear");
                                  files = &table;
                              })
        .AddScene("scene-id", {}, 150);
    app.Restart();
    // The host writes the number of the new kind back into the plugin's table.
    ASSERT_EQ(files->fileKind, 1000);
    FileSelectorType& kind = *app.Services().files.GetType(1000);
    EXPECT_THAT(kind.NameFilters(), ElementsAre("Gears (*.gear)"));
    EXPECT_EQ(kind.WithExtension("a"), "a.gear");
    EXPECT_EQ(kind.folder, app.Home().Path());

    // The last folder survives the restart and becomes the folder of the kind, with a slash added.
    // The kind is looked up anew afterwards instead of through the reference from before the
    // restart.
    kind.lastFolder = "/somewhere";
    app.Restart();
    EXPECT_EQ(app.Services().files.GetType(1000)->folder, "/somewhere/");

    const std::vector<PluginListEntry> listed = ListLoadedPlugins(app.Services().plugins);
    ASSERT_EQ(listed.size(), 1U);
    EXPECT_EQ(listed[0].plugin.fileName, "gears.so");
    // Versions are shown divided by 100 and ids as hexadecimal bytes: 150 gives V1.50, and the "s"
    // that begins "scene-id" gives 73.
    EXPECT_THAT(listed[0].interfaces,
                ElementsAre("\tFiles\tV1.00\tGears\t[01AB00FF10203040]", "\tScene\tV1.50\t-\t[7363656E652D6964]"));
    app.AnswerDialog([](QDialog& list) { EXPECT_EQ(list.windowTitle(), "Currently Loaded Plugins"); });
    app.Run(CommandId::LoadedPlugins);
}

} // namespace
} // namespace zelto::test
