/*
 * Checks the page on which an object of a plugin's kind shows its fields, and the buttons and icon
 * of that kind. The plugin describes rows, the host builds controls from them and asks
 * GetControlInfo for each field's value and range. An entered value goes to ControlChanged, and
 * the number returned there decides whether the wire, the colors or the controls are renewed and
 * whether the document counts as modified. The fixture notes entries and requests for the wire in
 * heard, so that tests can compare their order.
 */
#include "controls/number/CNumericSliderEdit.h"
#include "controls/number/CSlider.h"
#include "dialogs/panel/CDlgCreate.h"
#include "editing/ObjectKinds.h"
#include "plugins/windows/KindInWindow.h"
#include "shell/plugins/CDlgPluginObject.h"
#include "support/window/LinkCatcher.h"

#include <QToolBar>
#include <QToolButton>
#include <QVBoxLayout>
#include <fmt/core.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct PluginPage : KindInWindow {
    // The ids start at 1 and follow the order of kRows, so the row of an id is at index id - 1.
    // For the fields, the id also serves as the kind of control that is reported.
    enum { kNumber = 1, kSlider, kSliderField, kTooNew, kButton, kCheck };
    // The row with a null caption ends the list; the label has id 0 since it is never asked for a
    // value.
    static constexpr ZeltoControlRow kRows[] = {
        {kNumber, "Number:", ZELTO_ROW_FIELD},    {kSlider, "Slider:", ZELTO_ROW_FIELD},
        {kSliderField, "Both:", ZELTO_ROW_FIELD}, {kTooNew, "New:", ZELTO_ROW_FIELD},
        {kButton, "Press", ZELTO_ROW_BUTTON},     {kCheck, "Tick", ZELTO_ROW_CHECK_BOX},
        {0, "A label", ZELTO_ROW_LABEL},          {0, nullptr, 0}};

    /// Every object's fields show the length of its text, until a value is entered.
    void FillFields(ZeltoObjectTable& table)
    {
        // The answer is worked out on each call, so a test can change maximum or an object's text
        // while the page is open.
        table.GetControlInfo = Entry([this](ZeltoHandle handle, int id, ZeltoControlInfo* info) {
            const double value = values.contains(id) ? values[id] : kind.TextOf(handle).size();
            info->kind = id == kTooNew ? ZELTO_CONTROL_NUMBER : id;
            // Version 200 stands for a description newer than the host knows, which it has to
            // refuse.
            info->version = id == kTooNew ? 200 : 100;
            if (id == kSlider)
                info->slider = {0, 4, 10, 0, 5, 0, 1};
            else
                info->number = {value, 0, maximum, 1, 0, 0};
            return 1;
        });
        table.ControlChanged = Entry([this](ZeltoHandle, int id, double value) {
            // Stores the value and notes it in one expression, so later descriptions of this field
            // return what was entered.
            heard.push_back(fmt::format("{}={}", id, values[id] = value));
            return answer;
        });
        // The host asks for the size when it builds a wire, so "wire" in the list means one
        // rebuilding.
        table.PluginObjectWireSize = Entry([this](ZeltoHandle, int*, int*) { return heard.push_back("wire"), 0; });
    }

    // Leaves one selected object with its page open. The modified mark and the list are cleared
    // last, so that a test sees only what it causes itself.
    Object& StartWithRows(int version = ZELTO_OBJECT_VERSION)
    {
        AddKind([=, this](ZeltoObjectTable& table) {
            table.version = version;
            table.GetTemplate = [] { return +kRows; };
            FillFields(table);
        });
        app.Restart();
        Object& thing = CreateThing();
        app.Document().SetModified(false);
        heard.clear();
        return thing;
    }
    // The page has to exist, since the result is dereferenced. When it is not needed it is hidden
    // rather than destroyed, so the tests look at isVisible().
    CDlgPluginObject& Page() { return *app.Frame().findChild<CDlgPluginObject*>(); }

    std::map<int, double> values;
    double maximum = 10;
    int answer = ZELTO_CHANGED_SHAPE;
};

