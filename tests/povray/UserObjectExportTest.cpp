/*
 * Puts user objects from .udo files into a scene, renders it, and checks the picture and the
 * exported POV-Ray text. Objects come in through an import or through a source and a definition
 * name whose links are then resolved. The export has to refer to what their include files declare
 * without declaring it again.
 */
#include "PictureScene.h"
#include "model/file/udo/UdoImport.h"

namespace zelto::test {
namespace {

using testing::HasSubstr;
using testing::Not;

TEST(UserObjectExport, TheShippedSolidsRenderWhereThePanesShowThem)
{
    PictureScene scene;
    Object& solids = *scene.doc.AddTail(ImportUserObjects(scene.doc, BuildFile("share/zelto/UDO/Solids.udo")));
    scene.doc.RegisterAllNames(solids);
    solids.SetTranslate(0, 0, -1);
    const Mask rendered = Covered(scene.Render());
    EXPECT_TRUE(Agree(rendered, scene.Cover(solids), 0.97));

    // The first and the last position agree only if the name does not occur twice, so a second
    // include for another solid from the same file would fail here.
    const std::string text = scene.Exported("demo.pov");
    EXPECT_EQ(text.find("shapes2.inc"), text.rfind("shapes2.inc"));
    EXPECT_THAT(text, HasSubstr("#declare Octahedron_Ref = object {\n  Octahedron\n"));
    EXPECT_THAT(text, HasSubstr("object { Octahedron_Ref }"));
}

TEST(UserObjectExport, PovRayTakesReferencesMaterialsAndObjectsThatLackSomething)
{
    PictureScene scene;
    scene.files.GetType(FileKind::Include)->searchPath = scene.home.Path();
    // Ball uses Wood, which this file does not declare, so the scene must declare Wood before the
    // include is read. Own comes with the include.
    WriteFile(scene.home.File("Shapes.INC"), "#declare Own = material { texture { pigment { rgb 1 } } }\n"
                                             "#declare Ball = union { sphere { 0, 1 material { Wood } }\n"
                                             "  sphere { 0, 0.5 material { Own } } }\n");
    WriteFile(scene.home.File("UDO/a.udo"),
              "INCLUDEFILE 'Shapes.INC'\n[Ball:Vertices]\n2\n0 0 0\n1 1 1\n[Ball:Edges]\n1\n0 1\n"
              "[Ball:Texture]\nUSESTEXTURE Wood\nUSESTEXTURE Own DEFINED\n");
    const auto add = [&](const char* name, const char* file, const char* definition, Group* parent) -> UserObject& {
        UserObject& object = scene.Add<UserObject>(name, parent);
        object.SetSource(file, definition);
        object.ResolveLinks();
        return object;
    };
    Group& group = scene.Add<Group>("Ball");
    scene.AddReference(group);
    scene.AddReference(add("Shown", "a.udo", "Ball", nullptr));
    scene.AddReference(add("Lost", "gone.udo", "Ball", nullptr));
    add("Member", "a.udo", "Ball", &group);
    add("Nameless", "a.udo", "", &group);
    // Written out as it stands, this name would close the object early and run #error, which ends
    // the parse and leaves no picture to count below.
    add("Odd", "a.udo", "Ball } #error", nullptr);
    add("Plain", "a.udo", "Ball", nullptr);
    scene.doc.ForEachLivingObject([](Object& object) { object.ClearSubTextureNames(); });
    scene.doc.DeleteUnusedMaterials();

    EXPECT_GT(std::ranges::count(Covered(scene.Render()), true), 60);
    const std::string text = scene.Exported("demo.pov");
    EXPECT_THAT(text, HasSubstr("// Error: Name of include file for 'Lost' not known!\n"));
    EXPECT_THAT(text, HasSubstr("-> Shown\n  Shown_Ref\n"));
    // The group is called Ball like the shape in the include file. Declaring it under that name
    // would replace the included shape for the user objects.
    EXPECT_THAT(text, Not(HasSubstr("#declare Ball =")));
    EXPECT_THAT(text, Not(HasSubstr("#declare Own =")));
}

} // namespace
} // namespace zelto::test
