// Gold against steel. Each kind of piece is made once, as a CSG object; all others of its kind are references.

#include "gallery/Scenes.h"
#include "gallery/Stage.h"

#include <fmt/format.h>

namespace zelto::gallery {
namespace {

using namespace recipes;

/// From the eighth rank down; White in capitals. A square is one unit wide.
constexpr std::string_view kPosition[] = {
    "...r....",
    ".....qp.",
    ".pn.k...",
    "...p...b",
    "...B....",
    "....Q..N",
    "PP...K.P",
    ".......R",
};

/// Builds a piece about the z axis, from the bottom up.
class Piece {
public:
    Piece(Stage& stage, CSG& piece) : m_stage(stage), m_piece(piece) {}

    void Pawn()
    {
        Body(0.29, 0.07, 0.6);
        // The ball reaches from 0.585 to 0.895 and so sinks into the collar, which ends at 0.615.
        // Parts overlap like this throughout, to leave no gaps.
        Ball("Head", 0.155, 0.74);
    }

    void Rook()
    {
        Body(0.34, 0.17, 0.76);
        // The wall comes first, as a difference takes the later children away from the first.
        CSG& tower = m_stage.AddDifference(m_piece, Name("Tower"));
        auto& wall = m_stage.Add<Cone>(tower, Name("Wall"), Upright(0.255, 0.78, 1.08));
        // The cone's radii are multiplied by the 0.255 of the placement: 0.85 makes about 0.217 at
        // the bottom.
        wall.SetLowerRadius(0.85);
        wall.SetUpperRadius(1);
        // The yard is cut from 0.95 to 1.2, beyond the wall's top at 1.08, so that the two don't
        // end in the same plane.
        m_stage.Add<Cylinder>(tower, Name("Yard"), Upright(0.17, 0.95, 1.2));
        // The box starts inside the yard's radius of 0.17 and ends outside the wall's 0.255, so it
        // cuts right through.
        auto& gap = m_stage.Add<Cube>(tower, Name("Gap1"), Between({0.1, -0.035, 0.98}, {0.3, 0.035, 1.2}));
        m_stage.CompleteRing(gap, 6);
        m_stage.HideCutters(tower);
    }

    void Knight()
    {
        // The knight has no stem or collar, hence Foot instead of Body.
        Foot(0.34);
        auto& head = m_stage.Add<TranslationalSweep>(m_piece, Name("Head"), {.rotate = {-90, 0, 0}});
        // In these points the first number runs forward and the second is the height, as the
        // rotation stands the section up. The base lies at 0.15 between -0.22 and 0.22, which is
        // within the step of the foot: that has a radius of 0.26 and a top at 0.2.
        SetSection(head, SplineType::Glyph,
                   {{-0.22, 0.15}, {0.22, 0.15}, Pull{0.3, 0.42}, {0.1, 0.62}, Pull{0.02, 0.7}, {0.03, 0.78},
                    Pull{0.13, 0.77}, {0.26, 0.68}, Pull{0.38, 0.68}, {0.39, 0.8}, Pull{0.27, 0.92}, {0.19, 1.04},
                    Pull{0.14, 1.1}, {0.07, 1.12}, {0.04, 1.25}, {-0.07, 1.13}, Pull{-0.36, 1.02}, {-0.31, 0.62},
                    Pull{-0.28, 0.42}});
        // The swept head is a slab only 0.15 thick. The spheres below give the body its breadth,
        // up to 0.2 to each side at the chest.
        head.SetBottomZ(-0.075);
        head.SetTopZ(0.075);
        head.SetBevelWidth(0.02);
        head.SetDivisions(8);
        head.SetSmoothingAngle(30);
        m_stage.Add<Sphere>(m_piece, Name("Chest"), {.at = {0, 0, 0.36}, .scale = {0.25, 0.2, 0.34}});
        m_stage.Add<Sphere>(m_piece, Name("Neck"), {.at = {-0.1, 0, 0.66}, .scale = {0.19, 0.17, 0.45}});
        m_stage.Add<Sphere>(m_piece, Name("Cheeks"), {.at = {0.04, 0, 0.92}, .scale = {0.19, 0.155, 0.17}});
        m_stage.Add<Sphere>(m_piece, Name("Muzzle"),
                            {.at = {0.21, 0, 0.84}, .scale = {0.21, 0.125, 0.11}, .rotate = {0, -38, 0}});
        // One ellipsoid makes both eyes: it runs across the head and comes out on either side. The
        // cheeks are about 0.13 wide to each side at this spot, the ellipsoid 0.16.
        m_stage.Add<Sphere>(m_piece, Name("Eyes"), {.at = {0.11, 0, 0.99}, .scale = {0.04, 0.16, 0.035}});
    }

