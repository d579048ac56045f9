/*
 * Checks the parameter pages of single object types, above all how a value typed into one field
 * corrects itself or its neighbors. Tests select an object, enter values or click, and compare the
 * field texts with the object or its wire. Files for images and blobs are first missing and then
 * written, so that a failed reading is seen to give a message and leave the document unmodified.
 */
#include "PanelFixture.h"

#include <QImage>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using ParameterPage = PanelFixture;

TEST_F(ParameterPage, TorusRadiiKeepTheRingValid)
{
    // Each case starts from inner 1 and outer 3, that is major (1 + 3) / 2 = 2 and minor (3 - 1) /
    // 2 = 1. Inner stays between -outer and outer, so -4 becomes -3 and 4 becomes 3. A minor of 5
    // keeps the major of 2, which gives 2 - 5 = -3 and 2 + 5 = 7.
    const struct {
        const char* key;
        const char* typed;
        const char* shown; // inner, outer, major, minor
    } cases[] = {
        {"outer", "0.5", "1.0 1.0 1.0 0.0"}, {"inner", "-4", "-3.0 3.0 0.0 3.0"}, {"inner", "4", "3.0 3.0 3.0 0.0"},
        {"minor", "5", "-3.0 7.0 2.0 5.0"},  {"major", "6", "5.0 7.0 6.0 1.0"},
    };
    auto& torus = Select<Torus>(ObjectType::Torus);
    for (const auto& each : cases) {
        // Undoes the effect of the case before, so that the cases don't depend on their order.
        ChangeScene([&] {
            torus.SetInnerRadius(1);
            torus.SetOuterRadius(3);
        });
        Enter(panel, each.key, each.typed);
        EXPECT_EQ(TextOf(panel, "inner") + ' ' + TextOf(panel, "outer") + ' ' + TextOf(panel, "major") + ' ' +
                      TextOf(panel, "minor"),
                  each.shown);
    }
    Vector3 min, max;
    torus.GetExtents(min, max, true);
    // The last case has left an outer radius of 7.
    EXPECT_NEAR(max.x, 7, 1e-6) << "the wire follows";
    EXPECT_EQ(CountRecords(), 0);
}

TEST_F(ParameterPage, SuperquadricPreset)
{
    auto& shape = Select<SuperQuad>(ObjectType::SuperQuad);
    Click(panel, "pillow");
    EXPECT_EQ(std::pair(shape.GetNorthSouth(), shape.GetEastWest()), std::pair(1.0, 0.1));
    EXPECT_TRUE(Doc().IsModified());
}

TEST_F(ParameterPage, AnOpenShapeWarnsOnceBelowAnythingButUnions)
{
    auto& outer = Create<CSG>(ObjectType::CSG);
    auto& inner = Create<CSG>(ObjectType::CSG, &outer);
    auto& cone = Select<Cone>(ObjectType::Cone, &inner);
    Click(panel, "open");
    outer.SetOperation(CsgOperation::Difference);
    // This click closes the cone again, and closing must not warn even below a difference.
    Click(panel, "open");
    EXPECT_TRUE(user.messages.empty());
    Click(panel, "open");
    // The cone's direct parent is still a union, so the warning comes from looking further up to
    // the outer CSG. The cone is opened all the same.
    EXPECT_THAT(user.messages, ElementsAre(HasSubstr("a CSG Difference.")));
    EXPECT_TRUE(cone.GetOpen());
}

TEST_F(ParameterPage, TheInnerConeOfASpotNeverExceedsTheOuter)
{
    auto& spot = Select<SpotLight>(ObjectType::SpotLight);
    Enter(panel, "radius", "50");
    // Whichever field is entered wins: a larger radius takes the falloff along, and a smaller
    // falloff the radius.
    EXPECT_EQ(spot.GetFalloff(), 50);
    Enter(panel, "falloff", "10");
    EXPECT_EQ(TextOf(panel, "radius"), "10.0");
    // The falloff is measured from the axis, so the camera at the target gets twice its 10
    // degrees.
    EXPECT_EQ(spot.GetTarget()->GetAngle(), 20);
}

TEST_F(ParameterPage, BrighterStopsAtTheSliderAndDimmerNever)
{
    auto& light = Select<Light>(ObjectType::Light);
    Enter(panel, "multiplier", "9.9");
    Click(panel, "brighter");
    EXPECT_EQ(light.GetColor().multiplier, 9.999);
    ChangeScene([&] { light.SetColor({1, 1, 1, 20}); });
    Click(panel, "brighter");
    // A multiplier that is already above the button's limit of 9.999 must not be pulled down to
    // it.
    EXPECT_EQ(light.GetColor().multiplier, 20);
    Enter(panel, "multiplier", "0.001");
    Click(panel, "dimmer");
    // Dimming multiplies by 0.95, so the value shrinks but doesn't reach zero.
    EXPECT_DOUBLE_EQ(light.GetColor().multiplier, 0.00095);
}

