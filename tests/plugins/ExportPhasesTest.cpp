#include "plugins/HostCall.h"
#include "plugins/PluginFixture.h"
#include "povray/export/SceneExport.h"

namespace zelto::test {
namespace {

using testing::AllOf;
using testing::ContainsRegex;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

struct ExportPhases : PluginFixture {
    ExportPhases()
    {
        AddMaterial("Red");
        Create(ObjectType::Camera);
        Create(ObjectType::Light);
        Create(ObjectType::Cube);
        table.WritePov = Entry([this](ZeltoFile file, int phase, ZeltoPrintFunction print) {
            Note(file, phase, print);
            return ZELTO_SKIP_OBJECT;
        });
        table.WritePovObject = Entry([this](ZeltoFile file, ZeltoObject handle, int phase, ZeltoPrintFunction print) {
            Note(file, phase, print);
            const Object* object = host.GetHandles().FindObject(handle);
            EXPECT_TRUE(object || host.GetHandles().FindItem(handle));
            return skipped.contains(object ? object->GetName() : "Red") ? ZELTO_SKIP_OBJECT : 0;
        });
    }

    void Note(ZeltoFile file, int phase, ZeltoPrintFunction print)
    {
        phases.push_back(phase);
        print(file, fmt::format("[{}]", phase).c_str());
        print(file, nullptr);
        print(&phase, "a stranger's file");
        EXPECT_EQ(CallHostToRestructure([](PluginHost&) { return 0; }), ZELTO_ERROR_NOT_NOW);
    }

    /// Answers the scene file.
    std::string Export()
    {
        phases.clear();
        EXPECT_TRUE(ExportPovScene(Doc(), "a.mdl", false, &host.GetExportListener()));
        return ReadFile(folder.File("a.pov"));
    }
    std::string Include() { return ReadFile(folder.File("a.inc")); }

    ZeltoSceneTable& table = LoadScenePlugin();
    std::vector<int> phases;
    std::set<std::string> skipped;
};

TEST_F(ExportPhases, ComeInOrderAndPrintIntoTheirFiles)
{
    const std::string scene = Export();
    EXPECT_THAT(phases, ElementsAre(106, 107, 110, 113, 30, 31, 114, 115, 32, 33, 116, 117, 34, 35, 118, 119, 120, 121,
                                    36, 37, 36, 37, 122, 112));
    EXPECT_THAT(scene, ContainsRegex(R"(\[30\]camera.*\[32\]light_source.*\[116\]\[118\].*#include.*\[36\]box)"));
    EXPECT_THAT(scene, Not(HasSubstr("stranger")));
    EXPECT_THAT(ReadFile(folder.File("a.INI")), AllOf(testing::StartsWith("[106]"), testing::EndsWith("\n[107]")));
    EXPECT_THAT(Include(), ContainsRegex(R"(\[117\]\[34\].*#declare Red.*\[35\]$)"));
}

TEST_F(ExportPhases, WhatAPluginSkipsIsLeftOutUnlessItsTableIsOld)
{
    skipped = {"Cube001", "Light001", "Red"};
    EXPECT_THAT(Export(), AllOf(HasSubstr("[32][33]"), Not(HasSubstr("box")), Not(HasSubstr("light_source"))));
    EXPECT_THAT(Include(), testing::EndsWith("[117][34]"));
    Export();
    EXPECT_THAT(Include(), testing::EndsWith("[117][34][35]"));

    table.version = 102;
    EXPECT_THAT(Export(), HasSubstr("[36]box"));
    EXPECT_EQ(phases.size(), 24u);
}

TEST_F(ExportPhases, TheNextCameraStandsInForASkippedOne)
{
    Create(ObjectType::Camera);
    Create(ObjectType::Camera);
    skipped = {Doc().GetCameraList().GetActive()->GetName()};
    EXPECT_THAT(Export(), ContainsRegex(R"(\[30\]\[31\]\[30\]camera[^*]*\[31\]//    Other cameras[^*]*/\*.camera)"));
    EXPECT_EQ(std::ranges::count(phases, 30), 2);
}

} // namespace
} // namespace zelto::test
