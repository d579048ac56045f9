/*
 * Checks how a command list is read from two text files and what it then does. Commandlist.h gives
 * each name a number, and CommandList.txt gives each name its keys and three flag digits; both
 * must lie in the home folder before LoadCommandList runs. The tests then ask the list for entries
 * and keys, or put a CommandRouter on top of it to see which target runs a command. The last test
 * loads the list of a TempHome and compares it with the command table.
 */
#include "controls/commands/CommandList.h"

#include "controls/Icons.h"
#include "controls/commands/CommandRouter.h"
#include "controls/commands/CommandSet.h"
#include "controls/commands/CommandTable.h"
#include "support/RecordingUser.h"
#include "support/TestFiles.h"

#include <gmock/gmock.h>

namespace zelto {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct CommandFiles : testing::Test {
    // Writes both files and loads them. The list always starts with an ID_X line ahead of the
    // first section, which must be ignored: tests that expect no entry for LockX, or no key on F1,
    // rely on that.
    CommandList Load(std::string_view lines, std::string_view moreNames = {})
    {
        test::WriteFile(home.File("Commandlist.h"),
                        "#define ID_NEW 5200\n#define ID_X 5300\n#define ID_PAN 5033\n" + std::string(moreNames));
        test::WriteFile(home.File("CommandList.txt"),
                        "ID_X BeforeAnySection F1 000\n[CONTEXT:A]\n" + std::string(lines));
        CommandList list;
        EXPECT_TRUE(list.LoadCommandList(home.Path(), user));
        return list;
    }

    test::TempFolder home;
    test::RecordingUser user;
};

TEST_F(CommandFiles, ReadsKeysAndFlagsOfALine)
{
    // The first number of a Shortcut is a sum of bits: 1 is in each parsed key, Shift adds 4, Ctrl
    // 8 and Alt 16, so Alt+Ctrl gives 0x19. The flag digits count 4, 1 and 2 from left to right,
    // so "001" is 2 and "010" is 1. A group that is not three digits long, such as "10" or "1000",
    // gives 0. An unknown key name leaves key 0 but keeps its modifiers.
    const struct {
        const char* line;
        CommandId id;
        Shortcut first, second;
        int flags;
        const char* text;
    } cases[] = {
        {"ID_NEW New Ctrl+N 100", CommandId::FileNew, {0x09, 0x4e}, {}, 4, "Ctrl-N"},
        {"ID_X Foo Ctrl+Shift+F8,Alt-F8 001", CommandId::LockX, {0x0d, 0x77}, {0x11, 0x77}, 2, "Ctrl-Shift-F8"},
        {"ID_NEW New 100\r\n", CommandId::FileNew, {}, {}, 4, ""},
        {"ID_X Del ctrl+delete 10", CommandId::LockX, {0x09, 0x2e}, {}, 0, "Ctrl-Delete"},
        {"ID_X Odd Ctrl+Foo 000", CommandId::LockX, {0x09, 0}, {}, 0, "Ctrl"},
        {"\tID_X\tOrder  Alt+Ctrl+X 010 more", CommandId::LockX, {0x19, 'X'}, {}, 1, "Ctrl-Alt-X"},
        {"ID_X Pad numpad5 1000", CommandId::LockX, {0x01, 101}, {}, 0, "Numpad5"},
        {"ID_NEW New ; 100", CommandId::FileNew, {}, {}, 4, ""},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.line);
        const CommandList list = Load(expected.line);
        const CommandListEntry* entry = list.FindCommand(expected.id);
        ASSERT_TRUE(entry);
        EXPECT_EQ(entry->first, expected.first);
        EXPECT_EQ(entry->second, expected.second);
        EXPECT_EQ(entry->flags, expected.flags);
        EXPECT_EQ(entry->FormatShortcut(), expected.text);
    }
}

TEST_F(CommandFiles, FlagsOfAnEarlyListSwitchNothingOff)
{
    test::WriteFile(home.File("Commandlist.h"), "#define ID_NEW 5200\n#define ID_HELP 5313\n");
    // This remark at the top is what makes the flags count for nothing. Without it, 000 would
    // switch FileNew off and the last digit of 101 would keep Help from an ordinary target, as the
    // next test shows.
    test::WriteFile(home.File("CommandList.txt"), ";               Changing them has no effect: every command knows.\n"
                                                  "\n[CONTEXT:A]\nID_NEW New Ctrl+N 000\n\nID_HELP Help F1 101\n");
    CommandList list;
    ASSERT_TRUE(list.LoadCommandList(home.Path(), user));
    CommandSet window;
    window.Add(CommandId::FileNew, [] {});
    window.Add(CommandId::Help, [] {});
    CommandRouter router(list);
    router.AddTarget(window);
    EXPECT_TRUE(router.Execute(CommandId::FileNew) && router.Execute(CommandId::Help));
}