TEST_F(ParameterPage, HeightFieldImage)
{
    auto& field = Select<HeightField>(ObjectType::HeightField);
    EXPECT_FALSE(IsEnabled(panel, "read"));
    // The file doesn't exist yet. Browsing only stores its name, and the failure comes with the
    // reading.
    user.file = home.File("hills.png");
    Click(panel, "browse");
    EXPECT_EQ(TextOf(panel, "file"), "hills.png");
    EXPECT_TRUE(Doc().IsModified());

    Doc().SetModified(false);
    Click(panel, "read");
    EXPECT_THAT(user.messages, ElementsAre("The image file cannot be read, or is too large."));
    EXPECT_FALSE(Doc().IsModified());

    QImage image(320, 240, QImage::Format_RGB32);
    image.fill(Qt::gray);
    image.save(QString::fromStdString(*user.file));
    Click(panel, "read");
    EXPECT_EQ(TextOf(panel, "size"), "320 x 240");
    EXPECT_TRUE(Doc().IsModified());
    Click(panel, "adjustScale");
    // The height is scaled to the shape of the image: 240 / 320 = 0.75.
    EXPECT_THAT(Vector3(1.0) * field.GetMatrix(), IsAt(1, 0.75, 1));
    ChangeScene([&] {
        Layer locked(Layer::kNoId, "Locked", 0);
        locked.SetLocked(true);
        field.AddLayer(Doc().AddLayer(locked)->GetId());
    });
    EXPECT_FALSE(IsEnabled(panel, "adjustScale"));

    EXPECT_EQ(TextOf(panel, "read"), "Unload");
    // The same button now unloads. Only the image data goes; the file name stays, so the next
    // click can read it again.
    Click(panel, "read");
    EXPECT_FALSE(field.IsLoaded());
    EXPECT_EQ(field.GetImageFile(), user.file);

    image.scaled(1002, 1002).save(QString::fromStdString(*user.file));
    Click(panel, "read");
    Enter(panel, "step", "1");
    // At this image size the panes use a coarser step than the one entered. The note goes once the
    // entered step is 2 as well.
    EXPECT_EQ(TextOf(panel, "shownStep"), "The panes show step 2");
    Enter(panel, "step", "2");
    EXPECT_FALSE(panel.findChild<QWidget*>("shownStep")->isVisibleTo(&panel));
}

TEST_F(ParameterPage, BlobImportAndEvaluation)
{
    auto& blob = Select<Blob>(ObjectType::Blob);
    user.file = home.File("drop.blb");
    Click(panel, "import");
    EXPECT_THAT(user.messages, ElementsAre(HasSubstr("Blob Import failed")));
    EXPECT_FALSE(Doc().IsModified());

    WriteFile(*user.file, "[Blob]\nTHRESHOLD 0.25\nSPHERE 0 0 0 1 1\n");
    Click(panel, "import");
    EXPECT_EQ(TextOf(panel, "threshold"), "0.25");
    Enter(panel, "resolution", "10");
    // Before the first evaluation a new resolution is only stored; afterwards it rebuilds the
    // surface at once.
    EXPECT_FALSE(blob.IsEvaluated());
    Click(panel, "evaluate");
    const auto coarse = blob.GetCurrentWire().GetMesh().faces.size();
    Enter(panel, "resolution", "30");
    EXPECT_EQ(TextOf(panel, "evaluate"), "Unevaluate");
    // Three times the resolution gives roughly 3 * 3 = 9 times the faces, so a factor of 4 leaves
    // ample room.
    EXPECT_GT(blob.GetCurrentWire().GetMesh().faces.size(), 4 * coarse);

    const auto width = [&] {
        Vector3 min, max;
        blob.GetCurrentWire().GetLocalBounds(min, max);
        return max.x - min.x;
    };
    const double before = width();
    Enter(panel, "threshold", "0.9");
    // A higher threshold draws the surface closer to the center of the sphere, so the width shows
    // that the wire was rebuilt.
    EXPECT_LT(width(), before / 2);
    EXPECT_TRUE(blob.IsEvaluated());
}

TEST_F(ParameterPage, AResolutionFromAFileIsBroughtIntoTheRangeOfItsField)
{
    auto& blob = Create<Blob>(ObjectType::Blob);
    // Set directly on the object, past the field and its limit of 60, as a value read from a file
    // would be.
    blob.SetResolution(150);
    editor.SelectObject(&blob);
    EXPECT_EQ(TextOf(panel, "resolution"), "60");
    Select<Blob>(ObjectType::Blob);
    Enter(panel, "resolution", "100");
    EXPECT_EQ(TextOf(panel, "resolution"), "60");
}

} // namespace
} // namespace zelto::test
