// Each field of each page is one step, and shows in the text and in the picture.

#include "PagesFixture.h"
#include "controls/number/CNumericSliderEdit.h"
#include "materials/nodes/interior/tdInterior.h"
#include "materials/nodes/modifiers/tdTrafo.h"
#include "materials/nodes/modifiers/tdWarp.h"
#include "materials/nodes/patterns/tdNoisePattern.h"
#include "support/MaterialBalls.h"

namespace zelto::test {

namespace {

class EveryField : public Pages {
protected:
    /// `entries` are "key=text" or, for a click, "key", apart by semicolons. Each builds on those before it. With "~"
    /// in front only the text must change.
    void Try(const TreeItemPtr& item, const TreeItemPtr& material, const QString& entries)
    {
        Show(item, material);
        int before = balls.Add(*material, "");
        for (QString entry : entries.split("; ")) {
            const std::string label = fmt::format("{}: {}", GetKindName(item->GetKind()), entry.toStdString());
            const QChar mark = entry[0].isLetter() ? QChar() : entry[0];
            const QString key = entry.remove(0, mark.isNull() ? 0 : 1).section('=', 0, 0), text = entry.section('=', 1);
            ASSERT_TRUE(IsEnabled(viewer, key)) << label;
            EXPECT_FALSE(FindEditor(viewer, key).toolTip().isEmpty()) << label;
            TryEnds(key, *material, label);

            const std::string oldText = ExportItemPOVToString(*material);
            Set(key, text);
            EXPECT_EQ(TakeSteps(), 1) << label;
            EXPECT_TRUE(ExportItemPOVToString(*material) != oldText) << label;
            const int after = balls.Add(*material, label);
            if (mark.isNull())
                changes.push_back({label, before, after});
            before = after;
        }
    }

    void TryEnds(const QString& key, const CTreeItem& material, const std::string& label)
    {
        QWidget& editor = FindEditor(viewer, key);
        auto* field = qobject_cast<CNumericEdit*>(editor.inherits("QAbstractSpinBox") ? &editor : editor.focusProxy());
        // A thousand samples in a thousand intervals take too long.
        if (!field || key.startsWith("samples"))
            return;
        const Range range = field->GetRange();
        for (const double end : {range.minimum, range.maximum}) {
            field->EnterValue(end);
            balls.Add(material, fmt::format("{}, at {}", label, end));
            if (TakeSteps() > 0)
                doc.GetForeman().Undo();
        }
    }

    void TearDown() override
    {
        const std::vector<MaterialBalls::Picture> pictures = balls.Render();
        for (const auto& [label, before, after] : changes)
            EXPECT_TRUE(Differ(pictures[before], pictures[after])) << label;
    }

    static TreeItemPtr Wearing(const std::vector<TreeItemPtr>& parts, const TreeItemPtr& interior = Node(Interior))
    {
        return Node(Material, "M", {Node(StandardTexture, "", parts), interior});
    }
    static TreeItemPtr Painted(const std::vector<TreeItemPtr>& parts) { return Wearing({Node(Pigment, "", parts)}); }
    static TreeItemPtr Bumped(const std::vector<TreeItemPtr>& parts)
    {
        return Wearing({Plain({1, 1, 1}), Node(Normal, "", parts)});
    }
    static TreeItemPtr Plain(const RgbftColor& color) { return Node(Pigment, "", {ColorNode(color)}); }
    static TreeItemPtr Pattern(PatternType type) { return With<tdNoisePattern>(ColormapNoisePattern, {.type = type}); }