TEST_F(PluginPage, AKindGetsItsButtonsAndItsIconUnlessItIsHidden)
{
    // Both are static because the icon keeps a pointer to the pixels and the callback returns the
    // icon's address.
    static constexpr uint8_t kRed[] = {255, 0, 0, 255};
    static constexpr ZeltoIcon kIcon{1, 1, kRed};
    AddKind([](ZeltoObjectTable& table) {
        table.GetIcon = [](ZeltoObjectTable*) { return &kIcon; };
    }).Add<ZeltoObjectTable>(ZELTO_INTERFACE_OBJECT, ZELTO_OBJECT_VERSION, "hidden", [](ZeltoObjectTable& table) {
        table.flags = ZELTO_OBJECT_HIDDEN;
    });
    app.Restart();
    QAction* action = app.Frame().GetCommands().GetAction(CommandId::FirstPluginCreate);
    EXPECT_EQ(action->text().toStdString(), "Thing  ");
    EXPECT_EQ(action->statusTip().toStdString(), "Thing");
    EXPECT_EQ(app.Frame().findChild<QToolBar*>("Objectbar")->actions().back(), action);
    // The hidden kind comes second and gets no command.
    EXPECT_FALSE(app.Frame().GetCommands().Query(CommandId::FirstPluginCreate + 1));

    app.Run(CommandId::CreateTab);
    Click(*app.Frame().findChild<CDlgCreate*>(), "Thing");
    const BaseObject* made = app.Editor().GetSelectedObject();
    ASSERT_TRUE(made);
    EXPECT_EQ(made->GetName(), "Thing01");
    // The icon of one pixel is scaled up to 16, so the middle of the picture must be red as well.
    EXPECT_EQ(app.Editor().GetKinds().IconOf(*made).pixmap(16).toImage().pixelColor(8, 8), Qt::red);
}

TEST_F(PluginPage, FieldsShowEachObjectsValuesAndReportWhatIsEntered)
{
    Object& first = StartWithRows();
    EXPECT_EQ(TextOf(Page(), "title"), "Thing Plugin");
    // The fields show the length of the text: 2 for "ab" here, 4 for the second object, which
    // keeps its first text "data".
    kind.TextOf(first) = "ab";
    CreateThing();
    EXPECT_EQ(FindEditor<CNumericEdit>(Page(), "control1").GetValue(), 4);
    app.Editor().SelectObject(&first);
    EXPECT_EQ(FindEditor<CNumericEdit>(Page(), "control1").GetValue(), 2);
    EXPECT_TRUE(qobject_cast<QLineEdit*>(&FindEditor(Page(), "control4"))) << "a refused description";

    heard.clear();
    app.Document().SetModified(false);
    app.Type("control1", "25");
    app.Type("control3", "25");
    // Both entries of 25 are cut to the maximum of 10 before the plugin hears of them. Heard()
    // also empties the list, so the next expectation sees only new entries.
    EXPECT_THAT(Heard(), ElementsAre("1=10", "wire", "3=10", "wire"));
    EXPECT_TRUE(app.Document().IsModified());

    // With ZELTO_CHANGED_CONTROLS the host reads the descriptions again, which brings the new
    // maximum to the first field, but builds no wire.
    maximum = 50;
    answer = ZELTO_CHANGED_CONTROLS;
    auto& slider = FindEditor<CSlider>(Page(), "control2");
    // The slider's position and the plugin's value differ: position 3 is reported as 7.
    slider.setValue(3);
    EXPECT_THAT(Heard(), ElementsAre("2=7"));
    EXPECT_EQ(slider.value(), 3);
    EXPECT_EQ(FindEditor<CNumericEdit>(Page(), "control1").GetRange().maximum, 50);

    app.Create(CommandId::CreateCube);
    EXPECT_FALSE(Page().isVisible());
}

TEST_F(PluginPage, TheAnswersBitsDecideWhatFollows)
{
    Object& thing = StartWithRows(108);
    EXPECT_FALSE(Page().findChild<QToolButton*>("title"));
    // Each case holds the answer, the number of wires built and whether the document becomes
    // modified. An error code causes nothing, although as a number it has bits set too.
    const std::tuple<int, size_t, bool> kCases[] = {
        {0, 0, false},    {ZELTO_CHANGED_PANES, 0, false},     {0x80, 0, false}, {ZELTO_CHANGED_MODIFIED, 0, true},
        {0x101, 1, true}, {ZELTO_CHANGED_ALL_WIRES, 1, false}, {0x805, 1, true}, {ZELTO_ERROR_FAILED, 0, false}};
    for (int turn = 0; const auto& [bits, wires, modifies] : kCases) {
        answer = bits;
        app.Document().SetModified(false);
        // A new number each turn makes every entry a real change. Eight cases stay below the
        // maximum of 10.
        app.Type("control3", QString::number(++turn));
        // The one entry is the changed value itself; the wires come on top of it.
        EXPECT_EQ(Heard().size(), 1 + wires) << bits;
        EXPECT_EQ(app.Document().IsModified(), modifies) << bits;
        EXPECT_EQ(app.Editor().GetSelectedObject(), &thing);
    }
    answer = ZELTO_COMMAND_LOCAL_COORDINATES;
    app.Type("control3", "1");
    EXPECT_TRUE(thing.GetCoordinates());
}

