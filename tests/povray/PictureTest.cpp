// What the installed povray makes of an export. Only a picture shows a mirrored axis.

#include "PictureScene.h"
#include "imaging/ImageFile.h"
#include "materials/Trees.h"
#include "materials/nodes/modifiers/tdTrafo.h"
#include "materials/nodes/patterns/tdBitmapModifiers.h"
#include "model/walks/WalkTree.h"
#include "support/TestImages.h"

#include <fmt/core.h>

namespace zelto::test {
namespace {

// The three axes differ in scale, angle and offset, so an axis that is swapped or mirrored on the
// way to povray changes the outline. The item comes back with its own type, ready for further
// calls.
template <class Item>
Item& Skew(Item& item)
{
    item.SetScale(1.2, 0.7, 0.9);
    item.SetRotate(25, -35, 50);
    item.SetTranslate(0.5, 0.2, -0.3);
    return item;
}

// The object owns the new coordinates. The returned reference lets a test set other values, and it
// holds as long as the object keeps them.
Coordinates& GiveCoordinates(Object& object)
{
    object.SetCoordinates(std::make_unique<Coordinates>(object));
    object.GetCoordinates()->SetRotate(0, 40, 0);
    object.GetCoordinates()->SetTranslate(-0.4, 0.3, 0);
    return *object.GetCoordinates();
}

/// A tree that is not exported itself.
Group& AddHiddenTree(PictureScene& scene)
{
    // Skewed scales, coordinates of their own and a turned inner group are stacked here, so a
    // matrix multiplied in the wrong order moves the cone visibly.
    Group& outer = Skew(scene.Add<Group>());
    GiveCoordinates(outer);
    Group& inner = scene.Add<Group>("Inner", &outer);
    inner.SetRotate(0, 0, 70);
    Skew(scene.Add<Cone>("Cone", &inner));
    scene.Add<Cube>("Bar", &outer).SetScale(1.2, 0.3, 0.3);
    // The reference cases rely on this, as a second copy of the tree would spoil the mask.
    // NestedGroups switches it on again.
    outer.SetExported(false);
    return outer;
}

struct ShapeCase {
    // Becomes the last part of the test's name, so it must be unique and consist of letters and
    // digits.
    const char* name;
    // Adds what is to be seen, may also set the camera, and returns the object whose faces are
    // compared with the picture.
    Object& (*build)(PictureScene&);
};

// Its instances fit straight into the table as builders for the shapes that need no settings.
template <class Kind>
Object& Plain(PictureScene& scene)
{
    return Skew(scene.Add<Kind>());
}

const ShapeCase kShapes[] = {
    {"Cube", Plain<Cube>},
    {"Sphere", Plain<Sphere>},
    {"Cylinder", Plain<Cylinder>},
    {"Cone", Plain<Cone>},
    {"Torus", Plain<Torus>},
    {"TorusWithoutAHole",
     [](PictureScene& scene) -> Object& {
         Torus& torus = scene.Add<Torus>();
         // With a major radius of 0 the ring closes into a ball of radius 1.5, so its middle has
         // to be filled.
         torus.ChangeMajorRadius(0);
         torus.ChangeMinorRadius(1.5);
         return torus;
     }},
    {"Disc",
     [](PictureScene& scene) -> Object& {
         Disc& disc = scene.Add<Disc>();
         disc.SetInnerRadius(0.5);
         disc.SetScale(2, 1, 1);
         disc.SetRotate(-30, 0, 20);
         return disc;
     }},
    {"SuperQuad",
     [](PictureScene& scene) -> Object& {
         SuperQuad& superQuad = Skew(scene.Add<SuperQuad>());
         superQuad.SetNorthSouth(0.3);
         superQuad.SetEastWest(2);
         return superQuad;
     }},
    {"Blob",
     [](PictureScene& scene) -> Object& {
         Blob& blob = Skew(scene.Add<Blob>());
         blob.SetThreshold(0.3);
         blob.AddSphere(2, {1, 0, 0}, 1.2);
         blob.AddCylinder(1, {-1, 0, 0}, {0, 1, 1}, 0.8);
         // A negative strength takes away from the field, which makes a dent in the first sphere.
         blob.AddSphere(-2, {1, 0, 1}, 0.8);
         // Cover picks faces of the wire, so the blob has to be turned into one before the
         // comparison.
         EvaluateBlob(blob, 16);
         return blob;
     }},
    {"HeightField",
     [](PictureScene& scene) -> Object& {
         // The height grows with x and falls with y, up to 8 * 8 * 3 = 192, which fits the one
         // byte it is shifted into. The peak is in a single corner, so a mirrored or turned
         // picture shows. The file has to exist before LoadImage.
         WriteFile(scene.home.File("Maps/hill.tga"),
                   MakeTarga(9, 9, [](int x, int y) { return (x * (8 - y) * 3) << 16; }));
         HeightField& field = scene.Add<HeightField>();
         field.SetImageFile("hill.tga");
         field.SetStep(1);
         field.LoadImage();
         return field;
     }},
    {"NestedGroups",
     [](PictureScene& scene) -> Object& {
         Group& tree = AddHiddenTree(scene);
         tree.SetExported(true);
         return tree;
     }},
    {"Reference", [](PictureScene& scene) -> Object& { return Skew(scene.AddReference(AddHiddenTree(scene))); }},
    {"ReferenceWithoutInheritance",
     [](PictureScene& scene) -> Object& {
         ObjectRef& reference = scene.AddReference(AddHiddenTree(scene));
         // The same tree as in the case before, but without what it would inherit from its target,
         // so the outline differs.
         reference.SetNoInherit(true);
         reference.SetRotate(0, 0, 30);
         return reference;
     }},
    {"RolledCamera",
     [](PictureScene& scene) -> Object& {
         scene.camera.SetRoll(40);
         scene.camera.SetLookAt({1, 0, 0});
         return Plain<Cube>(scene);
     }},
    {"SmallScene",
     [](PictureScene& scene) -> Object& {
         // The camera is about 0.048 from its target, and the cube is scaled by 0.003. It looks
         // about as large as an unscaled cube does from the usual distance of 15.6. Coordinates
         // written with too few decimals would distort it.
         scene.camera.SetPosition({0.0184, -0.0363, 0.0246});
         scene.camera.SetLookAt({0.0004, 0.0004, 0});
         Cube& cube = scene.Add<Cube>();
         cube.SetScale(Vector3(0.003));
         return cube;
     }},
    {"RolledFromStraightAbove",
     [](PictureScene& scene) -> Object& {
         // The view runs straight along z, so the z axis cannot tell which way is up, and the roll
         // of 40 degrees has to start from the same direction as in the panes. The long bar makes
         // a wrong angle visible.
         scene.camera.SetPosition({0, 0, 200});
         scene.camera.SetAngle(1);
         scene.camera.SetRoll(40);
         Cube& bar = scene.Add<Cube>();
         bar.SetScale(1.5, 0.3, 0.3);
         return bar;
     }},
    {"WideLens",
     [](PictureScene& scene) -> Object& {
         // From a distance of about 2 with such a wide angle the sphere is stretched by the
         // perspective. An angle measured across the wrong side of the picture would change its
         // size clearly.
         scene.camera.SetAngle(120);
         scene.camera.SetPosition({0.8, -1.6, 1});
         return Plain<Sphere>(scene);
     }},
};

class Shape : public testing::TestWithParam<ShapeCase> {};

// Cover comes after Render, which has updated the document by then, so that both sides see the
// object in the same state.
TEST_P(Shape, CoversWhatThePanesShow)
{
    PictureScene scene;
    const Object& object = GetParam().build(scene);
    const Mask rendered = Covered(scene.Render());
    EXPECT_TRUE(Agree(rendered, scene.Cover(object)));
}

INSTANTIATE_TEST_SUITE_P(Picture, Shape, testing::ValuesIn(kShapes), [](const auto& info) { return info.param.name; });

TEST(Picture, APlaneTakesAwayWhatLiesBelowIt)
{
    PictureScene scene;
    CSG& csg = scene.Add<CSG>();
    csg.SetOperation(CsgOperation::Difference);
    // The cube reaches from -1 to 1, and the plane at z = 0 takes away all below it. What is left
    // runs from 0 to 1.
    scene.Add<Cube>("Cube", &csg);
    scene.Add<Plane>("Plane", &csg);
    // Stands in for the expected result: half as high and moved up by 0.5, it fills z from 0 to 1.
    // It is not exported and serves the mask alone.
    Cube& upperHalf = scene.Add<Cube>();
    upperHalf.SetScale(1, 1, 0.5);
    upperHalf.SetTranslate(0, 0, 0.5);
    upperHalf.SetExported(false);
    const Mask rendered = Covered(scene.Render());
    EXPECT_TRUE(Agree(rendered, scene.Cover(upperHalf)));
}

TEST(Picture, ASpotLightLightsWhatItsConeShows)
{
    PictureScene scene;
    scene.Add<Plane>();
    Group& group = scene.Add<Group>();
    group.SetRotate(0, 0, 30);
    SpotLight& spot = scene.Add<SpotLight>("Spot", &group);
    spot.SetTranslate(0, 0, 4);
    spot.SetRotate(10, 15, 0);
    // The point aimed at is next to the light. The direction must survive in the written text even
    // so, and the distance must not alter the cone.
    spot.SetAimDistance(0.0001);
    // Falloff and radius nearly coincide, so the light ends in a sharp edge that a threshold can
    // follow.
    spot.SetFalloff(20);
    spot.SetRadius(19.9);
    const Mask lit = Where(scene.Render(), [](const Vector3& color) { return color.x > 110; });
    // The inverse matrix brings the floor point into the light's own space, where the light sits
    // at the origin and shines along -z. The turned group is covered by this as well.
    EXPECT_TRUE(Agree(lit, scene.CoverOnFloor([&](const Vector3& point) {
        return AngleBetween(point * spot.GetInverseMatrix(), {0, 0, -1}) < 20 * DegToRad;
    })));
}

template <class Kind>
void ExpectShadowOfADisc()
{
    PictureScene scene;
    scene.Add<Plane>();
    Disc& disc = scene.Add<Disc>();
    disc.SetTranslate(0, 0, 1);
    // The disc still casts its shadow but is not seen itself, so it cannot hide part of the shadow
    // from the camera.
    disc.SetNoImage(true);
    Kind& light = scene.Add<Kind>();
    // Keeps the area light small, so its shadow has almost as sharp an edge as that of the point
    // light.
    light.SetScale(0.1, 0.1, 0.1);
    light.SetTranslate(2, 1, 5);
    const Mask dark = Where(scene.Render(), [](const Vector3& color) { return color.x < 110; });
    // Seen from the light at height 5, the disc at height 1 is enlarged by 5 / (5 - 1) = 1.25 on
    // the floor. The centre lands at (2 - 2 * 1.25, 1 - 1 * 1.25) = (-0.5, -0.25).
    EXPECT_TRUE(Agree(dark, scene.CoverOnFloor([](const Vector3& point) {
        return (point - Vector3(-0.5, -0.25, 0)).Length() < 1.25;
    })));
}

TEST(Picture, PointAndAreaLightsCastTheirShadow)
{
    ExpectShadowOfADisc<Light>();
    ExpectShadowOfADisc<AreaLight>();
}

/// Gives the object a material that the test writes itself, as a user's include would.
void Paint(PictureScene& scene, Object& object, std::string_view pigment)
{
    // The handwritten head takes the place of the usual include, so it has to be set before
    // Render. A second call would replace the first material, as both are named Paint.
    scene.state.IncludeFilePOV = scene.home.File("head.inc");
    WriteFile(scene.state.IncludeFilePOV,
              fmt::format("#version 3.5;\n#declare Paint = material {{ texture {{ pigment {{ {} }} "
                          "finish {{ ambient 1 }} }} }}\n",
                          pigment));
    // The document has no material of this name. The identifier has to pass through to the scene
    // file as it is.
    object.SetTexture("Paint");
}

TEST(Picture, AMaterialLiesWhereThePanesPutItInEverySpace)
{
    for (TextureSpace space : {TextureSpace::Object, TextureSpace::Parent, TextureSpace::World}) {
        PictureScene scene;
        Group& outer = scene.Add<Group>();
        // A turn followed by an uneven stretch gives different results in the three spaces, so a
        // material placed in the wrong one misses the mask.
        outer.SetRotate(0, 0, 90);
        outer.SetScale(1.5, 1, 1);
        Group& inner = scene.Add<Group>("Inner", &outer);
        inner.SetTranslate(0.6, 0, 0);
        Plane& floor = scene.Add<Plane>("Floor", &inner);
        floor.SetTranslate(0, 0.5, 0);
        for (Object* object : std::initializer_list<Object*>{&inner, &floor}) {
            // Both the group and the floor get coordinates of their own, on top of their ordinary
            // transformations. The values set here replace those from GiveCoordinates.
            GiveCoordinates(*object).SetRotate(0, 0, 20);
            object->GetCoordinates()->SetTranslate(-0.5, 0.4, 0);
        }
        // The object pattern gives its first color outside the sphere and its second inside, so
        // the floor is white where it cuts the unit sphere of the texture's space.
        Paint(scene, floor, "object { sphere { 0, 1 } color rgb 0 color rgb 1 }");
        floor.SetTextureSpace(space);
        floor.GetTextureLink()->SetScale(1.4, 0.7, 1);
        floor.GetTextureLink()->SetRotate(0, 0, 30);

        const Mask white = Where(scene.Render(), [](const Vector3& color) { return color.x > 128; });
        // A floor point taken back through the texture link must lie within the unit sphere. The
        // matrix of the link has to account for the chosen space already.
        EXPECT_TRUE(Agree(white, scene.CoverOnFloor([&](const Vector3& point) {
            return (point * floor.GetTextureLink()->GetInverseMatrix()).Length() < 1;
        }))) << static_cast<int>(space);
    }
}

/// The mesh's texture coordinates at a point on one of its faces, as the panes draw them.
Vector3 TexCoordAt(const MeshData& mesh, const FaceHit& hit)
{
    const WireFace& face = mesh.faces[hit.face];
    // Goes through the face as a fan around its first corner, as a face with more than three
    // corners has no single set of weights.
    for (int last = 2; last < face.CornerCount(); ++last) {
        const std::array places{0, last - 1, last};
        const auto corner = [&](int index) { return mesh.vertices[face.vertices[places[index % 3]]]; };
        const Vector3 normal = CrossProduct(corner(1) - corner(0), corner(2) - corner(0));
        Vector3 sum;
        double least = 1.0;
        for (int index = 0; index < 3; ++index) {
            // The weight of a corner is the area of the triangle between the point and the two
            // other corners, divided by the whole area. It is 1 at the corner itself, and the
            // three add up to 1. A negative weight means that the point lies outside.
            const Vector3 opposite = CrossProduct(corner(index + 1) - hit.point, corner(index + 2) - hit.point);
            const double weight = DotProduct(opposite, normal) / DotProduct(normal, normal);
            sum += mesh.texCoords.at(face.texCoords[places[index]]) * weight;
            least = std::min(least, weight);
        }
        // The small allowance keeps points on the edge between two triangles, which rounding could
        // otherwise push out of both.
        if (least > -1e-6)
            return sum;
    }
    return {};
}

const struct {
    const char* name;
    ObjectType type;
    // The spline type and the smoothing matter for sweeps alone; the other shapes ignore these
    // defaults.
    SplineType spline = SplineType::Linear;
    bool smoothing = true;
} kMappedShapes[] = {
    {"Sphere", ObjectType::Sphere},
    {"Patch", ObjectType::Patch},
    {"Taper", ObjectType::TaperingSweep},
    {"RoundTaper", ObjectType::TaperingSweep, SplineType::Cubic},
    {"FlatTaper", ObjectType::TaperingSweep, SplineType::Quadratic, false},
    {"GlyphTaper", ObjectType::TaperingSweep, SplineType::Glyph},
    {"Lathe", ObjectType::RotationalSweep},
    {"RoundLathe", ObjectType::RotationalSweep, SplineType::Cubic},
    {"FlatLathe", ObjectType::RotationalSweep, SplineType::Quadratic, false},
    {"GlyphLathe", ObjectType::RotationalSweep, SplineType::Glyph},
};

TEST(Picture, AUvMappedShapeWearsItsPictureAsItsWireDoes)
{
    for (const auto& shape : kMappedShapes) {
        PictureScene scene;
        scene.camera.SetPosition({4, -8, 5});
        Object& object = *scene.doc.AddTail(scene.doc.MakeObject(shape.type));
        object.SetUVMapping(true);
        if (auto* patch = dynamic_cast<Patch*>(&object))
            patch->CreateFlatSheet(1, 2);
        if (auto* sweep = dynamic_cast<Sweep*>(&object)) {
            sweep->SetSplineType(shape.spline);
            sweep->SetSmoothing(shape.smoothing);
            sweep->SetDivisions(12);
            sweep->SetRotationalDivisions(30);
        }
        if (auto* taper = dynamic_cast<TaperingSweep*>(&object)) {
            // The top lies below the bottom here, so the taper is turned over, and its picture has
            // to follow.
            taper->SetBottomZ(-0.4);
            taper->SetTopZ(-1.2);
        }
        // The shift along z puts the uv plane at 0.1 / 0.25 = 0.4 inside a check. Without it the
        // plane would lie on the border between two layers, where rounding decides the color.
        Paint(scene, object, "checker color rgb 1 color rgb 0 scale 0.25 translate <0.05, 0.07, -0.1>");
        const Mask white = Where(scene.Render(), [](const Vector3& color) { return color.x > 128; });

        const MeshData& mesh = object.GetCurrentWire().GetMesh();
        const Mask shown = scene.Project([&](const Vector3& eye, const Vector3& ahead) {
            // The object has no transformation, so the ray can be used in the mesh's space without
            // converting it.
            const auto hit = mesh.PickFace(eye, ahead - eye);
            const Vector3 uv = hit ? TexCoordAt(mesh, *hit) - Vector3(0.05, 0.07, 0) : Vector3();
            // Four checks fit into one unit, and an even sum of the two cell numbers is white. The
            // uv (0.3, 0.1) gives 1 + 0, which is odd and therefore black.
            return hit && (std::lround(std::floor(uv.x * 4) + std::floor(uv.y * 4)) & 1) == 0;
        });
        // The checks have many edges, and pixels along them may fall to either side, so a smaller
        // overlap is accepted than elsewhere.
        EXPECT_TRUE(Agree(white, shown, 0.8)) << shape.name;
    }
}

TEST(Picture, OnATaperingSideAPictureHasNoKink)
{
    PictureScene scene;
    // Looks level at the front side, so the middle of that side is the upright line x = 0 in the
    // picture.
    scene.camera.SetPosition({0, -10, 0.65});
    scene.camera.SetLookAt({0, 0, 0.65});
    scene.camera.SetAngle(12);
    TaperingSweep& taper = scene.Add<TaperingSweep>();
    taper.SetBottomZ(0.3);
    taper.SetUVMapping(true);
    taper.InitWire();
    Paint(scene, taper, "gradient x color_map { [0.5 rgb 0] [0.5 rgb 1] } scale 0.25"); // white right halves
    const Mask white = Where(scene.Render(), [](const Vector3& color) { return color.x > 128; });

    const auto project = [&](const std::function<bool(const MeshData&, const FaceHit&)>& test) {
        return scene.Project([&](const Vector3& eye, const Vector3& ahead) {
            const MeshData& mesh = taper.GetCurrentWire().GetMesh();
            const auto hit = mesh.PickFace(eye, ahead - eye);
            return hit && test(mesh, *hit);
        });
    };
    // On a side that narrows towards one end, the middle of the picture must stay on this straight
    // line. Plain interpolation over the two halves of the quad would bend it at the diagonal.
    const Mask rightHalf = project([](const MeshData&, const FaceHit& hit) { return hit.point.x > 0; });
    EXPECT_TRUE(Agree(white, rightHalf));
    // The same is asked of the wire's own coordinates: a quarter of u spans the side, and the
    // upper half of that stretch must be the right half.
    EXPECT_TRUE(Agree(project([](const MeshData& mesh, const FaceHit& hit) {
                          const double u = TexCoordAt(mesh, hit).x * 4;
                          return u - std::floor(u) > 0.5;
                      }),
                      rightHalf));
}

TEST(Picture, AUvMappedPictureFollowsItsMaterialsTransformationsButNoGroup)
{
    // The expected mask does not use the space at all. A uv mapped picture has to look the same in
    // all three.
    for (TextureSpace space : {TextureSpace::Object, TextureSpace::Parent, TextureSpace::World}) {
        PictureScene scene;
        Group& group = scene.Add<Group>();
        GiveCoordinates(group);
        group.SetTranslate(0.3, 0, 0);
        Sphere& sphere = scene.Add<Sphere>("", &group);
        sphere.SetUVMapping(true);

        const std::string file = scene.home.File("spots.tga");
        // White in the left half and in the middle rows 2 to 5. This tells left from right, while
        // turning it upside down changes nothing.
        WriteFile(file, MakeTarga(8, 8, [](int x, int y) { return x < 4 && y >= 2 && y < 6 ? 0xffffff : 0; }));
        const auto picture = With<tdBitmapModifiers>(Imagemap, {.fileName = file, .fileType = ImageType::Tga});
        // The pigment and the texture have a transformation each. Both must take effect, the inner
        // one first.
        const auto pigment =
            Node(Pigment, "", {picture, With<tdTrafo>(Trafo, {{0.6, 0.5, 1}, {0, 0, 30}, {0.2, 0, 0}})});
        const auto trafo = With<tdTrafo>(Trafo, {{1, 1.3, 1}, {0, 0, 0}, {0.1, 0.2, 0}});
        AsTextureDoc(scene.doc.GetMaterials())
            ->GetModel()
            .AddTopItem(Node(Material, "Label", {Node(StandardTexture, "", {pigment, Node(Finish), trafo})}));
        sphere.SetTexture("Label");
        sphere.SetTextureSpace(space);
        sphere.GetTextureLink()->SetScale(-1, 1, 1);
        sphere.GetTextureLink()->SetTranslate(1.2, 0, 0);

        // The scene has no light, so white shows merely by the ambient part of the finish. The
        // background has no red, which allows so low a threshold.
        const Mask white = Where(scene.Render(), [](const Vector3& color) { return color.x > 10; });
        const MeshData& mesh = sphere.GetCurrentWire().GetMesh();
        // Leads from uv back to the picture: the placement inside the material applies first and
        // then the link's own matrix. The matrices of the group and the sphere are left out.
        const Matrix4 toPicture = InverseOf(scene.doc.GetMaterials()->GetPicture("Label")->placement *
                                            sphere.GetTextureLink()->GetOwnMatrix());
        EXPECT_TRUE(Agree(white, scene.Project([&](const Vector3& eye, const Vector3& ahead) {
            const Vector3 from = eye * sphere.GetInverseMatrix();
            const auto hit = mesh.PickFace(from, ahead * sphere.GetInverseMatrix() - from);
            const Vector3 place = hit ? TexCoordAt(mesh, *hit) * toPicture : Vector3();
            // The picture repeats, so the fractions count. White covers x below 0.5 and y from
            // 0.25 to 0.75, which are the rows 2 / 8 to 6 / 8.
            return hit && place.x - std::floor(place.x) < 0.5 && std::abs(place.y - std::floor(place.y) - 0.5) < 0.25;
        }))) << static_cast<int>(space);
    }
}

TEST(Picture, MaterialsKeepTheirColorWhateverIsNamedLikeThem)
{
    PictureScene scene;
    // The name red is also a keyword of POV-Ray, and A B and A_B differ by a character that an
    // identifier cannot hold. Each needs an identifier of its own.
    scene.AddMaterial("red", {.color = {1, 0, 0}});
    scene.AddMaterial("A B", {.color = {0, 1, 0}});
    scene.AddMaterial("A_B", {.color = {1, 1, 0}});
    scene.Add<Light>().SetTranslate(6, -12, 8);
    Group& group = scene.Add<Group>("A B", &scene.Add<Group>());
    // The ball is named like one material and wears another, and its group bears the name of the
    // worn one. The reference below is even called box, another keyword.
    scene.Add<Sphere>("red", &group).SetTexture("A B");
    scene.AddReference(*group.GetChildAt(1), "box").SetTranslate(0, 50, 0);
    scene.Add<Plane>().SetTexture("red");

    const Pixels pixels = scene.Render();
    const Vector3 middle = pixels[kHeight / 2 * kWidth + kWidth / 2];
    // The ball must be purely green. Any red here would mean that it got A_B, which is yellow, or
    // red.
    EXPECT_TRUE(middle.x == 0 && middle.y > 150);
    // The last pixel is the lower right corner, where the floor shows its own red.
    EXPECT_TRUE(pixels.back().x > 100 && pixels.back().y == 0);
}

TEST(Picture, AnObjectWhoseMaterialIsGoneLooksLikeOneWithout)
{
    PictureScene scene;
    scene.Add<Light>().SetTranslate(6, -12, 8);
    Sphere& ball = scene.Add<Sphere>();
    const Pixels bare = scene.Render();
    // Makes sure that the ball is lit. Two black pictures would be equal as well and prove
    // nothing.
    ASSERT_GT(bare[kHeight / 2 * kWidth + kWidth / 2].x, 50);

    ball.SetTexture("gone \"for good\"");
    EXPECT_TRUE(scene.Render() == bare);
}

TEST(Picture, NothingAUserCanBuildOrTypeMakesPovRayRefuseTheScene)
{
    PictureScene scene;
    // Ends a comment, opens others and starts a new line with a directive that stops povray.
    // Written unchanged into a comment or a string, it would end the render.
    const std::string attack = "*/ /*/\n#error \"got out\" ^";
    Cube& cube = Skew(scene.Add<Cube>(attack));
    scene.Add<Camera>("Second").SetLookAtObject(&cube);
    // A long name without a single character that an identifier may hold. The hidden reference
    // with this name then becomes the target of another one.
    scene.AddReference(cube, std::string(250, '@')).SetExported(false);
    scene.AddReference(*scene.doc.FindObjectByName(std::string(250, '@')), "x");
    scene.Add<SpotLight>(attack);
    scene.AddMaterial(attack);

    // Things with nothing in them, on their own, as members and as targets.
    Group& holder = scene.Add<Group>();
    CSG& csg = scene.Add<CSG>("Half built", &holder);
    csg.SetOperation(CsgOperation::Intersection);
    // Puts the same five empty things at the top level, into a group and into an intersection,
    // with a reference to each, which makes 15 pairs.
    for (Group* parent : std::initializer_list<Group*>{nullptr, &holder, &csg}) {
        for (Object* empty : std::initializer_list<Object*>{
                 &scene.Add<Group>("", parent), &scene.Add<CSG>("", parent), &scene.Add<Blob>("", parent),
                 &scene.Add<HeightField>("", parent), &scene.Add<ObjectRef>("", parent)})
            scene.AddReference(*empty);
    }
    // Both ends of the cylinder are the same point, so it has no direction.
    scene.Add<Blob>("Point", &holder).AddCylinder(0.1, {}, {}, 1);
    scene.AddReference(holder);
    Light& hidden = scene.Add<Light>("Hidden", &holder);
    hidden.SetExported(false);
    scene.AddReference(hidden);
    // Each of the two settings is switched on by itself, on a light whose first size is set to 1.
    for (auto set : {&AreaLight::SetCircular, &AreaLight::SetOrient}) {
        AreaLight& row = scene.Add<AreaLight>();
        row.SetSize1(1);
        (row.*set)(true);
    }

    SceneSettings settings = scene.doc.GetSettings();
    settings.comment = attack;
    settings.globalMedia = {true, attack + "?", {}};
    scene.doc.SetSettings(settings);
    const Mask rendered = Covered(scene.Render());
    // Nothing else in the scene may leave a mark: the picture has to show the outline of the cube
    // alone.
    EXPECT_TRUE(Agree(rendered, scene.Cover(cube)));
}

TEST(Picture, PovRayTakesEveryOption)
{
    PictureScene scene;
    scene.camera.SetFocalBlur(true);
    scene.camera.SetSamples(0);
    scene.AddMaterial("Glass", {.color = {1, 1, 1, 0.9}, .interior = InteriorValues{.ior = 1.5}});
    Sphere& sphere = scene.Add<Sphere>();
    // Sets all the flag bits but 0x8 at once. The light below gets the same value, so the flags
    // are written for both kinds of object.
    sphere.SetFlags(~0x8u);
    sphere.SetTexture("Glass");
    sphere.SetBound(std::make_unique<BoundingBox>(scene.doc));
    AreaLight& light = scene.Add<AreaLight>();
    light.SetTranslate(0, 0, 9);
    light.SetOrient(true);
    light.SetCircular(true);
    light.SetFadeDistance(5);
    light.SetMediaInteraction(false);
    light.SetMediaAttenuation(true);
    light.SetShadowless(true);
    light.SetPhotonRefraction(true);
    light.SetFlags(sphere.GetFlags());
    light.SetBound(std::make_unique<BoundingBox>(scene.doc));

    Fog fog;
    fog.type = FogType::Ground;
    fog.turbulence = {1, 0, 0};
    SceneSettings settings;
    // One fog with settings and one with its defaults, so the list is written with more than one
    // entry.
    settings.fogs = {fog, Fog()};
    settings.radiosityOn = true;
    settings.photonsOn = true;
    settings.includes = "colors.inc";
    scene.doc.SetSettings(settings);
    // What the picture shows does not matter here. Render throws when povray refuses the scene or
    // leaves no picture.
    EXPECT_NO_THROW(scene.Render());
}

} // namespace
} // namespace zelto::test
