// A desk lamp bends over a string of pearls. Its joints are nested groups, set up for inverse kinematics.

#include "gallery/Scenes.h"
#include "gallery/Stage.h"
#include "model/ObjectConstraints.h"

namespace zelto::gallery {
namespace {

using namespace recipes;

// The arm length is both that of the rods and the height of the next hinge on its parent. The edge
// is the y of the desk's front, which the desk and ClothAt have to share for the cloth to bend in
// the right place.
constexpr double kArmLength = 2.7, kDeskEdge = -2.6;

Parts LampMaterials()
{
    // Both stops of the wallpaper's color map are at 0.5, so one color ends sharply where the
    // other begins: stripes along x, not a blend.
    return {
        Material("Turquoise Enamel", {Texture({Plain({0.05, 0.5, 0.54}), Polished(0.3)})}),
        Material("White Enamel",
                 {Texture({Plain({1, 0.86, 0.58}), Finish({.ambient = 0.55, .diffuse = 0.15, .brilliance = 3})})}),
        Material("Red Satin", {Texture({Plain({0.56, 0.04, 0.1}), Finish({.ambient = 0.1,
                                                                          .diffuse = 0.62,
                                                                          .brilliance = 1.4,
                                                                          .specular = 0.55,
                                                                          .roughness = 0.04,
                                                                          .metallicOn = true,
                                                                          .metallicAmount = 0.75})})}),
        Material("Pearl", {Texture({Plain({1, 0.95, 0.9}), Finish({.ambient = 0.22,
                                                                   .diffuse = 0.5,
                                                                   .specular = 0.8,
                                                                   .roughness = 0.01,
                                                                   .reflectionOn = true,
                                                                   .reflectionMinimum = 0.15,
                                                                   .reflectionMaximum = 0.4})})}),
        Material("Wallpaper", {Texture({Pigment({ColorPattern({.type = Gradient, .gradient = {1, 0, 0}},
                                                              {{0.5, {0.17, 0.21, 0.28}}, {0.5, {0.2, 0.245, 0.32}}}),
                                                 Scale(0.7)}),
                                        Matte()})}),
        Material("Green Linen", {Texture({Plain({0.14, 0.33, 0.26}), Matte()})}),
        Material("Paper", {Texture({Plain({0.9, 0.84, 0.68}), Matte()})}),
        Glowing("Bulb Glass", {1, 0.95, 0.8}, 3),
        Glowing("Window Glow", {0.75, 0.86, 1}, 2),
    };
}

/// A ring of eight points of a control mesh.
struct Hoop {
    double radius, z;
    // Keeps the edge along this hoop sharp, where the subdivision would round it.
    bool isCreased = false;
    int16_t material = 0; ///< Of the faces that lead to the next hoop.
};

/// Joins the hoops with quads and closes both ends, for the subdivision to round.
void SetHoops(Mesh& mesh, const std::vector<Hoop>& hoops)
{
    // Must be even, as the caps below take two sides at a time.
    constexpr int kSides = 8;
    MeshData cage;
    for (const Hoop& hoop : hoops) {
        for (int side = 0; side < kSides; ++side)
            cage.vertices.push_back(OnCircle(hoop.radius, -360.0 * side / kSides, hoop.z));
    }
    // The two centers come after all the points of the hoops. The nine hoops of the lamp's foot
    // have the points 0 to 71, so bottom is 72 and top 73. There must be at least one hoop, or
    // front() and back() have nothing to return.
    const int last = static_cast<int>(hoops.size()) - 1, bottom = (last + 1) * kSides, top = bottom + 1;
    cage.vertices.insert(cage.vertices.end(), {{0, 0, hoops.front().z}, {0, 0, hoops.back().z}});
    // The remainder closes the ring: side 8 is side 0 again.
    const auto at = [](int hoop, int side) { return hoop * kSides + side % kSides; };
    for (int hoop = 0; hoop < last; ++hoop) {
        for (int side = 0; side < kSides; ++side) {
            WireFace& face =
                cage.AddFace(at(hoop, side), at(hoop, side + 1), at(hoop + 1, side + 1), at(hoop + 1, side));
            face.material = hoops[hoop].material;
            // The first side of a face lies on its own hoop and the third on the next one. A hoop
            // between two bands is thus tagged alike from both.
            face.sideTags[0] = hoops[hoop].isCreased ? WireFace::kSharpSide : 0;
            face.sideTags[2] = hoops[hoop + 1].isCreased ? WireFace::kSharpSide : 0;
        }
    }
    // Each cap is four quads around its center, with every second point of the hoop as a corner.
    // The bottom runs the other way round than the top, so that both face outward.
    for (int side = 0; side < kSides; side += 2) {
        cage.AddFace(bottom, at(0, side + 2), at(0, side + 1), at(0, side)).material = hoops.front().material;
        cage.AddFace(top, at(last, side), at(last, side + 1), at(last, side + 2)).material = hoops.back().material;
    }
    // Edges and normals depend on the complete set of faces, so this waits until the caps are in.
    // The cage is moved into the mesh afterwards and is not to be used again.
    cage.BuildEdges();
    cage.ComputeNormals();
    mesh.SetSubdivisionLevels(2, 3);
    mesh.SetControlMesh(std::move(cage));
}

/// Freezes all but the rotation about one axis, which inverse kinematics may change within the limits.
void MakeJoint(Group& joint, int axis, double min, double max)
{
    ObjectConstraints constraints;
    // Takes the joint as it stands, so it has to be placed before. The chosen axis is set
    // afterwards, since freezing later would overwrite its limits.
    constraints.FreezeFrom(joint);
    constraints.rotation[axis] = {true, min, max};
    constraints.rotationJoints[axis].used = true;
    joint.SetConstraints(&constraints);
}

/// It turns about y, at that height of its parent.
Group& AddHinge(Stage& stage, Group& parent, const std::string& name, double z, double angle)
{
    auto& hinge = stage.Add<Group>(parent, name, {.at = {0, 0, z}, .rotate = {0, angle, 0}});
    MakeJoint(hinge, 1, -150, 150);
    // Turned by 90 degrees, the cylinder lies along y, the hinge's axis. It is 0.3 long and starts
    // at -0.15, so it is centered on the arm.
    stage.Add<Cylinder>(hinge, name + " Disc", {.at = {0, -0.15, 0}, .scale = {0.23, 0.23, 0.3}, .rotate = {90, 0, 0}},
                        "Turquoise Enamel");
    // Reaches 0.24 to each side, 0.09 beyond the disc, so it shows as a head at both ends.
    stage.Add<Sphere>(hinge, name + " Screw", {.scale = {0.15, 0.24, 0.15}}, "Gold");
    return hinge;
}

/// Two rods, and a spring between them.
void AddArm(Stage& stage, Group& hinge, const std::string& name)
{
    auto& arm = stage.Add<Group>(hinge, name, {}, "Gold");
    // The rods start at the hinge and end at kArmLength, where the next hinge sits. At 0.14 from
    // the middle they keep within the disc's radius of 0.23.
    for (const double x : {-0.14, 0.14})
        stage.Add<Cylinder>(arm, name + " Rod1", {.at = {x, 0, 0}, .scale = {0.048, 0.048, kArmLength}});
    stage.Add<Cylinder>(arm, name + " Wire", Upright(0.012, 0, 1.6));
    stage.Add<Cube>(arm, name + " Clamp", {.at = {0, 0, 1.6}, .scale = {0.21, 0.07, 0.05}});

    auto& spring = stage.Add<Group>(arm, name + " Spring", {}, "Chrome");
    // Sixteen tilted rings stand in for a wound spring. They lie 0.055 apart, from 0.45 to 1.275,
    // and so end below the clamp at 1.6.
    const auto turn = [](int number) { return Placement{.at = {0, 0, 0.45 + 0.055 * number}, .rotate = {0, 10, 0}}; };
    auto& coil = stage.Add<Torus>(spring, name + " Coil1", turn(0));
    SetRing(coil, 0.06, 0.016);
    for (int number = 1; number < 16; ++number)
        stage.AddReference(spring, coil, turn(number));
}

/// It opens along z.
void AddHead(Stage& stage, Group& wrist)
{
    auto& head = stage.Add<Group>(wrist, "Head", {.at = {0, 0, 0.5}, .rotate = {-18, -68, 0}});
    auto& shade = stage.Add<Mesh>(head, "Shade", {}, "Turquoise Enamel");
    // The hoops with material 1 take this paint; those with 0 keep the enamel of the mesh itself.
    stage.Paint(shade, "White Enamel");
    // The outline climbs the outside from the closed back at -0.6 to the lip at 1.54, then returns
    // inside to 0.3. That makes a closed body with a real wall, white from the lip inward.
    SetHoops(shade, {{0.25, -0.6}, {0.42, -0.55}, {0.42, -0.1}, {0.44, 0.2, true}, {0.85, 0.4}, {1.12, 0.95},
                     {1.17, 1.45, true}, {1.24, 1.47}, {1.22, 1.54}, {1.13, 1.52, true, 1}, {1.07, 0.97, false, 1},
                     {0.8, 0.46, false, 1}, {0.3, 0.3, false, 1}});
    stage.Add<Cylinder>(head, "Switch", Upright(0.07, -0.76, -0.55), "Gold");
    // The lamplight at 0.95 is inside the bulb, which spans 0.67 to 1.43. If the bulb cast a
    // shadow, it would shut the light in.
    stage.Add<Sphere>(head, "Bulb", {.at = {0, 0, 1.05}, .scale = {0.33, 0.33, 0.38}}, "Bulb Glass").SetNoShadow(true);

    auto& light = stage.Add<AreaLight>(head, "Lamplight", {.at = {0, 0, 0.95}, .scale = Vector3(0.2)});
    light.SetColor({1, 0.82, 0.56, 2.6});
    light.SetFadeDistance(3);
    light.SetFadePower(2);
    stage.selected = &head;
}

void AddLamp(Stage& stage)
{
    auto& lamp = stage.Add<Group>("Lamp", {.at = {-2.3, 0.7, 0}});
    auto& foot = stage.Add<Mesh>(lamp, "Foot", {}, "Turquoise Enamel");
    stage.Paint(foot, "Gold");
    // Gold covers the underside and the rim, enamel the dome from radius 1.2 to 0.26, gold the
    // neck. The neck ends at 0.7, within the reach of the shoulder's disc, which is centered at
    // 0.8 with a radius of 0.23.
    SetHoops(foot, {{1, 0, false, 1}, {1.25, 0, true, 1}, {1.25, 0.1, true, 1}, {1.2, 0.1, true}, {1.18, 0.3},
                    {0.6, 0.38}, {0.26, 0.45, true, 1}, {0.2, 0.5, false, 1}, {0.16, 0.7, false, 1}});

    auto& swivel = stage.Add<Group>(lamp, "Swivel", {.rotate = {0, 0, 14}});
    MakeJoint(swivel, 2, -180, 180);
    Group& shoulder = AddHinge(stage, swivel, "Shoulder", 0.8, 18);
    AddArm(stage, shoulder, "Lower Arm");
    // Every hinge is a child of the one before, so turning one carries all that follows, and the
    // angles about y add up: 18 - 80 - 16 leaves the wrist at -78. The arms are siblings of the
    // next hinge, not its parents, so their gold isn't handed on to it.
    Group& elbow = AddHinge(stage, shoulder, "Elbow", kArmLength, -80);
    AddArm(stage, elbow, "Upper Arm");
    AddHead(stage, AddHinge(stage, elbow, "Wrist", kArmLength, -16));
}

/// A point of the cloth, for `across` from -1 to 1 and `along` from 0 at the back to 1, where it hangs down.
Vector3 ClothAt(double across, double along)
{
    // Shifts the folds sideways along their length, so that they meander.
    const double wave = across + 0.16 * std::sin(7 * along + 2 * across);
    // The base stays between 0 and 1, as a fractional power needs. The exponent of 1.5 makes the
    // ridges narrower and the valleys broader.
    const double folds = std::pow(0.5 + 0.5 * std::sin(13 * wave + 1.5 * std::sin(4 * wave)), 1.5);
    // Flattens the folds to a fifth around across 0 and along 0.36, the middle of the loop on
    // which AddPearls lays the necklace. Moving one means moving the other.
    const double calm = 1 - 0.8 * std::exp(-std::pow((along - 0.36) / 0.19, 2) - std::pow(across / 0.6, 2));
    // Between 0.03 and 0.47, so the cloth stays above the desk. The folds begin with a tenth of
    // their height at the back and have all of it from along 0.15.
    const double lift = 0.03 + 0.44 * folds * calm * std::min(1.0, 0.1 + 6 * along);
    const double x = 2.2 - 1.3 * along + across * (1.5 + 0.7 * std::sin(3 * along)) + 0.3 * std::sin(6 * along);
    const double y = 0.9 - 5.4 * along + 0.35 * across;

    constexpr double kBend = 0.35; // the length of cloth that turns about the edge
    // `past` is the length of cloth beyond the edge. Over the first 0.35 of it the cloth turns
    // from 0 to 90 degrees; the rest only falls.
    const double past = std::max(kDeskEdge - y, 0.0), turn = std::min(past / kBend, 1.0) * 90 * DegToRad;
    const double radius = lift + 0.08, fall = std::max(past - kBend, 0.0);
    // On the desk the turn is 0 and z is lift + 0.02. At y = -2.95 the turn is complete: the cloth
    // is at kDeskEdge - radius and z = -0.06, and the folds now stand out toward the front instead
    // of up. Further points keep that y but for their lift, and go down by `fall`.
    return {x, std::max(y, kDeskEdge) - radius * std::sin(turn), radius * std::cos(turn) - 0.06 - fall};
}

void AddCloth(Stage& stage)
{
    // Neighboring patches share their border points, so 12 patches take 3 * 12 + 1 = 37 points in
    // a row.
    constexpr int kColumns = 12, kRows = 12, kWidth = 3 * kColumns + 1;
    auto& cloth = stage.Add<Patch>("Cloth", {}, "Red Satin");
    cloth.CreateFlatSheet(kColumns, kRows);
    for (int index = 0; index < cloth.GetPointCount(); ++index) {
        // Points are stored row by row. Index 40 is column 3 of row 1, so across is 6 / 36 - 1,
        // about -0.83, and along is 35 / 36. Row 0 is the hanging end, as along counts backward.
        const int column = index % kWidth, row = index / kWidth;
        cloth.GetPoint(index).position = ClothAt(2.0 * column / (kWidth - 1) - 1, 1 - row / (3.0 * kRows));
    }
    // Has to follow the loop, which moves the points that others depend on.
    cloth.UpdateDependentPoints();
    cloth.SetSteps(3);
    cloth.SetFlatness(0);
}

/// Along a loop on the cloth, each touching the one before.
void AddPearls(Stage& stage)
{
    constexpr double kRadius = 0.095;
    // The loop swells and shrinks three times on its way round. A pearl's center is put one radius
    // above ClothAt, so it rests on the cloth whatever the folds do there.
    const auto placeAt = [](double angle) {
        const Vector3 loop = OnCircle(1 + 0.18 * std::sin(3 * angle * DegToRad), angle);
        return Placement{.at = ClothAt(0.4 * loop.x, 0.36 + 0.13 * loop.y) + Vector3(0, 0, kRadius),
                         .scale = Vector3(kRadius)};
    };
    auto& necklace = stage.Add<Group>("Necklace", {}, "Pearl");
    auto& pearl = stage.Add<Sphere>(necklace, "Pearl1", placeAt(0));
    Vector3 previous = pearl.GetTranslate();
    // Walks the loop in tenths of a degree and sets a pearl as soon as the straight distance to
    // the last one reaches a diameter, 0.19. Equal angles would not do, as the loop and the folds
    // vary the distance. Stopping at 354 keeps the last pearl from running into the first.
    for (double angle = 0; angle < 354; angle += 0.1) {
        if ((placeAt(angle).at - previous).Length() >= 2 * kRadius)
            previous = stage.AddReference(necklace, pearl, placeAt(angle)).GetTranslate();
    }
}

// The book is modelled from -1 to 1 in x and y and 0 to 1 in z, and the scale of its placement
// gives the real size.
void AddBook(Stage& stage, const std::string& name, const Placement& placement, std::string_view cover)
{
    auto& book = stage.Add<Group>(name, placement, cover);
    CSG& binding = stage.AddDifference(book, name + " Cover");
    stage.Add<Cube>(binding, name + " Outside", Between({-1, -1, 0}, {1, 1, 1}));
    // Goes beyond the block on three sides and stops at -0.95 on the fourth. What remains is two
    // covers, each a tenth of the thickness, and the spine.
    stage.Add<Cube>(binding, name + " Inside", Between({-1.1, -0.95, 0.1}, {1.1, 1.1, 0.9}));
    stage.HideCutters(binding);
    // Set back a little from the covers, but 0.01 into the spine, so no gap opens there.
    stage.Add<Cube>(book, name + " Pages", Between({-0.96, -0.96, 0.1}, {0.96, 0.95, 0.9}), "Paper");
    // The bands stand out from the spine at -1 by 0.01 and are rooted in it.
    for (const double x : {-0.75, -0.62, 0.62, 0.75})
        stage.Add<Cube>(book, name + " Band1", Between({x - 0.02, -1.01, 0.02}, {x + 0.02, -0.98, 0.98}), "Gold");
}

} // namespace

void BuildLamp(Stage& stage)
{
    stage.Define(LampMaterials());
    stage.AddCamera({2, -15, 5}, {0.65, 0, 2.3}, 38);
    stage.AddAreaLight("Moonlight", Aimed({-9, -8, 12}, {}, 3), {0.66, 0.78, 1, 0.7}, 9);
    stage.AddFillLight("Fill Light", {5, -6, 1}, {1, 0.7, 0.5, 0.12});
    Light& glow = stage.AddFillLight("Glow from the Cloth", {1.2, -0.3, 1.8}, {1, 0.6, 0.36, 0.6});
    glow.SetFadeDistance(3);
    glow.SetFadePower(2);
    stage.AddSoftbox("Window", {-10, -10, 9}, 7, 9, "Window Glow");
    stage.settings.backgroundColor = {0.3, 0.25, 0.24};
    stage.settings.maxTraceLevel = 5;

    stage.Add<Cube>("Wall", Between({-9, 3.2, -4}, {9, 3.4, 9}), "Wallpaper").SetTextureSpace(TextureSpace::World);
    // ClothAt counts on this box: its top at z = 0 and its front at kDeskEdge.
    auto& desk = stage.Add<Cube>("Desk", Between({-8, kDeskEdge, -0.4}, {8, 3.2, 0}), "Walnut");
    desk.SetTextureSpace(TextureSpace::World);
    desk.GetTextureLink()->SetScale(Vector3(2));
    AddLamp(stage);
    // The books are stacked by hand: each z is the sum of the heights below, 0.5 and then 0.5 +
    // 0.42 = 0.92. A change of one thickness has to be carried into the books above.
    AddBook(stage, "Atlas", {{3.7, 2, 0}, {1.45, 0.95, 0.5}, {0, 0, 6}}, "Brown Leather");
    AddBook(stage, "Novel", {{3.7, 2, 0.5}, {1.25, 0.8, 0.42}, {0, 0, -14}}, "Green Linen");
    AddBook(stage, "Poems", {{3.7, 2, 0.92}, {1, 0.7, 0.3}, {0, 0, 20}}, "Brown Leather");
    AddCloth(stage);
    // The pearls are placed by ClothAt, not by the finished patch, so a change to that function
    // moves both together.
    AddPearls(stage);
    stage.shownLow = {-5, -3.6, -1.5};
    stage.shownHigh = {5, 3.6, 6};
}

} // namespace zelto::gallery
