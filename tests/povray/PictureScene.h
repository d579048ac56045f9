#pragma once

// Compares what the installed povray renders with what the panes show.

#include "ExportFixture.h"
#include "imaging/ImageFile.h"
#include "model/walks/WalkTree.h"
#include "support/RunPovray.h"

namespace zelto::test {

constexpr int kWidth = 64;
constexpr int kHeight = 48;

using Pixels = std::vector<Vector3>;
using Mask = std::vector<bool>;

/// Its camera looks at the origin from a corner, and the background is blue.
struct PictureScene : ExportScene {
    PictureScene()
    {
        state.IncludeFilePOV = BuildFile("share/zelto/ZeltoPOV.INC");
        state.WireframeDivs.fill(24);
        camera.SetAngle(20);
        SceneSettings settings;
        settings.backgroundColor = {0, 0, 1};
        doc.SetSettings(settings);
    }

    /// Row by row from the top; throws what povray said when it refuses the scene.
    Pixels Render()
    {
        Update();
        Export();
        RunPovray(state.PrintPathPOV,
                  {"+Idemo.pov", "+Oout.png", QString("+W%1").arg(kWidth), QString("+H%1").arg(kHeight)});
        const auto image = LoadImageFile(state.PrintPathPOV + "out.png");
        if (!image)
            throw std::runtime_error("povray left no picture");

        Pixels pixels;
        for (int index = 0, red, green, blue; index < kWidth * kHeight; ++index) {
            image->GetPixelRGB(index % kWidth, index / kWidth, red, green, blue);
            pixels.emplace_back(red, green, blue);
        }
        return pixels;
    }

    /// The pixels for which `test` holds, given the eye and a point along the pixel's ray, as the panes project.
    Mask Project(const std::function<bool(const Vector3&, const Vector3&)>& test) const
    {
        const Matrix4 toWorld = InverseOf(camera.GetViewMatrix());
        Mask mask;
        for (int index = 0; index < kWidth * kHeight; ++index) {
            const Vector3 inPane((index % kWidth + 0.5) * 2 / kWidth - 1, 1 - (index / kWidth + 0.5) * 2 / kHeight, 1);
            mask.push_back(test(Vector3() * toWorld, inPane * toWorld));
        }
        return mask;
    }

    /// Where the panes show the faces of the object.
    Mask Cover(const Object& root) const
    {
        return Project([&](const Vector3& eye, const Vector3& ahead) {
            bool hit = false;
            WalkPlaced(root, root.GetEffectiveMatrix(), [&](const Object& object, const Matrix4& placement) {
                const Matrix4 inward = InverseOf(placement);
                hit |=
                    object.GetCurrentWire().GetMesh().PickFace(eye * inward, ahead * inward - eye * inward).has_value();
                return !hit;
            });
            return hit;
        });
    }

    /// Where the panes show those points of the plane z = 0 for which `test` holds.
    Mask CoverOnFloor(const std::function<bool(const Vector3&)>& test) const
    {
        return Project([&](const Vector3& eye, const Vector3& ahead) {
            return test(eye + (ahead - eye) * (eye.z / (eye.z - ahead.z)));
        });
    }

    Camera& camera = AddCamera({6, -12, 8});
};

inline Mask Where(const Pixels& pixels, const std::function<bool(const Vector3&)>& test)
{
    Mask mask;
    std::ranges::transform(pixels, std::back_inserter(mask), test);
    return mask;
}

inline Mask Covered(const Pixels& pixels)
{
    return Where(pixels, [](const Vector3& color) { return color != Vector3(0, 0, 255); });
}

inline testing::AssertionResult Agree(const Mask& rendered, const Mask& shown, double overlap = 0.9)
{
    int both = 0, either = 0;
    std::string picture;
    for (int index = 0; index < kWidth * kHeight; ++index) {
        both += rendered[index] && shown[index];
        either += rendered[index] || shown[index];
        picture += std::string(index % kWidth ? "" : "\n") + ".rs#"[rendered[index] + 2 * shown[index]];
    }
    if (both > overlap * either && both > 60 && either < 0.9 * kWidth * kHeight)
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << "r: only rendered, s: only shown" << picture;
}

} // namespace zelto::test