TEST_F(CommandFiles, FlagsSwitchACommandOffOrKeepItToThePanes)
{
    std::string ran;
    CommandSet window, mode;
    mode.Add(CommandId::LockX, [&] { ran += "mode "; });
    window.Add(CommandId::FileNew, [&] { ran += "new "; });
    window.Add(
        CommandId::LockX, [&] { ran += "lock "; }, [] { return CommandState{}; });
    // The first digit switches a command on and the last keeps it to targets with the Panes role.
    // With 101 and 001 the window therefore runs neither command, while the mode still runs LockX.
    // A command without an entry stays on.
    for (const auto& [lines, expected, expectedWithMode] : {
             std::tuple{"ID_NEW New 100\nID_X Lock 100\n", "new lock ", "new mode "},
             {"ID_NEW New 000\nID_X Lock 000\n", "lock ", "mode "}, // which has a rule of its own
             {"ID_NEW New 101\nID_X Lock 001\n", "", "mode "},
             {"", "new lock ", "new mode "},
         }) {
        SCOPED_TRACE(lines);
        const CommandList list = Load(lines);
        CommandRouter router(list);
        router.AddTarget(window);
        const auto runBoth = [&] {
            ran.clear();
            // Query and Execute must agree, so that a command shown as enabled really runs. The
            // window has both commands, so Query finds a target for each id.
            for (const CommandId id : {CommandId::FileNew, CommandId::LockX})
                EXPECT_EQ(router.Query(id)->enabled, router.Execute(id));
            return ran;
        };
        EXPECT_EQ(runBoth(), expected);
        // The window is taken out and added again behind the mode, because the target added first
        // answers: LockX then logs "mode " and not "lock ".
        router.RemoveTarget(window);
        router.AddTarget(mode, CommandRouter::Role::Panes);
        router.AddTarget(window);
        EXPECT_EQ(runBoth(), expectedWithMode);
    }
}

TEST_F(CommandFiles, DropsUnknownNamesShortLinesAndComments)
{
    // Names are case-sensitive, and a line needs its flags to count, so none of the three lines
    // yields an entry.
    const CommandList list = Load("id_new New Ctrl+N 100\nID_NEW New\n; ID_NEW New Ctrl+N 100\n");
    EXPECT_FALSE(list.FindCommand(CommandId::FileNew));
    EXPECT_FALSE(list.FindCommand(CommandId::LockX));
}

TEST_F(CommandFiles, TellsOfASecondNameAndTakesIt)
{
    // ID_NEW already stands for 5200. The clash is reported, yet the line with the second name
    // still sets the key of FileNew.
    const CommandList list = Load("ID_FRESH New Ctrl+N 100", "#define ID_FRESH 5200\n");
    EXPECT_THAT(user.messages, ElementsAre("Multiple entries for ID 5200 found!"));
    EXPECT_EQ(list.KeyText(CommandId::FileNew), "Ctrl-N");
}

TEST_F(CommandFiles, OffersAKeyToEveryEntryThatSharesOneInFileOrder)
{
    const CommandList list = Load("ID_X Lock F2,F3 000\n[CONTEXT:B]\nID_NEW New F4,F3 000\nID_PAN Pan Shift+F2 000\n");
    // FileNew has only F4 and F3, but it shares F3 with LockX and is therefore offered F2 as well,
    // even from another section. Shift+F2 is a different key and stays with PanePan.
    EXPECT_THAT(list.CommandsOfKey(ParseShortcut("F2")), ElementsAre(CommandId::LockX, CommandId::FileNew));
    EXPECT_THAT(list.CommandsOfKey(ParseShortcut("Shift+F2")), ElementsAre(CommandId::PanePan));
    EXPECT_THAT(list.CommandsOfKey(ParseShortcut("F5")), IsEmpty());
}

TEST_F(CommandFiles, ModifiersAloneChooseMouseGesturesAndAreNoKeys)
{
    // An entry with modifiers but no key sets the gesture for panning and must not be found as a
    // shortcut. Zoom has no entry and so needs no modifier.
    const CommandList list = Load("ID_PAN Pan Alt+Shift 001\n");
    EXPECT_EQ(list.GetMouseModeModifiers().pan, Qt::AltModifier | Qt::ShiftModifier);
    EXPECT_EQ(list.GetMouseModeModifiers().zoom, Qt::NoModifier);
    EXPECT_THAT(list.CommandsOfKey(ParseShortcut("Alt+Shift")), IsEmpty());
}

TEST_F(CommandFiles, AMissingFileIsAFailure)
{
    EXPECT_FALSE(CommandList().LoadCommandList(home.Path(), user));
}

TEST(CAcceleratorManager, KeepsOneNamePerCommandAndOneCommandPerName)
{
    // A command may have several keys, but SetAccel returns false for a repeated key, a second
    // name for a command, or a name that belongs to another command. A refused call leaves its key
    // unassigned, as F3 shows.
    CAcceleratorManager keys;
    EXPECT_TRUE(keys.SetAccel(ParseShortcut("Ctrl+S"), CommandId::FileSave, "Save"));
    EXPECT_FALSE(keys.SetAccel(ParseShortcut("Ctrl+S"), CommandId::FileSave, "Save"));
    EXPECT_TRUE(keys.SetAccel(ParseShortcut("Alt+S"), CommandId::FileSave, "Save"));
    EXPECT_FALSE(keys.SetAccel(ParseShortcut("F2"), CommandId::FileSave, "Store"));
    EXPECT_FALSE(keys.SetAccel(ParseShortcut("F3"), CommandId::FileSaveAs, "Save"));
    EXPECT_EQ(keys.Find(ParseShortcut("Alt+S")), CommandId::FileSave);
    EXPECT_EQ(keys.Find(ParseShortcut("F3")), CommandId::None);
}

TEST(ShippedCommandList, AgreesWithTheCommandTable)
{
    const test::TempHome home;
    test::RecordingUser user;
    CommandList list;
    ASSERT_TRUE(list.LoadCommandList(home.Path(), user));
    EXPECT_THAT(user.messages, IsEmpty());

    for (const CommandInfo& command : AllCommands()) {
        SCOPED_TRACE(command.name);
        EXPECT_TRUE(!*command.icon || !Icon(command.icon).isNull());
        const CommandListEntry* entry = list.FindCommand(command.id);
        ASSERT_TRUE(entry);
        // Entries without a key, or with modifiers alone, are not found by CommandsOfKey, so only
        // real keys can be looked up again.
        if (entry->first.key != 0) {
            EXPECT_THAT(list.CommandsOfKey(entry->first), testing::Contains(command.id));
        }
    }
}

} // namespace
} // namespace zelto
