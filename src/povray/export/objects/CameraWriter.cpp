#include "povray/export/objects/CameraWriter.h"

#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "povray/export/ExportRun.h"

#include <algorithm>

namespace zelto {

namespace {

/// The plain right vector takes the aspect for the ratio of the two angles, which makes a render taller than the pane
/// shows it. A header file that declares this name gets the pane's picture instead.
constexpr std::string_view kSquarePixels = "Zelto_Square_Pixels";

std::string Columns(const Vector3& vector, int decimals)
{
    return fmt::format("<{1:11.{0}f}, {2:11.{0}f}, {3:11.{0}f}>", decimals, vector.x, vector.y, vector.z);
}

/// More than the usual ones where those would move the point: in a small scene that changes the picture.
int DecimalsFor(const Vector3& point)
{
    constexpr int kUsual = 3, kExact = 6;
    const auto isRound = [](double value) { return NearlyEqual(value * 1000, std::round(value * 1000)); };
    return isRound(point.x) && isRound(point.y) && isRound(point.z) ? kUsual : kExact;
}

/// The z axis, turned by the roll. Seen from straight above or below it lies along the view, and the little that tells
/// the roll would be lost in the decimals: the picture's own upward direction tells it as well.
Vector3 SkyOf(const Camera& camera)
{
    constexpr double kTooSteep = 0.01;
    const Vector3 sky = Vector3(0, 0, 1) * camera.GetRollMatrix();
    Vector3 forward, right, up;
    camera.GetAxes(forward, right, up);
    return camera.GetRoll() != 0.0 && CrossProduct(sky, forward).Length() < kTooSteep ? up : sky;
}

void WriteFocalBlur(PovText& out, const Camera& camera, const Vector3& target)
{
    out.Plain("\n  // Focal blur settings\n");
    out.Plain("  focal_point  <{1:.{0}f}, {2:.{0}f}, {3:.{0}f}> // Always Lookat\n", DecimalsFor(target), target.x,
              target.y, target.z);
    out.Plain("  aperture     {}\n", PovNumber(camera.GetAperture()));
    out.Plain("  blur_samples {}\n", std::max(camera.GetSamples(), 1)); // POV-Ray refuses 0
    out.Plain("  confidence   {}\n", PovNumber(camera.GetConfidence()));
    out.Plain("  variance     {}", PovNumber(camera.GetVariance()));
}

void WriteCamera(PovText& out, const Camera& camera, bool offerSquarePixels)
{
    Vector3 eye, target;
    camera.GetEyeAndTarget(eye, target);
    // From 180 degrees on, which a tall picture can reach, the tangent would turn the picture over.
    const double vertical = std::min(camera.GetAngle() / camera.GetAspectRatio(), Camera::kMaxAngle);
    const double right = std::tan(camera.GetAngle() / 2.0 * DegToRad) / std::tan(vertical / 2.0 * DegToRad);

    out.Plain("camera {{  //  Camera {}\n", ExportRun::LabelOf(camera));
    out.Plain("  location  {}", Columns(eye, DecimalsFor(eye)));
    if (const Object* followed = camera.GetPositionObject())
        out.Plain(" // Attached to {}", CommentText(followed->GetName()));
    out.Plain("\n  sky       {} // Use right handed-system ", Columns(SkyOf(camera), 5));
    if (!NearlyEqual(camera.GetRoll(), 0.0))
        out.Plain("(rotated by {:.2f} degrees)!", camera.GetRoll());
    // This up vector, with POV-Ray's default direction, is what makes the picture right-handed.
    out.Plain("\n  up        {} // Where Z is up\n", Columns({0, 0, 1}, 1));
    out.Plain("  right     <{:11.5f}, {:11.1f}, {:11.1f}> // Right Vector is adjusted to compensate for spherical "
              "(Zelto) vs. planar (POV-Ray) aspect ratio\n",
              right, 0.0, 0.0);
    if (offerSquarePixels)
        out.Plain("  #ifdef ({}) right <{:.5f}, 0.0, 0.0> #end\n", kSquarePixels, camera.GetAspectRatio());
    out.Plain("  angle      {:11.5f}    // Vertical {:11.3f}\n", camera.GetAngle(), vertical);
    out.Plain("  look_at   {}", Columns(target, DecimalsFor(target)));
    if (const Object* followed = camera.GetLookAtObject())
        out.Plain(" // Following {}", CommentText(followed->GetName()));
    if (camera.GetFocalBlur())
        WriteFocalBlur(out, camera, target);
    out.Plain("\n}}\n\n");
}

} // namespace

void WriteCameras(ExportRun& run, std::string_view userHeader)
{
    const bool offerSquarePixels = userHeader.find(kSquarePixels) != std::string_view::npos;
    const auto write = [&](const Camera& camera) {
        run.WriteChecked(camera, [&] { WriteCamera(run.out, camera, offerSquarePixels); });
    };
    std::vector<Camera*> cameras;
    for (const auto& camera : run.document.GetCameraList())
        cameras.push_back(camera.get());
    std::ranges::stable_partition(cameras,
                                  [&](Camera* camera) { return camera == run.document.GetCameraList().GetActive(); });

    // The first that the listener leaves in is the scene's.
    auto next = cameras.begin();
    for (bool written = false; !written && next != cameras.end(); ++next) {
        written = run.Announce(ExportPhase::BeforeCamera, *next);
        if (written)
            write(**next);
        run.Announce(ExportPhase::AfterCamera, *next);
    }
    if (next != cameras.end())
        run.out.Plain("//    Other cameras are commented out.\n");
    for (; next != cameras.end(); ++next) {
        run.out.Plain("/*\n");
        write(**next);
        run.out.Plain("*/\n\n");
    }
}

} // namespace zelto