    MaterialBalls balls{32};
    std::vector<std::tuple<std::string, int, int>> changes;
};

TEST_F(EveryField, OfColorsAndPatterns)
{
    TreeItemPtr item = Node(SolidColor);
    Try(item, Painted({item}),
        "red=0.5; green=0.2; blue=0.7; hue=0.3; saturation=0.2; lightness=0.7; filter=0.3; transmit=0.3");
    item = Node(ColormapNoisePattern);
    Try(item, Painted({item}),
        "~add; red=1; position=0.2; mirror; spaceEvenly; delete; agateTurbulence=0.2; pattern=gradient; gradientX; "
        "gradientY; gradientZ; "
        "pattern=spiral1; arms=2; pattern=quilted; control0=1; control1=0.2; pattern=crackle; formX=1; formY=0.3; "
        "formZ=0.3; "
        "crackleType=metric; crackleMetric=1; crackleType=offset; crackleOffset=0.4; crackleType=solid; "
        "pattern=slope; directionX=1; directionY=1; directionZ=0.2; slopeHigh=0.8; slopeLow=0.3; altitudeZ=1; "
        "altitudeHigh=2; "
        "altitudeLow=0.5; ~altitudeX=0.001; ~altitudeY=0.001");
    item = Node(ColormapNoisePattern);
    Try(item, Painted({item}),
        "pattern=fractal; iterations=8; exponent=3; exteriorType=2; exteriorFactor=3; interiorType=2; "
        "interiorFactor=3; "
        "fractalType=julia; complexX=0.353; complexY=0.288; magnet=1");
    item = Pattern(PatternType::DensityFile);
    Try(item, Painted({item, With<tdTrafo>(Trafo, {.scale = {8, 8, 8}, .translate = {-4, -4, -3.3}})}),
        "df3Interpolation=tri-linear interpolation");
    item = Node(BlockPatternSolidColor, "", {ColorNode({1, 0, 0}), ColorNode({0, 0, 1})});
    Try(item, Painted({item}),
        "blockType=hexagon; blockType=brick; mortar=0.2; brickSizeX=0.7; brickSizeY=0.5; brickSizeZ=0.6; "
        "brickSizeIsVector; brickSize=0.8");
}

TEST_F(EveryField, OfNormalsAndPictures)
{
    TreeItemPtr item = Node(NormalNoisePattern);
    Try(item, Bumped({item}), "bumpDepth=2; pattern=facets; facetsSize=0.5; facetsMetric=1; facetsCoords=0.5");
    item = Node(NormalmapNoisePattern, "", {Entry(0, Node(NormalNoisePattern))});
    Try(item, Bumped({item}), "~bumpDepth=2");
    item = Node(NormalBumpSize);
    Try(item, Bumped({Node(NormalNoisePattern), item}), "bumpSize=3");
    item = Node(Bumpmap);
    Try(item, Bumped({item}), "useIndex; mapType=Spherical; mapType=Parametric");
    item = Node(Imagemap);
    Try(item, Painted({item, With<tdTrafo>(Trafo, {.scale = {0.8, 0.8, 0.8}})}),
        "interpolation=Bilinear; ~interpolation=Normalized Distance; ~filterAll; filterAmount=0.3; ~transmitAll; "
        "transmitAmount=0.3; once; "
        "mapType=Spherical; mapType=Cylindrical; mapType=Toroidal; mapType=Parametric");
    item = Node(ColormapImagePattern);
    Try(item, Painted({item}), "~mapType=Parametric");
    item = Node(Materialmap, "", {Texture({1, 0, 0}), Texture({0, 1, 0})});
    Try(item, Node(Material, "M", {item}), "mapType=Parametric; ~interpolation=Bilinear; once");
}

TEST_F(EveryField, OfModifiers)
{
    TreeItemPtr item = Node(NoiseModifiers);
    Try(item, Painted({Pattern(PatternType::Marble), item}),
        "turbulence=0.5; uniform; turbulenceX=0.6; ~turbulenceY=0.3; ~turbulenceZ=0.3; octaves=2; omega=0.9; lambda=3; "
        "frequency=2; phase=0.3; "
        "waveType=triangle; waveType=sine; waveType=scallop; waveType=cubic; waveType=poly; polyExponent=3");
    item = Node(Trafo);
    Try(item, Painted({Pattern(PatternType::Bozo), item}),
        "scaleX=0.5; scaleY=0.4; scaleZ=0.3; rotateX=20; rotateY=30; rotateZ=40; translateX=0.3; translateY=0.3; "
        "translateZ=0.3");
    item = Node(Warp);
    Try(item, Painted({Pattern(PatternType::Agate), item}),
        "centerX=0.3; centerY=0.3; centerZ=0.8; radius=0.7; falloff=3; strength=2; inverse; "
        "repeatWarp; repeatX=0.4; repeatY=0.4; repeatZ=0.4; offsetX=0.2; offsetY=0.2; offsetZ=0.2; flipX=1; flipY=1; "
        "flipZ=1; "
        "turbulenceWarp; warpTurbulenceX=0.3; warpTurbulenceY=0.3; warpTurbulenceZ=0.3; warpOctaves=2; warpOmega=0.9; "
        "warpLambda=3");
    item = With<tdWarp>(Warp, {.center = {0.3, 0.3, 0.3}, .radius = 0.3});
    Try(item, Painted({Pattern(PatternType::Agate), item, With<tdTrafo>(Trafo, {.scale = {0.5, 0.5, 0.5}})}),
        "holeRepeatX=0.9; holeRepeatY=0.9; holeRepeatZ=0.9; holeTurbulenceX=0.2; holeTurbulenceY=0.2; "
        "holeTurbulenceZ=0.2");
    item = Node(DirectCode);
    Try(item, Node(Material, "M", {item}), "text=texture { pigment { rgb x } }");
    item = Node(Comment);
    Try(item, Wearing({item}), "~text=*/ #error");
}

TEST_F(EveryField, OfFinishAndInterior)
{
    TreeItemPtr item = Node(Finish);
    Try(item, Wearing({Plain({1, 0.5, 0.2, 0, 0.4}), item}, With<tdInterior>(Interior, {.ior = 1.5})),
        "ambient=0.2; diffuse=0.3; brilliance=3; phong=0.4; phongSize=5; specular=0.3; roughness=0.2; ~metallic; "
        "metallicAmount=1; ~reflection; "
        "reflectionMinimum=0.2; reflectionMaximum=0.9; conserveEnergy; reflectionFalloff=3; reflectionExponent=0.4; "
        "reflectionMetallic=1; fresnel; "
        "iridescence; iridescenceAmount=0.5; iridescenceThickness=0.2; iridescenceTurbulenceX=0.3; "
        "~iridescenceTurbulenceY=0.3; "
        "~iridescenceTurbulenceZ=0.3; crand=0.5");
    item = Node(Interior);
    Try(item, Wearing({Plain({1, 1, 1, 0.9})}, item),
        "ior=1.3; caustics; causticsPower=3; fade; fadeDistance=3; fadePower=0.5; ~dispersion; dispersionValue=1.3; "
        "dispersionSamples=3");
    item = Node(Media, "",
                {ColorNode({0.3, 0.3, 0.3}, EmissionColor),
                 Node(Density, "", {With<tdNoisePattern>(DensityNoisePattern, {.type = PatternType::Agate})})});
    const TreeItemPtr smoke = Wearing({Plain({1, 1, 1, 0, 1})}, Node(Interior, "", {item}));
    Try(item, smoke,
        "intervals=3; samplesMinimum=2; ~samplesMaximum=20; ~confidence=0.5; ~variance=0.1; ~ratio=0.5; ~scattering");
    Insert(*item, ColorNode({1, 1, 1}, ScatteringColor));
    Try(item, Node(Material, "N", smoke->GetChildren()),
        "scatteringType=mie hazy; scatteringType=mie murky; scatteringType=rayleigh; scatteringType=henyey greenstein; "
        "eccentricity=-0.5; "
        "~extinction; extinctionValue=0.2");
}

} // namespace

} // namespace zelto::test
