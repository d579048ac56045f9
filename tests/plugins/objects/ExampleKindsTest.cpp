/*
 * Compiles the example plugins, loads two of them and uses their objects as a user would. The
 * first test needs nothing but the sources and a C compiler. The others share a fixture that loads
 * the star and the pipe, create objects by plugin id and check them by measured volume, by a
 * POV-Ray run and by copying and pasting. The expected volumes are worked out from the shape and
 * not taken from the plugins.
 */
#include "editing/structure/ConvertToMesh.h"
#include "plugins/PluginFixture.h"
#include "povray/export/SceneExport.h"
#include "support/DamagedCopies.h"
#include "support/RunPovray.h"
#include "support/Solids.h"

#include <QDir>
#include <QProcess>

#include <clocale>

namespace zelto::test {
namespace {

TEST(Examples, EachCompilesAgainstACopyOfTheHeaderAlone)
{
    const QDir sources(QString::fromStdString(DataFile("../../examples/plugins")));
    const TempFolder folder;
    // The folder holds the header and the examples and nothing else of the source tree, so an
    // example or a header that includes another project file fails to compile.
    WriteFile(folder.File("zelto_plugin.h"), ReadFile(DataFile("../../src/plugins/zelto_plugin.h")));
    const QStringList names = sources.entryList({"*.c"});
    // Without this an empty or wrong folder would let the loop run zero times and the test pass.
    ASSERT_TRUE(names.contains("star.c"));
    for (const QString& name : names) {
        WriteFile(folder.File(name.toStdString()), ReadFile(sources.filePath(name).toStdString()));
        QProcess compiler;
        compiler.setWorkingDirectory(QString::fromStdString(folder.Path()));
        compiler.start("cc", {"-std=c11", "-Wall", "-Wextra", "-Werror", "-shared", "-fPIC", name, "-o", "it.so"});
        ASSERT_TRUE(compiler.waitForFinished(-1));
        EXPECT_EQ(compiler.exitCode(), 0) << compiler.readAllStandardError().toStdString();
    }
}

struct ExampleKinds : PluginFixture {
    ExampleKinds()
    {
        // The plugins have to be in place before LoadPlugins looks for them.
        CopyPlugin("examples/plugins/star.so");
        CopyPlugin("examples/plugins/pipe.so");
        host.LoadPlugins();
    }
    Object& CreateOfKind(const char* id)
    {
        return *session.CreateNewObject(ObjectType::PluginObject, {.plugin = ToPluginId(id)});
    }
};

TEST_F(ExampleKinds, AStarIsASolidThatCanBeCutAndMadeAMesh)
{
    Object& star = CreateOfKind("ExStar01");
    // Seen from the center, the star is ten triangles with an angle of pi / 5. Each has half the
    // product of the two radii times the sine as its area, so ten give 5 * 0.45 * sin(pi / 5),
    // about 1.3225. The thickness of 0.4 makes the volume about 0.529.
    const double volume = 5 * 0.45 * std::sin(std::numbers::pi / 5) * 0.4;
    EXPECT_TRUE(Measure(star.GetCurrentWire().GetMesh()).IsClosed());
    EXPECT_NEAR(Measure(star.GetCurrentWire().GetMesh()).volume, volume, 1e-9);

    auto& csg = static_cast<CSG&>(Create(ObjectType::CSG));
    Object& cube = Create(ObjectType::Cube);
    session.Edit(&cube, Change::Transform, [&] { cube.SetScale(2, 2, 2); });
    const SceneStructure structure(session);
    // The cube goes in first, as the difference takes the later members away from the first.
    structure.AddObjectToGroup(cube, csg);
    structure.AddObjectToGroup(star, csg);
    structure.SetOperation(csg, CsgOperation::Difference);
    structure.ToggleEvaluation(csg, true);
    // Scaled by 2, the cube has edges of 4 and the volume 64. The star lies wholly inside it, so
    // its full volume is missing: about 63.471 remains.
    EXPECT_NEAR(Measure(csg.GetCurrentWire().GetMesh()).volume, 64 - volume, 1e-3);

    EXPECT_NEAR(Measure(ConvertToMesh(session, star)->GetControlMesh()).volume, volume, 1e-9);
    EXPECT_FALSE(CanConvertToMesh(CreateOfKind("ExPipe01")));
}

TEST_F(ExampleKinds, PovRayTakesThemAloneInGroupsAndThroughReferences)
{
    std::setlocale(LC_NUMERIC, "C"); // as the program has it
    Group& group = *Create(ObjectType::Group).AsGroup();
    // Each kind is exported alone, through a reference, as a member of a group, and through a
    // reference to that member, which also has a bounding box.
    for (const char* id : {"ExStar01", "ExPipe01"}) {
        CreateOfKind(id);
        session.CreateNewObject(ObjectType::ObjectRef, {.target = &CreateOfKind(id)});
        Object& member = CreateOfKind(id);
        SceneStructure(session).AddObjectToGroup(member, group);
        session.CreateNewObject(ObjectType::ObjectRef, {.target = &member});
        session.CreateBoundingBox(member);
    }
    ASSERT_TRUE(ExportPovScene(Doc(), "a.mdl", false, &host.GetExportListener()));
    EXPECT_NO_THROW(RunPovray(folder.Path(), {"a.pov", "+W4", "+H4", "-F"}));
}

TEST_F(ExampleKinds, TheirRecordsComeBackWholeAndDamagedOnesDoNoHarm)
{
    for (const char* id : {"ExStar01", "ExPipe01"}) {
        const Object& original = CreateOfKind(id);
        const QByteArray bytes = session.GetFiles().CopyObject(original);
        EXPECT_EQ(session.GetFiles().PasteObject(bytes)->GetCurrentWire().GetMesh(),
                  original.GetCurrentWire().GetMesh());
        ForEachDamagedCopy(bytes.toStdString(), [&](const std::string& damaged) {
            session.GetFiles().PasteObject(QByteArray::fromStdString(damaged));
        });
    }
    session.GetFiles().NewScene();
    // Pasted and damaged copies count here too: once the scene is replaced, the manager must not
    // hold on to an object of either kind.
    EXPECT_THAT(manager.GetObjects(), testing::IsEmpty());
}

} // namespace
} // namespace zelto::test