    void Bishop()
    {
        Body(0.33, 0.075, 0.84);
        CSG& mitre = m_stage.AddDifference(m_piece, Name("Mitre"));
        m_stage.Add<Sphere>(mitre, Name("Head"), {.at = {0, 0, 1.08}, .scale = {0.16, 0.16, 0.24}});
        // With 0.3 to each side the slit is wider than the head's 0.16, so it cuts across the
        // whole breadth.
        m_stage.Add<Cube>(mitre, Name("Slit"),
                          {.at = {0.12, 0, 1.22}, .scale = {0.018, 0.3, 0.18}, .rotate = {0, -35, 0}});
        m_stage.HideCutters(mitre);
        Ball("Tip", 0.05, 1.35);
    }

    void Queen()
    {
        Body(0.37, 0.09, 1.08);
        CSG& crown = m_stage.AddDifference(m_piece, Name("Crown"));
        Cup(crown, 0.24, 1.1, 1.5);
        // The sphere's lowest point is at 1.365, so the cup stays solid below that. At the cup's
        // top, 1.5, the sphere is about 0.213 wide, which leaves a rim of some 0.027.
        m_stage.Add<Sphere>(crown, Name("Hollow"), {.at = {0, 0, 1.6}, .scale = Vector3(0.235)});
        auto& notch = m_stage.Add<Sphere>(crown, Name("Notch1"), {.at = {0.23, 0, 1.5}, .scale = {0.12, 0.07, 0.09}});
        m_stage.CompleteRing(notch, 9);
        m_stage.HideCutters(crown);
        // The cap fills the hollow from 1.29 to 1.57, and the tip, from 1.555 up, sinks into it.
        Ball("Cap", 0.14, 1.43);
        Ball("Tip", 0.055, 1.61);
    }

    void King()
    {
        Body(0.38, 0.1, 1.16);
        Cup(m_piece, 0.22, 1.18, 1.54);
        Bead(0.2, 0.028, 1.54);
        m_stage.Add<Sphere>(m_piece, Name("Cap"), {.at = {0, 0, 1.54}, .scale = {0.18, 0.18, 0.09}});
        m_stage.Add<Cube>(m_piece, Name("Cross1"), Between({-0.035, -0.03, 1.6}, {0.035, 0.03, 1.92}));
        // The crossbar is thinner than the upright by 0.001 on each side, so their faces don't
        // coincide.
        m_stage.Add<Cube>(m_piece, Name("Cross2"), Between({-0.115, -0.029, 1.755}, {0.115, 0.029, 1.825}));
    }

private:
    std::string Name(std::string_view part) const { return fmt::format("{} {}", m_kind, part); }

    void Ball(std::string_view name, double radius, double z)
    {
        m_stage.Add<Sphere>(m_piece, Name(name), {.at = {0, 0, z}, .scale = Vector3(radius)});
    }

    void Bead(double radius, double thickness, double z)
    {
        SetRing(m_stage.Add<Torus>(m_piece, Name("Bead1"), {.at = {0, 0, z}}), radius, thickness);
    }

    // The parent is a parameter because the queen's cup is cut inside a difference, while the
    // king's goes straight into the piece.
    void Cup(CSG& parent, double radius, double bottom, double top)
    {
        auto& cup = m_stage.Add<Cone>(parent, Name("Cup"), Upright(radius, bottom, top));
        cup.SetLowerRadius(0.42);
        cup.SetUpperRadius(1);
    }

    // The other radii follow from the given one: 0.34 puts the lower bead at 0.27, out to 0.335
    // with its thickness, and the step at 0.26. The radius therefore has to be well above 0.08.
    void Foot(double radius)
    {
        m_stage.Add<Cylinder>(m_piece, Name("Foot"), Upright(radius, 0, 0.05));
        Bead(radius - 0.07, 0.065, 0.1);
        // It starts at 0.04, below the top of the disc at 0.05, so the two overlap.
        m_stage.Add<Cylinder>(m_piece, Name("Step"), Upright(radius - 0.08, 0.04, 0.2));
        Bead(radius - 0.08, 0.02, 0.19);
    }

