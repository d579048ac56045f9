/*
 * Checks the camera page: which edits become undo records, how fields limit each other, and how
 * presets and the quality slider behave. The fixture selects a camera before the panel is shown,
 * so each test starts with its page open, no undo records and an unmodified document. Tests enter
 * values in the panel and read the camera, or change the camera with ChangeScene and read the
 * panel.
 */
#include "PanelFixture.h"

#include "controls/color/CCtrlColorButton.h"
#include "controls/number/CSlider.h"
#include "foundation/text/QtText.h"

#include <QTextDocumentFragment>

namespace zelto::test {
namespace {

struct CameraPage : PanelFixture {
    QColor Lamp(int number) const
    {
        return FindEditor<CCtrlColorButton>(panel, QString("preset%1").arg(number)).GetColor();
    }

    Camera& camera = Select<Camera>(ObjectType::Camera);
};

TEST_F(CameraPage, ADragIsOneRecordAndEachEntryAnother)
{
    auto& roll = FindEditor<CNumericEdit>(panel, "roll");
    QTest::mousePress(&roll, Qt::LeftButton, {}, UpperArrowOf(roll));
    // Negative y moves the mouse up, which raises the value. All three moves belong to one press,
    // so they must end up in one record.
    for (const int y : {-20, -40, -60})
        DragTo(roll, {0, y});
    EXPECT_GT(camera.GetRoll(), 1) << "follows during the drag";
    QTest::mouseRelease(&roll, Qt::LeftButton);
    EXPECT_EQ(CountRecords(), 1);

    Enter(panel, "lookAtY", "4");
    Click(panel, "50mm");
    Click(panel, "positionClear");
    EXPECT_EQ(std::tuple(camera.GetLookAt().y, camera.GetAngle(), camera.GetPosition().y), std::tuple(4, 39.6, 0));
    // One record for the drag and one for each of the three edits since.
    EXPECT_EQ(CountRecords(), 4);
    // Undoes until nothing is left, which must lead back to the values of a new camera.
    while (editor.Undo()) {
    }
    EXPECT_EQ(std::tuple(camera.GetRoll(), camera.GetAngle(), camera.GetPosition().y), std::tuple(0, 54.4, -10));
}

TEST_F(CameraPage, AngleAndAspectLimitEachOtherOnlyForTheRenderCamera)
{
    ChangeScene([&] {
        camera.SetViewportRatio(4);
        camera.SetAspectRatio(3);
    });
    // The expected limits fit angle * viewport ratio / aspect ratio = 178: with an aspect of 3 the
    // angle stops at 178 * 3 / 4 = 133.5, and with an angle of 120 the aspect stops at 120 * 4 /
    // 178 = 2.697.
    Enter(panel, "angle", "170");
    EXPECT_EQ(camera.GetAngle(), 133.5);
    Enter(panel, "angle", "120");
    Enter(panel, "aspect", "1");
    EXPECT_NEAR(camera.GetAspectRatio(), 2.697, 0.001);

    auto& second = Select<Camera>(ObjectType::Camera);
    // The new camera isn't the active one yet, so the same entry goes through without a limit.
    Enter(panel, "angle", "170");
    EXPECT_EQ(second.GetAngle(), 170);
    Click(panel, "active");
    EXPECT_TRUE(second.IsActive());
    Click(panel, "active");
    EXPECT_TRUE(camera.IsActive());
}

TEST_F(CameraPage, ExactlyOnePointIsTheOneThatMoves)
{
    Click(panel, "lookAtMode");
    // The second click on the chosen mode must not switch it off, or neither point would be
    // chosen.
    Click(panel, "lookAtMode");
    EXPECT_TRUE(camera.IsMovingLookAt());
    EXPECT_TRUE(IsChecked(panel, "lookAtMode"));
    EXPECT_FALSE(IsChecked(panel, "positionMode"));
}

TEST_F(CameraPage, ACameraThatStopsFollowingASpotIsNoLongerDriven)
{
    EXPECT_FALSE(IsEnabled(panel, "positionObjectClear"));
    auto& spot = Create<SpotLight>(ObjectType::SpotLight);
    // The target of the spotlight is itself a camera, and its position field names the light that
    // drives it.
    editor.SelectObject(spot.GetTarget());
    EXPECT_EQ(TextOf(panel, "positionObject"), spot.GetName());
    Click(panel, "positionObjectClear");
    EXPECT_EQ(TextOf(panel, "positionObject"), "None");
    EXPECT_FALSE(spot.GetTarget());
}

TEST_F(CameraPage, PresetsAreStoredWithShiftAndRecalledWithoutUndo)
{
    // Without Shift an empty preset is neither stored nor recalled: the document stays unmodified
    // and the lamp red.
    Click(panel, "preset3");
    EXPECT_FALSE(Doc().IsModified());
    EXPECT_EQ(Lamp(3), QColor(200, 0, 0));
    Click(panel, "preset3", Qt::ShiftModifier);
    EXPECT_EQ(camera.GetPresetName(3), "Preset 3");
    // Yellow means that the camera stands where the preset does; moving it away turns the lamp
    // green.
    EXPECT_EQ(Lamp(3), QColor(255, 255, 0));
    Enter(panel, "positionX", "9");
    EXPECT_EQ(Lamp(3), QColor(0, 200, 0));
    Click(panel, "preset3");
    EXPECT_EQ(TextOf(panel, "positionX"), "0.0");
    // The one record is the entry in positionX. Neither storing nor recalling the preset has added
    // any.
    EXPECT_EQ(CountRecords(), 1);
}

TEST_F(CameraPage, APresetsNameIsShownAsItStandsInTheScene)
{
    const std::string picture = "<img src='file:///dev/zero'>"; // Qt would load it
    ChangeScene([&] {
        camera.StorePreset(3);
        camera.RenamePreset(3, picture);
    });
    const QString tip = FindEditor<CCtrlColorButton>(panel, "preset3").toolTip();
    // Tool tips can be read as HTML, so the name must be escaped. Turning the tip back into plain
    // text has to give exactly the name.
    EXPECT_EQ(QTextDocumentFragment::fromHtml(tip).toPlainText(), ToQString(picture));
}

TEST_F(CameraPage, PresetsAreRenamedAndDeletedOnOkOnly)
{
    camera.StorePreset(1);
    camera.StorePreset(2);
    // Differs from the roll of 0 in the stored presets, so the last check can tell that renaming
    // doesn't store the camera again.
    camera.SetRoll(10);
    for (const bool ok : {false, true}) {
        InNextDialog([ok](QDialog& dialog) {
            EXPECT_FALSE(IsEnabled(dialog, "name0"));
            Click(dialog, "delete1");
            // A name that reads like a note for an empty slot is still a name: preset 2 must be
            // kept.
            TypeOnly(dialog, "name2", "[ preset not used ]");
            if (ok)
                dialog.accept();
        });
        Click(panel, "editPresets");
        EXPECT_EQ(camera.HasPreset(1), !ok);
        EXPECT_EQ(Doc().IsModified(), ok);
    }
    EXPECT_EQ(camera.GetPresetName(2), "[ preset not used ]");
    EXPECT_EQ(camera.GetPreset(2)->roll, 0);
}

TEST_F(CameraPage, TheQualitySliderStandsWhereTheSamplesAre)
{
    // Samples outside the slider's range stop at its ends: 1 stands at 0 and 200 at 90.
    for (const auto& [samples, position] : {std::pair{1, 0}, {19, 30}, {37, 60}, {200, 90}}) {
        ChangeScene([&] { camera.SetSamples(samples); });
        EXPECT_EQ(FindEditor<CSlider>(panel, "quality").value(), position);
    }
}

TEST_F(CameraPage, TheQualitySliderBlendsThePresets)
{
    EXPECT_FALSE(IsEnabled(panel, "quality"));
    Click(panel, "focalBlur");
    // Values between two presets are blended evenly. Position 45 lies midway between 30 with 19
    // samples and 60 with 37, which gives 28; 75 lies between 37 and 100, and 68.5 becomes 68.
    // Position 0 comes last because Qt reports no change when a slider is set to the value it
    // already has.
    for (const auto& [position, samples, confidence, variance] :
         {std::tuple{45, 28, 0.9375, 0.0075}, {75, 68, 0.987, 0.00255}, {90, 100, 0.999, 0.0001}, {0, 7, 0.5, 0.02}}) {
        FindEditor<CSlider>(panel, "quality").setValue(position);
        EXPECT_THAT(Vector3(1.0 * camera.GetSamples(), camera.GetConfidence(), camera.GetVariance()),
                    IsAt(samples, confidence, variance));
    }
}

} // namespace
} // namespace zelto::test