TEST_F(PluginPage, AnAnswerRenewsColorsAndTellsOfNamesAndMoves)
{
    ZeltoSceneTable* scene = nullptr;
    AddPlugin("scene").AddScene("scene-id", [&](ZeltoSceneTable& table) { scene = &table; });
    Object& thing = StartWithRows();
    Object& cube = app.Create(CommandId::CreateCube);
    // Creating the cube has moved the selection, and the page belongs to the selected object.
    app.Editor().SelectObject(&thing);
    app.Settle();
    std::set<int> events;
    scene->OnEvent = Entry([&](ZeltoObject, int event) { return events.insert(event), 0; });

    // A color put in by hand; if it is still there afterwards, the cached color was not renewed.
    constexpr Color kStale = 0x123456;
    using Events = std::set<int>;
    // Each case holds the answer, whether the color of the thing and of the cube is renewed, and
    // the events told. A new name is told only when its bit stands alone, and a move only together
    // with ZELTO_CHANGED_MODIFIED.
    const std::tuple<int, bool, bool, Events> kCases[] = {
        {int{ZELTO_COMMAND_NOTHING} | ZELTO_CHANGED_NAME, false, false, {}},
        {ZELTO_COMMAND_ALL_COLORS, true, true, {ZELTO_EVENT_MODIFIED}},
        {ZELTO_COMMAND_COLOR, true, false, {ZELTO_EVENT_MODIFIED}},
        {ZELTO_CHANGED_NAME, false, false, {ZELTO_EVENT_MODIFIED, ZELTO_EVENT_RENAMED}},
        {ZELTO_CHANGED_NAME | 0x2000, false, false, {}},
        {ZELTO_CHANGED_TRANSFORM, false, false, {}},
        {ZELTO_CHANGED_TRANSFORM | ZELTO_CHANGED_MODIFIED,
         false,
         false,
         {ZELTO_EVENT_TRANSFORMED, ZELTO_EVENT_MODIFIED}},
    };
    for (int turn = 0; const auto& [bits, thingsColor, cubesColor, told] : kCases) {
        answer = bits;
        thing.SetCachedColor(kStale);
        cube.SetCachedColor(kStale);
        events.clear();
        app.Type("control3", QString::number(++turn));
        EXPECT_EQ(thing.GetCachedColor() != kStale, thingsColor) << bits;
        EXPECT_EQ(cube.GetCachedColor() != kStale, cubesColor) << bits;
        EXPECT_EQ(events, told) << bits;
    }
}

TEST_F(PluginPage, TheRowsAreGivenBackOnceAndNotReadAgain)
{
    std::vector<ZeltoControlRow> rows(std::begin(kRows), std::end(kRows));
    // The caption lies in memory of the test's own, so that it can be overwritten once the rows
    // are released.
    std::string caption = "Press";
    rows[kButton - 1].caption = caption.c_str();
    AddKind([&](ZeltoObjectTable& table) {
        FillFields(table);
        table.GetTemplate = Entry([&]() -> const ZeltoControlRow* { return rows.data(); });
        table.ReleaseTemplate = Entry([&](const ZeltoControlRow* given) {
            heard.push_back(given == rows.data() ? "released" : "others");
            // Spoils the rows and the caption after the release. The page could show "#####" if it
            // still read them, so "Press" proves that the host has kept its own copy.
            rows = {};
            caption.replace(0, 5, "#####");
        });
    });
    app.Restart();
    CreateThing();
    CreateThing();
    EXPECT_EQ(TextOf(Page(), "control5"), "Press");
    // Two objects were made, but the page is built from the rows only once.
    EXPECT_EQ(std::ranges::count(heard, "released"), 1);
}

TEST_F(PluginPage, APluginMayDeleteTheObjectWhoseValueChanges)
{
    ZeltoSceneTable* scene = nullptr;
    AddPlugin("scene").AddScene("scene-id", [&](ZeltoSceneTable& table) { scene = &table; });
    StartWithRows();
    int result = ZELTO_ERROR_FAILED;
    // The object is deleted while the host is still inside the call about it. The answer then asks
    // for a new wire and new controls, and the host must not carry this out on an object that is
    // gone.
    kind.table->ControlChanged = Entry([&](ZeltoHandle, int, double) -> int {
        ZeltoObject selected = nullptr;
        scene->GetSelectedSceneObject(&selected);
        result = scene->DeleteSceneObject(selected);
        return ZELTO_CHANGED_SHAPE | ZELTO_CHANGED_CONTROLS;
    });
    app.Type("control1", "3");
    EXPECT_EQ(result, ZELTO_OK);
    EXPECT_EQ(app.Document().CountTopLevelObjects(), 0);
    EXPECT_FALSE(Page().isVisible());

    CreateThing();
    auto& slider = FindEditor<CSlider>(Page(), "control2");
    // Holding the slider starts a live change, and the new value deletes the object in the middle
    // of it. Letting go must still end the change, although its object no longer exists.
    slider.setSliderDown(true);
    EXPECT_TRUE(app.Editor().IsLiveChange());
    slider.setValue(3);
    slider.setSliderDown(false);
    EXPECT_FALSE(app.Editor().IsLiveChange());
    EXPECT_EQ(app.Document().CountTopLevelObjects(), 0);
}

