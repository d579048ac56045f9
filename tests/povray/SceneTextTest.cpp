/*
 * Checks the POV-Ray scene text that a document is exported as. Each test fills an ExportScene,
 * and TextOf runs the export over its document and returns the gathered text. One test compares
 * the result with a recorded file, while the tables look for a characteristic part of it, spaces
 * and line breaks included. Scenes whose text depends on the extent of objects call Update before
 * they are exported. The last tests check that shared groups do not multiply the text and that
 * removed objects do not affect it.
 */
#include "povray/export/SceneText.h"
#include "ExportFixture.h"
#include "model/ObjectConstraints.h"
#include "povray/export/ExportRun.h"

#include <QDate>

namespace zelto::test {
namespace {

using testing::HasSubstr;
using testing::Not;

// Each call starts a new ExportRun, so no declarations carry over from an earlier export. The
// fixed date keeps the text the same from day to day, which the comparison with a recorded file
// needs.
std::string TextOf(const CZeltoDoc& doc)
{
    ExportRun run(doc);
    WriteSceneText(run, "demo.inc", "", QDate(2024, 3, 9));
    return run.out.GetText();
}

TEST(SceneText, OfASmallSceneIsAsRecorded)
{
    ExportScene scene;
    scene.AddCamera({0, -10, 0}, {}, "Cam").SetAngle(60);
    Cube& cube = scene.Add<Cube>("Cube");
    cube.SetScale(2, 2, 2);
    cube.SetRotate(0, 0, 45);
    cube.SetTranslate(1, 0, 0);
    scene.Add<Sphere>("Ball");
    scene.Add<Light>("Lamp").SetTranslate(5, -5, 10);
    EXPECT_EQ(TextOf(scene.doc), ReadFile(DataFile("povray/demo.pov")));
}

// The build function fills an empty scene, and the text has to occur somewhere in its export. It
// may therefore begin or end in the middle of a line.
struct TextCase {
    std::function<void(ExportScene&)> build;
    std::string text;
};

void ExpectTexts(std::initializer_list<TextCase> cases)
{
    for (const TextCase& each : cases) {
        // A new scene for each case keeps names that several cases use, such as "C", from meeting
        // in one document.
        ExportScene scene;
        each.build(scene);
        EXPECT_THAT(TextOf(scene.doc), HasSubstr(each.text));
    }
}

TEST(SceneText, OfEachShape)
{
    // For a height field the file's extension selects the type keyword regardless of case, so
    // "hill.TIF" gives tiff. An extension that is not known falls back to sys, with the extension
    // in a comment. Backslashes in the path become slashes, and a quote in the name is escaped so
    // that it does not end the string.
    ExpectTexts({
        {[](ExportScene& s) { s.Add<Cylinder>("C"); }, "cylinder { // C\n  <0,0,1>, <0,0,0>, 1 \n}\n"},
        {[](ExportScene& s) { s.Add<Cylinder>("C").SetOpen(true); }, "<0,0,0>, 1 open\n}\n"},
        {[](ExportScene& s) { s.Add<Cone>("C").SetOpen(true); },
         "cone { // C\n  <0,0,0>, 1.0, <0,0,1>, 0.0\n  open\n}\n"},
        {[](ExportScene& s) {
             // The object keeps the radii of the ring's outer and inner edge, but POV-Ray wants
             // the radius of the ring's centre line and that of the tube. Here these are (3 + 1) /
             // 2 = 2 and (3 - 1) / 2 = 1.
             Torus& torus = s.Add<Torus>("T");
             torus.SetOuterRadius(3);
             torus.SetInnerRadius(1);
             torus.SetSturm(true);
         },
         "torus { // T\n  2.0, 1.0  rotate -x*90\n  sturm\n}\n"},
        {[](ExportScene& s) { s.Add<Disc>("D"); }, "disc { // D\n  <0,0,0>, <0,0,1>, 1.0\n}\n"},
        {[](ExportScene& s) { s.Add<Disc>("D").SetInnerRadius(0.5); }, "<0,0,1>, 1.0, 0.5\n}\n"},
        {[](ExportScene& s) { s.Add<Plane>("P"); }, "plane { // P\n  z,0\n}\n"},
        {[](ExportScene& s) { s.Add<SuperQuad>("S").SetNorthSouth(0.3); }, "superellipsoid { // S\n  <1.0, 0.3>\n}\n"},
        {[](ExportScene& s) {
             // The strength is the first argument here but the last value in the text, after the
             // radius: strength 2 and radius 3 are written as 3.0, 2.0.
             Blob& blob = s.Add<Blob>("B");
             blob.AddSphere(2, {1, 0, 0}, 3);
             blob.AddCylinder(-1, {}, {0, 0, 1}, 0.5);
             blob.SetSturm(true);
         },
         "blob {   // B\n  threshold 0.6\n  sphere { <1.0, 0.0, 0.0>, 3.0, 2.0 }\n\n"
         "  cylinder { <0.0, 0.0, 0.0>, <0.0, 0.0, 1.0>, 0.5, -1.0 }\n\n  \nsturm\n}\n\n"},
        {[](ExportScene& s) { s.Add<HeightField>("H").SetImageFile("C:\\tgafiles\\hill.png"); },
         "object {   // H\n  height_field {\n    png \"C:/tgafiles/hill.png\"\n    water_level 0.0\n  }\n"
         "  rotate    <-90, 0, 0> //"},
        {[](ExportScene& s) { s.Add<HeightField>("H").SetImageFile("hill.TIF"); }, "    tiff \"hill.TIF\"\n"},
        {[](ExportScene& s) { s.Add<HeightField>("H").SetImageFile("a\"b.xyz"); },
         "sys /*unknown extension [XYZ]*/ \"a\\\"b.xyz\"\n"},
    });
}

TEST(SceneText, OfTransformationsAndModifiers)
{
    ExpectTexts({
        {[](ExportScene& s) {
             // An identifier can't start with a digit or hold a space, so "1st Box" becomes
             // B1st_Box. The reference makes the cube a declaration that both places then use. To
             // drop the inherited transformations, the reference undoes them in reverse order:
             // translation, rotation, then scaling by 1.0/2.0 along z. The inverse rotation needs
             // three statements, since a single rotate vector turns about x first and z last.
             Cube& cube = s.Add<Cube>("1st Box");
             cube.SetScale(1, 1, 2);
             cube.SetRotate(10, 20, 30);
             cube.SetTranslate(1, 2, 3);
             s.AddReference(cube, "R").SetNoInherit(true);
         },
         "#declare B1st_Box = object {\n  box { // B1st_Box\n    <-1, -1, -1>, <1, 1, 1>\n    scale <1.0, 1.0, 2.0>\n"
         "    rotate <-10.0, -20.0, -30.0>\n    translate  <1.0, 2.0, 3.0>\n  }\n}\n\n\n\n\n"
         "//\n// ********  OBJECTS  *******\n//\n\nobject { B1st_Box }\n\n\n"
         "object { // R -> 1st Box\n  B1st_Box\n  // R does not inherit transformations, so do \n"
         "  // inverse transformations of B1st_Box\n    translate  <-1.0, -2.0, -3.0>\n"
         "    rotate 30.0*z rotate 20.0*y rotate 10.0*x\n    scale <1.0/1.0, 1.0/1.0, 1.0/2.0>\n"
         "  // Now write the regular transformations of R\n}\n"},
        {[](ExportScene& s) { s.Add<Cube>().SetRotate(45, 0, 30); }, "  rotate <-45.0, -0.0, -30.0>\n"},
        {[](ExportScene& s) {
             Sphere& sphere = s.Add<Sphere>("S");
             sphere.SetTexture("Old Gold");
             // This offset belongs to the link and not to the sphere, so it has to appear inside
             // the material block, where it moves only the texture.
             sphere.GetTextureLink()->SetTranslate(0, 0, 1);
             sphere.SetBound(std::make_unique<BoundingBox>(s.doc));
             // SetBound has taken over the box, so it is reached through the sphere from here on.
             sphere.GetBound()->SetName("B");
             sphere.SetNoShadow(true);
             sphere.SetHollow(true);
         },
         "  material {\n    Old_Gold\n    translate <0.000000, 0.000000, 1.000000>\n  }\n"
         "  bounded_by { // B\n    box {\n      <-1.0, -1.0, -1.0>, <1.0, 1.0, 1.0>\n    }\n  }\n"
         "  no_shadow\n  hollow\n  photons {\n    pass_through off\n  }\n}\n"},
        {[](ExportScene& s) {
             Light& light = s.Add<Light>("L");
             // The fourth component is a factor for the other three and is written after the
             // vector, as *2.0000.
             light.SetColor({1, 0.5, 0, 2});
             light.SetPhotonTarget(true);
             light.SetPhotonReflection(true);
         },
         "  color rgb <1.000, 0.500, 0.000>*2.0000\n  photons {\n    reflection on\n  }\n}\n\n"},
        {[](ExportScene& s) {
             ObjectConstraints constraints;
             Cube& cube = s.Add<Cube>();
             constraints.FreezeFrom(cube);
             // Index 1 is the Y axis. Angles are exported with the opposite sign, which also swaps
             // the limits: -10 to 20 becomes -20.0 to 10.0.
             constraints.rotation[1] = {true, -10, 20};
             cube.SetConstraints(&constraints);
         },
         "  // Scaling fixed\n  // Rot Y limited (-20.0 to 10.0)\n  // Translation fixed\n}"},
    });
}

TEST(SceneText, OfGroupsAndLights)
{
    ExpectTexts({
        {[](ExportScene& s) {
             // The light and the difference inside the group are declared beforehand, and the
             // union only names them. The plane "Hidden" leaves no trace in the union, but "P" is
             // written although it is not exported, because it is an operand of the difference.
             Group& group = s.Add<Group>("G");
             s.Add<Light>("L", &group);
             s.Add<Plane>("Hidden", &group).SetExported(false);
             CSG& csg = s.Add<CSG>("C", &group);
             csg.SetOperation(CsgOperation::Difference);
             s.Add<Plane>("P", &csg).SetExported(false);
         },
         "\n#declare C = difference {\n  plane { // P\n    z,0\n  }\n}\n"
         "union { // G\n  object { L }\n  object { C }\n}\n"},
        // Members without a box of their own, and those that write nothing, get no margin.
        {[](ExportScene& s) {
             CSG& csg = s.Add<CSG>("M");
             csg.SetOperation(CsgOperation::Merge);
             s.Add<Plane>("A", &csg);
             s.Add<Light>("L", &csg);
             s.Add<Plane>("B", &csg);
             s.Add<TriangleMesh>("T", &csg);
             // The mesh has no triangles and the user object no include file, so each leaves just
             // a comment line inside the merge.
             s.Add<UserObject>("U", &csg);
             s.Update();
         },
         "merge { // M\n  plane { // A\n    z,0\n  }\n  object { L }\n  plane { // B\n    z,0\n  }\n"
         "// Trianglemesh T: triangles not loaded.\n// Error: Name of include file for 'U' not known!\n}\n"},
        // A plane moves by a share of what it cuts: a millionth of the width.
        {[](ExportScene& s) {
             CSG& csg = s.Add<CSG>("Ground");
             csg.SetOperation(CsgOperation::Difference);
             // Scaled by 5000, the cube reaches from -5000 to 5000 and is 10000 wide. A millionth
             // of that is the 0.01 by which the plane is moved.
             s.Add<Cube>("Hill", &csg).SetScale(5000, 5000, 5000);
             s.Add<Plane>("Sea", &csg);
             s.Update();
         },
         "  object {\n    plane { // Sea\n      z,0\n    }\n    translate <0.0, 0.0, 0.01> // so that"},
        {[](ExportScene& s) { s.AddReference(s.Add<SpotLight>("My Spot")); },
         "#declare My_Spot = light_source {   // Spotlight My Spot\n  <0.0, 0.0, 0.0>\n"
         "  color rgb <1.000, 1.000, 1.000>\n  spotlight\n    point_at  <0.0, 0.0, -5.000>\n"
         "    falloff    45.000  // outer radius (in deg)\n    radius     30.000  // inner radius\n"
         "    tightness  0.000\n}\n\nobject { My_Spot }\n\n"},
        {[](ExportScene& s) {
             Group& hidden = s.Add<Group>("H", &s.Add<Group>());
             // A group that is not exported must still be declared when a reference uses it. Its
             // light is declared before it, because the union refers to L by name.
             hidden.SetExported(false);
             s.Add<Light>("L", &hidden);
             s.AddReference(hidden);
         },
         "1.000>\n}\n\n#declare H = union {\n  object { L }\n}\n"},
        {[](ExportScene& s) { s.Add<AreaLight>("A").SetSize1(1); },
         "  area_light <0.100, 0.000, 0.000>, <0.000, 2.000, 0.000>, 1, 5\n  adaptive 1\n  jitter\n}\n\n\n"},
        {[](ExportScene& s) { s.Add<Camera>().SetAspectRatio(0.25); }, "// Vertical     179.000\n"},
        {[](ExportScene& s) {
             s.Add<Camera>("A");
             // B is active although A was added first, so A is the one that ends up inside the
             // comment block.
             s.doc.GetCameraList().SetActive(&s.Add<Camera>("B"));
         },
         "}\n\n//    Other cameras are commented out.\n/*\ncamera {  //  Camera A\n"},
    });
}

TEST(SceneText, OfTheSettings)
{
    ExportScene scene;
    SceneSettings settings;
    Fog fog;
    fog.type = FogType::Ground;
    fog.up = {0, 0.5, 1};
    settings.fogs = {fog};
    settings.photonsOn = true;
    // With a spacing of 0 the photon block gives a count.
    settings.photonSpacing = 0;
    // The bar separates the file names, and the empty entries between two bars and after the last
    // one must not produce an #include line.
    settings.includes = "a.inc||b.inc|";
    // With this off, the includes follow the media and the fog.
    settings.includeFirst = false;
    // The name is trimmed before it is used. No such media exists in this document, so a comment
    // stands in its place.
    settings.globalMedia = {true, " Mist ", {}};
    scene.doc.SetSettings(settings);

    const std::string text = TextOf(scene.doc);
    EXPECT_THAT(text, HasSubstr("  photons {\n    adc_bailout       0.01\n    count             0\n    gather "));
    EXPECT_THAT(text, HasSubstr("\n// Global media 'Mist' not present in Material Editor!\n\n"
                                "fog {\n  fog_type 2    // Ground Fog\n  distance     10.0\n"
                                "  color <0.6,0.6,0.6,0.0,0.0>\n  up           <0,0.5,1>\n  fog_offset   0.0\n"
                                "  fog_alt      5.0\n}\n\n\n// Scene Includes\n\n#include \"a.inc\"\n"
                                "#include \"b.inc\"\n\n// End Scene Includes\n\n"));
    // A scene without lights gets no heading for them either.
    EXPECT_THAT(text, Not(HasSubstr("L I G H T S")));
}

TEST(SceneText, FitsAGroupOnceForAllPlacesThatAskTheSame)
{
    constexpr int kDepth = 14;
    ExportScene scene;
    Group* shown = &scene.Add<Group>("Window");
    scene.Add<Cube>("Pane", shown);
    // Every level refers twice to the one below, so 14 levels lead to the window along 2^14 =
    // 16384 paths. Work or text for each path would grow out of hand, while work for each group
    // stays small.
    for (int level = 0; level < kDepth; ++level) {
        Group& next = scene.Add<Group>();
        scene.AddReference(*shown, {}, &next);
        scene.AddReference(*shown, {}, &next).SetTranslate(3, 0, 0);
        shown = &next;
    }
    CSG& wall = scene.Add<CSG>("Wall");
    wall.SetOperation(CsgOperation::Difference);
    scene.Add<Cube>("Stone", &wall);
    ObjectRef& stencil = scene.AddReference(*shown, "Stencil");
    // Both references cut the same stone with the same stencil and differ only in their position,
    // so they should share the declarations made for the cut.
    scene.AddReference(stencil, {}, &wall);
    scene.AddReference(stencil, {}, &wall).SetTranslate(0, 0, 3);
    scene.Update();

    const std::string text = TextOf(scene.doc);
    const auto count = [&](const std::string& part) {
        int found = 0;
        // The search goes on one character after the last hit, so overlapping hits would count
        // too.
        for (size_t at = text.find(part); at != std::string::npos; at = text.find(part, at + 1))
            ++found;
        return found;
    };
    EXPECT_THAT(text, HasSubstr("#declare Window = union { // Window\n  box { // Pane\n"));
    EXPECT_EQ(count("box { // Pane"), 2);
    EXPECT_EQ(count("{ // Stencil ->"), 2);
    // The chain has 16 links: the window, 14 groups and the stencil. With two versions of each,
    // that makes 32 declarations, however many paths lead through them.
    EXPECT_EQ(count("#declare"), 2 * (kDepth + 2));
}

TEST(SceneText, StaysWhenAGroupOfReferencesWaitsInTheUndoStack)
{
    ExportScene scene;
    Sphere& ball = scene.Add<Sphere>();
    const std::string before = TextOf(scene.doc);
    Group& copies = scene.Add<Group>();
    scene.AddReference(ball, {}, &copies);
    // The removed group has to stay alive in this variable, as it would in an undo stack. Its
    // reference still points at the ball, yet the ball must not be declared as if something in the
    // document used it.
    const std::unique_ptr<Object> deleted = scene.doc.RemoveObject(copies);
    EXPECT_EQ(TextOf(scene.doc), before);
}

} // namespace
} // namespace zelto::test
