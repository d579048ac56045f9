/*
 * Checks the menu that the library gives the host, and the trace file that host and modeller
 * share. Tracing and the home folder come from the registry, so the tests store them before the
 * process that needs them begins, while a change of Enabled has to outlive the host that made it.
 */
#include "extension/Modeller.h"
#include "foundation/files/Paths.h"
#include "foundation/settings/RegistryKey.h"
#include "support/FakeHost.h"

#include <gmock/gmock.h>

#include <filesystem>

namespace zelto::test {
namespace {

using testing::HasSubstr;

void StoreTracing(std::vector<std::uint8_t> bytes)
{
    RegistryKey key;
    key.Create(RegistryKeyPath("ZeltoCommDLL"));
    key.WriteBinary("Tracing", bytes.data(), bytes.size());
}

TEST(Menu, EnabledIsRememberedForTheNextHost)
{
    {
        FakeHost host;
        // Commands go by their identifier and not by their position: select 1 is About with 701,
        // and select 2 is Launch with 702.
        EXPECT_EQ(host.Do("menu"), "&Enabled*700||&Launch Zelto702||&About701|");
        EXPECT_THAT(host.Do("tip 2"), HasSubstr("Starts an instance"));
        EXPECT_EQ(host.Do("tip 3"), "");
        host.Do("select 0");
        EXPECT_THAT(host.Do("menu"), HasSubstr("&Enabled700"));
    }
    FakeHost host;
    Modeller modeller;
    EXPECT_EQ(modeller.Get(), ZLT_DISABLED);
    host.Do("select 0");
    EXPECT_EQ(modeller.GetPatiently(), ZLT_DONE);
}

TEST(Menu, LaunchStartsTheModellerOfTheHomeFolder)
{
    const TempFolder folder;
    // The blank and the $ would come out changed from a shell, and the path is over 500 characters
    // long.
    const std::string home = folder.File(std::string(250, 'h') + "/" + std::string(250, 'h') + " $x/");
    // Replaces itself with its own status. A shell would unblock the signals.
    WriteFile(home + "ZeltoWin", "#!/usr/bin/env -S cp /proc/self/status\n");
    std::filesystem::permissions(home + "ZeltoWin", std::filesystem::perms::owner_all);
    {
        RegistryKey key("Modeller", RegistryKey::Root::Machine);
        key.Create(RegistryKeyPath());
        key.WriteString("HomePath", home);
    }
    FakeHost host;
    host.Do("block");
    host.Do("select 2");
    // In the status file SigIgn comes right after SigBlk, so once it is there the line checked
    // below is complete.
    ASSERT_TRUE(WaitUntil([&] { return ReadFile(home + "ZeltoWin").find("SigIgn") != std::string::npos; }));
    EXPECT_THAT(ReadFile(home + "ZeltoWin"), HasSubstr("SigBlk:\t0000000000000000"));
}

TEST(Trace, TheFirstProcessBeginsTheFileAndOthersAddToIt)
{
    const TempFolder state;
    setenv("XDG_STATE_HOME", state.Path().c_str(), true);
    const std::string trace = state.File("zelto/ZeltoDLL.err");
    WriteFile(trace, "old line\n");

    // Two bytes do not turn tracing on as the single byte below does, and the old file is then
    // removed, not just left as it was.
    StoreTracing({2, 0});
    Modeller().Get();
    EXPECT_FALSE(FileExists(trace));

    StoreTracing({2});
    FakeHost host;
    Modeller().GetPatiently();
    host.Do("select 1");
    for (const char* line :
         {"- Creating new Get Event\n\n", "- Using existing Start Event\n", "GetPOVRayState : Success!",
          "\n   POVDLL: Running About Box.", "\nPOVDLL: Leaving MenuSelect."})
        EXPECT_THAT(ReadFile(trace), HasSubstr(line));
    unsetenv("XDG_STATE_HOME");
}

} // namespace
} // namespace zelto::test