    /// Foot, stem and collar.
    void Body(double radius, double waist, double top)
    {
        Foot(radius);
        // `flare` is what the stem gains in radius from the waist down to the foot, `length` its
        // height above the step. For the pawn they are 0.29 - 0.09 - 0.07 = 0.13 and 0.6 - 0.2 =
        // 0.4. At height 0.19 the stem's radius is waist + flare, or radius - 0.09, just inside
        // the step. A waist of radius - 0.09 or more would turn the flare around.
        const double flare = radius - 0.09 - waist, length = top - 0.2;
        SetSection(m_stage.Add<RotationalSweep>(m_piece, Name("Stem")), SplineType::Cubic,
                   {{waist + 2 * flare, 0.1}, {waist + flare, 0.19}, {waist + 0.45 * flare, 0.2 + 0.27 * length},
                    {waist + 0.08 * flare, 0.2 + 0.68 * length}, {waist, top}, {waist, top + 0.2}});
        m_stage.Add<Sphere>(m_piece, Name("Collar"),
                            {.at = {0, 0, top - 0.02}, .scale = {waist + 0.105, waist + 0.105, 0.035}});
        Bead(waist + 0.025, 0.025, top + 0.035);
    }

    Stage& m_stage;
    CSG& m_piece;
    // Cuts the last character off the name, so "King1" gives "King" and parts such as "King Foot".
    // It must stay below m_piece: members are initialized in the order of their declaration, and
    // this one reads the reference.
    const std::string m_kind = m_piece.GetName().substr(0, m_piece.GetName().size() - 1);
};

struct PieceKind {
    // A capital, for both sides; AddPieces compares it with the capital of the letter on the
    // board.
    char letter;
    // Has to end in a single digit, as Piece drops one character to get the name of the kind.
    const char* firstName;
    void (Piece::*build)();
};

constexpr PieceKind kPieceKinds[] = {{'K', "King1", &Piece::King},       {'Q', "Queen1", &Piece::Queen},
                                     {'R', "Rook1", &Piece::Rook},       {'B', "Bishop1", &Piece::Bishop},
                                     {'N', "Knight1", &Piece::Knight},   {'P', "Pawn1", &Piece::Pawn}};

// Both numbers run from 0 to 7, which gives -3.5 to 3.5: the board is centered on the origin.
Vector3 MiddleOfSquare(int file, int rank)
{
    return {file - 3.5, rank - 3.5, 0};
}

/// The pieces have no material: they take that of their side's group.
void AddPieces(Stage& stage)
{
    auto& white = stage.Add<Group>("White", {}, "Gold");
    auto& black = stage.Add<Group>("Black", {}, "Blued Steel");
    white.AddLayer(stage.AddLayer("White Pieces"));
    black.AddLayer(stage.AddLayer("Black Pieces"));

    for (const PieceKind& kind : kPieceKinds) {
        // Set at the first square that holds this kind, whichever side it belongs to. The piece is
        // built there and then, so the references made later in the scan point to a finished one.
        CSG* original = nullptr;
        for (int square = 0; square < 64; ++square) {
            const int file = square % 8, rank = square / 8;
            // The rows of kPosition start with the eighth rank, while squares count from the
            // first. Square 7 is file 7, rank 0, and so reads kPosition[7][7], the white rook.
            const char letter = kPosition[7 - rank][file];
            if (std::toupper(letter) != kind.letter)
                continue;
            const bool isWhite = letter == kind.letter;
            // The two angles are 180 degrees apart, so the sides face each other, each turned a
            // little from the straight line.
            const Placement placement{.at = MiddleOfSquare(file, rank), .rotate = {0, 0, isWhite ? -75.0 : 105.0}};
            if (original) {
                stage.AddReference(isWhite ? white : black, *original, placement);
            } else {
                original = &stage.Add<CSG>(isWhite ? white : black, kind.firstName, placement);
                Piece piece(stage, *original);
                (piece.*kind.build)();
            }
        }
        // The scan meets the white queen on rank 2 before the black one on rank 6, so she is the
        // one selected.
        if (kind.letter == 'Q')
            stage.selected = original;
    }
}

/// The squares of one color take their material together, so the veins run on from one to the next.
void AddSquares(Stage& stage, Group& board, const std::string& name, std::string_view material, int parity)
{
    auto& squares = stage.Add<Group>(board, name + "s", {}, material);
    squares.GetTextureLink()->SetScale(Vector3(2.5));
    Cube* original = nullptr;
    for (int rank = 0; rank < 8; ++rank) {
        // With parity 0, rank 0 starts at file 0 and rank 1 at file 1; parity 1 gives the squares
        // between. The two calls together cover the board without overlap.
        for (int file = (rank + parity) % 2; file < 8; file += 2) {
            // A cube reaches 1 to each side before scaling, so a square is 0.984 wide, and the gap
            // of 0.016 to its neighbor shows the inlay beneath. The top comes to lie at z = 0,
            // where the pieces stand.
            const Placement placement{.at = MiddleOfSquare(file, rank) - Vector3(0, 0, 0.05),
                                      .scale = {0.492, 0.492, 0.05}};
            if (original)
                stage.AddReference(squares, *original, placement);
            else
                original = &stage.Add<Cube>(squares, name + "1", placement);
        }
    }
}

void AddBoard(Stage& stage)
{
    auto& board = stage.Add<Group>("Board");
    board.AddLayer(stage.AddLayer("Board", kNoColor, Layer::kVisible | Layer::kLocked));
    AddSquares(stage, board, "Dark Square", "Black Marble", 0);
    AddSquares(stage, board, "Light Square", "White Marble", 1);
    // The tops step down from squares to inlay to frame, 0, -0.002 and -0.004, so no two lie in
    // one plane. The squares end at 3.992 and the inlay at 4.06, which leaves a gold line around
    // them.
    stage.Add<Cube>(board, "Inlay", Between({-4.06, -4.06, -0.1}, {4.06, 4.06, -0.002}), "Gold");
    stage.Add<Cube>(board, "Frame", Between({-4.6, -4.6, -0.3}, {4.6, 4.6, -0.004}), "Mahogany");
    stage.Add<Plane>(board, "Table", {.at = {0, 0, -0.3}, .scale = Vector3(8)}, "Baize")
        .SetNoReflection(true); // it would turn the gold green
}

void AddStudio(Stage& stage)
{
    stage.AddDome("Studio", 60, "Studio Walls").SetNoImage(true);
    stage.settings.backgroundColor = {0.01, 0.02, 0.03};
    stage.AddSoftbox("Softbox Left", {6, -16, 7}, 12, 12, "Warm Glow");
    stage.AddSoftbox("Softbox Right", {9, 15, 7}, 5, 12, "Cool Glow");
    stage.AddSoftbox("Softbox Above", {2, 0, 18}, 14, 10, "Warm Glow");

    auto& key = stage.AddAreaLight("Key Light", Aimed({2, -7, 8}, {}, 1.4), {1, 0.92, 0.8, 1.25}, 9);
    // The light is about 10.8 away from the origin, a little more than this distance.
    key.SetFadeDistance(10);
    key.SetFadePower(3);
    stage.AddFillLight("Rim Light", {-6, 12, 8}, {0.6, 0.75, 1, 0.4});
    // Limits how often a ray is followed from one mirror to the next, which matters with so many
    // reflecting pieces. The bailout below also ends rays that would add less than about 2
    // percent.
    stage.settings.maxTraceLevel = 5;
    stage.settings.adcBailout = 0.02;
}

} // namespace

void BuildChess(Stage& stage)
{
    // The builders below ask for these materials by name. The gradient of the walls is stretched
    // by 2.02 and moved by -1.01, so -1 to 1 falls on 0.005 to 0.995 of its colors and doesn't
    // start over at either end.
    stage.Define({
        Material("Blued Steel", {Texture({Plain({0.5, 0.57, 0.7}), Finish({.ambient = 0.05,
                                                                           .diffuse = 0.25,
                                                                           .brilliance = 2,
                                                                           .specular = 0.9,
                                                                           .roughness = 0.004,
                                                                           .reflectionOn = true,
                                                                           .reflectionMinimum = 0.6,
                                                                           .reflectionMaximum = 0.8,
                                                                           .reflectionMetallic = 1})})}),
        Material("Baize", {Texture({Plain({0.1, 0.2, 0.25}), Matte()})}),
        Material("Studio Walls", {Texture({Pigment({ColorPattern({.type = Gradient}, {{0.25, {0.5, 0.34, 0.27}},
                                                                                      {0.42, {0.1, 0.05, 0.04}},
                                                                                      {0.5, {0.14, 0.08, 0.06}},
                                                                                      {0.54, {0.8, 0.68, 0.62}},
                                                                                      {0.8, {0.3, 0.22, 0.2}}}),
                                                    Transform({.scale = Vector3(2.02), .translate = {0, 0, -1.01}})}),
                                           Finish({.ambient = 1, .diffuse = 0})})}),
        Glowing("Warm Glow", {1, 0.95, 0.86}, 2),
        Glowing("Cool Glow", {0.75, 0.86, 1}, 2),
    });
    stage.AddCamera({11.2, -4.4, 4.3}, {1, -0.3, 0.2}, 36);
    AddStudio(stage);
    AddBoard(stage);
    AddPieces(stage);
    // A box around the board and its pieces: the frame reaches 4.6 and the king 1.92. The dome and
    // the softboxes lie far outside.
    stage.shownLow = {-5, -5, -1.5};
    stage.shownHigh = {5, 5, 3};
}

} // namespace zelto::gallery