TEST_F(PluginPage, TheHookHearsClicksAndKeepsTheCheckBox)
{
    Object& thing = StartWithRows();
    bool ticked = false;
    // The question whether the box is checked changes nothing; other messages flip it. The button
    // sets it and asks for a new shape, then the box clears it and returns 0, so only one wire is
    // heard.
    kind.table->PageHook = Entry([&](ZeltoWindow page, int message, int id, ZeltoHandle handle) -> intptr_t {
        EXPECT_EQ(page, static_cast<QWidget*>(&Page()));
        EXPECT_EQ(handle, &kind.TextOf(thing));
        if (message == ZELTO_PAGE_IS_CHECKED)
            return ticked;
        ticked = !ticked;
        return id == kButton ? ZELTO_CHANGED_SHAPE : 0;
    });
    Click(Page(), "control5");
    EXPECT_TRUE(IsChecked(Page(), "control6"));
    Click(Page(), "control6");
    EXPECT_FALSE(ticked);
    EXPECT_THAT(Heard(), ElementsAre("wire"));
}

TEST_F(PluginPage, APluginsOwnWindowGetsTheHostsFieldsAndIsHandedBack)
{
    QPointer<QWidget> own;
    AddKind([&](ZeltoObjectTable& table) {
        FillFields(table);
        table.CreateWindow = Entry([&](ZeltoWindow parent) -> ZeltoWindow {
            own = new QWidget(static_cast<QWidget*>(parent));
            auto* rows = new QVBoxLayout(own);
            for (const int id : {kNumber, kSlider}) {
                rows->addWidget(new QLineEdit);
                // The property ties a widget of the plugin to a control id. The widget is read
                // back from the layout because addWidget returns nothing.
                rows->itemAt(rows->count() - 1)->widget()->setProperty("controlId", id);
            }
            return own.data();
        });
        table.DestroyWindow = Entry([&](ZeltoWindow window) {
            heard.push_back("destroy");
            delete static_cast<QWidget*>(window);
        });
        table.ObjectBound = Entry([&](ZeltoHandle handle) { heard.push_back("bound " + kind.TextOf(handle)); });
    });
    app.Restart();
    CreateThing();
    ASSERT_TRUE(own && own->isVisible());
    EXPECT_EQ(kind.table->pageWindow, own.data());
    EXPECT_EQ(TextOf(Page(), "title"), "Thing Plugin");
    // In the plugin's own window the field for the slider's id does not become a CSlider.
    EXPECT_THAT(own->findChildren<CSlider*>(), IsEmpty());
    app.Type("control1", "3");
    // The wire of a new object is built before the object is bound to the page; the entry and its
    // wire follow.
    EXPECT_THAT(Heard(), ElementsAre("wire", "bound data", "1=3", "wire"));

    app.Document().SetModified(false);
    app.Restart();
    // The window is handed back to the plugin once, when the application ends, and the plugin
    // deletes it.
    EXPECT_THAT(Heard(), ElementsAre("destroy"));
}

TEST_F(PluginPage, F1OpensTheHelpOnPluginObjects)
{
    LinkCatcher browser{"file"};
    StartWithRows();
    // The focus is put into a field of the page, so that F1 asks for help on that page.
    FindEditor(Page(), "control1").setFocus();
    app.PressKey(Qt::Key_F1);
    EXPECT_THAT(browser.links, ElementsAre(testing::HasSubstr("plugins.html#")));
}

TEST_F(PluginPage, WithoutRowsThereIsNoPage)
{
    // A null pointer instead of rows is a valid answer: the object is still created, and its page
    // stays hidden.
    AddKind([](ZeltoObjectTable& table) { table.GetTemplate = []() -> const ZeltoControlRow* { return nullptr; }; });
    app.Restart();
    CreateThing();
    EXPECT_FALSE(Page().isVisible());
}

} // namespace
} // namespace zelto::test
