/*
 * Checks which POV-Ray settings a setup finds wrong and what it writes to correct them.
 * NeedsChanges examines the settings file and the registry and fills the rows, a test may then
 * untick a row, and Apply writes those still marked. The rows show the new state after another
 * call of NeedsChanges.
 */
#include "povray/render/POVSetup.h"

#include "foundation/settings/RegistryKey.h"
#include "support/TestFiles.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

class EngineSetup : public testing::Test {
protected:
    /// A letter for each row: Y right, N to be changed, - unknown.
    std::string Rows()
    {
        // A pending change wins over being known, so a row that is known but wrong gives N.
        std::string rows;
        for (int row = 0; row < POVSetup::RowCount; ++row) {
            const POVSetup::RowState& state = setup.GetRow(POVSetup::Row(row));
            rows += state.change ? 'N' : state.known ? 'Y' : '-';
        }
        return rows;
    }

    const TempFolder folder;
    const std::string ini = folder.File("pvengine.ini");
    POVSetup setup{ini, "/opt/z/ZeltoCtrl.so", "/home/a/z/"};
};

TEST_F(EngineSetup, TheShippedSettingsSuitEveryUserAndEveryInstallation)
{
    WriteFile(folder.File("ini/pvengine.ini"), ReadFile(BuildFile("ini/pvengine.ini")));
    // The library lies one folder above the settings file and not at the path given to the setup,
    // and still nothing needs changing.
    WriteFile(folder.File("ZeltoCtrl.so"), "");
    EXPECT_FALSE(POVSetup(folder.File("ini/pvengine.ini"), "/opt/z/ZeltoCtrl.so", "/home/a/z/").NeedsChanges());
}

TEST_F(EngineSetup, WithoutAFileNothingIsKnownOrWritten)
{
    EXPECT_FALSE(setup.NeedsChanges());
    EXPECT_EQ(Rows(), "------");
    EXPECT_TRUE(setup.Apply());
    EXPECT_EQ(ReadFile(ini), "");
}

TEST_F(EngineSetup, ChangesOnlyWhatIsWrongAndTicked)
{
    WriteFile(ini, "; mine\n[guiextensions]\nUseExtensions = 0\nExtDll15=other.so\nExtDll20=/old/ZeltoCtrl.so\n\n"
                   "[Permitted Input Paths]\n3=/home/a/z/\n[Permitted Output Paths]\n1=/home/a/\n");
    EXPECT_TRUE(setup.NeedsChanges());
    EXPECT_EQ(Rows(), "NNN--N");
    // The entry with the old path is gone before Apply runs, so NeedsChanges itself already writes
    // to the file.
    EXPECT_THAT(ReadFile(ini), testing::Not(testing::HasSubstr("ExtDll20")));

    setup.GetRow(POVSetup::Extensions).change = false;
    EXPECT_TRUE(setup.Apply());
    // New entries take the number after the highest in use, 16 after 15 and 2 after 1. Comments
    // and foreign entries stay, and a missing section is added at the end.
    EXPECT_EQ(ReadFile(ini),
              "; mine\n[guiextensions]\nUseExtensions = 0\nExtDll15=other.so\nExtDll16=/opt/z/ZeltoCtrl.so\n\n"
              "[Permitted Input Paths]\n3=/home/a/z/\n[Permitted Output Paths]\n1=/home/a/\n2=/home/a/z/\n"
              "[General]\nOneInstance=1\n");
    setup.NeedsChanges();
    // The second row is the unticked one and is still wrong.
    EXPECT_EQ(Rows(), "YNY--Y");
}

TEST_F(EngineSetup, TheEditorsSettingsAreThoseOfTheInstalledVersion)
{
    RegistryKey key;
    key.Create("SOFTWARE\\POV-Ray\\CurrentVersion\\Windows");
    // The letter does not count: 3.5c leads to the key V3.5.
    key.WriteString("VersionNo", "3.5c");
    key.Create("SOFTWARE\\POV-Ray\\V3.5\\POV-Edit");
    key.WriteDword("AutoLoadErrorFile", 1);

    EXPECT_TRUE(setup.NeedsChanges());
    EXPECT_EQ(Rows(), "---NN-");
    setup.Apply();
    EXPECT_FALSE(setup.NeedsChanges());
    EXPECT_EQ(Rows(), "---YY-");
}

} // namespace
} // namespace zelto::test
