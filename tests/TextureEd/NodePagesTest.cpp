/*
 * Drives the property pages of material nodes through their widgets and checks what reaches the
 * node, which messages the user gets and how many undo steps are added. The tests build a node,
 * show it in the viewer, type or click, and read the node's data back. Steps and messages pile up
 * in the fixture until they are taken, so a count covers all edits since the last one. The color
 * ramp has a fixture of its own, which also clicks and drags inside the control.
 */
#include "PagesFixture.h"
#include "controls/color/CCtrlColormap.h"
#include "imaging/color/ColorMap.h"
#include "materials/nodes/interior/tdMedia.h"
#include "materials/nodes/patterns/tdBitmapModifiers.h"
#include "materials/nodes/patterns/tdBlockPattern.h"
#include "materials/nodes/patterns/tdNoisePattern.h"
#include "materials/nodes/structure/TextNodes.h"
#include "materials/nodes/surface/tdSlopemap.h"

#include <QLineEdit>
#include <QPlainTextEdit>
#include <QTreeWidget>

namespace zelto::test {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr RgbftColor kRed{1, 0, 0}, kGreen{0, 1, 0}, kBlue{0, 0, 1};

// ShowMap has to come first: the other helpers work on the item and the control that it puts up.
class Ramp : public Pages {
protected:
    void ShowMap(std::vector<ColorMapEntry> entries = {{kRed, 0}, {kGreen, 0.3}, {kBlue, 1}})
    {
        item = Node(ColormapPigmentPattern);
        // The entries go straight into the node before it is shown, so they count as no step.
        Map().entries = std::move(entries);
        Show(item);
    }

    ColorMap& Map() { return *GetItemNode(*item).GetColorMap(); }
    CCtrlColormap& Control() { return FindEditor<CCtrlColormap>(viewer, "ramp"); }
    void ClickSwatch(int index)
    {
        QTest::mouseClick(&Control(), Qt::LeftButton, {}, Control().GetSwatchRect(index).center());
    }

    /// As "r@0 g@0.3".
    std::string Entries()
    {
        QStringList entries;
        for (const ColorMapEntry& entry : Map().entries) {
            const RgbftColor& color = entry.GetColor();
            const char* name = color.IsEqual(kRed)     ? "r"
                               : color.IsEqual(kGreen) ? "g"
                               : color.IsEqual(kBlue)  ? "b"
                                                       : "?";
            // QString::arg writes a double with up to six significant digits, so 1 - 0.3 reads
            // "0.7" whatever its last bits are.
            entries << QString("%1@%2").arg(name).arg(entry.GetPosition());
        }
        return entries.join(' ').toStdString();
    }

