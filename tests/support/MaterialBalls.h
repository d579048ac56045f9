#pragma once

#include "foundation/text/Text.h"
#include "imaging/ImageFile.h"
#include "materials/MaterialExport.h"
#include "materials/nodes/CTexData.h"
#include "support/RunPovray.h"
#include "support/TestFiles.h"

#include <fmt/format.h>

#include <span>

namespace zelto::test {

/// Many materials in one run of povray. Each is worn by a hollow ball of radius 1, seen from above in the same light
/// and before the same ground, so that equal materials give equal pictures.
class MaterialBalls {
public:
    /// The red, green and blue of a ball's pixels.
    using Picture = std::vector<int>;

    explicit MaterialBalls(int pixels) : m_pixels(pixels) {}

    /// Takes the material's text as it is now, and answers the number of its ball.
    int Add(const CTreeItem& material, std::string label)
    {
        const auto identify = [](const CTexData& node) {
            return node.IsMaterial() ? "Worn" : MakePOVIdentifier("Part " + node.GetName());
        };
        m_balls.push_back({std::move(label), ExportItemPOVToString(material, {.makeIdentifier = identify})});
        return int(m_balls.size()) - 1;
    }

    /// When povray refuses, throws with the label and the text of the first ball that is to blame.
    std::vector<Picture> Render() const { return Render(m_balls); }

private:
    struct Ball {
        std::string label;
        std::string text;
    };

    static constexpr int kColumns = 16;

    std::vector<Picture> Render(std::span<const Ball> balls) const
    {
        try {
            return RenderAtOnce(balls);
        } catch (const std::runtime_error& error) {
            if (balls.size() == 1)
                throw std::runtime_error(balls[0].label + balls[0].text + error.what());
            Render(balls.first(balls.size() / 2));
            Render(balls.subspan(balls.size() / 2));
            throw;
        }
    }

    std::vector<Picture> RenderAtOnce(std::span<const Ball> balls) const
    {
        const int count = int(balls.size()), rows = (count + kColumns - 1) / kColumns;
        std::string scene =
            fmt::format("#version 3.5; global_settings {{ assumed_gamma 1 }}\n"
                        "camera {{ orthographic location <{}, {}, 9> direction -z right {}*x up {}*y }}\n"
                        "light_source {{ <4, 3, 10>*1000 rgb 1 parallel point_at 0 }}\n"
                        "sky_sphere {{ pigment {{ gradient x color_map {{ [0 rgb 0.1] [1 rgb 0.9] }} }} }}\n"
                        "plane {{ z, -1.2 pigment {{ checker rgb 0.2 rgb 0.9 scale 0.5 translate 0.01 }} }}\n",
                        2 * kColumns - 2, 2 - 2 * rows, 4 * kColumns, 4 * rows);
        for (int i = 0; i < count; ++i)
            scene += balls[i].text +
                     fmt::format("sphere {{ 0, 1 hollow no_reflection material {{ Worn }} translate <{}, {}, 0> }}\n",
                                 4 * (i % kColumns), -4 * (i / kColumns));
        const TempFolder folder;
        WriteFile(folder.File("balls.pov"), scene);
        RunPovray(folder.Path(),
                  {"+Iballs.pov", QString("+W%1").arg(kColumns * m_pixels), QString("+H%1").arg(rows * m_pixels), "+FN",
                   "+L" + QString::fromStdString(BuildFile("share/zelto/Maps"))});

        const auto image = LoadImageFile(folder.File("balls.png"));
        std::vector<Picture> pictures(count);
        for (int i = 0; i < count; ++i) {
            for (int pixel = 0, red, green, blue; pixel < m_pixels * m_pixels; ++pixel) {
                image->GetPixelRGB(i % kColumns * m_pixels + pixel % m_pixels,
                                   i / kColumns * m_pixels + pixel / m_pixels, red, green, blue);
                pictures[i].insert(pictures[i].end(), {red, green, blue});
            }
        }
        return pictures;
    }

    int m_pixels;
    std::vector<Ball> m_balls;
};

/// Beyond the noise of povray's dithering and rounding.
inline bool Differ(const MaterialBalls::Picture& a, const MaterialBalls::Picture& b)
{
    return !std::ranges::equal(a, b, [](int one, int other) { return std::abs(one - other) <= 2; });
}

} // namespace zelto::test