    TreeItemPtr item;
};

TEST_F(Ramp, MirrorsSpacesCopiesAndDeletes)
{
    ShowMap();
    const QImage picture = Control().grab(Control().GetRampRect()).toImage();
    EXPECT_EQ(picture.pixelColor(0, 5), Qt::red);
    EXPECT_EQ(picture.pixelColor(picture.width() - 1, 5), Qt::blue);

    // Each position p becomes 1 - p and the order turns round, so green moves from 0.3 to 0.7.
    Set("mirror");
    EXPECT_EQ(Entries(), "b@0 g@0.7 r@1");
    Set("spaceEvenly");
    // After the button, the first swatch clicked gives the color and the second takes it. Escape
    // between the two ends the copy, so the click on swatch 0 only selects it and the map stays as
    // it was.
    Set("copy");
    ClickSwatch(2);
    QTest::keyClick(&viewer, Qt::Key_Escape);
    ClickSwatch(0);
    EXPECT_EQ(Entries(), "b@0 g@0.5 r@1");
    Set("copy");
    ClickSwatch(2);
    ClickSwatch(0);
    EXPECT_EQ(Entries(), "r@0 g@0.5 r@1");
    // Swatch 0 was clicked last and is the one deleted. Green is now first and moves from 0.5 to
    // 0, so that the map still begins at 0.
    Set("delete");
    EXPECT_EQ(Entries(), "g@0 r@1");
    EXPECT_FALSE(IsEnabled(viewer, "delete"));
    // Mirror, even spacing, the finished copy and the delete. The copy that was given up adds no
    // step.
    EXPECT_EQ(TakeSteps(), 4);
}

TEST_F(Ramp, TheOuterColorsReachToTheEnds)
{
    // No entry lies below 0.25 or above 0.5, and two share 0.5, where green must turn into blue
    // without a blend. At 0.375, halfway from red to green, the green part is half of 255, about
    // 127; the tolerance takes up the rounding to whole pixels.
    ShowMap({{kRed, 0.25}, {kGreen, 0.5}, {kBlue, 0.5}});
    const QImage picture = Control().grab(Control().GetRampRect()).toImage();
    const auto colorAt = [&](double position) { return picture.pixelColor(int(position * picture.width()), 5); };
    EXPECT_EQ(colorAt(0), Qt::red);
    EXPECT_EQ(colorAt(0.24), Qt::red);
    EXPECT_NEAR(colorAt(0.375).green(), 127, 4);
    EXPECT_EQ(colorAt(0.52), Qt::blue);
    EXPECT_EQ(colorAt(0.99), Qt::blue);
}

TEST_F(Ramp, ADraggedMarkerStopsAtItsNeighbourInOneStep)
{
    ShowMap();
    const QPoint marker = Control().GetMarkerRect(1).center();
    QTest::mousePress(&Control(), Qt::LeftButton, {}, marker);
    // The second move goes far past the right end, so the marker must be held at the blue entry at
    // 1.
    for (const int way : {40, 2000})
        DragTo(Control(), marker + QPoint(way, 0));
    // Both fields should read 1: the position of the marker and the green part of its color.
    EXPECT_EQ(TextOf(viewer, "position"), TextOf(viewer, "green"));
    // The fields follow the drag, but the step comes with the release. With a step for each move,
    // Undo would go back through the drag bit by bit.
    EXPECT_EQ(TakeSteps(), 0);
    QTest::mouseRelease(&Control(), Qt::LeftButton);
    EXPECT_EQ(Entries(), "r@0 g@1 b@1");
    EXPECT_EQ(TakeSteps(), 1);
    EXPECT_EQ(Control().GetCurrentEntry(), 1);
    EXPECT_FALSE(IsEnabled(viewer, "add")) << "no room between the two";
}

TEST_F(Ramp, HoldsFrom2To25Entries)
{
    ShowMap({{kRed, 0}, {kBlue, 1}});
    EXPECT_FALSE(IsEnabled(viewer, "position"));
    Set("add");
    // The new entry lies halfway to the next one and mixes both colors: red at 0 and blue at 1
    // give {0.5, 0, 0.5} at 0.5.
    EXPECT_TRUE(Map().entries[1].IsEqual({{0.5, 0, 0.5}, 0.5}));
    while (IsEnabled(viewer, "add"))
        Set("add");
    EXPECT_EQ(Map().GetCount(), 25);
    // Back from 25 entries to 24, the button must come on again, so it has to follow Undo as well
    // as its own clicks.
    doc.GetForeman().Undo();
    EXPECT_TRUE(IsEnabled(viewer, "add"));
    // The condition does the work: it undoes until two entries are left or nothing remains to
    // undo.
    while (doc.GetForeman().Undo() && Map().GetCount() > 2) {
    }
    EXPECT_FALSE(IsEnabled(viewer, "delete"));
}

TEST_F(Ramp, PutsUpWithAnyMap)
{
    const double nan = std::nan(""), huge = HUGE_VAL;
    // No entry, a single one, far more than 25, and positions that fall or are not finite.
    const std::vector<ColorMapEntry> maps[] = {{},
                                               {{kRed, 0.5}},
                                               std::vector<ColorMapEntry>(900, {kRed, 0.5}),
                                               {{kRed, 1}, {{nan, huge, -huge, nan, huge}, nan}, {kBlue, -huge}}};
    for (const auto& entries : maps) {
        ShowMap(entries);
        if (entries.size() > 1)
            ClickSwatch(1);
        // Grabbing forces a paint, so drawing has to cope with these values too.
        viewer.grab();
        EXPECT_FALSE(IsEnabled(viewer, "add"));
        EXPECT_EQ(IsEnabled(viewer, "red"), !entries.empty());
    }
    EXPECT_EQ(TakeSteps(), 0);
}

TEST_F(Pages, EachKindShowsItsOwnAndLoadingChangesNothing)
{
    // These kinds have two titled pages, those in `without` have none, and the rest must have
    // exactly one.
    const std::map<NodeKind, std::string> pairs{{ColormapNoisePattern, "Colormap Pattern"},
                                                {Halo, "Halo Colormap"},
                                                {ColormapImagePattern, "Bitmap Modifiers Colormap"},
                                                {Imagemap, "Bitmap Modifiers Filter and Transmit"}};
    const NodeKind without[] = {StandardTexture,
                                LayeredTexture,
                                Pigment,
                                Normal,
                                BitmapModifiers,
                                MapEntry,
                                Thumbnail,
                                VextralDef,
                                Material,
                                Density,
                                PigmentmapPigmentPattern,
                                NormalmapPigmentPattern,
                                TexturemapPigmentPattern};
    for (int number = 1; number < kNodeKindCount; ++number) {
        // Every number is far outside its range or table.
        std::unique_ptr<CTexData> node = CTexFabrik::CreateNode(NodeKind(number));
        Reading in('\0' + std::string(700, '\x7E'));
        node->Read(in);
        const TreeItemPtr item = std::make_shared<CTreeItem>(std::move(node));
        Show(item);
        viewer.grab();

        QStringList titles;
        for (const QWidget* page : viewer.GetDialogs())
            if (const auto* title = page->findChild<QAbstractButton*>("title"))
                titles << title->text();
        if (pairs.contains(item->GetKind()))
            EXPECT_EQ(titles.join(' ').toStdString(), pairs.at(item->GetKind()));
        else
            EXPECT_EQ(titles.size(), IsAmong(item->GetKind(), without) ? 0 : 1) << number;
        if (item->GetKind() == Halo) {
            EXPECT_FALSE(IsEnabled(viewer, "jitter") || IsEnabled(viewer, "range") || IsEnabled(viewer, "ramp"));
        }
        // A wave type outside the list selects nothing, so the box is blank.
        if (item->GetKind() == NoiseModifiers) {
            EXPECT_EQ(Chosen("waveType"), "");
        }
    }
    // Filling the fields must not be taken for typing, or just looking at a node would change it.
    EXPECT_EQ(TakeSteps(), 0);
}

TEST_F(Pages, ARangeIsOneStepAndBoundsTheColor)
{
    const TreeItemPtr item = ColorNode({0.2, 1.2, 0});
    const auto color = [&] { return As<tdSolidColor>(*item).color; };
    // The handler must be in place before the click that opens the dialog. It captures by value
    // because it runs later.
    const auto setRange = [&](const QString& key, const QString& text) {
        InNextDialog([=](QDialog& dialog) { Enter(dialog, key, text); });
        Set("range");
        ShowActive(viewer);
    };
    Show(item);
    // Red is cut to 1, the maximum so far. Green is shown as 1 too, but its stored 1.2 must
    // survive the edit of another field.
    Set("red", "4");
    EXPECT_TRUE(color().IsEqual({1, 1.2, 0}));
    EXPECT_EQ(TextOf(viewer, "green"), TextOf(viewer, "red"));

    setRange("rgbMaximum", "5");
    // The same maximum again is no change, so the two steps are the red value and the first range.
    setRange("rgbMaximum", "5");
    EXPECT_EQ(color().colorMax, 5);
    EXPECT_EQ(TakeSteps(), 2);
    Set("red", "4");
    // This minimum lies above the maximum of 5. Red and green still keep their values, and blue
    // then takes -9 as typed.
    setRange("rgbMinimum", "7");
    Set("blue", "-9");
    EXPECT_TRUE(color().IsEqual({4, 1.2, -9}));
}

TEST_F(Pages, RealsAndCountsStayAsTypedAndOtherWholeNumbersInTheirRange)
{
    const TreeItemPtr finish = Node(Finish, "", {Node(AmbientColor)}), media = Node(Media);
    Show(finish);
    // The field is off while the finish has an ambient color as a child.
    EXPECT_FALSE(IsEnabled(viewer, "ambient"));
    Set("reflection");
    Set("reflectionExponent", "0");
    EXPECT_EQ(As<tdFinish>(*finish).values.reflectionExponent, 1) << "as a file with 0 is read";
    // Typed but not confirmed. Showing another node must store the value in the finish and not
    // lose it.
    TypeOnly(viewer, "phongSize", "250");
    Show(media);
    EXPECT_EQ(As<tdFinish>(*finish).values.phongSize, 250) << "typed, and left for another node";

    Set("intervals", "0");
    // Minimum <= maximum holds after each edit, and the number just typed wins: a minimum of 8
    // lifts the maximum to 8, and a maximum of 2 then pulls the minimum down to 2.
    Set("samplesMinimum", "8");
    EXPECT_TRUE(AreEqual(As<tdMedia>(*media).values, {.intervals = 1, .samplesMinimum = 8, .samplesMaximum = 8}));
    Set("samplesMaximum", "2");
    EXPECT_EQ(As<tdMedia>(*media).values.samplesMinimum, 2);
    Set("samplesMaximum", "3000");
    Set("samplesMinimum", "0");
    EXPECT_TRUE(AreEqual(As<tdMedia>(*media).values, {.intervals = 1, .samplesMinimum = 1, .samplesMaximum = 3000}));
    Set("samplesMaximum", "40000");
    EXPECT_EQ(As<tdMedia>(*media).values.samplesMaximum, 32767) << "the most that a file holds";

    const TreeItemPtr fractal = With<tdNoisePattern>(ColormapNoisePattern, {.type = PatternType::Fractal});
    Show(fractal);
    Set("iterations", "5000");
    Set("exponent", "99");
    const PatternValues& values = As<tdNoisePattern>(*fractal).values;
    EXPECT_EQ(values.iterations, 5000);
    EXPECT_EQ(values.exponent, 33);
    Set("iterations", "40000");
    EXPECT_EQ(As<tdNoisePattern>(*fractal).values.iterations, 32767);
}

TEST_F(Pages, RefuseWhatTheChildrenForbid)
{
    const TreeItemPtr hexagon = With<tdBlockPattern>(BlockPatternPigment, {.blockType = BlockType::Hexagon},
                                                     {Node(Pigment), Node(Pigment), Node(Pigment)});
    // Node, field, new choice and expected message. The empty text in the last case makes Set
    // click the check box.
    const std::tuple<TreeItemPtr, QString, QString, std::string> cases[] = {
        {With<tdNoisePattern>(NormalNoisePattern, {}, {Node(Slopemap)}), "pattern", "bumps",
         "Please delete the Slopemap before changing the type to bumps."},
        {hexagon, "blockType", "brick", "Please delete a Pigment before changing the type to Checker or Brick."},
        {With<tdMedia>(Media, {.scatteringOn = true}, {Node(ScatteringColor)}), "scattering", "",
         "Please delete scattering color first."},
    };
    for (const auto& [item, key, text, message] : cases) {
        Show(item);
        Set(key, text);
        EXPECT_THAT(TakeMessages(), ElementsAre(message));
    }
    // The last case is still on show: after the refusal the box must be checked again, as the node
    // still has its scattering.
    EXPECT_TRUE(IsChecked(viewer, "scattering"));

    Show(With<tdNoisePattern>(DensityNoisePattern, {.type = PatternType::Gradient}));
    Set("gradientZ");
    EXPECT_TRUE(IsChecked(viewer, "gradientZ"));
    EXPECT_FALSE(IsShown("arms"));
    EXPECT_EQ(FindEditor<QComboBox>(viewer, "pattern").findText("average"), -1);
    EXPECT_EQ(TakeSteps(), 0);

    // Three children, but only two are textures. The Trafo must not count against the two that
    // brick takes.
    Show(Node(BlockPatternTexture, "", {Node(StandardTexture), Node(StandardTexture), Node(Trafo)}));
    Set("blockType", "brick");
    EXPECT_EQ(TakeSteps(), 1);
}

TEST_F(Pages, TheWaveTypeIsForPatternsWithAMap)
{
    // The modifiers stand beside the pattern, so the field depends on their parent and siblings
    // and not on their own data.
    const auto normal = [](PatternType type) {
        return Node(Normal, "", {With<tdNoisePattern>(NormalNoisePattern, {.type = type})});
    };
    const std::pair<TreeItemPtr, bool> cases[] = {{normal(PatternType::Ripples), true},
                                                  {normal(PatternType::Dents), false},
                                                  {Node(Pigment, "", {Node(Imagemap)}), false},
                                                  {Node(Density), true}};
    for (const auto& [parent, enabled] : cases) {
        const TreeItemPtr modifiers = Node(NoiseModifiers);
        parent->AddChild(modifiers);
        Show(modifiers, parent);
        EXPECT_EQ(IsEnabled(viewer, "waveType"), enabled);
    }
}

TEST_F(Pages, ListsStaySortedAndRefuseBadEntries)
{
    const TreeItemPtr picture = With<tdBitmapModifiers>(Imagemap, {.filters = {{3, 0.1}, {7, 0.2}}});
    Show(picture);
    InNextDialog([](QDialog& dialog) {
        // The dialog offers the highest index plus one, 7 + 1. It stays open after the refused 3
        // and takes the 5.
        EXPECT_EQ(TextOf(dialog, "index"), "8");
        Enter(dialog, "index", "3");
        Enter(dialog, "index", "5");
    });
    Set("filterListAdd");
    EXPECT_THAT(TakeMessages(), ElementsAre("Index already exists."));
    auto& list = FindEditor<QTreeWidget>(viewer, "filterList");
    // The list is now 3, 5, 7. Row 2 is the 7, which becomes 2 and moves to the front. In 2, 3, 5
    // row 1 is then the 3, which is deleted. What stays is 2 with its 0.2 and the new 5 with 0.
    list.setCurrentItem(list.topLevelItem(2));
    InNextDialog([](QDialog& dialog) { Enter(dialog, "index", "2"); });
    Set("filterListEdit");
    list.setCurrentItem(list.topLevelItem(1));
    Set("filterListDel");
    EXPECT_TRUE(AreEqual(As<tdBitmapModifiers>(*picture).values, {.filters = {{2, 0.2}, {5, 0}}}));

    const TreeItemPtr slopes = With<tdSlopemap>(Slopemap, {{{0.5, {1, 0, 0}}, {1, {}}}});
    Show(slopes);
    InNextDialog([](QDialog& dialog) {
        const auto& position = FindEditor<QLineEdit>(dialog, "number");
        EXPECT_EQ(position.selectedText().toStdString(), "0.000");
        // The first try fails on 1.5, the second on the empty height, and the third is taken. The
        // refused text stays selected, so typing replaces it.
        Enter(dialog, "number", "1.5");
        EXPECT_EQ(position.selectedText().toStdString(), "1.5");
        Fill(dialog, "height", "");
        Enter(dialog, "number", "0.5");
        Enter(dialog, "height", "2");
    });
    Set("slopeListAdd");
    EXPECT_THAT(TakeMessages(), ElementsAre("Please enter a number between 0.0 and 1.0.", "Please enter a height."));
    // At equal positions the new entry goes behind the old one.
    EXPECT_TRUE(AreEqual(As<tdSlopemap>(*slopes).values, {{{0.5, {1, 0, 0}}, {0.5, {2, 0, 0}}, {1, {}}}}));
    Set("slopeListDelAll");
    EXPECT_TRUE(As<tdSlopemap>(*slopes).values.entries.empty());
    // Add, edit and delete for the filters, add and delete all for the slopes. Refused entries add
    // no step.
    EXPECT_EQ(TakeSteps(), 5);
}

TEST_F(Pages, TakeOnlyNamesAndTextsThatCanBeSaved)
{
    const TreeItemPtr picture = Node(Imagemap), comment = Node(Comment);
    Show(picture);
    // The second path has 1 + 250 + 4 = 255 characters, one more than the 254 allowed, so the
    // first one must stay.
    for (const std::string& file : {std::string("/pictures/a.PNG"), "/" + std::string(250, 'x') + ".tga"}) {
        user.file = file;
        Set("browse");
    }
    EXPECT_TRUE(
        AreEqual(As<tdBitmapModifiers>(*picture).values, {.fileName = "/pictures/a.PNG", .fileType = ImageType::Png}));
    EXPECT_EQ(TextOf(viewer, "fileName"), "a.PNG");
    EXPECT_THAT(TakeMessages(), ElementsAre(HasSubstr("254")));

    Show(comment);
    auto& editor = FindEditor<QPlainTextEdit>(viewer, "text");
    EXPECT_GT(editor.height(), viewer.height() * 3 / 4);
    editor.setFocus();
    // Each line end is stored as two characters. The second text therefore grows from 44000 to
    // 66000, over the limit of 65535, although it would fit as typed.
    for (const QString& text : {QString("a\nb"), QString("x\n").repeated(22000)}) {
        editor.insertPlainText(text);
        // Flush hands the text over while the editor still has the focus.
        viewer.Flush();
    }
    EXPECT_EQ(As<TextNode>(*comment).text, "a\r\nb");
    EXPECT_THAT(TakeMessages(), ElementsAre(HasSubstr("65535")));
}

} // namespace

} // namespace zelto::test
